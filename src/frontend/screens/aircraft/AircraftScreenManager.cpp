/*
 * Runs the hangar screen: builds the grid of aircraft buttons, seats pilots in the formation and
 * shows their aircraft in previews and on cards. Opening the screen fills the buttons from the
 * save records first, because seating a pilot puts a cursor on the button of that pilot's
 * aircraft. From then on Tick lets the cursors read input, and a confirmed choice comes back from
 * the cursor through SetAttributes, which updates camera, preview and card. Activate keeps the
 * selected tab and m_CurActiveSelector in step; together they decide which cursor the first player
 * moves.
 */
#include "frontend/screens/aircraft/AircraftScreenManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "content/DLCUtil.h"
#include "core/update/UpdateManager.h"
#include "database/DatabaseLoadingHelper.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/text/Utf.h"
#include "engine/ui/RectTransform.h"
#include "flow/startup/MainMenuAircraft.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/hub/MenuAircraftFormationElement.h"
#include "frontend/screens/PilotTabs.h"
#include "frontend/screens/aircraft/MenuAircraftButton.h"
#include "frontend/screens/aircraft/MenuAircraftSelector.h"
#include "frontend/screens/aircraft/UnlockAircraftInfo.h"
#include "frontend/widgets/MenuInput.h"
#include "frontend/widgets/MenuSelectable.h"
#include "motion/MotionHandler.h"
#include "save/profile/UserProfile.h"
#include "story/text/Language.h"
#include "units/aircraft/Aircraft.h"

namespace Vask {

FIELDS(AircraftScreenManager, CanvasManager, m_ButtonLayoutGroup, m_AircraftButtonPrefab, m_CellSize, m_AircraftRows, m_AircraftColumns,
       m_TeaserAdditionalAircraftRows, m_TeaserAdditionalAircraftColumns, m_ButtonFrameQuality, m_VacantPlace, m_InputAnimationTime, m_InputAnimationScale,
       m_AircraftSelectors, m_AttributeTemplates, m_FormationInfos, m_Tabs, m_AircraftSpawnAnchor, m_AttributeHelper, m_UnlockPopup, m_InfoHint)

// ---- opening and closing

void AircraftScreenManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    CanvasManager::Initialize(forceReinitialize, tagReference);
    // A filled grid means that the rest has been done. Running it again would add a second set of
    // buttons and count the extra rows and columns twice.
    if (!m_AircraftButtonGrid.empty()) return;
    using Screen = AircraftScreenManager;
    m_Tabs->Initialize({this, &Screen::SetSpecificCharacter}, {this, &Screen::PreviousCharacter}, {this, &Screen::NextCharacter});
    m_UnlockPopup->HideAtOnce();
    m_InfoHint->HideAtOnce();
    m_InfoHint->OnTransitionOutEnd.Add(this, &Screen::DeregisterInfoHint);
    MakeGrid();
    CheckForExclamationMark();
}

void AircraftScreenManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    // The order matters: SeatPilots looks up buttons by aircraft ID, so the buttons need their IDs
    // first, and it also reads the pilots of the tabs.
    ReInitializeAllButton();
    m_Tabs->Refresh();
    SeatPilots();
    // Without this, Activate would send the selector of the last visit back to its pilot's
    // aircraft, though SeatPilots has just placed all cursors it seated.
    m_CurActiveSelector = nullptr;
    Activate(0);
    MenuAircraftFormationElement& formation = *MainMenuController::Instance()->m_FormationPanel.Get();
    if (formation.Destination() != FlyPosition::AIRCRAFT_SELECTION) formation.FlyToPosition(FlyPosition::AIRCRAFT_SELECTION, false);
    formation.ChangeFormation(EFormation::AIRCRAFT_SELECTION);
}

void AircraftScreenManager::OnTransitionInFinish() {
    CanvasManager::OnTransitionInFinish();
    if (IsUp() && !MainMenuController::Profile()->aircraftHintShown) m_InfoHint->FadeIn();
}

void AircraftScreenManager::DeregisterInfoHint() {
    // Set when the hint has gone out, not when it appears, and saved at once so that the next
    // start knows of it.
    MainMenuController::Profile()->aircraftHintShown = true;
    UserProfile::Instance()->SaveProfileData(0);
}

void AircraftScreenManager::TransitionOut(const Elements& ignoreElements) {
    if (!IsUp()) return;
    m_Tabs->Select(-1);
    MenuAircraftFormationElement& formation = *MainMenuController::Instance()->m_FormationPanel.Get();
    // Sends the formation away only if it is still bound for this screen. If something else has
    // given it a new destination, that one stands.
    if (formation.Destination() == FlyPosition::AIRCRAFT_SELECTION) formation.FlyToPosition(FlyPosition::OUTSIDE, false);
    formation.ChangeFormation();
    CanvasManager::TransitionOut(ignoreElements);
}

