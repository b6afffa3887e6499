#pragma once

#include "database/events/EventData_Units.h"
#include "engine/base/BlockCount.h"
#include "level/timeline/LevelEvent.h"

#include <vector>

namespace Vask {

class Wingman;
struct PuppetMotion;

/// A pilot flies figures, which are puppet motions from GlobalData. They move, tilt and turn an anchor object on which the
/// pilot hangs; if the pilot leads, the whole squad can hang on it.
class Event_PuppetAction : public LevelEventOf<EventData_PuppetAction> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    struct Action {
        enum State : std::uint8_t { Waiting, Running, Done };

        const EventData_PuppetAction::PuppetActionElement* element;
        const PuppetMotion* motion;
        State state = Waiting;
        Vec3 startPosition{0};          // where the anchor was when the action began
    };
    struct Puppet {
        Ref<Wingman> wingman;
        Ref<SceneObject> previousAnchor;
    };

    void ReadActions();
    void Hang(Wingman& wingman);
    Routine Play();
    void Advance(Action& action, float time);
    void HandlePuppetAction(const Action& action, float progress) const;
    void LetGo();

    std::vector<Action> puppetActions;      // sorted by their start times
    Ref<Wingman> puppetWingman;
    std::vector<Puppet> puppets;
    Ref<SceneObject> puppetAnchor;          // null when nobody hangs on it
    engine::Block strings;                  // stops the pilot's own movement
};

} // namespace Vask
