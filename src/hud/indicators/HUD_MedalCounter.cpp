/*
 * Shows the number of collected medals and lets the label leap when it changes. Initialize finds
 * the label and subscribes to the statistics, whose event sets the count and starts the leap. Tick
 * then moves the scale up to its peak and back to 1.
 */
#include "hud/indicators/HUD_MedalCounter.h"

#include "core/time/VaskTime.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "hud/labels/BitmapFontLabel.h"
#include "save/profile/CurrentProfile.h"
#include "save/statistics/RunStatisticsManager.h"

namespace Vask {

FIELDS(HUD_MedalCounter, Component, medalImage, medalSpriteAxis)

namespace {
constexpr float largest = 1.2f;
constexpr float growth = 2;             // how much the digits' scale changes per second
}

void HUD_MedalCounter::Initialize() {
    if (isInitialized) return;
    isInitialized = true;
    if (medalImage && medalSpriteAxis && CurrentCampaign() == CampaignFaction::AXIS) medalImage->sprite = medalSpriteAxis;
    medalAmountLabel = object->GetInChildren<BitmapFontLabel>(engine::WithInactive);
    ShowCount();
    if (const Ref<GameController> game = GameController::Instance(); game && game->runStatisticsManager)
        game->runStatisticsManager->OnCollectedMedalsChanged.Add(this, &HUD_MedalCounter::OnMedalCollected);
}

void HUD_MedalCounter::OnMedalCollected(RunStatisticsManager* stats) {
    // The total is read from the statistics and not counted up here, so a missed event does not
    // leave it wrong for good.
    currentMedalsAmount = stats->GetValue(RunStatisticsValues::CollectedMedals);
    ShowCount();
    // A medal that comes while the label shrinks makes it grow again from its present scale.
    leap = Leap::Growing;
}

void HUD_MedalCounter::ShowCount() {
    if (medalAmountLabel) medalAmountLabel->SetLabel(std::to_string(currentMedalsAmount) + " x");
}

void HUD_MedalCounter::Tick() {
    if (leap == Leap::None || !medalAmountLabel) return;
    SceneObject& label = *medalAmountLabel->object;
    const float step = growth * VaskTime::gameUITimeInfo.deltaTime;
    // The limits are hit exactly, which the equality tests below rely on. From 1 to 1.2 at 2 per
    // second takes 0.1 seconds, and the way back as long.
    const float now = label.LocalScale().x, next = leap == Leap::Growing ? std::min(now + step, largest) : std::max(now - step, 1.0f);
    label.SetLocalScale({next, next, label.LocalScale().z});
    if (next == largest) leap = Leap::Shrinking;
    else if (next == 1 && leap == Leap::Shrinking) leap = Leap::None;
}

} // namespace Vask
