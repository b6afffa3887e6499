#pragma once

#include "database/pilots/PilotData.h"
#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/MenuTypes.h"
#include "input/HeldInput.h"

#include <span>

namespace Vask {

class PilotTabs;
class WingmenAIElement;

/// Sets when the computer uses a wingman's skills, and which ones more often. Changes go into the profile at once, and into its
/// file when the screen closes.
class WingmenAIScreenManager : public CanvasManager {
public:
    Ref<PilotTabs> m_Tabs;                                      // without the leader
    std::vector<Ref<WingmenAIElement>> m_WingmanAIElements;     // from top to bottom; rows of learned skills come first

    bool m_hasBeenChanged = false;

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void Tick() override;

    void SetSpecificCharacter(int index);
    void PreviousCharacter();
    void NextCharacter();
    void SelectSkill(int index);
    /// A learned row changes places with the one above (-1) or below (1), if that is learned too.
    void Reorder(WingmenAIElement& element, int step);

    /// Sorted by their rows in the skill tree.
    static std::vector<const PilotSkillData::Skill*> ActiveSkillsOf(WINGMAN_NAME pilot);

private:
    bool TakesInput() const { return IsUp() && !IsInTransition() && !InputBlocked() && !reordering; }
    std::span<const Ref<WingmenAIElement>> Learned() const { return std::span(m_WingmanAIElements).first(std::size_t(m_WingmanAIElementAmount)); }
    void ShowPilot(int index);
    void SetupAvailableActiveSkills(WINGMAN_NAME pilot);
    void SetPriorityMode(bool isOn);
    void ReadSteps(int right, int down);
    Routine PriorityTransition();
    void UpdateElementPositions();

    int m_CurSelected = 0;
    Ref<WingmenAIElement> m_SelectedElement;        // null while nothing is learned
    int m_WingmanAIElementAmount = 0;               // number of rows of learned skills
    std::vector<Vec2> m_AnchoredPositions;
    MenuStack::Layer moving{this};                  // open while up and down move the selected row
    NavigationButtonContainer m_DefaultNavigationButtonContainer, m_NavContainerWithoutRightButtons, navigationWhileMoving;
    HeldInput held;
    RoutineHandle reordering;
};

} // namespace Vask
