/*
 * Drives a boss fight as two nested state machines, one for the boss and one for its current
 * phase. Preload builds phases, motion and drops; Spawn enters the boss into the level but leaves
 * it without a phase. SetTriggerForNextPhase picks the next index and raises a flag, which the
 * next active Tick answers by running START, EXECUTION and END. The phase then rests in PAUSED
 * until the trigger is called again. Ending the last phase also counts as the boss's death.
 */
#include "bosses/common/Boss.h"

#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "core/types/SoundFxLabel.h"
#include "database/events/EventData_Stage.h"
#include "engine/animation/Animator.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/HUDManager.h"
#include "hud/indicators/HUD_BossIndicator.h"
#include "hud/labels/LabelOverlay.h"
#include "missions/drops/DropManager.h"
#include "motion/MotionHandler.h"
#include "motion/motions/RelativeMotions.h"
#include "save/profile/CurrentProfile.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/BossPreloader.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/LayerManager.h"
#include "world/layers/ShaderManager.h"
#include "world/screen/ScreenEffects.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

FIELDS(Boss, VaskModularUnit, bossDifficulty, PLAYER_TARGET_CHANGE_TIME, bossAnimator)

// ---- while the level loads

void Boss::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    // Comes first because the phase records and the drops are chosen by this difficulty.
    currentGameDifficulty = CurrentDifficulty();
    Initialize();
    altitude = ALTITUDE::GetAltitudeFromEnum(bossEventData.spawnAltitude);
    faction = GameConstants::GetCampaignEnemyFaction(CurrentCampaign());
    immunities = data.immunities.value_or(ImmunityData());
    if (!bossAnimator) bossAnimator = object->Get<engine::Animator>();
    // The animator rests until Animate sends its first trigger and switches it on.
    if (bossAnimator) bossAnimator->SetEnabled(false);
    initialAngle = bossEventData.spawnAngle;
    object->SetLocalAngles({0, 0, initialAngle});

    // Without records for this difficulty the boss gets no phases from them and no projectiles,
    // and the rest of the setup still runs.
    phaseRecords = data.GetPhaseDataByDifficulty(currentGameDifficulty);
    if (phaseRecords) GeneratePhases();
    for (const Ref<WeakSpot>& spot : bossWeakSpotList) spot->collisionAbortRules.emplace_back(this, &Boss::OnlyWarns);
    phaseCount = int(phases.size());
    // The qualified name takes the sum of this class even if a derived boss overrides
    // currentHealth. It is read while the weak spots are still unhurt, so it can serve as the
    // maximum.
    maxHealth = Boss::currentHealth();
    SetupMotion();
    SetupDrops();
    SetupGraphicalRepresentation();
    GameController::Instance()->onGameOver.Add(this, &Boss::OnGameOver);
    if (phaseRecords) ProjectilePool::Instance()->GenerateBossProjectiles(*phaseRecords);
}

// Fills up to one phase for each record. Phases that were already added with a plan of their own
// are kept, and just the remaining records get an empty plan.
void Boss::GeneratePhases() {
    while (phases.size() < phaseRecords->size()) AddPhase({});
}

// The number of phases so far is also the index of the record for the new one, so phases have to
// be added in the order of the records.
BossPhase& Boss::AddPhase(BossPhasePlan plan) { return phases.emplace_back(*this, phaseRecords->at(phases.size()), std::move(plan)); }

void Boss::SetupMotion() {
    // A boss without phases starts with a base speed of 0. Hovering and tilting are added below
    // only if their values are above 0.
    motionHandler->Initialize(this, phases.empty() ? 0 : phases.front().baseSpeed, 1, std::nullopt, true, true, false);
    if (bossData->idleSpeed > 0)
        motionHandler->RegisterBehaviour(std::make_shared<RandomHoverMotion>(this, bossData->idleSpeed, Vec2(0, 1), Vec2(bossData->hoverValue)));
    if (bossData->maxTilt > 0) motionHandler->RegisterBehaviour(std::make_shared<TiltMotion>(this, 1.0f, bossData->maxTilt, false, 2.0f));
}

