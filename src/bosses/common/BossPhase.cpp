/*
 * Builds one phase of a boss fight from its record and its plan, and then plays it frame by frame.
 * In the fight, Initialize has to come first, because it chooses the current sub-phase and resets
 * the step state; PhaseSetup follows, and then PhaseExecution plays a frame of the current step
 * and moves on when Take reports it done. A script for the whole phase takes the same path, as the
 * first step of a single sub-phase. Meanwhile, destroyed weak spots lower a count through their
 * event, and PhaseIsFinished reads that count, the plan's own condition or the end of the script.
 */
#include "bosses/common/BossPhase.h"

#include "bosses/common/Boss.h"
#include "bosses/common/BossWeapon.h"
#include "core/time/VaskTime.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowSplineMotion.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

/// A script that runs only while its phase does: it stands still while the game is paused, and ends with the phase.
class BossPhase::Script {
public:
    explicit Script(Routine routine) : runner(std::move(routine)) {}

    /// Plays one frame. Returns true when the script has ended.
    bool Play(float deltaTime) {
        // The wait from the last step is served first, so the routine goes on in the same frame in
        // which its wait runs out.
        if (IsWaiting(deltaTime)) return false;
        if (runner.HasEnded() || !runner.Step()) return true;
        wait = runner.WaitsFor();
        return false;
    }

private:
    bool IsWaiting(float deltaTime) {
        switch (wait.kind) {
            case engine::Wait::Scaled:
            // Both kinds of seconds count down on the time passed to Play. With frames of 0.02
            // seconds, a wait of 0.05 leaves 0.03, 0.01 and then -0.01, so the script goes on in
            // the third frame.
            case engine::Wait::Real: return (wait.seconds -= deltaTime) > 0;
            case engine::Wait::Condition: return !wait.holds(wait.condition);
            case engine::Wait::Started: return bool(wait.routine);
            default: return false;
        }
    }

    engine::RoutineRunner runner;
    engine::Wait wait;
};

// ---- while the level loads

BossPhase::BossPhase(Boss& boss, const BossData::BossPhaseData& data, BossPhasePlan howToPlay)
    : bossPhaseData(data), baseSpeed(data.flightVariantBaseSpeed), bossRef(boss), plan(std::move(howToPlay)) {
    boss.debuffHandler->Initialize(data.effectData, &boss, &boss.immunities, false, true);
    MakeBody();
    // The guns have to exist before the weak spots, which are created with the list of their
    // slots.
    MakeWeapons();
    MakeWeakSpots();
    MakeSubPhases();
    for (const std::string& path : data.inactivePhaseObjects)
        if (SceneObject* hidden = boss.object->Find(path)) inactivePhaseTransforms.emplace_back(hidden);
}

BossPhase::~BossPhase() = default;

// Collects the colliders of the boss's body, without those on the object of a weak spot, which has its own collider there.
void BossPhase::MakeBody() {
    for (const ColliderSketch& sketch : bossPhaseData.colliderData.colliderSketches) {
        const auto owns = [&](const WeakSpotData& spot) {
            // Every path ends with an empty one, so without this check a weak spot with an empty
            // path would claim all colliders of the body.
            if (!spot.colliderSketch || spot.colliderSketch->mainColliderAnchorPath.empty()) return false;
            // The weak spot's path may be just the tail of the body's: "Hull/Left/Core" ends with
            // "Left/Core", so that collider is left out.
            return sketch.mainColliderAnchorPath.ends_with(spot.colliderSketch->mainColliderAnchorPath);
        };
        if (std::ranges::none_of(bossPhaseData.weakSpotData, owns)) phaseColliderData.AddCollider(sketch);
    }
}

void BossPhase::MakeWeapons() {
    for (const WeaponSlotData& slot : bossPhaseData.weaponsSlotData()) {
        auto* weapon = SceneObject::Make("BossWeaponSlot", bossRef.object->Find(slot.weaponSlotRelativeAnchor))->Add<BossWeapon>();
        weapon->Initialize({slot}, bossRef);
        bossWeaponUnits.emplace_back(weapon);
    }
}

