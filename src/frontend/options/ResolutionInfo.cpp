/*
 * Keeps the player's choice of size and mode beside the settings noted before the last change.
 * ApplySettings notes the present state and starts a routine that moves the display to the choice;
 * RevertSettings makes the noted state the choice and goes the same way. The model fills itself at
 * its first use.
 */
#include "frontend/options/ResolutionInfo.h"

#include "core/time/Waits.h"
#include "engine/base/Preferences.h"
#include "engine/draw/Screen.h"
#include "flow/game/GlobalController.h"

#include <algorithm>

namespace Vask::ResolutionInfo {

using engine::Display, engine::Preferences, engine::WindowMode;

namespace {

struct Model {
    bool isInitialized = false;
    Settings previous, chosen;
    std::vector<Resolution> available;
    RoutineHandle applying;
};

engine::Static<Model> model;

constexpr char widthKey[] = "ScreenWidth", heightKey[] = "ScreenHeight", modeKey[] = "WindowMode";

Settings Current() { return {{engine::Screen::width, engine::Screen::height}, Display::Mode()}; }

Model& Known() {
    if (!model->isInitialized) Initialize(Display::Sizes());
    return *model;
}

// Displays do not take a new size and a new mode in one step, and do not always obey the first time.
Routine SetResolutionInternal(Settings wanted) {
    constexpr float pause = 0.2f;
    Display::Set(wanted.resolution, Display::Mode());
    co_await WaitInMenu(pause);
    Display::Set(wanted.resolution, Display::Mode());
    co_await WaitInMenu(pause);
    Display::Set(wanted.resolution, wanted.mode);
    co_await WaitInMenu(pause);
    Display::Set(wanted.resolution, wanted.mode);
    co_await WaitInMenu(pause);
    Display::FitWindow();
    co_await WaitInMenu(pause);
    model->chosen = Current();          // the display may have refused
}

} // namespace

bool IsLegalResolution(Resolution resolution) {
    // The tolerance admits sizes that whole pixels keep from being exactly 16:9: 1366 x 768 is off
    // by about 0.0009 and passes, 1360 x 768 is off by about 0.007 and does not.
    constexpr float ratio16x9 = 16.0f / 9;
    return resolution.width >= 640 && std::abs(float(resolution.width) / float(resolution.height) - ratio16x9) <= 0.001f;
}

std::string TextOf(Resolution resolution) { return engine::ToText(resolution.width, " x ", resolution.height); }

void Initialize(std::vector<Resolution> offered) {
    std::erase_if(offered, [](Resolution resolution) { return !IsLegalResolution(resolution); });
    std::ranges::sort(offered, {}, [](Resolution resolution) { return std::pair(resolution.width, resolution.height); });
    // std::unique drops equal neighbours only, so the sort has to come first.
    offered.erase(std::unique(offered.begin(), offered.end()), offered.end());
    const Settings now = Current();
    *model = {.isInitialized = true, .previous = now, .chosen = now, .available = offered, .applying = {}};
    if (IsLegalResolution(now.resolution)) return;

    // Goes from the largest size down and wants both sides smaller: from 1920 x 1200 it skips 1920
    // x 1080, whose width is equal, and takes 1600 x 900 if that is offered.
    const auto smaller = std::find_if(offered.rbegin(), offered.rend(), [&](Resolution resolution) {
        return resolution.width < now.resolution.width && resolution.height < now.resolution.height;
    });
    if (smaller == offered.rend()) return;
    model->chosen.resolution = *smaller;
    // This calls Known again, which does not come back here because the model is already marked as
    // initialized.
    ApplySettings();
}

const std::vector<Resolution>& AvailableResolutions() { return Known().available; }

Settings& Chosen() { return Known().chosen; }

void ChooseCurrent() {
    // Halfway through a change the current settings may be a mixture, so the choice stays until
    // the routine updates it.
    if (!Known().applying) Chosen() = Current();
}

bool IsDirty() { return Chosen() != Current(); }

void ApplySettings() {
    Ref global = GlobalController::Instance();
    Known().previous = Current();
    // An earlier change may still be running, and two routines would set the display against each
    // other.
    global->Stop(model->applying);
    if (IsDirty()) model->applying = global->Start(SetResolutionInternal(Chosen()));
}

void RevertSettings() {
    Chosen() = Known().previous;
    ApplySettings();
}

void KeepSettings() {
    Preferences::SetInt(widthKey, Chosen().resolution.width);
    Preferences::SetInt(heightKey, Chosen().resolution.height);
    Preferences::SetInt(modeKey, int(Chosen().mode));
    Preferences::Save();
}

void RestoreKept() {
    const Resolution size{Preferences::GetInt(widthKey), Preferences::GetInt(heightKey)};
    // A stored number that matches none of the three modes, or a size that is not positive, leaves
    // the display as it is.
    for (const WindowMode mode : {WindowMode::FULLSCREEN, WindowMode::BORDERLESS, WindowMode::WINDOWED})
        if (int(mode) == Preferences::GetInt(modeKey) && size.width > 0 && size.height > 0) Display::Set(size, mode);
}

} // namespace Vask::ResolutionInfo
