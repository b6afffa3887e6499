/*
 * Fills a bar by one step for each event of the level, and moves a picture along with it.
 * Initialize chooses the source of the events: the phases of a preloaded boss, or else the spawns
 * of the timeline. Each event raises a counter and starts FillBar, whose calls share their start,
 * distance and timer through members, so that only one loop runs at a time.
 */
#include "hud/indicators/HUD_LevelProgress.h"

#include "bosses/common/Boss.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

FIELDS(HUD_LevelProgress, Component, progressBar, progressAircraft)

namespace {

constexpr float fillSeconds = 1;

Boss* PreloadedBoss() {
    const Ref<BossPreloader> preloader = BossPreloader::Instance();
    return preloader ? preloader->bossReference.Get() : nullptr;
}

LevelExecutionManager* Timeline() {
    const Ref<GameController> game = GameController::Instance();
    return game ? game->levelExecutionManager.Get() : nullptr;
}

} // namespace

void HUD_LevelProgress::Initialize() {
    // Subscribes only once. A further call just reads the maximum again.
    if (!isInitialized) {
        Boss* boss = PreloadedBoss();
        // The preloader is used without a null test, because a boss can only have come from an
        // existing one.
        useSpecialBossProgress = boss && !BossPreloader::Instance()->useNormalProgress;
        if (useSpecialBossProgress) boss->onPhaseFinished.Add(this, &HUD_LevelProgress::UpdateProgressBarBoss);
        else if (LevelExecutionManager* timeline = Timeline())
            timeline->OnSpawnChangedEvent.Add(this, &HUD_LevelProgress::UpdateProgressBar);
        Show(0);
        isInitialized = true;
    }
    SetMaxValue();
}

void HUD_LevelProgress::SetMaxValue() {
    const Boss* boss = PreloadedBoss();
    // Before Initialize has chosen the source, a preloaded boss is enough to count phases. If
    // neither source exists, the old maximum stays.
    if (boss && (useSpecialBossProgress || !isInitialized)) currentLevelElements = boss->phaseCount;
    else if (const LevelExecutionManager* timeline = Timeline()) currentLevelElements = timeline->GetMaxTotalElementValue(true);
}

void HUD_LevelProgress::UpdateProgressBar() {
    if (!isInitialized || currentLevelElements == 0) SetMaxValue();
    // Counts even while the maximum is still 0, so the bar shows the right share once it is known.
    // 3 of 12 fill it to 0.25.
    ++currentFinishedElements;
    if (currentLevelElements != 0) Start(FillBar(float(currentFinishedElements) / float(currentLevelElements)));
}

void HUD_LevelProgress::UpdateProgressBarBoss(int) { UpdateProgressBar(); }

Routine HUD_LevelProgress::FillBar(float fillAmount) {
    // These members are set before the test below, because the running loop reads them each frame.
    // If the bar is at 0.3 on its way to 0.4 and the target becomes 0.5, the loop goes on from 0.3
    // over a distance of 0.2, with a full second again.
    currentRealFillAmount = progressBar ? engine::Clamp01(progressBar->fillAmount) : 0;
    distanceToNext = fillAmount - currentRealFillAmount;
    timer = 0;
    if (isCurrentlyFilling) co_return;          // the earlier call still runs, and now fills the bar up to the new value
    isCurrentlyFilling = true;
    while (timer < fillSeconds) {
        Show(currentRealFillAmount + timer / fillSeconds * distanceToNext);
        timer += VaskTime::gameplayAndFX.deltaTime;
        co_await NextFrame();
    }
    // The loop ends before it shows the full distance, so the last step is made here.
    Show(currentRealFillAmount + distanceToNext);
    isCurrentlyFilling = false;
}

void HUD_LevelProgress::Show(float fillAmount) {
    // More events than the maximum, such as 13 of 12, leave the bar full.
    const float shown = engine::Clamp01(fillAmount);
    if (progressBar) progressBar->fillAmount = shown;
    if (progressAircraft) {
        progressAircraft->SetAnchorMin({shown, progressAircraft->AnchorMin().y});
        progressAircraft->SetAnchorMax({shown, progressAircraft->AnchorMax().y});
    }
}

} // namespace Vask
