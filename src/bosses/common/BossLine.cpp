/*
 * Prepares a line of dialogue while the level loads, by finding its speaker in the database and
 * asking for its pool object, and queues it in the HUD's dialogue box when the fight calls for it.
 * The stored speaker doubles as the mark that the line is still unsaid.
 */
#include "bosses/common/BossLine.h"

#include "database/Database.h"
#include "database/events/EventData_Story.h"
#include "database/pilots/CharacterData.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "level/timeline/EventDataPreloader.h"

namespace Vask {

BossLine::BossLine(CharacterIdentity identity, DialogueBox::DialogueElement said) : line(std::move(said)) {
    for (CharacterData* person : Database::FindItems<CharacterData>())
        if (person && person->characterIdentity == identity) speaker = person;
    if (!speaker) engine::LogError("There is no character ", identity, " to say ", line.textMakro);
    EventData_Dialogue dialogue;
    dialogue.textMakroString = line.textMakro;
    EventDataPreloader::Instance()->CreateDialoguePoolObject(dialogue);
}

void BossLine::Say(bool interrupts) {
    Ref hud = GameController::Instance()->hudManager;
    // Taking the speaker out before the checks uses the line up even if there is no HUD, so a
    // later call stays silent.
    const Ref<CharacterData> person = std::exchange(speaker, nullptr);
    if (!person || !hud || !hud->dialogueBox) return;
    if (interrupts) hud->dialogueBox->InterruptDialogue();
    hud->dialogueBox->EnqueueDialogue(*person, line);
}

} // namespace Vask
