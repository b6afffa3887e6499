#pragma once

#include "core/Singleton.h"
#include "core/types/EngineTypes.h"
#include "engine/base/Math.h"
#include "input/menus/MenuStack.h"

#include <string>

namespace engine {
class CanvasGroup;
class Text;
}

namespace Vask {

class ClickButton;

/// Tells the player what has gone wrong outside of play: a save that fails, a file that is damaged. It waits for the main
/// menu or the end of a level, where somebody has time to read.
class NoticePopup : public Singleton<NoticePopup> {
public:
    Ref<engine::Text> message, place;
    Ref<ClickButton> confirmButton;
    Color buttonHighlightColor;

    /// Shows notices one after the other, and ignores one that waits already. `makro` is a text key, `place` a file or folder.
    static void Tell(std::string makro, std::string place = {});
    /// Whether a notice is shown. Menus take no input then.
    static bool IsOpen() { return Instance() && Instance()->layer.IsOpen(); }
    /// Closes the notice at the next Tick, so that no menu reacts to the same press.
    void Confirm() { isConfirmed = true; }

    void OnFirstTick() override;
    void Tick() override;

private:
    void Show(bool show);

    Ref<engine::CanvasGroup> canvasGroup;       // on the same object
    MenuStack::Layer layer{this};
    bool isConfirmed = false;
};

} // namespace Vask
