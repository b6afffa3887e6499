/*
 * Shows a mission's icon and progress text, lets the text blink as a warning, and fades in a sign
 * at the end. TriggerBlinkingMode only stores the rate, and LateTick does the blinking by
 * switching between BlinkingColor and the colours of RestoreColors. Once OnMissionEnd has set
 * missionHasEnded, later progress texts and blinking are ignored.
 */
#include "hud/indicators/HUD_MissionIndicator.h"

#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "database/levels/MissionData.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "frontend/results/IngameScreenManager.h"
#include "frontend/results/ScreenLevelResults.h"
#include "hud/labels/BitmapFontLabel.h"

namespace Vask {

FIELDS(HUD_MissionIndicator, Component, missionIcon, missionProgressText, missionSuccessSprite, missionFailedSprite, missionStatusIcon,
       bgRectTransform, BlinkingColor)

void HUD_MissionIndicator::SetMission(const MissionDataContainer& mDataContainer) {
    if (mDataContainer.missionIcon) missionIcon->sprite = mDataContainer.missionIcon;
    else engine::LogError("MISSION ICON NULL!");
    Ref screens = IngameScreenManager::Instance();
    if (Ref results = screens ? screens->screenLevelResults.As<ScreenLevelResults>() : nullptr) results->missionTypeIcon->sprite = mDataContainer.missionIcon;
    missionIcon->object->SetActive(true);
    // The status icon stays invisible until EndMission fades it in.
    missionStatusIcon->color = VaskUtil::Invisible_Color;
}

void HUD_MissionIndicator::SetMissionProgress(std::string_view progressLabel) {
    // An unchanged text is not set again, because SetLabel repaints the characters in the label's
    // own colours and would wipe out the red marks or a blink.
    if (!missionHasEnded && missionProgressText->label != progressLabel) missionProgressText->SetLabel(progressLabel);
}

void HUD_MissionIndicator::ToggleMissionUiVisibility(bool makeVisible) {
    missionIcon->SetEnabled(makeVisible);
    missionStatusIcon->SetEnabled(makeVisible);
    // The text is hidden by its scale, so its object stays active and its contents can still
    // change.
    missionProgressText->object->SetLocalScale(makeVisible ? 1.0f : 0.0f);
    if (bgRectTransform) bgRectTransform->object->SetLocalScale(makeVisible ? 1.0f : 0.0f);      // an empty background would look broken
}

// ---- the colours of a warning

void HUD_MissionIndicator::TriggerBlinkingMode(float blinkingRate) {
    currentBlinkingRate = engine::Clamp01(blinkingRate);
    // Remembers that the text has blinked, so that LateTick restores the colours once after the
    // rate has dropped to 0.
    if (currentBlinkingRate > 0) blinkingTriggered = true;
}

void HUD_MissionIndicator::MarkSymbols(int count) {
    markedSymbols = count;
    RestoreColors();
}

void HUD_MissionIndicator::RestoreColors() {
    missionProgressText->RestoreLabelColors(false);
    int left = markedSymbols;
    // Characters without a picture, such as spaces, do not use up the count. In "1 2" a count of 2
    // marks both digits. The marks come after the restored colours, which would otherwise cover
    // them.
    for (const Ref<engine::Image>& symbol : missionProgressText->GetRendererList())
        if (symbol->sprite && left-- > 0) symbol->color = Color{1, 0, 0, 1};
}

void HUD_MissionIndicator::LateTick() {
    if (missionHasEnded) return;
    if (currentBlinkingRate > 0) return Blink();
    if (!blinkingTriggered) return;
    blinkingTriggered = blinkRed = false;
    blinkingTimer = 0;
    RestoreColors();
}

void HUD_MissionIndicator::Blink() {
    if (blinkingTimer < 1) {
        // At a rate of 1 the timer gains 10 per second, so the colour changes about every 0.1
        // seconds. At 0.5 it takes about 0.2.
        blinkingTimer += VaskTime::gameUITimeInfo.deltaTime * currentBlinkingRate * 10;
        return;
    }
    blinkingTimer = 0;
    blinkRed = !blinkRed;
    // The false keeps the blinking colour out of the label's stored colour, so it is not used for
    // the next text.
    if (blinkRed) missionProgressText->ChangeLabelBackgroundColors(BlinkingColor, false);
    else RestoreColors();
}

// ---- the mission's end

void HUD_MissionIndicator::OnMissionEnd(bool success) {
    // Set before the routine starts, so that no progress text can replace the one it empties.
    missionHasEnded = true;
    Start(EndMission(success));
}

Routine HUD_MissionIndicator::EndMission(bool success) {
    missionProgressText->SetLabel("", true);
    missionStatusIcon->sprite = success ? missionSuccessSprite : missionFailedSprite;
    const Color target = success ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
    for (Tween appear(VaskTime::gameUITimeInfo, 1); appear; co_await appear.Next())
        missionStatusIcon->color = engine::Lerp(VaskUtil::Invisible_Color, target, appear.Part());
}

} // namespace Vask
