/*
 * Keeps one shared list of open layers, the input holds and the frame of the last change, from
 * which IsBlocked tells an owner whether to leave input alone.
 */
#include "input/menus/MenuStack.h"

#include "content/platform/ReengagementScreen.h"
#include "engine/base/Static.h"
#include "engine/object/Time.h"

#include <algorithm>
#include <vector>

namespace Vask {

static std::vector<const MenuStack::Layer*> openLayers;         // the top one last
static engine::BlockCount inputHolds;
static engine::Static<std::int64_t> changedFrame = -1;

void MenuStack::Layer::Open() {
    if (IsOpen()) return;
    openLayers.push_back(this);
    changedFrame = engine::Time::frameCount;
}

void MenuStack::Layer::Close() {
    // Only a layer that was open marks the frame; the destructor closes too, and destroying a
    // closed layer must not block input.
    if (std::erase(openLayers, this) > 0) changedFrame = engine::Time::frameCount;
}

bool MenuStack::Layer::IsOpen() const { return std::ranges::count(openLayers, this) > 0; }
bool MenuStack::Layer::IsOnTop() const { return !openLayers.empty() && openLayers.back() == this; }

engine::Block MenuStack::HoldInput() { return engine::Block(inputHolds); }
bool MenuStack::IsInputHeld() { return inputHolds.Blocked() || ReengagementScreen::IsOpen(); }

bool MenuStack::IsEmpty() { return openLayers.empty(); }
bool MenuStack::HasChanged() { return changedFrame == engine::Time::frameCount; }
// 36 frames are 0.6 s at 60 frames a second: a change in frame 100 counts up to frame 135.
bool MenuStack::HasJustChanged() { return engine::Time::frameCount - changedFrame < 36; }

bool MenuStack::IsBlocked(const void* owner) {
    return IsInputHeld() || HasChanged() || (!openLayers.empty() && openLayers.back()->owner != owner);
}

} // namespace Vask
