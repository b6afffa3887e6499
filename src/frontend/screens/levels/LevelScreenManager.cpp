#include "frontend/screens/levels/LevelScreenManager.h"

#include "engine/object/Fields.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/MenuInput.h"
#include "save/profile/SaveProfile.h"

namespace Vask {

FIELDS(LevelScreenManager, CanvasManager)

void LevelScreenManager::StartSelectedLevel() {
    Ref hub = MainMenuController::Instance();
    const std::vector<LevelSaveData*> levels = hub->GetLevelSaveDataForChapter(1);
    hub->StartLevel(levels.empty() ? hub->GetPrologLevelID(hub->ChosenCampaign()) : levels.front()->levelIdentity);
}

void LevelScreenManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    s_IsOpen = true;
}

void LevelScreenManager::TransitionOut(const Elements& ignoreElements) {
    CanvasManager::TransitionOut(ignoreElements);
    s_IsOpen = false;
}

void LevelScreenManager::Tick() {
    CanvasManager::Tick();
    if (IsUp() && !InputBlocked() && MenuInput::ButtonDown(GamePadButton::kButtonA)) StartSelectedLevel();
}

} // namespace Vask
