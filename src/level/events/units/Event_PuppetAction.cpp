/*
 * Flies a pilot through timed figures by moving an anchor object instead of the pilot. Begin
 * prepares the actions, stops the pilot's own movement and hangs the pilot, or the other wingmen
 * as well behind a leader, on the anchor. Play then advances the actions once a frame, and LetGo
 * puts the pilots back under their former parents. A null puppetAnchor means that nothing is left
 * to undo, so GiveBack may follow LetGo.
 */
#include "level/events/units/Event_PuppetAction.h"

#include "core/time/Waits.h"
#include "database/GlobalData.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "level/timeline/EventDataPreloader.h"
#include "motion/MotionHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

#include <algorithm>

namespace Vask {

FIELDS(Event_PuppetAction, LevelEvent)

constexpr float RELATIVE_MOTION_FADING_SPEED = 0.25f;

void Event_PuppetAction::Begin() {
    Ref wingmen = WingmanManager::Instance();
    puppetWingman = wingmen->GetWingman(record->puppetWingman, false);
    // Nothing has been held or hung at this point, so GiveBack finds no anchor and has nothing to
    // undo.
    if (!puppetWingman || puppetWingman->IsDead) return OnEventFinished(0);
    ReadActions();
    puppetAnchor = SceneObject::Make("PuppetAnchor");
    puppetAnchor->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
    strings = puppetWingman->Hold(Freedom::MOVE);
    Hang(*puppetWingman);
    if (record->followLeader && puppetWingman == wingmen->leader)
        for (Wingman* other : wingmen->GetGoodGuys(false, false))
            if (puppetWingman != other) Hang(*other);
    Start(Play());
}

void Event_PuppetAction::ReadActions() {
    Ref global = EventDataPreloader::Instance()->globalData;
    for (const auto& element : record->puppetActionElements) {
        const PuppetMotion* motion = global ? global->GetPuppetMotion(element.puppetActionID) : nullptr;
        if (motion) puppetActions.push_back({&element, motion});
        else engine::LogWarning("There is no puppet motion \"", element.puppetActionID, "\"");
    }
    // Play advances the actions in this order. Where two of them set the anchor's angles in one
    // frame, the later one wins, and the stable sort lets the record's order decide between equal
    // start times.
    std::ranges::stable_sort(puppetActions, {}, [](const Action& action) { return action.element->actionStartTime; });
}

void Event_PuppetAction::Hang(Wingman& wingman) {
    // The former parent must be noted before SetParent replaces it, because LetGo needs it.
    puppets.push_back({&wingman, wingman.object->Parent()});
    wingman.object->SetParent(puppetAnchor.Get(), engine::KeepWorld);
    if (!record->relativeMotionActive) wingman.motionHandler->FadeOutRelativeMotion(RELATIVE_MOTION_FADING_SPEED);
}

Routine Event_PuppetAction::Play() {
    for (float time = 0; puppetWingman && !puppetWingman->alreadyDeadOrGone; time += VaskTime::levelExecution.deltaTime) {
        for (Action& action : puppetActions) Advance(action, time);
        // With no usable action this holds at once, and the event ends in its first pass. LetGo
        // comes without levelling here, so the pilots are released in the last pose; if the pilot
        // is lost earlier, the loop ends and GiveBack levels the anchor.
        if (std::ranges::all_of(puppetActions, [](const Action& action) { return action.state == Action::Done; })) {
            LetGo();
            break;
        }
        co_await NextFrame();
    }
    GiveBack();
    OnEventFinished(0);
}

// Moves the anchor to the action's pose at this time. The last pose is always reached, however long a frame is.
void Event_PuppetAction::Advance(Action& action, float time) {
    // For a start at 2 and a duration of 4, time 3 gives progress 0.25, and time 6.5 gives elapsed
    // 4.5, hence Done with progress 1. A duration of 0 goes straight to 1 without a division.
    const float elapsed = time - action.element->actionStartTime, duration = action.element->actionDuration;
    if (elapsed < 0 || action.state == Action::Done) return;
    if (action.state == Action::Waiting) action.startPosition = puppetAnchor->LocalPosition();
    action.state = elapsed < duration ? Action::Running : Action::Done;
    HandlePuppetAction(action, elapsed < duration ? elapsed / duration : 1);
}

void Event_PuppetAction::HandlePuppetAction(const Action& action, float progress) const {
    const PuppetMotion& motion = *action.motion;
    const float strength = action.element->actionValueMod;
    if (motion.motionType == PuppetMotionType::TILTING) {
        const float maxTilt = puppetWingman->motionHandler->GetMaxTilt().x * strength;
        puppetAnchor->SetLocalAngles(PuppetMotion::GetPuppetTiltRotation(motion.motionCurve, progress, 1, maxTilt));
    } else if (motion.motionType == PuppetMotionType::ROTATING) {
        puppetAnchor->SetLocalAngles(PuppetMotion::GetPuppetRotation(motion.motionCurve, progress, 1, strength));
    } else {
        // Angles are replaced, but movement is added as a step to the current position, so
        // movements that overlap in time build on each other.
        const Vec3 now = puppetAnchor->LocalPosition();
        puppetAnchor->SetLocalPosition(now + PuppetMotion::GetPuppetMovementPosition(motion.motionCurve, motion.motionType, progress, 1,
                                                                                     motion.motionMaxValue * strength, action.startPosition, now));
    }
}

// Frees the pilots. Levels the anchor first, because the event may be cut off in the middle of a figure.
void Event_PuppetAction::GiveBack() {
    if (!puppetAnchor) return;
    puppetAnchor->SetLocalAngles(Vec3(0));
    LetGo();
}

void Event_PuppetAction::LetGo() {
    strings.Release();
    for (const auto& [wingman, previousAnchor] : std::exchange(puppets, {})) {
        if (!wingman) continue;
        // A pilot that hangs on something else by now stays there.
        if (puppetAnchor == wingman->object->Parent()) wingman->object->SetParent(previousAnchor.Get(), engine::KeepWorld);
        if (!record->relativeMotionActive) wingman->motionHandler->FadeInRelativeMotion(RELATIVE_MOTION_FADING_SPEED);
    }
    // The anchor is not destroyed, because a later event may have taken pilots from it, and will put them back.
    puppetAnchor = nullptr;
}

} // namespace Vask
