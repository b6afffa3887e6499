#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Input written down beforehand, a line each:
///
///     120 down finger 0.5 0.8         frame, action, and where, from 0 0 in the lower left corner to 1 1
///     130 move finger 0.6 0.8
///     140 up finger
///     200 key Escape                  without an action: down, and up a frame later
///     200 pad 1 A
///     at GAMEPLAY                     from here on frames count from the next time the game enters this state
///     10 finger 2 0.1 0.1             the second finger, while the first may be down
///     20 down key LeftArrow
///     20 move pad 1 LeftStickX -0.5
///     30 detach pad 1                 takes the pad away; `attach` or any use of the pad brings it back
///     30 mouse 0.5 0.5                moves the mouse; its left button is written as a finger
///     30 wheel -1
///     30 type Anna
///     40 focus lost                   the player looks at another window, until `focus back`
///
/// Frames count from 1. Empty lines and lines that begin with # are ignored.
class InputScript {
public:
    /// False when a line is not understood; each such line is logged with what is wrong.
    bool Read(std::string_view text, std::string_view fileName);
    /// Passes on the input of the next frame. Call it before each frame, with the game's state for the `at` lines.
    void Play(std::string_view state);

private:
    friend class InputScriptLine;

    struct Action {
        int frame;
        std::function<void()> run;
    };
    struct Section {
        std::string state;              // the section begins with this state; empty for the first section
        std::vector<Action> actions;
        int frame = -1;                 // since the state was entered; -1: not yet
    };
    std::vector<Section> sections;
    std::string lastState;
};

} // namespace engine
