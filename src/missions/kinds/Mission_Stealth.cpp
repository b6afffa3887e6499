/*
 * Moves the squad between hiding and being seen, and loses the mission after too many alarms.
 * Being spotted or damaged leads to OnPlayerSpottedByEnemy, which reveals the squad and restarts
 * the timer. DoUpdate then takes the state from ACTIVE through PAUSED to INACTIVE, or from
 * FINAL_ALARM to FAILED. When an alarm is over it notifies the manager, and the handler of
 * onAlertReset hides the squad again. `hiding` and `pauseSafety` hold what is forbidden meanwhile,
 * so clearing these lists is what gives the freedoms back.
 */
#include "missions/kinds/Mission_Stealth.h"

#include "audio/Sounds.h"
#include "core/constants/Missions.h"
#include "core/time/VaskStopwatchManager.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/indicators/HUD_MissionIndicator.h"
#include "hud/labels/BitmapFontLabel.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "missions/MissionManager.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "save/statistics/ScoreCalculator.h"
#include "story/text/Language.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/SpecialInterestObject.h"
#include "world/camera/BattleArea.h"
#include "world/layers/ShaderManager.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/VignetteOverlay.h"

namespace Vask {

FIELDS(Mission_Stealth, Mission)

namespace {

constexpr char alarmSign = '<';         // the HUD's font shows it as the sign of an alarm
constexpr float lightChange = 1;        // seconds in which the map takes on the colour of an alarm, or loses it

VignetteOverlay& Frames() { return *ScreenEffects::Instance()->vignetteOverlay; }

// Gives null if there is no map layer or the layer has no colorizer, so callers must test the
// result.
LevelBackgroundColorizer* MapLight() {
    const Ref<LevelBackgroundLayer>& map = GameController::Instance()->levelBackgroundManager->mapBackgroundLayer;
    return map ? map->backgroundColorizer.Get() : nullptr;
}

// Reveal calls this when the hiding ends, and OnLevelFinish at the end of the level. Nothing is
// recorded before a stopwatch exists, which Hide sees to.
void RegisterUndetectedTime() {
    const auto& stopwatch = GameController::Instance()->MissionTimerStopwatch;
    if (!stopwatch) return;
    engine::LogInfo("Elapsed StealthSkill Time: ", stopwatch->TotalSeconds());
    GlobalStatisticsManager::Instance()->RegisterUndetectedTime(stopwatch->Stop());
}

} // namespace

// ---- set-up

void Mission_Stealth::Initialize(const MissionData& missionData) {
    Mission::Initialize(missionData);
    record = &dynamic_cast<const MissionData_Stealth&>(missionData);
    allowedAlarms = ByDifficulty(record->allowedAlarmsEasy, record->allowedAlarms, record->allowedAlarmsHard);
    missionManager->missionIndicator->missionProgressText->useOutline = false;
    missionManager->missionIndicator->BlinkingColor = Color{1, 1, 1, 1};
    // Shows one sign for each allowed alarm, so 3 alarms give "<<<". The lower limit of 0 matters
    // because a negative number would turn into a huge length.
    missionManager->SetMissionProgress(std::string(std::size_t(std::max(allowedAlarms, 0)), alarmSign), 0);
    GameController::Instance()->onLevelLoaded.Add(this, &Mission_Stealth::OnLevelLoaded);
    SetMissionState(State::Active);
}

// Runs once, because it takes itself off the event. Until then `mapToggleObjects` is empty, and
// hiding or revealing switches no map objects.
void Mission_Stealth::OnLevelLoaded() {
    Ref game = GameController::Instance();
    const auto found = game->levelBackgroundManager->GetSpecificSpecialInterestObject(SpecialInterestType::TRIGGER_TOGGLE, true);
    mapToggleObjects.assign(found.begin(), found.end());
    game->onLevelLoaded.Remove(this, &Mission_Stealth::OnLevelLoaded);
}

void Mission_Stealth::RegisterCallbacks(bool listens) {
    Ref game = GameController::Instance();
    if (!game || !missionManager) return;
    Listen(listens, missionManager->onPlayerSpottedByEnemy, &Mission_Stealth::OnPlayerSpottedByEnemy);
    Listen(listens, missionManager->onAlertReset, &Mission_Stealth::OnAlertReset);
    Listen(listens, missionManager->onLevelFinish, &Mission_Stealth::OnLevelFinish);
    if (game->runStatisticsManager) Listen(listens, game->runStatisticsManager->OnDamaged, &Mission_Stealth::OnDamageAlarm);
    Listen(listens, game->onContinueScreen, &Mission_Stealth::EndAlarmSound);
    Listen(listens, game->onGameOver, &Mission_Stealth::EndAlarmSound);
}

// ---- alarms

void Mission_Stealth::OnDamageAlarm(UnitType, UnitType, bool, DamageInfo* dmgInfo) {
    // Damage marked as a debuff raises no alarm. Other damage passes through the same checks as
    // being spotted.
    if (!dmgInfo->m_IsDebuff) OnPlayerSpottedByEnemy();
}

void Mission_Stealth::OnPlayerSpottedByEnemy() {
    // An alarm counts only from INACTIVE. Further hits during an alarm or the pause after it
    // therefore cost nothing.
    if (alarmState != AlarmState::INACTIVE || !IsActive()) return;
    missionManager->OnPlayerSpottedByEnemyShoutOut();
    GameController::Instance()->AvmNoPanicProgress = false;
    ++alarmsTriggered;
    // This must come before the change of state: in FINAL_ALARM, ToggleStealthMode would return
    // before Reveal, and the last alarm would go unseen and unheard.
    ToggleStealthMode(false, true);
    // With 3 allowed alarms, the first and second become ACTIVE and the third becomes FINAL_ALARM.
    ChangeTo(alarmsTriggered < allowedAlarms ? AlarmState::ACTIVE : AlarmState::FINAL_ALARM);
    if (IsLost()) MissionFailed();
}

// Shows the number of alarms as the mission's progress. The screen with the level's results shows it, too.
void Mission_Stealth::ReportAlarms() {
    missionManager->missionIndicator->MarkSymbols(0);
    missionManager->missionProgressInfo.labelSuffix = alarmSign;
    missionManager->SetMissionProgress(alarmsTriggered, allowedAlarms);
}

// Shows the failure. The mission stays Active until the last alarm has died down.
void Mission_Stealth::MissionFailed() {
    missionManager->OnLevelFailed();
    missionManager->EndMission(false, true, true);
    ToggleWingmenVisibility(true);
}

// The timer restarts with the state, so that each phase is measured from zero.
void Mission_Stealth::ChangeTo(AlarmState next) {
    alarmState = next;
    alarmTimer = 0;
}

void Mission_Stealth::DoUpdate() {
    using enum AlarmState;
    if (alarmState == INACTIVE || alarmState == FAILED) return;
    alarmTimer += VaskTime::gameplayAndFX.deltaTime;
    // An ordinary alarm lasts as long as the record says. The pause and the final alarm both last
    // ALARM_PAUSE.
    if (alarmTimer < (alarmState == ACTIVE ? record->alarmDuration : GameConstants::Missions::ALARM_PAUSE)) return;
    if (alarmState == ACTIVE) {
        // The state is PAUSED before the manager is told, so a spotting raised from that call is
        // ignored.
        ChangeTo(PAUSED);
        missionManager->OnAlertReset();
        ToggleInvulnerability(true);
    } else if (alarmState == PAUSED) {
        // Here the state is INACTIVE first, so a spotting raised from the manager's call already
        // counts as a new alarm.
        ChangeTo(INACTIVE);
        missionManager->OnSpottingPlayerAgain();
        ToggleInvulnerability(false);
    } else {
        // FAILED makes the next update return at once, so this end is reached only once.
        ChangeTo(FAILED);
        Frames().StopVignettes();
        SetMissionState(State::Failed);
        GiveBack();
        ReportAlarms();
    }
}

void Mission_Stealth::OnLevelFinish() {
    constexpr int bonus = 50000;
    constexpr float bonusFactor = 3;
    GiveBack();
    ReportAlarms();
    if (!IsLost()) {
        Succeed();
        // Passes the alarms left and the alarms allowed: with 3 allowed and 1 raised, these are 2
        // and 3.
        ScoreCalculator::Instance()->EnqueueBonusScore(bonus, bonusFactor, BonusScoreConditionType::MISSION, float(allowedAlarms - alarmsTriggered),
                                                       float(allowedAlarms), BattleArea::Instance()->object);
    }
    if (const SceneObject* frame = Frames().GetVignetteObject(VignetteType::BLOODFRAME); frame && frame->IsActiveSelf()) Frames().StopVignettes();
    RegisterUndetectedTime();
}

// ---- hidden or seen

void Mission_Stealth::ToggleStealthMode(bool stealthmode, bool includeVisibility) {
    // The transparency changes even after the mission is decided. The rest below does not, so a
    // late call cannot take the freedoms away again or restart the siren.
    if (includeVisibility) ToggleWingmenVisibility(!stealthmode);
    if (IsLost() || state == State::Succeeded) return;
    if (stealthmode) Hide();
    else Reveal();
    for (const Ref<SpecialInterestObject>& thing : mapToggleObjects)
        if (thing) thing->RendererToggle(!stealthmode);
}

void Mission_Stealth::Hide() {
    Ref game = GameController::Instance();
    if (game->MissionTimerStopwatch) game->MissionTimerStopwatch->Start(true);
    else game->MissionTimerStopwatch = VaskStopwatchManager::Instance()->GetNewStopwatch(true);
    // Dropping the old blocks first keeps a second call from piling up more of them.
    hiding.clear();
    // The squad may neither shoot nor use skills, while the others lose only their fire. The
    // players' displays go into the same list, so one clear brings everything back together.
    for (Freedom freedom : {Freedom::FIRE, Freedom::USE_SKILLS}) hiding.push_back(game->Hold(Side::SQUAD, freedom));
    hiding.push_back(game->Hold(Side::REST, Freedom::FIRE));
    for (const Player* player : WingmanManager::Instance()->GetActivePlayers())
        if (player->playerUi) hiding.emplace_back(player->playerUi->hiding);

    Frames().StopVignettes();
    EndAlarmSound();
    if (LevelBackgroundColorizer* light = MapLight()) light->RestoreBackgroundColor(lightChange);
}

void Mission_Stealth::Reveal() {
    RegisterUndetectedTime();
    Frames().StartVignetteFrame(ALARM_COLOR);
    SceneObject* everywhere = BattleArea::Instance()->object;
    // A siren that still sounds is kept, so that two never overlap.
    if (!alarmSound.IsPlaying()) alarmSound = Sounds::Play(SoundFxLabel::StealthAlarm, {.source = everywhere});
    MissionUiAlarmTriggered();
    if (LevelBackgroundColorizer* light = MapLight()) light->ChangeBackgroundColor(record->alertSaturation, record->alertBackgroundColor, lightChange);
    hiding.clear();
}

// Ends the siren, the warning and the alarm's light. Also lets everybody shoot, use skills and be hurt again, because the level
// may go on after the mission.
void Mission_Stealth::GiveBack() {
    EndAlarmSound();
    ScreenEffects::Instance()->HideWarningMessage(true);
    if (LevelBackgroundColorizer* light = MapLight()) light->RestoreBackgroundColor(lightChange);
    hiding.clear();
    pauseSafety.clear();
}

void Mission_Stealth::MissionUiAlarmTriggered() const {
    missionManager->missionIndicator->MarkSymbols(alarmsTriggered);
    // The last alarm gets no advice to stay hidden. This test also keeps the division below from
    // meeting zero, because beyond it at least one alarm is allowed.
    if (alarmsTriggered >= allowedAlarms) return;
    // The number after the 2 grows with the alarms: with 4 allowed, it is 2.5, then 5, then 7.5.
    ScreenEffects::Instance()->ShowWarningMessage(Language::Get("T_WARNING_STAYHIDDEN"), std::string(std::size_t(alarmsTriggered), alarmSign), 2,
                                                  10.0f / float(allowedAlarms) * float(alarmsTriggered), true, true, false);
}

void Mission_Stealth::EndAlarmSound() {
    alarmSound.End(nullptr);
}

void Mission_Stealth::ToggleWingmenVisibility(bool visible) {
    constexpr int aboveAllTints = 666;
    // The list is made once and then kept, because it remembers each wingman's tint between calls.
    // Wingmen that have gone since are skipped.
    if (affectedWingmen.empty())
        for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(true, false)) affectedWingmen.push_back({wingman});
    for (auto& [wingman, stealthId] : affectedWingmen) {
        if (!wingman) continue;
        wingman->healthHandler->SetNewMaxHitAlpha(visible ? 1 : STEALTH_COLOR.a);
        // The old tint goes in both cases, so hiding twice still leaves a single one. The exchange
        // forgets its number at the same time, so that it is not handed back twice.
        wingman->shaderManager->RemoveColorAction(std::exchange(stealthId, ShaderManager::Refused));
        if (visible) continue;
        stealthId = wingman->shaderManager->AddColorAction(aboveAllTints, 1, true, 1, 0, true, false, {STEALTH_COLOR});
        wingman->healthHandler->ResetToMaxAlpha();
    }
}

void Mission_Stealth::ToggleInvulnerability(bool enabled) {
    // Switching off needs no more than this clear. Switching on starts from an empty list, so each
    // wingman holds one block.
    pauseSafety.clear();
    for (const AffectedWingman& affected : affectedWingmen)
        if (enabled && affected.wingman) pauseSafety.push_back(affected.wingman->Hold(Freedom::BE_HURT));
}

} // namespace Vask
