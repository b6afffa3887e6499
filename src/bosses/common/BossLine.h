#pragma once

#include "story/dialogue/DialogueBox.h"

namespace Vask {

/// A line of dialogue that a boss's code brings up in the middle of a fight. Create it while the level loads.
///
///     taunt = BossLine(CharacterIdentity::BOSS_AXIS_GIFTMISCHER, {.textMakro = "T_…", .duration = 8, .entryPosition = DialogueBoxDirection::BOTTOM});
class BossLine {
public:
    BossLine() = default;
    BossLine(CharacterIdentity speaker, DialogueBox::DialogueElement line);

    /// Says the line, the first time only. With `interrupts` all other dialogue is dropped, else the line waits for its turn.
    void Say(bool interrupts = true);

private:
    Ref<CharacterData> speaker;                 // null once the line has been said
    DialogueBox::DialogueElement line;
};

} // namespace Vask
