#include "skills/pilot/PilotSkill.h"

#include "flow/game/GameController.h"

namespace Vask {

bool PilotSkill::globalSkillsToggle() {
    Ref game = GameController::Instance();
    return game && game->currentGameState() == GameState::GAMEPLAY && !globalSkillBlocks->Blocked();
}

void PilotSkill::SetGlobalSkillsToggle(bool allowed) {
    if (allowed) globalSkillBlocks->Release();
    else globalSkillBlocks->Add();
}

} // namespace Vask
