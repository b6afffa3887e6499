/*
 * Runs the life of a skill: Initialize copies one rank of the record, Enable subscribes to events,
 * Trigger starts the effect, and Update counts it down and ends it through CleanUp. Derived skills
 * fill in the steps between, such as PassedTriggerCheck, GetTargetForSkill and ApplyEffect. The
 * state they share is isActive, timer and affectedAircrafts, which Trigger sets and CleanUp relies
 * on. A block count common to all skills can stop them together, and a table makes skills by
 * label.
 */
#include "skills/pilot/PilotSkill.h"

#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "engine/base/Random.h"
#include "engine/content/Template.h"
#include "flow/game/GameController.h"
#include "save/statistics/RunStatisticsManager.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSystem.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

#include <map>

namespace Vask {

// ---- all skills

bool PilotSkill::globalSkillsToggle() {
    Ref game = GameController::Instance();
    return game && game->currentGameState() == GameState::GAMEPLAY && !globalSkillBlocks->Blocked();
}

void PilotSkill::SetGlobalSkillsToggle(bool allowed) {
    // Blocks are counted, so two calls with false need two calls with true before skills work
    // again.
    if (allowed) globalSkillBlocks->Release();
    else globalSkillBlocks->Add();
}

std::string PilotSkill::SkillDependencyString(SkillLabel skillLabel, int skillRank) {
    return engine::ToText(engine::NameOf(skillLabel), "_RANK_", skillRank);
}

static std::map<SkillLabel, SkillTable::Maker>& SkillMakers() {
    // Created on first use, because SKILL fills the table from static initialisers in other source
    // files, whose order C++ leaves open.
    static std::map<SkillLabel, SkillTable::Maker> makers;
    return makers;
}

// A label that is already listed keeps its first maker, and the result is false.
bool SkillTable::Add(SkillLabel label, Maker maker) { return SkillMakers().emplace(label, maker).second; }

std::unique_ptr<PilotSkill> SkillTable::Make(SkillLabel label) {
    const auto found = SkillMakers().find(label);
    return found == SkillMakers().end() ? nullptr : found->second();
}

// ---- set-up

void PilotSkill::Initialize(const PilotSkillData::Skill& skillData, int currentRank, Wingman& owner, Pilot& ownPilot) {
    name = skillData.skillName;
    skillType = skillData.skillType;
    skillLabel = skillData.skillLabel;
    skilledWingman = &owner;
    pilot = &ownPilot;
    rank = currentRank - 1;
    vibration = {skillData.useVibration,   skillData.vibrationType,   skillData.vibrationTarget, skillData.useAmpModifier,
                 skillData.ampModifierLow, skillData.ampModifierHigh, skillData.baseVibration};

    // Rank 3 reads entry 2. A rank of 0 becomes -1, then a huge index, and at() throws.
    const PilotSkillData::SkillRank& skillRank = skillData.skillRanks.at(std::size_t(rank));
    duration = skillRank.skillDuration;
    cooldown = skillRank.coolDownTime;
    chance = skillRank.skillChance;
    skillModifiers = skillRank.skillModifiers;
    abilityValue = Value(0);
    skillLogInfo = {skillLabel, abilityValue, skilledWingman, {}};
    // Needs the name, type and owner from above, because the displays are made with them.
    // SetupModifiers comes last, so a derived skill finds everything else filled in and may change
    // it.
    TakePictures(skillData, skillRank);
    SetupModifiers(skillModifiers);
}

void PilotSkill::Enable() {
    disabled = false;
    Setup();
}

void PilotSkill::Setup() {
    timer = 0;
    Ref wingmen = WingmanManager::Instance();
    if (!wingmen) return;
    // Enable may come twice in a row; AddUnique keeps a handler from being called twice.
    wingmen->onWingmanDied.AddUnique(this, &PilotSkill::OnWingmanDied);
    wingmen->onWingmanRespawning.AddUnique(this, &PilotSkill::OnWingmanRespawning);
}

void PilotSkill::Disable() {
    disabled = true;
    if (isActive) CleanUp();
}

// ---- going off

bool PilotSkill::MayTrigger() {
    // PassedTriggerCheck may show the player a refusal, so it runs only after the cooldown check:
    // a skill that is still cooling down shows no words.
    return !disabled && globalSkillsToggle() && cooldownTimer() <= 0 && PassedTriggerCheck() && !pilot->skillsBlocked();
}

bool PilotSkill::Trigger(bool forced) {
    if (!forced && !MayTrigger()) return false;
    // Undoes the running effect before it is applied anew, or its changes would pile up. This must
    // happen before affectedAircrafts is replaced, because CleanUp removes the buff icons from the
    // old targets. An effect without a duration is not ended here.
    if (forced && isActive && duration > 0) CleanUp();
    isActive = true;
    timer = duration;
    SetCooldownTimer(cooldown);
    affectedAircrafts = GetTargetForSkill();

    if (displayIcons) DisplayIcon(affectedAircrafts);
    if (displayFullscreenEffect) DisplayFullScreenEffect(currentFullScreenEffect, 0.5f, 2);
    if (autoDisplayBuff) DisplayBuff(affectedAircrafts);
    if (vibration.isUsed) PlayVibration();
    ApplyEffect(Wingmen(affectedAircrafts));        // a copy, because the effect may change the list

    // Taken after ApplyEffect, so that the statistics see the list as the effect has left it.
    skillLogInfo.affectedWingmen = affectedAircrafts;
    Ref game = GameController::Instance();
    if (game && game->runStatisticsManager) game->runStatisticsManager->SomeSkillHasBeenTriggered(&skillLogInfo);
    return true;
}

void PilotSkill::CleanUp() {
    timer = 0;
    isActive = false;
    if (autoDisplayBuff) EndBuffDisplay();
    changes.Undo();
}

// ---- in every frame

bool PilotSkill::MayUpdate() const {
    return !disabled && !VaskTime::isPaused && skilledWingman && skilledWingman->state == WingmanState::ACTIVE;
}

void PilotSkill::Update() {
    if (!MayUpdate()) return;
    const bool areSkillsOn = globalSkillsToggle();
    // Ends a timed effect in this same frame: 0 minus the frame's time is not above 0, so the
    // check below calls CleanUp. Effects with a duration of 0 or less skip that check and go on.
    if (!areSkillsOn) timer = 0;
    if (endsWithCurse && skilledWingman->isGhostified) timer = 0;
    if (isActive && duration > 0 && (timer -= DeltaTime()) <= 0) CleanUp();
    if (areSkillsOn) UpdateCooldown();
    if (periodicalTrigger && IsDueAgain()) Trigger(false);
}

void PilotSkill::UpdateCooldown() {
    // Stands still while the effect runs, although Trigger has already set it. With a duration of
    // 5 and a cooldown of 10, the skill is ready again about 15 seconds after it went off.
    if (!isActive && ownCooldownTimer > 0) ownCooldownTimer -= DeltaTime();
}

bool PilotSkill::IsDueAgain() const {
    const Wingman& owner = *skilledWingman;
    // Only this kind of hindrance holds back a periodical skill here; others count only if the
    // skill's PassedTriggerCheck asks for them.
    const bool hasBolted = owner.hindrance && owner.hindrance->GetIsActive() && owner.hindrance->type == HINDRANCE_TYPE::ACROPHOBIA;
    return !isActive && cooldownTimer() <= 0 && !pilot->skillsBlocked() && owner.object->IsActive() && !owner.alreadyDeadOrGone && !hasBolted;
}

// ---- tools for derived skills

static const SceneObject* TopOfTemplate(const PilotSkill::Templates& templates, std::size_t index) {
    return index < templates.size() && templates[index] ? templates[index]->Root() : nullptr;
}

const SceneObject* PilotSkill::EffectTemplate(std::size_t index) const { return TopOfTemplate(effectTemplates, index); }
const SceneObject* PilotSkill::SkillTemplate(std::size_t index) const { return TopOfTemplate(skillTemplates, index); }

float PilotSkill::DeltaTime() { return VaskTime::gameUITimeInfo.deltaTime; }

bool PilotSkill::RollChance() const { return engine::Random::Play().Value() <= chance; }

bool PilotSkill::IsDue(float& countdown, float interval) {
    // Tested before the subtraction, so a countdown of 0 is due at once. With an interval of 1 and
    // frames of 0.25, the next four calls return false, the last of them reaching 0, and the fifth
    // returns true.
    const bool isDue = countdown <= 0;
    countdown = isDue ? interval : countdown - DeltaTime();
    return isDue;
}

void PilotSkill::ListenToDamage() {
    Ref game = GameController::Instance();
    if (game && game->runStatisticsManager) game->runStatisticsManager->OnDamaged.AddUnique(this, &PilotSkill::OnDamaged);
}

bool PilotSkill::IsOwner(const Ref<VaskModularUnit>& unit) const { return unit && unit.Get() == skilledWingman.Get(); }

bool PilotSkill::IsOwnerHindered() const { return skilledWingman->hindrance && skilledWingman->hindrance->GetIsActive(); }

float PilotSkill::AltitudeScale() const {
    return (skilledWingman->altitude ? skilledWingman->altitude : CameraSystem::Instance()->currentAltitude)->scaleFactor;
}

static PilotSkill::Wingmen GoodGuys(bool withDeadGuys, bool withoutGhosts) {
    Ref wingmen = WingmanManager::Instance();
    if (!wingmen) return {};
    const std::vector<Wingman*> found = wingmen->GetGoodGuys(withDeadGuys, withoutGhosts);
    return {found.begin(), found.end()};
}

PilotSkill::Wingmen PilotSkill::LivingFriends(bool withoutGhosts) { return GoodGuys(false, withoutGhosts); }
PilotSkill::Wingmen PilotSkill::AllFriends() { return GoodGuys(true, false); }

RoutineHandle PilotSkill::Start(Routine routine) {
    Ref pilots = PilotSystem::Instance();
    // The routine belongs to the pilot system, not to the owner, and so outlives the aircraft. If
    // that system is absent or inactive, the routine is dropped and the handle is null.
    return pilots && pilots->object->IsActive() ? pilots->Start(std::move(routine)) : nullptr;
}

} // namespace Vask
