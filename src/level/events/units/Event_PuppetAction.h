#pragma once

#include "database/events/EventData_Units.h"
#include "engine/base/BlockCount.h"
#include "level/timeline/LevelEvent.h"

#include <vector>

namespace Vask {

class Wingman;
struct PuppetMotion;

/// A pilot flies figures: puppet motions of the global record, each in its own time. They move, tilt and turn an anchor in
/// the middle of the world, on which the pilot hangs; with a leader the whole formation does.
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
        Vec3 startPosition{0};          // of the anchor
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

    std::vector<Action> puppetActions;      // by their beginnings
    Ref<Wingman> puppetWingman;
    std::vector<Puppet> puppets;
    Ref<SceneObject> puppetAnchor;          // while they hang on it
    engine::Block strings;
};

} // namespace Vask
