#pragma once

#include "core/types/ComponentTypes.h"
#include "hud/labels/GameplayInfoHandler.h"

#include <string>

namespace Vask {

class LineDisplayLabel;

/// Says how to steer, to fire and to dash, each at the moment when it is needed and until the player has done it. Once for a
/// profile, and in the prologue too, where most of it is learnt. One can do without a dash: its words rest after a while, and
/// come back when the player is hit. All else that is explained takes turns with it.
class FlightLessons : public Component {
public:
    Ref<SceneObject> holdHere;              // a sign in the sky, seen with its label

    /// Its words are up.
    bool IsTeaching() const;

    void Tick() override;

private:
    struct Lesson {
        GameplayInfoLabelType type;
        Ref<LineDisplayLabel> label = nullptr;
        std::string text = {};
        LineDrawDirection direction = {};

        bool IsShown() const;
    };

    static void Give(Lesson& lesson, bool isNeeded, SceneObject& anchor, LineDrawDirection direction);
    /// True while it is open.
    static bool IsOpen(Lesson& lesson, bool isDone);

    bool IsTimeToDash(float health);

    Lesson steering{GameplayInfoLabelType::HOW_TO_STEER}, firing{GameplayInfoLabelType::HOW_TO_FIRE}, dashing{GameplayInfoLabelType::HOW_TO_DASH};
    float steeredSeconds = 0;
    float secondsOfDashing = 0;             // since its words came last
    float lastHealth = 0;
};

} // namespace Vask
