/*
 * Holds what screens at a level's end share: a fresh start, the pace and sounds of a count, and
 * the way into the pause menu, which also serves as the menu of the end. ShowScreen ends what an
 * earlier opening has left running and lets time pass again. A derived class can keep its count in
 * `counting`, take its steps from CountingStep and finish with OpenMenu.
 */
#include "frontend/results/LevelEndScreen.h"

#include "audio/MainMenuSoundHandler.h"
#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "database/levels/LevelData.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "engine/sound/AudioClip.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/popups/BackToMenuPopup.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/results/IngameScreenManager.h"
#include "frontend/results/PlayerLevelDisplay.h"
#include "frontend/widgets/MenuInput.h"
#include "hud/HUDManager.h"
#include "input/menus/MenuStack.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/SaveProfile.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/VignetteOverlay.h"

namespace Vask {

FIELDS(LevelEndScreen, IngameScreen)

void LevelEndScreen::ShowScreen(ScreenTransitionType transitionType) {
    IngameScreen::ShowScreen(transitionType);
    // A count left from an earlier opening would run on beside the new one, and its ticking with
    // it.
    Stop(counting);
    StopCounter();
    VaskTime::SetPause(false);
    engine::Time::timeScale = 1;
    ClearTheView();
    ScreenEffects::Instance()->vignetteOverlay->StopVignettes();
}

// Lets the menus' keys, such as Return, skip the count. GameController does so for pads and fingers.
void LevelEndScreen::Tick() {
    // While a menu is on the stack, the keys belong to it; otherwise one press could answer the
    // menu and skip the count as well.
    if (!screenFullyVisible || !MenuStack::IsEmpty()) return;
    if (MenuInput::ButtonDown(GamePadButton::kButtonA) || MenuInput::ButtonDown(GamePadButton::kButtonB)) OnPressedMenu();
}

bool LevelEndScreen::IsCovered() {
    const Ref<Popup_PauseMenu> menu = GameController::Instance()->popupManager->popup_PauseMenu;
    return menu->HasScreenInFront();
}

float LevelEndScreen::CountingStep() {
    const Ref<BackToMenuPopup> question = GameController::Instance()->popupManager->popup_BackToMenu;
    // A step of 0 makes a count stand still without ending it, so it can go on from the same
    // number once the question is closed.
    return question && question->GetIsUpdating() ? 0 : VaskTime::generalUITimeInfo.deltaTime;
}

// Returns a reference into the current profile, so writing to it changes the player's medals
// there.
int& LevelEndScreen::CollectedMedals() { return CurrentProfile()->currentCampaign->collectedMedals; }
PlayerLevelDisplay& LevelEndScreen::LevelDisplay() { return *IngameScreenManager::Instance()->levelDisplay; }
void LevelEndScreen::ShowCurrency() { GameController::Instance()->hudManager->ShowSpecificTopDisplay(TopDisplayGroup::CURRENCY, 0.5f, true); }

void LevelEndScreen::PlayFanfare(SoundFxLabel allies, SoundFxLabel axis) {
    const SoundInstanceRef fanfare = Sounds::PlayInterface(CurrentCampaign() == CampaignFaction::AXIS ? axis : allies);
    // The music is asked to wait for the length of the clip, 4 seconds for a clip of 4. Without a
    // fanfare or a clip the delay is 0.
    const engine::AudioClip* clip = fanfare ? fanfare->currentSoundVariation.Clip() : nullptr;
    if (Ref music = MainMenuSoundHandler::Instance()) music->StartMainMenuLoopAfter(clip ? clip->Length() : 0);
}

// Call StopCounter before starting another, or the reference to the first sound is lost and
// StopCounter can no longer reach it.
void LevelEndScreen::StartCounter() { counterSound = Sounds::PlayInterface(SoundFxLabel::UiCounter); }

void LevelEndScreen::StopCounter() {
    // Empties counterSound before it stops the sound, so a repeated call does nothing.
    if (counterSound) std::exchange(counterSound, nullptr)->StopSoundNow();
}

void LevelEndScreen::OpenMenu(bool isDefeat, LevelData* nextLevel, std::string storybookPath) {
    // The bar becomes a child of this screen's root, and so is hidden and scaled together with it.
    LevelDisplay().ReparentXpBar(rootTransform.Get());
    GlobalController::Instance()->gameOverResults = isDefeat;
    const Ref<PopupManager> popups = GameController::Instance()->popupManager;
    Popup_PauseMenu& menu = *popups->popup_PauseMenu;
    // The same popup serves as the pause menu, so it is told what to show before it is opened.
    menu.m_ShowEndScreen = true;
    menu.m_NextLevelData = nextLevel;
    menu.m_StorybookPath = std::move(storybookPath);
    popups->OpenPopup(&menu, Popup::ShowType::FADE, 0.25f);
}

void LevelEndScreen::RestartLevel() {
    Ref global = GlobalController::Instance();
    global->restartLevel = true;
    global->LoadLevel(global->levelDataToLoad.Get());       // unchanged, as playing a level changes only a copy of its record
}

} // namespace Vask
