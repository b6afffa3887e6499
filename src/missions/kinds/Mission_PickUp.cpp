/*
 * Gives the map's mission objects what makes them collectable, then counts the pick-ups until
 * enough are made. Initialize takes the goal for the current difficulty from the record, MapSetup
 * equips the objects from that same record, and the collect event drives the counter, the display
 * and the success. MapSetup reads `record`, so it must run after Initialize has set it.
 */
#include "missions/kinds/Mission_PickUp.h"

#include "core/time/VaskStopwatchManager.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "missions/MissionManager.h"
#include "missions/mapobjects/PickUpMapObject.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "world/background/SpecialInterestObject.h"

namespace Vask {

FIELDS(Mission_PickUp, MapMission)

void Mission_PickUp::Initialize(const MissionData& missionData) {
    MapMission::Initialize(missionData);
    // Casting a reference throws if the record is of another kind. The mission keeps only a
    // pointer, so the record must outlive it.
    record = &dynamic_cast<const MissionData_PickUp&>(missionData);
    collectsRequired = ByDifficulty(record->collectsRequiredEasy, record->collectsRequired, record->collectsRequiredHard);
    missionManager->SetMissionProgress(0, collectsRequired);
    missionManager->SetupCollectFxPool(missionType);
    SetMissionState(State::Active);
}

void Mission_PickUp::RegisterCallbacks(bool listens) {
    if (!missionManager) return;
    Listen(listens, missionManager->onMissionCollectableItemCollected, &Mission_PickUp::OnMissionCollectableItemCollected);
    Listen(listens, missionManager->onLevelFinish, &Mission_PickUp::OnLevelFinish);
}

void Mission_PickUp::MapSetup() {
    const float sensorSize = record->overwriteColliderSize ? record->colliderSize : PickUpMapObject::ownSize;
    const auto call = record->useSignalSound ? std::optional(record->signalSoundLabel) : std::nullopt;
    for (const SpecialInterestObject* waiting : MissionObjects()) {
        const std::optional<Place> place = Prepare(*waiting->object, engine::WithInactive, 0, 1);
        // An object without a place is skipped and gets neither a bar nor a spot.
        if (!place) continue;
        auto* spot = place->logicObject->Add<PickUpMapObject>();
        if (record->hiddenObjects) spot->SetExtraFxSystems(PrepareHints(*waiting->object));
        ProgressBarController* bar = MakeProgressBar(GetIconSprite(record->missionIcon), missionManager->progressBarGreen);
        spot->Initialize(waiting->object, bar, place->arrows, sensorSize, record->hiddenObjects, call, record->randomSfxStart);
    }
}

std::vector<Ref<engine::ParticleSystem>> Mission_PickUp::PrepareHints(const SceneObject& missionObject) {
    // Takes only the effects that are active now. All of them are returned as hints, but only
    // those with the marked name get a new duration.
    const auto effects = missionObject.GetAllInChildren<engine::ParticleSystem>(engine::ActiveOnly);
    for (engine::ParticleSystem* effect : effects)
        if (effect->object->name.Text().find("_Rate_") != std::string::npos) missionManager->Start(ChangeFxDuration(effect));
    return {effects.begin(), effects.end()};
}

// Sets the seconds between two hints, which a particle effect gives. The effect is stopped for this change. It starts again when
// the level activates the hidden object.
Routine Mission_PickUp::ChangeFxDuration(Ref<engine::ParticleSystem> hint) {
    // The effect may disappear during the wait for the next frame, so it is tested again before
    // the change.
    hint->Stop();
    co_await NextFrame();
    if (hint) hint->duration = record->hiddenObjectHintRate;
}

void Mission_PickUp::OnMissionCollectableItemCollected(SceneObject* effectAnchor, InteractiveMapObject*) {
    // Counts first and compares afterwards: with 5 required, the fifth pick-up shows 5 of 5 and
    // goes on to the success.
    missionManager->SetMissionProgress(++collectsDone, collectsRequired);
    missionManager->PlayCollectFX(effectAnchor, nullptr);
    if (collectsDone < collectsRequired) return;
    if (const auto& stopwatch = GameController::Instance()->MissionTimerStopwatch)
        GlobalStatisticsManager::Instance()->RegisterCollectMissionSuccess(stopwatch->Stop());
    Succeed();
}

} // namespace Vask
