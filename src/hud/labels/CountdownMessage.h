#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

#include <string>
#include <vector>

namespace engine {
class Image;
class Sprite;
class Text;
}

namespace Vask {

class BitmapFontLabel;

ENUM(CountdownType, BITMAPFONT, TEXT, IMAGE)

struct CountdownLook {
    float sizeMod = 1;
    Ref<engine::Sprite> finalSprite = nullptr;      // zooms in and fades after the last item
    float spriteSizeMod = 1;
    float spriteAlphaMod = 1;
};

/// Numbers or short messages that pop up in the middle of the screen, one after the other. They disappear for good when play
/// stops, even for the pause menu, and when a cutscene is skipped.
class CountdownMessage : public Component {
public:
    Ref<BitmapFontLabel> countdownBitmapFont;
    Ref<engine::Text> countdownText;
    Ref<engine::Image> countdownImage;
    bool countdownIsActive = false;

    // Each item stays for `displayDuration` seconds after it has popped up. The next one follows `pauseDuration` seconds after
    // that. A new countdown ends the running one.
    void StartCountdown(int startNumber, int endNumber, float displayDuration, float pauseDuration, const CountdownLook& look = {},
                        CountdownType forcedType = CountdownType::BITMAPFONT);
    void StartCountdown(std::vector<std::string> stringsToShow, float displayDuration, float pauseDuration, const CountdownLook& look = {});
    void HideCountdown();

    void OnCreate() override;
    void Tick() override;

private:
    Routine ShowAll(std::vector<std::string> items, float displayDuration, float pauseDuration, CountdownLook look, CountdownType type);
    SceneObject* Write(const std::string& item, CountdownType type) const;
};

} // namespace Vask
