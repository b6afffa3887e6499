#pragma once

#include "core/types/ComponentTypes.h"

#include <string_view>

namespace engine {
class Image;
class RectTransform;
class Sprite;
}

namespace Vask {

class BitmapFontLabel;
struct MissionDataContainer;

/// What a mission is about, how far it is, and how it ended.
class HUD_MissionIndicator : public Component {
public:
    Ref<engine::Image> missionIcon;
    Ref<BitmapFontLabel> missionProgressText;
    Ref<engine::Sprite> missionSuccessSprite, missionFailedSprite;
    Ref<engine::Image> missionStatusIcon;
    Ref<engine::RectTransform> bgRectTransform;
    Color BlinkingColor{1, 0, 0, 1};

    void SetMission(const MissionDataContainer& mDataContainer);
    void SetMissionProgress(std::string_view progressLabel);
    /// Lets the progress blink as a warning, fastest at 1. 0 ends it.
    void TriggerBlinkingMode(float blinkingRate);
    /// Colours the first `count` characters of the progress text red. They are red again after each blink. After a
    /// change of the text, this has to be called again.
    void MarkSymbols(int count);
    void ToggleMissionUiVisibility(bool makeVisible);
    /// Replaces the progress text by a sign for success or failure.
    void OnMissionEnd(bool success);

    void LateTick() override;

private:
    void Blink();
    void RestoreColors();
    Routine EndMission(bool success);

    float currentBlinkingRate = 0;
    float blinkingTimer = 0;            // 0 to 1; at 1 the colour changes
    int markedSymbols = 0;
    bool blinkingTriggered = false;
    bool blinkRed = false;
    bool missionHasEnded = false;
};

} // namespace Vask
