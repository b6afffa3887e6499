/*
 * Fills one row of the wingmen's screen with a skill, its place in the order and the value at
 * which it is used, and writes the player's choices into the profile's skill data. Initialize has
 * to come first, since it finds the parts on the same object and connects slider and arrows. A
 * slider move or a ChangeValue step goes through the row to the skill part, which stores the index
 * and reports whether it changed; only then is the screen marked as changed. Arrows go to the
 * screen's Reorder, and the new place comes back through SetPriority.
 */
#include "frontend/screens/wingmen/WingmenAIElement.h"

#include "core/types/SkillLabel.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "frontend/screens/wingmen/WingmenAIScreenManager.h"
#include "frontend/widgets/ClickButton.h"
#include "save/profile/UserProfile.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(WingmanSkillInfoElement, Component, m_SkillIcon, m_SkillNameLabel, m_SkillDescLabel, m_SkillValueLabel, m_SkillValueSlider)
FIELDS(WingmenAIElement, Component, m_SkillPriorityLabel, m_PriorityArrowUp, m_PriorityArrowDown, m_Selector)

// ---- a skill, and the number that tells when it is used

SkillSaveData* WingmanSkillInfoElement::SaveData() const { return UserProfile::Instance()->GetSpecificSkillSaveData(m_SkilledWingman, m_SkillLabel); }

// Pilot and label are set before SaveData, which looks the record up by both, and the values
// before Clamped, which needs their number.
void WingmanSkillInfoElement::SetupSkillValue(const PilotSkillData::Skill& skill, WINGMAN_NAME pilot) {
    m_SkillLabel = skill.skillLabel;
    m_SkilledWingman = pilot;
    m_SkillValues = skill.skillAutoTriggerValues;
    m_SkillIcon->sprite = skill.menuIconBase;
    m_SkillNameLabel->text = Language::Get(skill.skillNameMenuBase);
    TextAdjustmentManager::Write(*m_SkillDescLabel.Get(), Language::Get(std::string(skill.skillNameMenuBase) + "_AIVALUE"));

    SkillSaveData* saved = SaveData();
    // A negative index means that nothing has been chosen yet, so the default takes its place in
    // the profile.
    if (saved && saved->skillAutoTriggerValueIndex < 0) saved->skillAutoTriggerValueIndex = skill.skillAutoTriggerDefault;
    // An index past the end is pulled in for display only: with three values, a stored 5 selects 2
    // here and stays 5 in the profile until SetValue changes it.
    m_SelectedValue = Clamped(saved ? saved->skillAutoTriggerValueIndex : skill.skillAutoTriggerDefault);
    ShowValue();
}

void WingmanSkillInfoElement::ShowValue() {
    m_SkillValueLabel->text.clear();
    m_SkillValueSlider->object->SetActive(m_SkillValues.size() > 1);
    if (m_SkillValues.size() < 2) return;
    const float value = m_SkillValues[std::size_t(m_SelectedValue)];
    // Fractions appear as percentages, so 0.5 becomes 50%, while 0 and numbers from 1 up stay as
    // they are. The small addition offsets rounding errors: 28.9999 would otherwise be cut to 28.
    m_SkillValueLabel->text = value > 0 && value < 1 ? engine::ToText(int(value * 100 + 0.001f), "%") : engine::ToText(value);
    isShowing = true;
    m_SkillValueSlider->SetMaxValue(float(m_SkillValues.size() - 1));
    m_SkillValueSlider->SetValue(float(m_SelectedValue));
    isShowing = false;
}

bool WingmanSkillInfoElement::SetValue(int index) {
    SkillSaveData* saved = SaveData();
    // The clamped index is compared, so a step beyond either end counts as no change: with four
    // values, going from 3 to 4 gives 3 again.
    if (isShowing || !saved || Clamped(index) == m_SelectedValue) return false;
    saved->skillAutoTriggerValueIndex = m_SelectedValue = Clamped(index);
    ShowValue();
    return true;
}

void WingmanSkillInfoElement::ChangePriority(int priority) {
    if (SkillSaveData* saved = SaveData()) saved->skillAutoTriggerPriority = priority;
}

// ---- a row of the screen

void WingmenAIElement::Initialize(WingmenAIScreenManager& screen) {
    m_wingmenAIScreen = &screen;
    m_WingmanSkillInfo = object->Get<WingmanSkillInfoElement>();
    m_CanvasGroup = object->GetOrAdd<engine::CanvasGroup>();
    m_PriorityArrowUp->Initialize({this, &WingmenAIElement::SetOrderUp}, Color());
    m_PriorityArrowDown->Initialize({this, &WingmenAIElement::SetOrderDown}, Color());
    // The slider's positions are indices into the skill's values, so fractions would have no
    // meaning.
    m_WingmanSkillInfo->m_SkillValueSlider->SetWholeNumbers(true);
    m_WingmanSkillInfo->m_SkillValueSlider->onValueChanged.Add(this, &WingmenAIElement::SetValue);
}

void WingmenAIElement::SetupSkill(const PilotSkillData::Skill& skill, WINGMAN_NAME pilot, bool isLearned) {
    m_WingmanSkillInfo->SetupSkillValue(skill, pilot);
    m_WingmanSkillInfo->m_SkillValueSlider->interactable = isLearned;
}

void WingmenAIElement::SetPriority(int priority, int listMax) {
    m_Priority = priority;
    m_SkillPriorityLabel->text = priority > 0 ? std::to_string(priority) : "-";
    // With a listMax of 3, place 1 has only the lower arrow, place 2 both, place 3 only the upper
    // one, and place 0 none.
    priority > 1 ? m_PriorityArrowUp->EnableClickButton(true) : m_PriorityArrowUp->Hide();
    priority > 0 && priority < listMax ? m_PriorityArrowDown->EnableClickButton(true) : m_PriorityArrowDown->Hide();
    if (priority > 0) m_WingmanSkillInfo->ChangePriority(priority);
}

void WingmenAIElement::SetValue(float value) {
    if (m_WingmanSkillInfo->SetValue(int(value))) m_wingmenAIScreen->m_hasBeenChanged = true;
}

void WingmenAIElement::SetOrderUp() { m_wingmenAIScreen->Reorder(*this, -1); }

void WingmenAIElement::SetOrderDown() { m_wingmenAIScreen->Reorder(*this, 1); }

} // namespace Vask
