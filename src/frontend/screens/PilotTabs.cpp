/*
 * Collects the portrait tabs below its object, numbers them and keeps the selection and the pilot
 * lookup tied to those numbers. Initialize has to come first, because Refresh, Select and PilotOf
 * work on the tabs that it gathers.
 */
#include "frontend/screens/PilotTabs.h"

#include "engine/object/Fields.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/skins/CampaignSwappers.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuSelectable.h"

namespace Vask {

FIELDS(PilotTabs, Component, m_Previous, m_Next)

void PilotTabs::Initialize(const engine::Callback<void(int)>& choose, const Step& toPrevious, const Step& toNext) {
    if (!m_Characters.empty()) return;
    for (auto* tab : object->GetAllInChildren<MenuSelectableWithController>(engine::WithInactive)) {
        // Count() is read before the tab is added, so the numbers start at 0 and equal the index
        // in m_Characters.
        tab->m_HelperNumber = Count();
        tab->RegisterClickEvent(choose);
        m_Characters.push_back(tab);
    }
    previous = toPrevious;
    next = toNext;
    // The arrows are optional, but come as a pair: if m_Previous is set, m_Next must be too.
    if (!m_Previous) return;
    m_Previous->Initialize(previous, Color());
    m_Next->Initialize(next, Color());
    for (const Ref<ClickButton>& arrow : {m_Previous, m_Next}) arrow->EnableClickButton(true);
}

void PilotTabs::Refresh() {
    Ref hub = MainMenuController::Instance();
    for (const Ref<MenuSelectableWithController>& tab : m_Characters) {
        tab->object->Get<PortraitChanger>()->ChangeCampaign();
        tab->Initialize();
        if (const PlayerInfo* player = hub ? hub->GetPlayerInfoForWingman(PilotOf(tab->m_HelperNumber)) : nullptr) tab->SetPlayer(player->m_PlayerNumber);
    }
}

void PilotTabs::Select(int index) {
    for (const Ref<MenuSelectableWithController>& tab : m_Characters)
        if (tab->IsSelected() || tab->m_HelperNumber == index) tab->SetIsSelected(tab->m_HelperNumber == index);
}

WINGMAN_NAME PilotTabs::PilotOf(int index) const {
    // The campaign's list is indexed by the portrait's m_Idx, not by the number of the tab.
    return MainMenuController::ChosenCampaignWingman()[std::size_t(m_Characters[std::size_t(index)]->object->Get<PortraitChanger>()->m_Idx)];
}

} // namespace Vask