void AircraftScreenManager::CheckForExclamationMark() {
    // Aircraft that are not installed do not count. The grid can leave them out, and a record
    // stops being new when a cursor reaches its button, so the mark might otherwise never go away.
    const auto isNews = [](const AircraftSaveData* record) { return record->newAircraft && IsInstalled(record->aircraftIdentity); };
    SetShowMarkOnTag(std::ranges::any_of(MainMenuController::Instance()->GetAircraftSaveData(), isNews));
}

// ---- the grid

AircraftSaveData* AircraftScreenManager::RecordOf(std::string_view aircraftId) {
    for (AircraftSaveData* record : MainMenuController::Instance()->GetAircraftSaveData())
        if (record->aircraftIdentity == aircraftId) return record;
    return nullptr;
}

bool AircraftScreenManager::IsInstalled(std::string_view aircraftId) {
    // An aircraft with teaser data belongs to a DLC and counts as installed if that DLC is.
    // Without teaser data, it is enough that the database knows the aircraft.
    const auto* teaser = DatabaseLoadingHelper::Instance()->GetAbstractAircraftTeaserData(aircraftId);
    return teaser ? DLCUtil::IsDLCInstalled(teaser->Dlc) : DatabaseLoadingHelper::Instance()->GetAbstractAircraftData(aircraftId) != nullptr;
}

void AircraftScreenManager::MakeGrid() {
    // The answer is kept because ReInitializeAllButton must filter by the same state that sized
    // the grid. With the default sizes, the pack turns 2 rows of 5 into 2 rows of 9.
    m_TeaserAircraftPack = DLCUtil::IsDLCInstalled(DLC::AIRCRAFTPACK01);
    if (m_TeaserAircraftPack) {
        m_AircraftRows += m_TeaserAdditionalAircraftRows;
        m_AircraftColumns += m_TeaserAdditionalAircraftColumns;
    }
    // The middle is measured in cells, and y is flipped because rows count downwards. With 5
    // columns, 2 rows and cells of 150 by 160, the middle is (2, 0.5), so cell 0 lands at (-300,
    // 80) and cell 7 at (0, -80).
    const Vec2 middle = Vec2(m_AircraftColumns - 1, m_AircraftRows - 1) / 2.0f;
    for (int cell = 0; cell < m_AircraftRows * m_AircraftColumns; ++cell) {
        SceneObject* button = engine::Instantiate(m_AircraftButtonPrefab->Root(), m_ButtonLayoutGroup.Get());
        engine::RectTransform::Of(*button).SetAnchoredPosition((Vec2(cell % m_AircraftColumns, cell / m_AircraftColumns) - middle) * m_CellSize * Vec2(1, -1));
        m_AircraftButtonGrid.push_back(button->Get<MenuAircraftButton>());
    }
}

void AircraftScreenManager::ReInitializeAllButton() {
    std::vector<AircraftSaveData*> records = MainMenuController::Instance()->GetAircraftSaveData();
    // With the pack, aircraft that are not installed stay in the list and appear locked; without
    // it, they get no cell. This works on a copy of the list, so the hub's own order does not
    // change.
    if (!m_TeaserAircraftPack) std::erase_if(records, [](const AircraftSaveData* record) { return !IsInstalled(record->aircraftIdentity); });
    // Stable, so records with the same order number keep the sequence of the save data and do not
    // swap places between visits.
    std::ranges::stable_sort(records, {}, &AircraftSaveData::aircraftOrderInSelection);
    for (std::size_t cell = 0; cell < m_AircraftButtonGrid.size(); ++cell)
        m_AircraftButtonGrid[cell]->Initialize(cell < records.size() ? records[cell]->aircraftIdentity : "", *this, int(cell));
}

MenuAircraftButton& AircraftScreenManager::ButtonBeside(const MenuAircraftButton& button, int right, int down) const {
    // Adding the count before the remainder keeps a step to the left from going negative: from
    // column 0 of 5, a step of -1 gives (0 - 1 + 5) % 5 = 4. Steps may therefore not go further
    // back than one full row or column.
    const int column = (button.m_ButtonPos % m_AircraftColumns + right + m_AircraftColumns) % m_AircraftColumns;
    const int row = (button.m_ButtonPos / m_AircraftColumns + down + m_AircraftRows) % m_AircraftRows;
    return *m_AircraftButtonGrid[std::size_t(column + row * m_AircraftColumns)].Get();
}

