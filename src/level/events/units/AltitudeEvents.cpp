/*
 * Moves a single unit or the whole squad to another altitude. For one unit, a routine rescales it
 * step by step on the unit's own clock and switches its altitude once on the way, and GiveBack
 * completes whatever is still open. For the squad, the work is handed to WingmanManager and
 * CameraSystem; a sideways move may first hold the timeline until the screen is empty enough.
 */
#include "level/events/units/AltitudeEvents.h"

#include "bosses/common/Boss.h"
#include "core/time/Waits.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_AltitudeChange, LevelEvent)
FIELDS(Event_LayerChange, LevelEvent)
FIELDS(Event_UTurn, LevelEvent)

// ---- one unit

void Event_AltitudeChange::Begin() {
    modifiedUnit = FindUnit();
    // A unit without an altitude has no scale factor to start from. Clearing the reference makes a
    // later GiveBack do nothing.
    if (!modifiedUnit || !modifiedUnit->altitude) {
        modifiedUnit = nullptr;
        return OnEventFinished(0);
    }
    previousAltitude = modifiedUnit->altitude;
    previousScaleFactor = previousAltitude->scaleFactor;
    targetAltitude = ALTITUDE::GetAltitudeFromEnum(record->targetAltitude);
    Start(Change());
}

VaskModularUnit* Event_AltitudeChange::FindUnit() const {
    switch (record->modifiedObjType) {
        case ToActorType::WINGMAN: return WingmanManager::Instance()->GetWingman(record->wingman_Name, false);
        case ToActorType::BOSS: return BossPreloader::Instance()->bossReference.Get();
        default: return nullptr;
    }
}

Routine Event_AltitudeChange::Change() {
    // Without a duration there is no gradual scaling, so AdjustAltitude is told to update the size
    // along with the altitude.
    if (record->eventDuration <= 0) {
        AdjustAltitude(true);
        modifiedUnit = nullptr;
    } else {
        // The unit is tested again after each wait, because it can disappear, or GiveBack can
        // clear it, between two frames.
        for (Tween way(*modifiedUnit->timeRef, record->eventDuration); way && modifiedUnit; co_await way.Next()) {
            if (Ref wingman = modifiedUnit.As<Wingman>(); wingman && wingman->alreadyDeadOrGone) {
                modifiedUnit = nullptr;         // its size was reset at the pilot's death
                break;
            }
            AdjustScale(way.Part());
            // The record gives the moment as a share of the duration: 0.4 of 5 seconds switches
            // the altitude after 2 seconds. Later frames call this again, but only the first call
            // has an effect.
            if (way.Part() >= record->relativeDurationTillAltitudeChange) AdjustAltitude(false);
        }
        GiveBack();
    }
    OnEventFinished(0);
}

void Event_AltitudeChange::GiveBack() {
    if (!modifiedUnit) return;
    AdjustScale(1);
    AdjustAltitude(false);
    modifiedUnit = nullptr;
}

void Event_AltitudeChange::AdjustScale(float part) {
    const float factor = std::lerp(float(previousAltitude->scaleFactor), float(targetAltitude->scaleFactor), part);
    // The size is multiplied by the ratio to the last factor, which leaves other changes of scale
    // intact. From factor 1 to 0.5, the half-way step multiplies by 0.75 and the last one by 0.5 /
    // 0.75, together 0.5.
    const float change = factor / std::exchange(previousScaleFactor, factor);
    if (Ref boss = modifiedUnit.As<Boss>()) boss->AdjustForNewSize(change);
    else modifiedUnit->object->SetLocalScale(modifiedUnit->object->LocalScale() * change);
}

void Event_AltitudeChange::AdjustAltitude(bool updateScaling) {
    // Lets the first call through and stops the rest, so GiveBack can call this without knowing
    // whether the switch has already happened.
    if (std::exchange(alreadyChangedAltitude, true)) return;
    if (Ref boss = modifiedUnit.As<Boss>()) boss->AdjustForNewAltitude(targetAltitude, updateScaling, true);
    else modifiedUnit.As<Aircraft>()->SetNewAltitude(record->targetAltitude, true, updateScaling);
}

// ---- the formation

void Event_LayerChange::Begin() {
    if (record->adjustHorizontalPosition && !record->forcedHorizontalChange) {
        HoldTimeline();
        Start(ChangeInEmptySky());
        return;
    }
    Change();
    LetTimelineGoOn();
    OnEventFinished(record->waitForFinished ? record->eventDuration : 0);
    if (!record->adjustHorizontalPosition) return;
    // Detaches the enemies from the playfield, which would carry them along as it slides sideways.
    for (const Ref<FormationManager>& formation : FormationPreloader::Instance()->GetActiveFormations())
        if (formation) formation->object->SetParent(nullptr, engine::KeepWorld);
}

Routine Event_LayerChange::ChangeInEmptySky() {
    // At least one frame passes before the first check, even if the screen is already empty.
    do co_await NextFrame();
    while (!GameController::Instance()->activeBattleParticipants->GetAllPlayerEnemiesOnScreen(false, true).empty());
    Change();
    LetTimelineGoOn();
    OnEventFinished(record->eventDuration);
}

void Event_LayerChange::Change() const {
    ALTITUDE* altitude = ALTITUDE::GetAltitudeFromEnum(record->targetAltitudeEnum);
    WingmanManager::Instance()->ChangeAltitude(altitude, record->eventDuration, record->includeCamera, record->fastChange);
    // The camera gets at least 0.1 seconds for its way, even if the record's duration is 0.
    if (record->adjustHorizontalPosition)
        CameraSystem::Instance()->SetAltitudeTargetPosition(record->newHorizontalPosition, std::max(0.1f, record->eventDuration));
}

void Event_UTurn::Begin() {
    engine::LogInfo("Not yet implemented");
    OnEventFinished(0);
}

} // namespace Vask