void BossPhase::MakeWeakSpots() {
    std::vector<Ref<WeaponSlot>> slots;
    for (const Ref<BossWeapon>& weapon : bossWeaponUnits) slots.emplace_back(weapon->defaultWeaponSlot());
    Ref wingmen = WingmanManager::Instance();
    // Without a wingman manager, the bonus is that for one player.
    const int bonus = bossPhaseData.difficultyModule.HealthBonus(bossRef.currentGameDifficulty, wingmen ? int(wingmen->GetActivePlayers().size()) : 1);

    for (const WeakSpotData& data : bossPhaseData.weakSpotData) {
        WeakSpot* spot = WeakSpot::CreateWeakSpot(data, &bossRef, 1, slots);
        if (!spot) continue;
        spot->colliderHandler->SetColliderType(ColliderType::AIRCRAFT);
        spot->onWeakSpotDestroyed.Add(this, &BossPhase::OnWeakSpotDestroyed);
        // Each weak spot gets the whole bonus, it is not shared out: with a bonus of 200, three
        // spots of 500 become 700 each, 2100 together.
        const float health = spot->healthHandler->currentMaxHp + float(bonus);
        spot->healthHandler->SetSpawnHP(health, health);
        bossRef.bossWeakSpotList.emplace_back(spot);
        weakSpotList.emplace_back(spot);
        weakSpotCount += !spot->isOptional;
    }
}

void BossPhase::MakeSubPhases() {
    subPhaseList = std::move(plan.subPhases);
    if (plan.script) {
        // A script replaces any sub-phases that the plan also lists.
        subPhaseList = {{.way = plan.way}};
        subPhaseList.front().SubPhaseStart.script = plan.script;
    }
    for (BossSubPhase& subPhase : subPhaseList) {
        // The sub-phases keep a pointer to this phase, and `currentSubPhase` points into the list.
        // So the phase must not move in memory, and the list must not grow once the fight runs.
        subPhase.correspondingBossPhase = this;
        if (!subPhase.currentFlightData) subPhase.currentFlightData = Boss::WayOf(bossPhaseData, subPhase.way, bossRef.altitude);
    }
}

// ---- the fight

void BossPhase::Initialize(int startingSubPhaseID) {
    // The number is a position in the list here, not a `subPhaseID`, and is capped at the last
    // entry. Of three sub-phases, 7 picks the third, and so does -1, which becomes a huge number
    // in the cast.
    currentSubPhase = subPhaseList.empty() ? nullptr : &subPhaseList[std::min(std::size_t(startingSubPhaseID), subPhaseList.size() - 1)];
    MotionHandler& motion = *bossRef.motionHandler;
    motion.baseSpeed = baseSpeed;
    // The old path goes even if the new sub-phase has none, so that the boss does not keep flying
    // the path of the phase before.
    motion.UnregisterCurrentBaseMotion();
    if (currentSubPhase && currentSubPhase->currentFlightData)
        motion.RegisterBehaviour(std::make_shared<FollowSplineMotion>(&bossRef, FACING::ANGLE, 270.0f, currentSubPhase->currentFlightData,
                                                                      FollowSplineMotion::Options{.resetAfterSkip = true}));
    for (const Ref<WeakSpot>& spot : weakSpotList) spot->ToggleWeakSpot(true, true);
    for (const Ref<BossWeapon>& weapon : bossWeaponUnits) weapon->EnableBossWeapon(true);
    subPhaseState = SubPhaseState::START;
    scriptIsOver = false;
    Stop();
}

// Sets the phase up. Its script begins at once, before the first frame of the guns that were just switched on.
void BossPhase::PhaseSetup() {
    if (plan.PhaseSetup) plan.PhaseSetup(bossRef, *this);
    if (plan.script) PhaseExecution();
}

