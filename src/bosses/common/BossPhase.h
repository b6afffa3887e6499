#pragma once

#include "core/types/ComponentTypes.h"
#include "database/units/BossData.h"
#include "engine/object/Routine.h"

#include <functional>
#include <memory>
#include <optional>

namespace Vask {

class Boss;
class BossPhase;
class BossWeapon;
class DamageInfo;
class WeakSpot;
struct BossSubPhase;
struct FlightPoint;

using BossFlight = std::shared_ptr<const std::vector<FlightPoint>>;

/// Calls a method of a boss, such as `&Boss_Ufo::PhaseOneSetup`. The method takes all of `Args` or none.
template<class Result, class... Args>
class BossCall : public std::function<Result(Boss&, Args...)> {
public:
    BossCall() = default;
    template<class Owner, class Method>
    BossCall(Method Owner::*method)
        : std::function<Result(Boss&, Args...)>([method](Boss& boss, [[maybe_unused]] Args... args) -> Result {
              if constexpr (std::is_invocable_v<decltype(method), Owner&>) return (static_cast<Owner&>(boss).*method)();
              else return (static_cast<Owner&>(boss).*method)(args...);
          }) {}
};

/// One of the three steps of a sub-phase. Each takes at least one frame, even if it is left empty.
///
///     void Method()       is called once
///     bool Method()       is called in every frame until it returns true; both may take the BossSubPhase&
///     Routine Method()    is a script, which runs to its end on the boss's clock, and stands still while the game is paused
struct BossStep {
    BossStep() = default;
    template<class Owner>
    BossStep(Routine (Owner::*method)()) : script(method) {}
    template<class Owner, class... Args>
    BossStep(void (Owner::*method)(Args...)) : once(method) {}
    template<class Owner, class Method>
    BossStep(Method Owner::*method) : untilDone(method) {}

    BossCall<void, BossSubPhase&> once;
    BossCall<bool, BossSubPhase&> untilDone;
    BossCall<Routine> script;
};

/// A part of a phase. Its three steps run in turn, and then the phase's SubPhaseTransition chooses the next sub-phase.
struct BossSubPhase {
    /// By convention, the id of the sub-phase that lasts until its phase is over.
    static constexpr int Lasting = 666;

    int subPhaseID = 0;
    BossStep SubPhaseStart = {}, SubPhaseAction = {}, SubPhaseEnd = {};
    /// Index of the sub-phase's flight path in the record, -1 for none. Only the path of the first sub-phase starts by
    /// itself; the code of the boss has to start the others.
    int way = -1;
    BossFlight currentFlightData = {};          // the path itself; if left null, it is taken from the record
    BossPhase* correspondingBossPhase = nullptr;
};

/// How a phase is played: by one script, or by sub-phases that take turns.
struct BossPhasePlan {
    BossCall<void, BossPhase&> PhaseSetup = {};
    BossCall<Routine> script = {};              // the phase ends with this script, or earlier if PhaseIsFinished returns true
    int way = -1;                               // index of the record's flight path that is flown during the script, -1 for none
    std::vector<BossSubPhase> subPhases = {};
    /// Chooses the next sub-phase. Without it, the sub-phases follow in a circle, and their ids have to be 0, 1, 2…
    BossCall<BossSubPhase*, BossSubPhase&, std::vector<BossSubPhase>&> SubPhaseTransition = {};
    /// Returns whether the phase is over; asked in every frame. If there is neither this nor a script, the phase is over when
    /// all its weak spots are destroyed, apart from optional ones.
    BossCall<bool> PhaseIsFinished = {};
    /// Called one frame after the phase is over, and after the event `onPhaseFinished`.
    BossCall<void> PhaseEnded = {};
};

/// A stage of the fight with its weak spots and guns. They are made while the level loads, and are off until the phase begins.
class BossPhase : public engine::Living {
public:
    enum class SubPhaseState : std::uint8_t { START, ACTION, END, PAUSED };

    BossPhase(Boss& boss, const BossData::BossPhaseData& data, BossPhasePlan plan);
    ~BossPhase() override;

    const BossData::BossPhaseData& bossPhaseData;
    std::vector<Ref<WeakSpot>> weakSpotList;
    std::vector<Ref<BossWeapon>> bossWeaponUnits;       // one for each gun of the record, in its order
    int weakSpotCount = 0;                              // the phase's own weak spots that still have to be destroyed
    ColliderData phaseColliderData;                     // of the boss's body
    float baseSpeed = 0;
    std::vector<Ref<SceneObject>> inactivePhaseTransforms;      // hidden when the phase begins

    std::vector<BossSubPhase> subPhaseList;
    BossSubPhase* currentSubPhase = nullptr;
    SubPhaseState subPhaseState = SubPhaseState::PAUSED;

    // ---- for the boss
    /// Starts the sub-phase's path, and switches weak spots and guns on. They stay on after the phase, unless
    /// Boss::SilenceCurrentPhase is called.
    void Initialize(int startingSubPhaseID);
    void PhaseSetup();
    /// Plays one frame of the sub-phase.
    void PhaseExecution();
    bool PhaseIsFinished();
    /// Drops the script if it is still running.
    void Stop() { playing = nullptr; }
    void PhaseEnded();

    // ---- for the steps of its sub-phases
    /// Starts the sub-phase with this id from its first step. Does nothing if there is none.
    void ForcedSubPhaseTransition(int newSubPhaseID);
    bool AllWeakspotsDestroyed() const { return weakSpotCount < 1; }
    // Both put weak spots of another phase into this phase's list. Call them while the level loads, because Initialize switches
    // on all weak spots in the list. AllWeakspotsDestroyed does not wait for those of another phase.
    void OverwriteWeakspots(const std::vector<Ref<WeakSpot>>& spots) { weakSpotList = spots; }
    void AddWeakspots(const std::vector<Ref<WeakSpot>>& spots) { weakSpotList.insert(weakSpotList.end(), spots.begin(), spots.end()); }
    /// Returns the guns with this `slot` in the record, in the record's order.
    std::vector<Ref<BossWeapon>> WeaponsInSlot(int slotID) const;

private:
    class Script;

    void MakeBody();
    void MakeWeapons();
    void MakeWeakSpots();
    void MakeSubPhases();
    void OnWeakSpotDestroyed(bool isOptional, DamageInfo*);
    bool Take(const BossStep& step);
    BossSubPhase* NextSubPhase();

    Boss& bossRef;
    BossPhasePlan plan;
    std::shared_ptr<Script> playing;
    int forcedTransitions = 0;
    bool scriptIsOver = false;
};

} // namespace Vask
