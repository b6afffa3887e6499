#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
class Sprite;
}

namespace Vask {

class BitmapFontLabel;
class RunStatisticsManager;

/// Counts the medals of a level; the number leaps with each of them.
class HUD_MedalCounter : public Component {
public:
    Ref<engine::Image> medalImage;
    Ref<engine::Sprite> medalSpriteAxis;        // in the campaign of the axis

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
