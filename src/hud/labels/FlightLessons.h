#pragma once

#include "core/types/ComponentTypes.h"
#include "hud/labels/GameplayInfoHandler.h"

#include <string>

namespace Vask {

class LineDisplayLabel;

/// Teaches how to steer, to fire and to dash, each when it is needed and until the player has done it. Every profile gets a lesson
/// once, usually in the prologue. Players can do without dashing: that lesson rests after a while, and comes back when the player
/// is hit. The labels of GameplayInfoHandler take turns with the lessons.
class FlightLessons : public Component {
public:
    Ref<SceneObject> holdHere;              // a sign that shows where to put the finger that steers; active only in that lesson

    /// Whether a lesson is on the screen.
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

    /// Shows the lesson's label while it is needed, and takes it away when it is not.
    static void Give(Lesson& lesson, bool isNeeded, SceneObject& anchor, LineDrawDirection direction);
    /// Whether the player still has to learn this. `isDone`: the player has just done it, which is remembered in the profile.
    static bool IsOpen(Lesson& lesson, bool isDone);

    bool IsTimeToDash(float health);

    Lesson steering{GameplayInfoLabelType::HOW_TO_STEER}, firing{GameplayInfoLabelType::HOW_TO_FIRE}, dashing{GameplayInfoLabelType::HOW_TO_DASH};
    float steeredSeconds = 0;
    float secondsOfDashing = 0;             // since the dash lesson appeared last
    float lastHealth = 0;
};

} // namespace Vask