MenuAircraftButton& AircraftScreenManager::GetAircraftButtonByAircraftID(std::string_view id) const {
    for (const Ref<MenuAircraftButton>& button : m_AircraftButtonGrid)
        if (button->Selecteable() && button->m_AircraftID == id) return *button.Get();
    return *m_AircraftButtonGrid.front().Get();
}

engine::Sprite* AircraftScreenManager::GetQualityFrame(int qualityClass) const {
    // A negative class becomes a huge unsigned number and so takes frame 0, as one beyond the end
    // does. The list must hold at least one frame.
    return m_ButtonFrameQuality[std::size_t(qualityClass) < m_ButtonFrameQuality.size() ? std::size_t(qualityClass) : 0].Get();
}

// ---- who chooses for whom

// Gives each place of the formation a pilot: to player 1 the first of the campaign's list, to other players those they picked.
// Places without a player get the pilot of the same number in the list or, if that one is taken, any who is left.
void AircraftScreenManager::SeatPilots() {
    Ref hub = MainMenuController::Instance();
    const std::span<const WINGMAN_NAME> order = MainMenuController::ChosenCampaignWingman();
    // _MAX marks a place that is still vacant.
    std::vector<WINGMAN_NAME> seated(order.size(), WINGMAN_NAME::_MAX);
    // Does nothing if the place is taken, the pilot is not in the campaign's list or already sits
    // elsewhere. Earlier passes therefore win. With the list A, B, C, D, and player 2 alone having
    // picked a pilot from it, C, the places fill as A, C, vacant, D, and the last pass puts B into
    // the third.
    const auto seat = [&](std::size_t place, WINGMAN_NAME pilot, bool npc) {
        if (seated[place] != WINGMAN_NAME::_MAX || std::ranges::count(order, pilot) == 0 || std::ranges::count(seated, pilot) > 0) return;
        seated[place] = pilot;
        m_AircraftSelectors[place]->Initialize(*this, int(place) + 1, pilot, npc);
    };
    seat(0, order[0], false);
    for (std::size_t place = 1; place < order.size(); ++place) seat(place, hub->GetPlayerInfo(int(place))->m_Character, false);
    for (std::size_t place = 1; place < order.size(); ++place) seat(place, order[place], true);
    for (std::size_t place = 1; place < order.size(); ++place)
        for (WINGMAN_NAME pilot : order) seat(place, pilot, true);

    // Tabs and places can differ in order, so each tab looks up the place of its pilot. This has
    // to wait until the seating is finished.
    for (int tab = 0; tab < m_Tabs->Count(); ++tab) {
        const SceneObject& card = *m_AttributeTemplates[std::size_t(SelectorOf(tab).PlayerNumber() - 1)]->object;
        m_Tabs->m_Characters[std::size_t(tab)]->object->SetLocalPosition(card.LocalPosition());
    }
}

MenuAircraftSelector& AircraftScreenManager::SelectorOf(int tab) const {
    // The pilot of the tab must have a seat, since the result of the search is used without a
    // check.
    return *std::ranges::find(m_AircraftSelectors, m_Tabs->PilotOf(tab), [](const auto& selector) { return selector->AffectedWingman(); })->Get();
}

void AircraftScreenManager::PreviousCharacter() { SelectFrom(m_Tabs->Beside(m_CurSelected, -1), -1); }

void AircraftScreenManager::NextCharacter() { SelectFrom(m_Tabs->Beside(m_CurSelected, 1), 1); }

// Passes over pilots whom other players steer, going on in the direction of `step`. The selector
// of player 1 is always steered by player 1, so there is a tab to stop at as long as its pilot has
// one.
void AircraftScreenManager::SelectFrom(int tab, int step) {
    if (!TakesInput() || tab < 0 || tab >= m_Tabs->Count()) return;
    while (SelectorOf(tab).Steerer() > 1) tab = m_Tabs->Beside(tab, step);
    Activate(tab);
    MainMenuSoundHandler::PlayButtonConfirm();
}

void AircraftScreenManager::Activate(int tab) {
    // The cursor that is left returns to the aircraft its pilot flies, so a position that was
    // never confirmed does not linger.
    if (m_CurActiveSelector) m_CurActiveSelector->BackToLockedPosition();
    m_Tabs->Select(m_CurSelected = tab);
    m_CurActiveSelector = &SelectorOf(tab);
}

// ---- input

bool AircraftScreenManager::TakesInput() const {
    return IsUp() && !IsInTransition() && !InputBlocked();
}