void Boss::SetupDrops() {
    const auto isNotHarder = [this](const auto& entry) { return entry.gameDifficulty <= currentGameDifficulty; };
    if (const auto& entries = bossData->dropConfiguration; !entries.empty()) {
        // Takes the last entry before the first harder one, which relies on entries that are
        // sorted by rising difficulty. With entries for 1, 3 and 5, difficulty 4 gets the entry
        // for 3. If even the first entry is harder, that one is used, so a list that is not empty
        // always yields a choice.
        const auto harder = std::ranges::find_if_not(entries, isNotHarder);
        const DropConfiguration& chosen = harder == entries.begin() ? *harder : *std::prev(harder);
        Ref drops = GameController::Instance()->dropManager;
        dropConfig.dropBagData = drops ? drops->GetSpecificDropBag(chosen.dropBagID) : nullptr;
        // The modifier scales the bag's own chance: 0.2 with a modifier of 1.5 gives 0.3. Without
        // a bag the chance is 0.
        dropConfig.dropBagDropChance = dropConfig.dropBagData ? dropConfig.dropBagData->dropBagBaseChance * chosen.dropBagDropModifier : 0;
    }

    // Sorts a copy, so the boss data keeps its order.
    auto hurdles = bossData->powerUpDropHurdles;
    std::ranges::stable_sort(hurdles, {}, &BossData::PowerUpDropHurdle::gameDifficulty);
    // Each fitting entry overwrites the one before, so the hardest that is not above the current
    // difficulty wins. The stable sort lets the later of two equal entries win. Unlike the drop
    // bags, there is no fallback to a harder entry.
    for (const BossData::PowerUpDropHurdle& entry : hurdles)
        if (isNotHarder(entry)) dropHurdles = entry.healthValues;
    std::ranges::sort(dropHurdles);
}

void Boss::SetupGraphicalRepresentation() {
    LayerManager::SetupBaseRenderers(*this, object);
    temporaryRenderer.Clear();
    LayerManager::Sort(this, LayerManager::GetSortingLayerForALtitude(altitude), false);
    shaderManager = object->GetOrAdd<ShaderManager>();
    shaderManager->Initialize(true);
}

// ---- entering and leaving the level

void Boss::Spawn(ALTITUDE* spawnAltitude) {
    state = BossState::SPAWN;
    // Minus one means no phase yet, so the first SetTriggerForNextPhase leads to phase 0.
    currentPhaseIndex = -1;
    AdjustForNewAltitude(spawnAltitude, true, true);
    // This only connects the bar with the boss. StartNewPhase slides it into view.
    CreateBossBar();
    Ref game = GameController::Instance();
    game->activeBattleParticipants->Register(this, false);
    // AddUnique keeps a second Spawn from subscribing the same handlers twice.
    game->OnPlayerDeath.AddUnique(this, &Boss::PlayerKilled);
    game->OnPlayerRespawn.AddUnique(this, &Boss::PlayerRevived);
    object->SetActive(true);
    object->SetLocalAngles({0, 0, initialAngle});
}

void Boss::Despawn() {
    // The game controller may already be gone. If it is there, the handlers have to be removed, or
    // it would go on calling a destroyed boss.
    if (Ref game = GameController::Instance()) {
        game->onGameOver.Remove(this, &Boss::OnGameOver);
        game->OnPlayerDeath.Remove(this, &Boss::PlayerKilled);
        game->OnPlayerRespawn.Remove(this, &Boss::PlayerRevived);
    }
    engine::Destroy(object);
}

// Starts the idle sound again, which ended when a cutscene switched the boss off.
void Boss::OnActivated() {
    VaskModularUnit::OnActivated();
    // The exchange clears the flag, so one interruption restarts the sound once. A sound that was
    // not playing before stays silent.
    if (std::exchange(idleSoundRests, false)) PlayIdleSound(idleSoundLabel, idleSoundSource.Get());
}

void Boss::OnDeactivated() {
    // Has to be read before StopNow, after which the sound would no longer count as playing.
    idleSoundRests = idleSound.IsPlaying();
    idleSound.StopNow();
    VaskModularUnit::OnDeactivated();
}

void Boss::PlayIdleSound(SoundFxLabel label, SceneObject* source) {
    // While an idle sound plays, a further call changes nothing, even with another label.
    // Otherwise label and source are kept, so that OnActivated can start the same sound again.
    if (idleSound.IsPlaying()) return;
    idleSoundLabel = label;
    idleSoundSource = source ? source : object;
    idleSound = Sounds::Play(label, {.source = idleSoundSource.Get(), .alwaysHearable = true});
}

