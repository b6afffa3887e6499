#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
class Sprite;
}

namespace Vask {

class BitmapFontLabel;
class RunStatisticsManager;

/// Counts the medals that players collect in a level. Each of them makes the digits larger for a moment.
class HUD_MedalCounter : public Component {
public:
    Ref<engine::Image> medalImage;
    Ref<engine::Sprite> medalSpriteAxis;        // replaces the picture of medalImage in the Axis campaign

    void Initialize();
    void OnMedalCollected(RunStatisticsManager* stats);

    void Tick() override;

private:
    enum class Leap : std::uint8_t { None, Growing, Shrinking };
    void ShowCount();

    Ref<BitmapFontLabel> medalAmountLabel;
    int currentMedalsAmount = 0;
    Leap leap = Leap::None;
    bool isInitialized = false;
};

} // namespace Vask
