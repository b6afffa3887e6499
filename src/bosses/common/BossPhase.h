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

/// A method of a boss, `&Boss_Ufo::PhaseOneSetup`. It takes all of the arguments or none.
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

/// One of the three steps of a sub-phase. Each takes a frame at least, also one that is left out.
///
///     void Method()       is called once
///     bool Method()       is called in every frame until it says true; both may take the BossSubPhase&
///     Routine Method()    a script: it is played to its end, on the boss's clock, and never goes on in a pause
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

/// A part of a phase: start, action, end, and then the one that the phase's transition chooses.
struct BossSubPhase {
    /// The id of one that lasts for the rest of its phase.
    static constexpr int Lasting = 666;

    int subPhaseID = 0;
    BossStep SubPhaseStart = {}, SubPhaseAction = {}, SubPhaseEnd = {};
    int way = -1;                               // among those of the phase's record; only the first sub-phase is flown by itself
    BossFlight currentFlightData = {};          // made of that, unless it is given
    BossPhase* correspondingBossPhase = nullptr;
};

/// How a phase is played: by one script, or by sub-phases that take turns.
struct BossPhasePlan {
    BossCall<void, BossPhase&> PhaseSetup = {};
    BossCall<Routine> script = {};              // the phase ends with it at the latest
    int way = -1;                               // of the script
    std::vector<BossSubPhase> subPhases = {};
    /// Unless it is given, the next one in the list, whose ids are their places; after the last one the first.
    BossCall<BossSubPhase*, BossSubPhase&, std::vector<BossSubPhase>&> SubPhaseTransition = {};
    /// Asked after every step. Unless it is given, or there is a script: all weak spots are destroyed.
    BossCall<bool> PhaseIsFinished = {};
    /// A frame after that, when the level has been told.
    BossCall<void> PhaseEnded = {};
};

/// A stage of the fight with its weak spots and guns. All of it is made while the level loads, switched off.
class BossPhase : public engine::Living {
public:
    enum class SubPhaseState : std::uint8_t { START, ACTION, END, PAUSED };

    BossPhase(Boss& boss, const BossData::BossPhaseData& data, BossPhasePlan plan);
    ~BossPhase() override;

    const BossData::BossPhaseData& bossPhaseData;
    std::vector<Ref<WeakSpot>> weakSpotList;
    std::vector<Ref<BossWeapon>> bossWeaponUnits;       // one for each slot of the record
    int weakSpotCount = 0;                              // of its own that are not optional, and still there
    ColliderData phaseColliderData;                     // the body's
    float baseSpeed = 0;
    std::vector<Ref<SceneObject>> inactivePhaseTransforms;

    std::vector<BossSubPhase> subPhaseList;
    BossSubPhase* currentSubPhase = nullptr;
    SubPhaseState subPhaseState = SubPhaseState::PAUSED;

    // ---- for the boss
    /// Way, weak spots and guns are switched on. It never switches them off.
    void Initialize(int startingSubPhaseID);
    void PhaseSetup();
    /// One step of the sub-phase.
    void PhaseExecution();
    bool PhaseIsFinished();
    /// A script that is still running is dropped.
    void Stop() { playing = nullptr; }
    void PhaseEnded();

    // ---- for its steps
    /// The first one with this id begins anew; nothing happens without one.
    void ForcedSubPhaseTransition(int newSubPhaseID);
    bool AllWeakspotsDestroyed() const { return weakSpotCount < 1; }
    // To fight those of another phase again. They are not counted.
    void OverwriteWeakspots(const std::vector<Ref<WeakSpot>>& spots) { weakSpotList = spots; }
    void AddWeakspots(const std::vector<Ref<WeakSpot>>& spots) { weakSpotList.insert(weakSpotList.end(), spots.begin(), spots.end()); }
    /// Those with this `slot`, in the order of the record.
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
