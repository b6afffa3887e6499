/*
 * Stops time for the battle or starts it again; the flag setTimeStop decides the direction for the
 * effect, the aircraft, the sound, the weather and the camera alike. The holds on the aircraft are
 * collected in `frozen` when time stops and dropped when it is cleared. The event itself finishes
 * at once, so a stop needs a second event to end it.
 */
#include "level/events/world/Event_TimeStop.h"

#include "audio/Sounds.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/EventDataPreloader.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "units/aircraft/Aircraft.h"
#include "units/drones/ArmyMemberController.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/ShaderManager.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

FIELDS(Event_TimeStop, LevelEvent)

void Event_TimeStop::FreezeInTime(Aircraft& aircraft, bool freeze) {
    // Has to exceed the priorities of other tints, so that the frozen look wins.
    constexpr int aboveAllTints = 666;
    if (freeze) aircraft.motionHandler->FadeOutRelativeMotion(1);
    else aircraft.motionHandler->FadeInRelativeMotion(1);
    // Only a stop takes holds. A restart has none to release here, because Begin has cleared the
    // list already.
    if (freeze) {
        for (Freedom freedom : {Freedom::MOVE, Freedom::FIRE}) frozen->push_back(aircraft.Hold(freedom));
        // The formation is held as well, but only its movement.
        if (aircraft.subFormation) frozen->push_back(aircraft.subFormation->Hold(Freedom::MOVE));
    }
    // A frozen aircraft turns half transparent; on the restart alpha goes back to 1.
    if (aircraft.shaderManager) aircraft.shaderManager->AddColorAction(aboveAllTints, 0.5f, !freeze, 1, 0, true, true, {Color(1, 1, 1, freeze ? 0.5f : 1)});
}

void Event_TimeStop::Begin() {
    const bool stop = record->setTimeStop;
    Ref game = GameController::Instance();
    Ref preloaded = EventDataPreloader::Instance();
    if (Ref effect = stop ? preloaded->timeStopStartEffect : preloaded->timeStopEndEffect)
        ScreenEffects::Instance()->backgroundFx->StartScreenEffect(effect.Get(), ScreenFxCanvas::UNTIL_ENDED);

    // The restart needs this flag as much as the stop. Without it this block is skipped, and the
    // aircraft are not thawed here.
    if (record->freezeAllNonWingman) {
        // Cleared in both directions: a stop begins with an empty list, and for a restart this is
        // the step that drops the holds.
        frozen->clear();
        if (game->armyMemberController) game->armyMemberController->FreezeArmy(stop);
        // The cast passes over units that are not aircraft.
        for (const auto& unit : game->activeBattleParticipants->GetPlayerRelatedStuff(false))
            if (auto* aircraft = dynamic_cast<Aircraft*>(unit.Get())) FreezeInTime(*aircraft, stop);
    }
    if (record->playSound) {
        const auto& curves = VibrationManager::Curves().eventData;
        VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, stop ? curves.timeStopStart : curves.timeStopEnd, VibrationManager::ALL_PLAYERS);
        Sounds::Play(stop ? SoundFxLabel::TimeManipulation_Start : SoundFxLabel::TimeManipulation_Stop, {.source = BattleArea::Instance()->object});
    }
    if (game->weatherManager) game->weatherManager->SetTime(stop);
    CameraSystem::Instance()->SetTimeStopFX(stop);
    OnEventFinished(0);
}

} // namespace Vask
