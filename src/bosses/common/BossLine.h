#pragma once

#include "story/dialogue/DialogueBox.h"

namespace Vask {

/// What somebody says in the middle of a fight, when the boss decides. Make it while the level loads.
///
///     taunt = BossLine(CharacterIdentity::BOSS_AXIS_GIFTMISCHER, {.textMakro = "T_…", .duration = 8, .entryPosition = DialogueBoxDirection::BOTTOM});
class BossLine {
public:
    BossLine() = default;
    BossLine(CharacterIdentity speaker, DialogueBox::DialogueElement line);

    /// Once. Unless it `interrupts`, it waits for its turn.
    void Say(bool interrupts = true);

private:
    Ref<CharacterData> speaker;
    DialogueBox::DialogueElement line;
};

} // namespace Vask
