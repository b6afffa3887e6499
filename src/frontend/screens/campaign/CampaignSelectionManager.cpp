/*
 * Lets the player pick a campaign from posters that are instantiated from prefabs. Mouse events
 * reach a poster, which asks the manager to select it, while held directions and buttons are read
 * in the manager's Tick. Both routes meet in CampaignElement::Press, which opens the promo screen
 * for a missing campaign or hands over to SelectionCompleted, which closes the screen and chooses
 * what follows. Posters are selected by int(m_Faction), so the order of the list has to match the
 * enum's values.
 */
#include "frontend/screens/campaign/CampaignSelectionManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "content/DLCUtil.h"
#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "engine/object/Fields.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/hub/BackgroundChanger.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/MenuInput.h"
#include "save/profile/SaveProfile.h"

namespace Vask {

FIELDS(CampaignElement, Component, m_Faction, m_CampaignImage, m_SelectedSprite, m_UnselectedSprite, m_DlcTag, m_Highlight, m_UnselectedScale,
       m_SelectedMaxScale, m_WobbleSpeed)
FIELDS(CampaignSelectionManager, CanvasManager)

// ---- a poster

void CampaignElement::Initialize(CampaignSelectionManager* manager) {
    m_CampaignManager = manager;
    auto* trigger = object->GetOrAdd<engine::EventTrigger>();
    // Drops the handlers already on the trigger, so that a repeated call does not handle each
    // event twice.
    trigger->Clear();
    trigger->Add(engine::PointerEventKind::Up, this, &CampaignElement::OnPointerUp);
    trigger->Add(engine::PointerEventKind::Enter, this, &CampaignElement::OnHighlight);
    trigger->Add(engine::PointerEventKind::Exit, this, &CampaignElement::OnHighlightEnd);
    if (m_DlcTag) m_DlcTag->color = WhiteIf(IsMissing());
}

// Only AXIS can be missing; any other faction counts as installed.
bool CampaignElement::IsMissing() const { return m_Faction == CampaignFaction::AXIS && !DLCUtil::IsDLCInstalled(DLC::AXIS_DLC); }

void CampaignElement::SetIsSelected(bool selected) {
    m_IsSelected = selected;
    wobble.Restart();
    m_CampaignImage->sprite = selected ? m_SelectedSprite : m_UnselectedSprite;
    if (m_Highlight) m_Highlight->SetActive(selected);
    // Tick scales the poster only while it is selected, so the resting scale has to be set here.
    if (!selected) object->SetLocalScale(m_UnselectedScale);
}

void CampaignElement::Tick() {
    // Step gets a rate, the inverse of the seconds: with m_WobbleSpeed at 2 it is 0.5 per second.
    // The field must therefore not be zero.
    if (m_IsSelected) object->SetLocalScale(engine::Lerp(Vec3(1), m_SelectedMaxScale, wobble.Step(1 / m_WobbleSpeed)));
}

// While the screen closes, the mouse does not change the chosen poster.
void CampaignElement::OnHighlight(const engine::PointerEvent&) {
    if (m_CampaignManager->IsUp()) m_CampaignManager->Select(int(m_Faction));
}

void CampaignElement::OnHighlightEnd(const engine::PointerEvent&) {
    // Only the look changes. The manager keeps its index, so a later pad step counts on from the
    // last selected poster.
    if (!m_CampaignManager->IsInTransition()) SetIsSelected(false);
}

void CampaignElement::OnPointerUp(const engine::PointerEvent& event) {
    // A release counts only over this poster's own objects, so dragging the pointer away before
    // letting go cancels the press.
    if (event.hit && event.hit->IsChildOf(*object)) Press();
}

void CampaignElement::Press() {
    if (engine::Time::time < nextPress || m_CampaignManager->IsInTransition()) return;
    // Set before the checks below, so a press that they turn down also starts the pause. After a
    // press at 10.00, the next one counts from 10.15.
    nextPress = engine::Time::time + 0.15;
    Ref hub = MainMenuController::Instance();
    if (!m_CampaignManager->IsUp() || hub->BlockBackButton()) return;
    // The mouse deselects a poster when it leaves, but a pad can still press that poster.
    if (!m_IsSelected) m_CampaignManager->Select(int(m_Faction));
    if (IsMissing()) hub->OpenPromoScreen();
    else m_CampaignManager->SelectionCompleted(m_Faction);
    MainMenuSoundHandler::PlayMenuSelect(0);
}

// ---- the screen

void CampaignSelectionManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    CanvasManager::Initialize(forceReinitialize, tagReference);
    // Posters are created once; a forced reinitialization keeps those that exist.
    if (!m_CampaignElements.empty()) return;
    for (DLC dlc : DLCUtil::DLCs(true)) {
        // Skipped before anything is loaded, so this entry takes no index and does not shift the
        // posters after it.
        if (dlc == DLC::AIRCRAFTPACK01) continue;
        // Loaded as base game content, so a campaign that is not installed can still show its
        // poster.
        const SceneObject* poster = ResourceUtil::LoadResourcePrefab("CampaignSelector_" + engine::NameOf(dlc), DLC::BASE_GAME);
        m_CampaignElements.push_back(engine::Instantiate(poster, FirstElement()->object)->Get<CampaignElement>());
        m_CampaignElements.back()->Initialize(this);
    }
}

