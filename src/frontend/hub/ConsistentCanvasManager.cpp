/*
 * Runs the screen that remains while other menu screens come and go, with the player's level, XP
 * bar and a navigation bar whose buttons the hub swaps for the menu it shows. Calls from the hub
 * mostly end in a fade of the profile panel or the bar, and both are checked for null first, so a
 * scene may leave them unset. The last input type decides what the bar offers: a gamepad allows
 * the full bar, and a keyboard gets the Back button instead. The numbers are read from the current
 * campaign's save data whenever a refresh is asked for.
 */
#include "frontend/hub/ConsistentCanvasManager.h"

#include "engine/object/Fields.h"
#include "engine/text/Utf.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/MenuButtonPanel.h"
#include "frontend/widgets/MenuClickButton.h"
#include "input/InputMaster.h"
#include "save/profile/UserProfile.h"

namespace Vask {

FIELDS(ConsistentCanvasManager, CanvasManager, m_ProfilePanel, m_PlayerLevel, m_PlayerXpBar, m_ButtonPanel, m_FirstDummyMenuTag)

void ConsistentCanvasManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    // Set before the base class sets the screen up, so that the bar does not come in together with
    // the canvas. ShowNavigationPanel decides about that by the input type.
    if (m_ButtonPanel) m_ButtonPanel->m_TransitionInWithCanvas = false;
    CanvasManager::Initialize(forceReinitialize, tagReference);
    if (!m_FirstDummyMenuTag) return;
    m_FirstRectTransform = &engine::RectTransform::Of(*m_FirstDummyMenuTag);
    m_FirstDummyMenuTag->SetActive(false);
}

// The choice rests on the object's name in the scene, so renaming an object changes whether it
// stays. Case does not matter: "ProfilePanel" matches, but "Button_Area" does not, because of the
// underscore.
bool ConsistentCanvasManager::StaysInPlace(const MenuElement& element) const {
    const std::string name = engine::ToUpper(element.object->name.Text());
    return name.find("PROFILE") != std::string::npos || name.find("BUTTONAREA") != std::string::npos;
}

void ConsistentCanvasManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    layer.Close();          // otherwise this screen would block the input of all others
    // This runs again for each menu that is set up, so a plain add would call the handler several
    // times for one change.
    if (Ref hub = MainMenuController::Instance()) hub->LastInputChanged.AddUnique(this, &ConsistentCanvasManager::OnLastInputChanged);
    // Asks for the Back button whatever the input is. When the hub sets up a menu, it fires
    // LastInputChanged right afterwards, which disables the button again unless the type is
    // KEYBOARD.
    HideNavigationPanel(true);
}

void ConsistentCanvasManager::TransitionOut(const Elements& ignoreElements) {
    Elements staying = ignoreElements;
    // Even an empty list from the caller thus leaves the profile and the bar alone.
    staying.insert(staying.end(), {m_ProfilePanel, m_ButtonPanel});
    CanvasManager::TransitionOut(staying);
}

Routine ConsistentCanvasManager::After(float delay, void (ConsistentCanvasManager::*step)()) {
    if (delay > 0) co_await Seconds(delay);
    (this->*step)();
}

// ---- the navigation bar

void ConsistentCanvasManager::ShowNavigationPanel() {
    // The bar's prompts are for pads.
    if (m_ButtonPanel && InputMaster::LastInputType() == InputType::GAMEPAD) m_ButtonPanel->FadeIn();
}

void ConsistentCanvasManager::HideNavigationPanel() {
    if (m_ButtonPanel) m_ButtonPanel->FadeOut();
}

void ConsistentCanvasManager::HideNavigationPanel(bool showBackButton) {
    HideNavigationPanel();
    if (m_ButtonPanel && showBackButton) m_ButtonPanel->EnableBackButton(true);
}

// Other types than the keyboard only lose the Back button here. The bar itself does not come back
// until ShowNavigationPanel is called.
void ConsistentCanvasManager::OnLastInputChanged(InputType newType) {
    if (newType == InputType::KEYBOARD) return HideNavigationPanel(true);
    if (m_ButtonPanel) m_ButtonPanel->EnableBackButton(false);
}

void ConsistentCanvasManager::ChangeNavigationButtons(NavigationButtonContainer* container) {
    if (m_ButtonPanel && container) m_ButtonPanel->SetNewButtons(container);
}

void ConsistentCanvasManager::ChangeBackButtonText(bool back) {
    if (m_ButtonPanel) m_ButtonPanel->ChangeBackButtonText(back);
}

void ConsistentCanvasManager::EndBackHighlight() {
    if (m_ButtonPanel) m_ButtonPanel->m_BackButton->Highlight(false);
}

// ---- the profile

void ConsistentCanvasManager::ShowProfilePanel() {
    // Recorded before the fade, because Tick repeats the fade-out in each frame in which this is
    // false and would work against the fade-in.
    wantsProfile = true;
    if (m_ProfilePanel) m_ProfilePanel->FadeIn();
}

void ConsistentCanvasManager::HideProfilePanel() {
    wantsProfile = false;
    if (m_ProfilePanel) m_ProfilePanel->FadeOut();
}

void ConsistentCanvasManager::Tick() {
    CanvasManager::Tick();
    if (!wantsProfile && m_ProfilePanel) m_ProfilePanel->FadeOut();     // again, because a panel ignores this while it fades in
}

// A damaged save may hold any number.
static int ValidPlayerLevel(const CampaignSaveData& campaign) { return std::clamp(campaign.playerLevel, 1, UserProfile::CURRENT_MAX_PLAYER_LEVEL); }

// The level text stays as it was if no profile is selected or the side has no save data. The bar
// is refreshed in any case, since UpdateXpBar makes its own checks.
void ConsistentCanvasManager::InitializePlayerStats() {
    Ref profile = UserProfile::Instance();
    const CampaignSaveData* campaign = profile && profile->selectedProfile ? profile->GetCampaignSaveData(MainMenuController::Side()) : nullptr;
    if (m_PlayerLevel && campaign) m_PlayerLevel->text = engine::ToText(ValidPlayerLevel(*campaign));
    UpdateXpBar();
}

void ConsistentCanvasManager::UpdateXpBar() {
    const SaveProfile* profile = MainMenuController::Profile();
    if (!m_PlayerXpBar || !profile || !profile->currentCampaign) return;
    const int level = ValidPlayerLevel(*profile->currentCampaign);
    // The bar shows the progress within the level, not from zero. If the steps were 100 and 300,
    // 150 medals would fill (150 - 100) / (300 - 100) = 0.25 of it. The level is at least 1, so
    // level - 1 does not fall below 0.
    const float lower = float(UserProfile::CurrentLevelUpStep(level - 1)), upper = float(UserProfile::CurrentLevelUpStep(level));
    m_PlayerXpBar->fillAmount = (float(profile->currentCampaign->collectedMedals) - lower) / (upper - lower);
}

} // namespace Vask