// ---- the boss's health bar

static constexpr float bossBarSlide = 0.5f;     // seconds

// Gives null if there is no HUD or it has no display for bosses, so callers have to test the
// result.
HUD_BossIndicator* Boss::BossBar() {
    Ref hud = GameController::Instance()->hudManager;
    const TopDisplayData* display = hud ? hud->GetSpecificTopDisplay(TopDisplayGroup::BOSS) : nullptr;
    return display ? display->rectTransform->object->Get<HUD_BossIndicator>() : nullptr;
}

void Boss::CreateBossBar() {
    bossIndicator = BossBar();
    if (bossIndicator) bossIndicator->Initialize(this);
}

void Boss::ShowBossBar() {
    if (Ref hud = GameController::Instance()->hudManager) hud->ShowSpecificTopDisplay(TopDisplayGroup::BOSS, bossBarSlide, true);
}

void Boss::HideBossBar() {
    if (Ref hud = GameController::Instance()->hudManager) hud->HideSpecificTopDisplay(TopDisplayGroup::BOSS, bossBarSlide, true);
}

// Optional weak spots do not count: two required spots with 300 and 200 and an optional one with
// 100 give 500.
float Boss::currentHealth() const {
    float health = 0;
    for (const Ref<WeakSpot>& spot : bossWeakSpotList)
        if (spot && !spot->isOptional) health += spot->healthHandler->hp;
    return health;
}

// ---- phases

BossPhase* Boss::CurrentPhase() { return std::size_t(currentPhaseIndex) < phases.size() ? &phases[std::size_t(currentPhaseIndex)] : nullptr; }

std::vector<Ref<WeakSpot>> Boss::CurrentWeakSpots() { return CurrentPhase() ? CurrentPhase()->weakSpotList : std::vector<Ref<WeakSpot>>(); }

std::vector<Ref<BossWeapon>> Boss::currentWeapons() { return CurrentPhase() ? CurrentPhase()->bossWeaponUnits : std::vector<Ref<BossWeapon>>(); }

// Only asks for the phase; the next Tick that finds the boss active starts it. With three phases
// the index runs from -1 through 0, 1 and 2, and a further call gives -1 again and makes the boss
// INACTIVE.
void Boss::SetTriggerForNextPhase() {
    if (state == BossState::SPAWN) state = BossState::ACTIVE;
    greenLightNextPhase = true;
    currentPhaseIndex = GetNextPhaseIndex(currentPhaseIndex);
}

int Boss::GetNextPhaseIndex(int lastPhaseIndex) {
    if (lastPhaseIndex + 1 < phaseCount) return lastPhaseIndex + 1;
    state = BossState::INACTIVE;
    return -1;
}

void Boss::Tick() {
    if (VaskTime::isPaused) return;
    // Set before the state is tested, so that animations also follow the time scale while the boss
    // is not yet active.
    if (bossAnimator) bossAnimator->speed = GlobalController::Instance()->skipTimeScale * animatorSpeedFactor;
    if (state != BossState::ACTIVE) return;
    BossPhase* phase = CurrentPhase();
    if (!phase) return Despawn();

    for (auto& [part, seconds] : secondsToLeave) seconds -= DeltaTime();
    // Starting a phase sets START, so OnPhaseStarted runs in this same frame. PhaseExecution
    // follows from the next frame on, since each Tick handles one state.
    if (greenLightNextPhase) StartNewPhase();
    switch (currentPhaseState) {
        case PhaseState::START: return OnPhaseStarted();
        case PhaseState::EXECUTION:
            phase->PhaseExecution();
            CheckForPowerUp();
            if (phase->PhaseIsFinished()) currentPhaseState = PhaseState::END;
            return;
        case PhaseState::END:
            // OnPhaseEnd tells subscribers, who may already ask for the next phase and so change
            // currentPhaseIndex. The pointer taken above still means the phase that has ended, so
            // PhaseEnded reaches the right one.
            phase->Stop();
            OnPhaseEnd(currentPhaseIndex);
            return phase->PhaseEnded();
        case PhaseState::PAUSED: return;
    }
}