void AircraftScreenManager::Tick() {
    CanvasManager::Tick();
    if (!m_IsShown) return;
    if (const int tab = TakesInput() ? MenuInput::Shoulder(shoulders) : 0) m_Tabs->Turn(tab);
    // Input is asked for anew before each cursor, because the one before it may have changed the
    // answer, for example by opening the unlock popup.
    for (const Ref<MenuAircraftSelector>& selector : m_AircraftSelectors)
        if (TakesInput() && selector->DoUpdate()) selector->ReadInput();
    const float scale = engine::Lerp(0.8f, 1.0f, pulse.Step(2));
    // Drawn after all cursors have moved, since cursors on the same button divide its corners
    // among themselves. This goes on while input is blocked.
    for (const Ref<MenuAircraftSelector>& selector : m_AircraftSelectors) selector->ShowFrame(scale);
}

// ---- the formation

// Each kind of aircraft has one preview, in a row before the cameras. Pilots who fly the same kind share its preview.
Vec3 AircraftScreenManager::PlaceOfPreview(const std::string& aircraftId) {
    // The size is read before the insertion, so the first kind stands at x = 0, the second at 4,
    // the third at 8. A kind keeps its place afterwards, and later calls return it without
    // touching the preview.
    const auto [entry, isNew] = m_PrefabPosition.try_emplace(aircraftId, AIRCRAFT_GRID_OFFSET * float(m_PrefabPosition.size()), 0, 10);
    const auto* kind = isNew ? DatabaseLoadingHelper::Instance()->GetAbstractAircraftData(aircraftId) : nullptr;
    if (!kind) return entry->second;
    // A reference into the shared map, so that a preview made below is stored there, while one
    // that already exists only moves to this screen's anchor.
    Ref<SceneObject>& preview = (*MainMenuController::AircraftInstances)[aircraftId];
    if (preview) preview->SetParent(m_AircraftSpawnAnchor.Get(), engine::KeepLocal);
    else preview = InstantiateMenuAircraft(*kind, m_AircraftSpawnAnchor.Get());
    if (!preview) return entry->second;
    preview->SetLocalPosition(entry->second);
    // Previews that were kept during a level have stopped updating.
    UpdateManager::StartUpdatingWhenAvailable(preview->Get<Aircraft>()->motionHandler->updateListNode);
    return entry->second;
}

void AircraftScreenManager::ShowInFormation(int place, WINGMAN_NAME pilot) {
    MenuFormationInfo& info = *m_FormationInfos[std::size_t(place)].Get();
    info.SetWingmanName(pilot);
    // The camera moves, not the preview, which is why several places can show the same one. For
    // the third kind, at (8, 0, 10), the camera goes to (8, 0, 5).
    info.m_CameraObject->SetLocalPosition(PlaceOfPreview(MainMenuController::Instance()->GetAircraftIDByWingman(pilot)) - Vec3(0, 0, 5));
}

void AircraftScreenManager::InstantiateStartAircraft(CampaignFaction faction) {
    int place = 0;
    for (WINGMAN_NAME pilot : MainMenuController::WingmanOrder(faction)) ShowInFormation(place++, pilot);
    MainMenuController::Instance()->m_FormationPanel->ChangeFormation();
}

static const DatabaseOrganizer::AbstractAircraftData* AircraftOf(WINGMAN_NAME pilot) {
    return DatabaseLoadingHelper::Instance()->GetAbstractAircraftData(MainMenuController::Instance()->GetAircraftIDByWingman(pilot));
}

static MenuAircraftAttributeHelper::Summary SummaryOf(const MenuAircraftAttributeHelper& helper, WINGMAN_NAME pilot) {
    const auto* kind = AircraftOf(pilot);
    const AircraftSaveData* record = kind ? AircraftScreenManager::RecordOf(kind->DatabaseID) : nullptr;
    // Without data or a save record the summary stays empty, and lines with empty names are hidden
    // on the card.
    return record ? helper.Describe(*kind, record->highestAircraftQualityLevel) : MenuAircraftAttributeHelper::Summary{};
}

void AircraftScreenManager::SetAttributes(int playerNumber, WINGMAN_NAME pilot, bool npc) {
    // Player numbers count from 1, the places and the lists from 0.
    ShowInFormation(playerNumber - 1, pilot);
    const auto* kind = AircraftOf(pilot);
    AircraftAttributeTemplate& card = *m_AttributeTemplates[std::size_t(playerNumber - 1)].Get();
    card.SetName(pilot, npc);
    card.SetAircraft(kind ? Language::Get("T_AIRCRAFT_" + engine::ToUpper(kind->AircraftName)) : "");
    card.SetAttributes(SummaryOf(*m_AttributeHelper.Get(), pilot));
}

} // namespace Vask
