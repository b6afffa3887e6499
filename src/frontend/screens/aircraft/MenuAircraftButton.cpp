/*
 * Fills one cell of the hangar's grid from the save record and the database, and passes pointer
 * events on to the first player's active cursor. The cursor in turn calls MarkSeen when it arrives
 * and Press when the player confirms, so pad and mouse end up on the same path. Record and Entry
 * look things up by m_AircraftID on each call, and either can be null.
 */
#include "frontend/screens/aircraft/MenuAircraftButton.h"

#include "audio/MainMenuSoundHandler.h"
#include "database/DatabaseLoadingHelper.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/aircraft/AircraftScreenManager.h"
#include "frontend/screens/aircraft/MenuAircraftSelector.h"
#include "frontend/screens/aircraft/UnlockAircraftInfo.h"
#include "frontend/widgets/MenuMotions.h"
#include "save/profile/SaveProfile.h"

namespace Vask {

FIELDS(MenuAircraftButton, Component, m_ButtonFrame, m_AircraftImage, m_Lock, m_ExclamationMark, m_PositiveAttribute, m_NegativeAttribute)

const DatabaseOrganizer::AbstractAircraftData* MenuAircraftButton::Entry() const {
    return AircraftScreenManager::IsInstalled(m_AircraftID) ? DatabaseLoadingHelper::Instance()->GetAbstractAircraftData(m_AircraftID) : nullptr;
}

AircraftSaveData* MenuAircraftButton::Record() const { return AircraftScreenManager::RecordOf(m_AircraftID); }

void MenuAircraftButton::Initialize(std::string aircraftId, AircraftScreenManager& screenManager, int position) {
    // The screen initializes its buttons at each opening, but the handlers may be added only once,
    // or one click would press several times.
    if (!m_ScreenManager) {
        auto* trigger = object->GetOrAdd<engine::EventTrigger>();
        trigger->Add(engine::PointerEventKind::Enter, this, &MenuAircraftButton::OnHighlightStart);
        trigger->Add(engine::PointerEventKind::Click, this, &MenuAircraftButton::OnClick);
    }
    m_ScreenManager = &screenManager;
    m_AircraftID = std::move(aircraftId);
    m_ButtonPos = position;
    Reinitialize();
}

void MenuAircraftButton::Reinitialize() {
    const AircraftSaveData* record = Record();
    const auto* entry = record ? Entry() : nullptr;
    const auto* teaser = record ? DatabaseLoadingHelper::Instance()->GetAbstractAircraftTeaserData(m_AircraftID) : nullptr;
    // An aircraft that was unlocked but whose content is not installed does not count as owned: it
    // shows the lock, the frame of quality 0 and no attributes.
    const bool isOwned = entry && record->unlocked;
    const int quality = isOwned ? record->highestAircraftQualityLevel : 0;

    m_ButtonFrame->sprite = m_ScreenManager->GetQualityFrame(quality);
    // The cases go from the most to the least known: empty cell, owned, installed but locked,
    // known from teaser data alone, and no picture at all.
    m_AircraftImage->sprite = !record ? m_ScreenManager->m_VacantPlace : isOwned ? entry->AircraftMenuIcon : entry ? entry->AircraftMenuIconLocked : teaser ? teaser->AircraftMenuIconLocked : nullptr;
    m_AircraftImage->color = WhiteIf(bool(m_AircraftImage->sprite));
    m_Lock->SetActive(record && !isOwned);
    m_ExclamationMark->alpha = record && record->newAircraft ? 1 : 0;
    const auto summary = isOwned ? m_ScreenManager->m_AttributeHelper->Describe(*entry, quality) : MenuAircraftAttributeHelper::Summary{};
    m_PositiveAttribute.Fill(summary.first);
    m_NegativeAttribute.Fill(summary.second);
}

void MenuAircraftButton::MarkSeen() {
    m_ExclamationMark->alpha = 0;
    // The exchange clears the flag and tells whether it was set, so the screen's mark is worked
    // out again only after a change, and with the flag already cleared.
    if (AircraftSaveData* record = Record(); record && std::exchange(record->newAircraft, false)) m_ScreenManager->CheckForExclamationMark();
}

bool MenuAircraftButton::Press(WINGMAN_NAME pilot) {
    const auto* entry = Record() ? Entry() : nullptr;
    if (!entry) return false;
    if (!m_InputAnimation) m_InputAnimation = Start(Pop(object, m_ScreenManager->m_InputAnimationScale, m_ScreenManager->m_InputAnimationTime));
    // A locked aircraft returns false, so the cursor leaves the pilot's sign and card as they are.
    if (!Record()->unlocked) {
        MainMenuSoundHandler::PlaySelectDeny();
        m_ScreenManager->m_UnlockPopup->FillWithInfo(*entry);
        m_ScreenManager->m_UnlockPopup->FadeIn();
        return false;
    }
    Ref hub = MainMenuController::Instance();
    // Compared before the assignment below, which could make both IDs equal. Pressing the aircraft
    // that the pilot already flies gives the deny sound, but still goes on to the assignment.
    hub->GetAircraftIDByWingman(pilot) == m_AircraftID ? MainMenuSoundHandler::PlayUnlockSkillDeny() : MainMenuSoundHandler::PlayMenuSelect(2);
    return hub->SetAircraftForWingman(pilot, m_AircraftID);
}

void MenuAircraftButton::OnHighlightStart(const engine::PointerEvent&) {
    if (Selecteable() && m_ScreenManager->TakesInput()) m_ScreenManager->ActiveSelector().ForceNewPosition(*this);
}

void MenuAircraftButton::OnClick(const engine::PointerEvent& event) {
    if (!Selecteable() || !m_ScreenManager->TakesInput()) return;
    // Moves the cursor here first, because ForceSelect presses the button under the cursor, and a
    // pad may have moved it away since the pointer entered.
    OnHighlightStart(event);
    m_ScreenManager->ActiveSelector().ForceSelect();
}

} // namespace Vask