// Gives the body the colliders of the new phase. They kill pilots who touch them, but shots pass through them to the weak spots.
void Boss::StartNewPhase() {
    currentPhaseState = PhaseState::START;
    greenLightNextPhase = false;
    colliderHandler->DisableAllColliders(false);
    colliderHandler->Initialize(CurrentPhase()->phaseColliderData, this, true, true);
    colliderHandler->SetColliderType(ColliderType::PROJECTILE);
    debuffHandler->CleanUpDebuffs(false);
    ShowBossBar();
    Ref screen = ScreenEffects::Instance();
    if (currentPhaseIndex == 0 && screen && screen->labelOverlay) screen->labelOverlay->ShowFightCall();
    GiveTimeToLeave();
}

void Boss::OnPhaseStarted() {
    BossPhase& phase = *CurrentPhase();
    // Set before the calls below, so that a state they choose themselves is not overwritten.
    currentPhaseState = PhaseState::EXECUTION;
    phase.Initialize(0);
    phase.PhaseSetup();
    // The index counts from zero, so the first phase fires "Phase_0_Start".
    Animate(engine::ToText("Phase_", currentPhaseIndex, "_Start").c_str());
    onPhaseStarted(currentPhaseIndex);
    for (const Ref<SceneObject>& hidden : phase.inactivePhaseTransforms) {
        if (!hidden) continue;
        // The search covers active objects only, so it has to come before the object is switched
        // off.
        if (auto* colliders = hidden->GetInChildren<ColliderHandler>(engine::ActiveOnly)) colliders->DisableAllColliders(false);
        hidden->SetActive(false);
    }
    enteredBattleArea = true;
}

// Ends the squad's debuffs, and all shots but those of the squad. Enemies that are left can no longer kill a pilot.
void Boss::SpareSquad() {
    for (Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(true, false)) {
        pilot->healthHandler->keepHealthAtOne = true;
        pilot->debuffHandler->CleanUpDebuffs(false);
    }
    ProjectilePool::Instance()->ClearScreenOfOtherProjectiles();
}

void Boss::OnPhaseEnd(int phase) {
    // True for the last phase: with three phases, when the index is 2. An earlier phase skips this
    // block and just pauses.
    if (currentPhaseIndex + 1 == phaseCount) {
        // Set before onBossKilled is raised, so that its subscribers already see the boss as
        // killed.
        isKilled = true;
        colliderHandler->DisableAllColliders(false);            // a wreck that falls on the squad does not hurt it
        SpareSquad();
        // With lightning, the boss's end would flash more than three times a second, which can cause epileptic seizures.
        if (Ref weather = GameController::Instance()->weatherManager) weather->TurnOffbyType(WeatherType::THUNDER);
        onBossKilled();
        HideBossBar();
        if (Ref preloader = BossPreloader::Instance()) preloader->bossKilled = true;
        GameController::Instance()->activeBattleParticipants->DeRegister(this);
    }
    // Holds the boss until the next phase is asked for. Being set before onPhaseFinished, it is
    // already in place when subscribers react.
    currentPhaseState = PhaseState::PAUSED;
    if (Ref screen = ScreenEffects::Instance()) screen->HideWarningMessage(true);           // it may show a hint for this phase
    onPhaseFinished(phase);
}

void Boss::EndCurrentPhase() {
    // Goes through a copy of the list, so a death that changes the phase's own list does not
    // disturb the loop. The phase state is left alone: Tick moves on to END once PhaseIsFinished
    // agrees.
    for (const Ref<WeakSpot>& spot : CurrentWeakSpots()) DestroyWeakSpot(spot.Get());
}

void Boss::DestroyWeakSpot(WeakSpot* spot) {
    // Deals exactly the health that is left. A null spot is ignored, so callers need not test for
    // it.
    if (spot) spot->healthHandler->ForcedDamage(spot->healthHandler->hp, false);
}

void Boss::Animate(const char* trigger) const {
    if (!bossAnimator) return;
    // Has to be enabled here, because Preload switched the animator off.
    bossAnimator->SetEnabled(true);
    bossAnimator->SetTrigger(trigger);
}

float Boss::DeltaTime() const { return timeRef->deltaTime; }

} // namespace Vask
