/*
 * Adds a won level's rewards to the profile, then plays the count that shows them. GiveRewards
 * does the bookkeeping once and must come before CountUp, which needs the earlier medal total in
 * xpBefore. CountUp runs the stages in turn (score, medals, mission, player level), then saves the
 * profile and shows the menu buttons. The stages share skipResults: once it is set, the counting
 * loops, Rest and Resize end at once, but the final values are still written. Hold ignores the
 * flag.
 */
#include "frontend/results/ScreenLevelResults.h"

#include "audio/Sounds.h"
#include "core/types/SoundFxLabel.h"
#include "database/levels/LevelData.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "frontend/results/PlayerLevelDisplay.h"
#include "frontend/widgets/MenuBurst.h"
#include "frontend/widgets/MenuMotions.h"
#include "hud/labels/BitmapFontLabel.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/RunStatisticsManager.h"

namespace Vask {

static int ScoreOfRun() { return GameController::Instance()->runStatisticsManager->GetValue(RunStatisticsValues::Score); }

// A level without a mission counts as not solved and earns no reward.
static bool IsMissionSolved() {
    const Mission* mission = Mission::Current();
    return mission && mission->state == MissionState::Succeeded;
}

// Stores the score if it is a new high score. Returns whether it is one.
static bool KeepHighscore() {
    // Without save data for this level nothing is stored, and an equal score is not a new high
    // score. Once a score is stored, a second call with the same score returns false, so
    // GiveRewards has to remember its result in isHighscore.
    LevelSaveData* saved = UserProfile::Instance()->GetLevelSaveData(GameController::Instance()->currentLevelData->DBItemID);
    const bool isHigher = saved && ScoreOfRun() > saved->highScore;
    if (isHigher) saved->highScore = ScoreOfRun();
    return isHigher;
}

void ScreenLevelResults::GiveRewards() {
    if (std::exchange(gaveRewards, true)) return;
    const Ref game = GameController::Instance();
    // The total already contains the medals picked up in this level, so they are subtracted before
    // the additions below. With a total of 130, of which 30 are new, xpBefore is 100; a bonus of 5
    // and a mission reward of 20 make 155, and the level display counts from 100 to 155.
    xpBefore = CollectedMedals() - game->collectedLevelMedals;
    const int bonus = std::max(game->difficulty.bonusMedals, 0) + std::max(game->multiplayer.bonusMedals, 0);
    game->runStatisticsManager->IncreaseValue(RunStatisticsValues::CollectedMedals, bonus);
    CollectedMedals() += bonus;
    if (IsMissionSolved()) CollectedMedals() += game->missionManager->missionRewardXP;
    isHighscore = KeepHighscore();
}

Routine ScreenLevelResults::CountUp() {
    using enum ResultsExecutionState;
    constexpr float skipSpeed = 25;
    resultsExecutionState = CALCULATE_SCORE;
    co_await CountScore();
    resultsExecutionState = CALCULATE_MEDALS;
    co_await CountMedals();
    resultsExecutionState = CALCULATE_MISSION;
    co_await CountMission();

    resultsExecutionState = CALCULATE_LEVEL;
    LevelDisplay().SetLevelProgress(xpBefore, CollectedMedals());
    while (!LevelDisplay().GetProgressFinished()) co_await NextFrame();
    xpBefore = CollectedMedals();

    resultsExecutionState = FINISH;
    AllowSkip(false);
    // Waits about 2.5 seconds, or 0.1 when skipping (2.5 / 25), and in both cases until the level
    // display is done.
    for (float time = 0; time * (skipResults ? skipSpeed : 1) <= 2.5f || !LevelDisplay().GetProgressDone(); time += CountingStep()) co_await NextFrame();
    UserProfile::Instance()->SaveProfileData(0);
    co_await Hold(0.5f);

    resultsExecutionState = SHOWMENUBUTTONS;
    ShowMenuButtons();
    resultsExecutionState = OVER;
}

// ---- waits

Routine ScreenLevelResults::Rest(float seconds) {
    for (float time = 0; time < seconds && !skipResults; time += CountingStep()) co_await NextFrame();
}

Routine ScreenLevelResults::Hold(float seconds) {
    for (float time = 0; time < seconds; time += CountingStep()) co_await NextFrame();
}

Routine ScreenLevelResults::Resize(Ref<SceneObject> target, float from, float to, float seconds) {
    target->SetActive(true);
    for (float time = 0; time < seconds && !skipResults; time += CountingStep()) {
        target->SetLocalScale(engine::Lerp(from, to, time / seconds));
        co_await NextFrame();
    }
    // Sets the end size even if a skip cut the loop short, so callers can chain several resizes
    // and rely on the last one.
    target->SetLocalScale(to);
}

void ScreenLevelResults::Celebrate(MenuBurst& sparks, const BitmapFontLabel& number) {
    if (skipResults) return;
    sparks.Play();
    Start(Pop(number.object, 1.7f, 0.3f));
    Sounds::PlayInterface(SoundFxLabel::MedalBig);
}

// ---- the score

Routine ScreenLevelResults::CountScore() {
    const int score = std::max(ScoreOfRun(), 0);
    // The integer division raises the speed in steps, so that high scores don't count for too
    // long: 50000 points run at 10000 a second for 5 seconds, 350000 at 30000 a second for about
    // 11.7.
    const double speed = 10000.0 * std::max(score / 100000, 1);            // points a second
    if (score > 0 && !skipResults) StartCounter();
    for (float time = 0; time * speed < score && !skipResults; time += CountingStep()) {
        scoreResultLabel->SetLabel(engine::Format("{0:00000000}", int(time * speed)), true);
        co_await NextFrame();
    }
    scoreResultLabel->SetLabel(engine::Format("{0:00000000}", score));
    StopCounter();

    // KeepHighscore stands first because || would leave it out when isHighscore is already set,
    // and a score raised since then would not be stored.
    if (KeepHighscore() || isHighscore) co_await ShowHighscore();       // the last shots may have scored after GiveRewards
    isHighscore = false;
    co_await Rest(0.5f);
}

Routine ScreenLevelResults::ShowHighscore() {
    const Ref header = scoreHeaderLabel->object;
    // The header shrinks to nothing first, so its text and colours change unseen. It then grows a
    // little too large and settles at 1.
    co_await Resize(header, 1, 0, 0.25f);
    scoreHeaderLabel->text = Language::Get("T_RESULTS_NEW_HIGHSCORE");
    scoreHeaderLabel->color = highscoreHeaderColor;
    header->Get<engine::Outline>()->effectColor = highscoreHeaderOutlineColor;
    if (!skipResults) {
        highscoreFx->Play();
        Sounds::PlayInterface(SoundFxLabel::UiNewHighscoreFlash);
    }
    co_await Resize(header, 0, 1.1f, 0.25f);
    co_await Resize(header, 1.1f, 1, 0.15f);
}

// ---- medals

Routine ScreenLevelResults::CountMedals() {
    const Ref game = GameController::Instance();
    const int medals = game->collectedLevelMedals;
    if (medals > 0 && !skipResults) StartCounter();
    // time advances first and shown then grows by the new time, so the count speeds up: with steps
    // of 0.02 seconds, shown becomes 0.2, 0.6, 1.2 and 2.0.
    for (float time = 0, shown = 0; shown < float(medals) && !skipResults; time += CountingStep(), shown += time * 10) {
        medalsResultLabel->SetLabel(engine::ToText(int(shown)));
        co_await NextFrame();
    }
    shownMedals = medals;
    medalsResultLabel->SetLabel(engine::ToText(shownMedals));
    StopCounter();

    co_await Rest(0.5f);
    co_await ShowBonusLabel("T_DIFFICULTY_BONUS", game->difficulty.bonusMedals);
    co_await ShowBonusLabel("T_MULTIPLAYER_BONUS", game->multiplayer.bonusMedals);
    co_await Rest(0.5f);
}

// Changes only the display, as GiveRewards has already paid the bonus. With 30 medals and bonuses
// of 10 and 5, the label goes from 30 to 40 to 45.
Routine ScreenLevelResults::ShowBonusLabel(const char* textMakro, int bonusMedals) {
    if (bonusMedals < 1) co_return;
    medalBonusLabel->text = engine::ToText(Language::Get(textMakro), " ", bonusMedals);
    medalBonusLabel->object->SetActive(true);
    co_await FadeBonusLabel(0, 1);
    shownMedals += bonusMedals;
    medalsResultLabel->SetLabel(engine::ToText(shownMedals));
    Celebrate(*medalBonusFx, *medalsResultLabel);
    co_await Rest(0.75f);
    co_await FadeBonusLabel(1, 0);
    medalBonusLabel->object->SetActive(false);
    co_await Rest(0.25f);
}

Routine ScreenLevelResults::FadeBonusLabel(float from, float to) {
    constexpr float seconds = 0.25f;
    // The outline has a colour of its own, so its alpha has to follow the text's.
    engine::Outline& outline = *medalBonusLabel->object->Get<engine::Outline>();
    for (float time = 0; time < seconds && !skipResults; time += CountingStep()) {
        medalBonusLabel->color.a = outline.effectColor.a = engine::Lerp(from, to, time / seconds);
        co_await NextFrame();
    }
    medalBonusLabel->color.a = outline.effectColor.a = to;
}

// ---- the mission

Routine ScreenLevelResults::CountMission() {
    const Ref<MissionManager> missions = GameController::Instance()->missionManager;
    const bool isSolved = IsMissionSolved();
    const int reached = missions->GetMissionValue();
    missionResultLabel->object->SetActive(true);
    if (reached > 0 && !skipResults) StartCounter();
    // The count lasts one second whatever was reached, so time doubles as the fraction: for 8, the
    // label shows 4 after half a second.
    for (float time = 0; time < 1 && !skipResults; time += CountingStep()) {
        missionResultLabel->SetLabel(missions->GetMissionLabel(int(float(reached) * time)));
        co_await NextFrame();
    }
    missionResultLabel->SetLabel(missions->GetMissionLabel(reached));
    StopCounter();

    missionResultsIcon->sprite = isSolved ? missionSuccessSprite : missionFailureSprite;
    Sounds::PlayInterface(isSolved ? SoundFxLabel::checkmark : SoundFxLabel::checkmark_not);
    // Not awaited, so the icon grows during the hold below, which lasts longer than the 0.25
    // seconds it needs.
    Start(Resize(missionResultsIcon->object, 0, 1, 0.25f));
    co_await Hold(0.5f);

    if (isSolved) {
        missionReward->SetLabel(engine::ToText(missions->missionRewardXP));
        Celebrate(*missionRewardFx, *missionReward);
    }
    co_await Resize(missionReward->object->Parent(), 0, 1, 0.25f);
    co_await Rest(0.25f);
}

} // namespace Vask
