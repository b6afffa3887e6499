#pragma once

#include "core/types/ComponentTypes.h"
#include "hud/labels/GameplayInfoHandler.h"

#include <map>
#include <string>

namespace Vask {

class LineDisplayLabel;

/// Teaches how to steer, to fire and to dash, each when it is needed and until the player has done it. Every profile gets a
/// lesson once, usually in the prologue. Players can do without dashing, so the label of that lesson disappears after a while,
/// and comes back later when the player is hit. Friends who try their pads in the air see where their skill is, or without one,
/// how to steer. A lesson and a label of GameplayInfoHandler's queue are never shown at the same time.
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

    static constexpr float untilDone = 1e6f;
    /// Shows the lesson's label while it is needed, for `seconds` at most, and takes it away when it is not.
    static void Give(Lesson& lesson, bool isNeeded, SceneObject& anchor, LineDrawDirection direction, float seconds = untilDone);
    /// Whether the player still has to learn this. `isDone`: the player has just done it, which is remembered in the profile.
    static bool IsOpen(Lesson& lesson, bool isDone);

    bool IsTimeToDash(float health);
    /// Remembers which friends have tried their pads. If `hasRoom`, points at the skill of one who has not seen it yet.
    void PointAtSkillOfFriend(bool hasRoom);

    Lesson steering{GameplayInfoLabelType::HOW_TO_STEER}, firing{GameplayInfoLabelType::HOW_TO_FIRE}, dashing{GameplayInfoLabelType::HOW_TO_DASH};
    Lesson skillOfFriend{GameplayInfoLabelType::UI_ACTIVE_SKILL};
    /// The numbers of the players who have tried their pads in this flight, and whether their skill has been shown.
    std::map<int, bool> hasSeenSkill;
    bool canOnlyWatch = false;              // a friend who has no skill yet has tried their pad
    float watchedSeconds = 0;               // for which such friends have seen the lesson
    int shownFriend = 0;                    // the number of the player at whose skill `skillOfFriend` points
    float steeredSeconds = 0;
    float secondsOfTrying = 0;              // time since somebody has moved a stick or an arrow key while nobody steered the squad
    /// Time since the dash lesson appeared last, even after its label has gone. Stands still while the player cannot dash, there
    /// are no enemies or no label may be shown.
    float secondsOfDashing = 0;
    float lastHealth = 0;
};

} // namespace Vask