void CampaignSelectionManager::TransitionIn(bool withMenuTags) {
    if (IsInTransition()) return;
    BackgroundChanger::ShowSky(true);
    CanvasManager::TransitionIn(withMenuTags);
    Select(int(MainMenuController::Instance()->ChosenCampaign()));
}

void CampaignSelectionManager::TransitionOut(const Elements& ignoreElements) {
    if (!IsInTransition()) CanvasManager::TransitionOut(ignoreElements);
}

int CampaignSelectionManager::Select(int value) {
    const int count = int(m_CampaignElements.size());
    // A value past either end goes to the opposite end: with two posters, 2 becomes 0 and -1
    // becomes 1.
    m_CurSelected = value >= count ? 0 : value < 0 ? count - 1 : value;
    for (int i = 0; i < count; ++i) m_CampaignElements[std::size_t(i)]->SetIsSelected(i == m_CurSelected);
    if (!IsInTransition()) MainMenuSoundHandler::PlayButton();
    return m_CurSelected;
}

void CampaignSelectionManager::SelectionCompleted(CampaignFaction newFaction) {
    Ref hub = MainMenuController::Instance();
    if (!IsUp() || hub->BlockBackButton()) return;
    // Comes first because the difficulty check below reads the profile.
    MainMenuController::TakeCampaignOfProfile(newFaction);
    TransitionOut({});
    hub->ChangeCampaign(newFaction);

    // The first step that is due wins: a missing difficulty, then the prologue or the story, and
    // only then the game menu.
    if (MainMenuController::Profile()->mSelectedGameDifficulty() == GameDifficulty::NONE) return hub->InitializeDifficultyMenu();
    if (hub->StartPrologIfDue() || hub->ContinueStoryIfDue()) return;
    BackgroundChanger::ShowSky(false);
    hub->InitializeGameMenu();
    hub->InitializeSkillScreenArea();
}

void CampaignSelectionManager::GoBack() {
    MainMenuSoundHandler::PlayButtonBack();
    TransitionOut({});
    MainMenuController::Instance()->InitializeSplashMenu(true);
}

void CampaignSelectionManager::Tick() {
    CanvasManager::Tick();
    if (!IsUp() || IsInTransition() || InputBlocked()) return;
    if (Ref screen = LoadingScreen::Instance(); screen && screen->IsLoadingScreenActive()) return;
    const int direction = MenuInput::Horizontal();
    // A step wins over buttons pressed in the same frame, and A wins over B.
    if (held.Steps(direction != 0)) Select(m_CurSelected + direction);
    else if (MenuInput::ButtonDown(GamePadButton::kButtonA)) m_CampaignElements[std::size_t(m_CurSelected)]->Press();
    else if (MenuInput::ButtonDown(GamePadButton::kButtonB)) GoBack();
}

} // namespace Vask
