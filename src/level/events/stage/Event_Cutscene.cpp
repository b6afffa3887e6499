/*
 * Takes a preloaded stage from the preloader, puts it into the battle area and plays a cutscene on
 * it. Begin prepares the stage and the cast. The routine Play then waits for an earlier cutscene
 * if asked to, gathers the actors, releases the timeline, plays the clip and clears the stage. All
 * steps share cutsceneHandler, which tells whether there is still a stage to work on.
 */
#include "level/events/stage/Event_Cutscene.h"

#include "core/time/Waits.h"
#include "database/GlobalData.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Layers.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "level/timeline/EventDataPreloader.h"
#include "motion/MotionHandler.h"
#include "story/cutscenes/SkipHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Event_Cutscene, LevelEvent)

void Event_Cutscene::Begin() {
    Ref preloader = EventDataPreloader::Instance();
    const auto prepared = preloader->GetPreloadedEventObject(typeid(CutsceneData), record->cutsceneObjectIdentity);
    cutscenePrefab = prepared ? prepared->dataPrefab : nullptr;
    // Searches inactive objects too, since the stage is activated only further down.
    cutsceneHandler = cutscenePrefab ? cutscenePrefab->GetInChildren<CutsceneHandler>(engine::WithInactive) : nullptr;
    if (!cutsceneHandler) {
        engine::LogError("There is no stage for the cutscene ", record->cutsceneObjectIdentity);
        // Without a stage, Play never runs, so the timeline has to be released here or it would
        // keep waiting for this event.
        LetTimelineGoOn();
        return OnEventFinished(0);
    }
    preloader->RemovePreloadedEventObject(prepared);
    cutscenePrefab->SetParent(BattleArea::Instance()->object, engine::KeepLocal);
    cutscenePrefab->SetLocalScale(record->scaleMod);
    SetPosition();
    // Activates the stage before the actors join it, because a boss who joins an inactive stage begins its animations anew. Only
    // if another cutscene has to end first, the stage stays inactive until then.
    cutscenePrefab->SetActive(!record->waitForLastCutscene);
    actorsToStage = cutsceneHandler->InitializeCutscene(*record);
    // A record without a duration above 0 takes the length from the cutscene's own data.
    if (!(record->eventDuration > 0)) cutsceneHandler->clipDuration = preloader->GetCutscene(record->cutsceneObjectIdentity)->cutsceneDuration;
    // Play divides by this speed, so it must be above 0. Any other value in the record means
    // normal speed.
    cutsceneHandler->playbackSpeed = record->animSpeedMod > 0 ? record->animSpeedMod : 1;

    // If nobody has to wait, the end is reported now, before the routine starts. Otherwise the
    // report at the end of Play is the first one.
    if (!record->waitForFinished && record->ignoreExecution) FinishForLevelexecution(0.01f);
    else if (!record->waitForFinished) OnEventFinished(0);
    Start(Play());
}

void Event_Cutscene::SetPosition() const {
    Vec3 position = BattleArea::Instance()->object->Position();
    if (record->cutscenePosition == CUTSCENE_POSITION::TOP_OF_ALL) {
        LayerManager::SetSortingLayer(cutscenePrefab->GetAllInChildren<engine::Renderer>(engine::WithInactive), SortingLayers::BATTLEAREA_TOP,
                                      RelativeSorting::TOP);
    } else if (record->cutscenePosition == CUTSCENE_POSITION::BACKGROUND) {
        cutscenePrefab->SetLayerOfAll(engine::LayerNames::Find("Background"));
        // Takes x and y from the background camera but keeps the depth of the battle area.
        position = Vec3(Vec2(CameraSystem::Instance()->backgroundCamera->object->Position()), position.z);
    }
    cutscenePrefab->SetPosition(position + Vec3(record->cutsceneOffset, 0));
}

// Plays the cutscene. Checks `cutsceneHandler` after each wait, because the stage may have been destroyed meanwhile.
Routine Event_Cutscene::Play() {
    Ref game = GameController::Instance();
    while (record->waitForLastCutscene && game->currentCutsceneHandler) co_await NextFrame();
    if (cutsceneHandler) {
        // Needed for a stage that Begin left inactive because another cutscene had to end first.
        cutscenePrefab->SetActive(true);
        cutsceneHandler->StartCutscene();
        // Reads the positions again, because the battle area or the background camera may have
        // moved during the wait.
        SetPosition();
        co_await GatherCast();
    }
    // Stands outside the checks, so that the timeline goes on even if the stage has been
    // destroyed.
    LetTimelineGoOn();
    if (cutsceneHandler) {
        cutsceneHandler->PlayClip();
        const auto isGone = [handler = cutsceneHandler] { return !handler; };
        // A clip of 6 seconds at speed 1.5 takes 4 seconds. The wait ends early if the stage is
        // gone.
        co_await WaitOn(VaskTime::levelExecution, cutsceneHandler->clipDuration / cutsceneHandler->playbackSpeed, isGone);
        // Lets a skipped clip move its actors to their last places, which happens later in this frame.
        if (SkipHandler::IsSkippingActive()) co_await NextFrame();
    }
    if (cutsceneHandler) cutsceneHandler->EndClip();
    co_await NextFrame();
    co_await Wait(0.01f);
    ClearStage();
    OnEventFinished(0);
}

// Waits until the actors have reached their places. If that takes too long or is skipped, puts them there.
Routine Event_Cutscene::GatherCast() {
    // The tolerance holds for each axis by itself: an actor 0.2 away in x and 0.3 in y is not
    // there yet.
    constexpr float patience = 10, tolerance = 0.25f;
    const auto isReady = [this] {
        return SkipHandler::IsSkippingActive(true) || std::ranges::all_of(actorsToStage, [](const CutsceneHandler::Role& role) {
            // A role that has lost its unit or its anchor counts as ready, so that it cannot hold
            // up the others.
            if (!role.unit || !role.anchor) return true;
            const Vec3 away = role.unit->object->Position() - role.anchor->Position();
            return std::abs(away.x) <= tolerance && std::abs(away.y) <= tolerance;
        });
    };
    co_await WaitOn(VaskTime::levelExecution, patience, isReady);
    // isReady is also true during a skip, so skipping is asked about again. Only a cast that
    // arrived by itself returns here. After a skip or after 10 seconds, the loop below moves the
    // actors, including those already close.
    if (isReady() && !SkipHandler::IsSkippingActive(true)) co_return;
    for (const auto& [unit, anchor] : actorsToStage)
        if (unit && anchor) unit->object->SetPosition(Vec3(Vec2(anchor->Position()), unit->object->Position().z));
}

void Event_Cutscene::ClearStage() {
    // Play and GiveBack can both get here. The handler is taken out of the member first, so the
    // second call finds nothing to stop.
    Ref handler = std::exchange(cutsceneHandler, nullptr);
    if (!handler) return;
    handler->StopCutscene();
    cutscenePrefab->SetActive(false);
    if (!record->resetWingmanAtEnd) return;
    for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(true, false)) {
        // Resets the wingmen's relative motion and turns them upright, so that no tilt from the
        // cutscene stays with them in flight.
        wingman->motionHandler->ResetRelativeMotion(false);
        wingman->object->SetAngles(Vec3(0));
        engine::LogInfo("Reseted: ", wingman->wingmanName);
    }
}

void Event_Cutscene::GiveBack() { ClearStage(); }

} // namespace Vask