void BossPhase::PhaseExecution() {
    if (!currentSubPhase || subPhaseState == SubPhaseState::PAUSED || scriptIsOver) return;
    // The order has to match SubPhaseState, whose value is the index. PAUSED would lie beyond the
    // end, which is why it returns above.
    const BossStep* steps[] = {&currentSubPhase->SubPhaseStart, &currentSubPhase->SubPhaseAction, &currentSubPhase->SubPhaseEnd};
    const int before = forcedTransitions;
    // A step may itself force a transition, and its result then says nothing about the new
    // sub-phase. The counter shows this even when the same sub-phase was started again, where
    // comparing pointers would not.
    if (!Take(*steps[std::size_t(subPhaseState)]) || forcedTransitions != before) return;

    // Otherwise Take would go on with the finished script instead of creating the one of the next
    // step.
    playing = nullptr;
    if (plan.script) {
        scriptIsOver = true;
    } else if (subPhaseState == SubPhaseState::END) {
        subPhaseState = SubPhaseState::START;
        // If the plan's transition returns null, no further step is played until another sub-phase
        // is forced or the phase is initialized again.
        currentSubPhase = NextSubPhase();
    } else {
        subPhaseState = subPhaseState == SubPhaseState::START ? SubPhaseState::ACTION : SubPhaseState::END;
    }
}

// Returns true when the step is done. An empty step and one that is called once are done in their
// first frame; a script is created in its first frame and already plays in it.
bool BossPhase::Take(const BossStep& step) {
    if (step.untilDone) return step.untilDone(bossRef, *currentSubPhase);
    if (step.once) step.once(bossRef, *currentSubPhase);
    if (!step.script) return true;
    if (!playing) playing = std::make_shared<Script>(step.script(bossRef));
    return std::shared_ptr(playing)->Play(bossRef.timeRef->deltaTime);          // a copy, because a forced transition resets `playing`
}

BossSubPhase* BossPhase::NextSubPhase() {
    if (plan.SubPhaseTransition) return plan.SubPhaseTransition(bossRef, *currentSubPhase, subPhaseList);
    // The id serves as the index here: with ids 0, 1 and 2, the sub-phase after 2 is 3 % 3 = 0.
    return &subPhaseList[std::size_t(currentSubPhase->subPhaseID + 1) % subPhaseList.size()];
}

void BossPhase::ForcedSubPhaseTransition(int newSubPhaseID) {
    const auto found = std::ranges::find(subPhaseList, newSubPhaseID, &BossSubPhase::subPhaseID);
    if (found == subPhaseList.end()) return;
    currentSubPhase = &*found;
    subPhaseState = SubPhaseState::START;
    ++forcedTransitions;
    Stop();
}

bool BossPhase::PhaseIsFinished() {
    // The end of the script counts before the plan's condition, which can thus end a phase early
    // but not prolong it.
    if (scriptIsOver) return true;
    return plan.PhaseIsFinished ? plan.PhaseIsFinished(bossRef) : !plan.script && AllWeakspotsDestroyed();
}

void BossPhase::PhaseEnded() {
    if (plan.PhaseEnded) plan.PhaseEnded(bossRef);
}

// Takes off 1 for a required spot and 0 for an optional one, just as MakeWeakSpots counted them. A
// spot reports to the phase that made it, even when another phase has it in its list.
void BossPhase::OnWeakSpotDestroyed(bool isOptional, DamageInfo*) { weakSpotCount -= !isOptional; }

std::vector<Ref<BossWeapon>> BossPhase::WeaponsInSlot(int slotID) const {
    std::vector<Ref<BossWeapon>> found = bossWeaponUnits;
    std::erase_if(found, [&](const Ref<BossWeapon>& weapon) { return weapon->slotID != slotID; });
    return found;
}

} // namespace Vask
