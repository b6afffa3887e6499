/*
 * Turns an aircraft's attributes into three lines and a description, and shows them on a card.
 * Describe builds the Summary from the data of one quality level, SetAttributes hands its lines to
 * the three containers, and each container fills its own row. UpdateMe then needs to run every
 * frame for the ability's row, where the name and a scrolling description take turns.
 */
#include "frontend/screens/aircraft/AircraftAttributeTemplate.h"

#include "core/time/Waits.h"
#include "core/types/GameConstants.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "frontend/widgets/MenuMotions.h"
#include "save/profile/UserProfileController.h"
#include "story/text/Language.h"

namespace Vask {

FIELDS(AircraftAttributeInfo, void, m_Type, m_Icon)
FIELDS(MenuAircraftAttributeHelper, Component, m_AttributeInfoList, m_PositiveAttributeArrow, m_NegativeAttributeArrow)
FIELDS(AttributeContainer, void, m_CanvasGroup, m_Icon, m_Arrow, m_Text, m_Value, m_TextSkillDescription, m_TextSkillMaskRect)
FIELDS(AircraftAttributeTemplate, Component, m_WingmanName, m_AircraftName, m_PlayerTag, m_NpcIcon, m_PlainNote, m_AttributeContainer1, m_AttributeContainer2, m_AttributeContainer3)

engine::Sprite* MenuAircraftAttributeHelper::GetAttributIcon(AircraftAttributeType type) const {
    const auto info = std::ranges::find(m_AttributeInfoList, type, &AircraftAttributeInfo::m_Type);
    return info == m_AttributeInfoList.end() ? nullptr : info->m_Icon.Get();
}

MenuAircraftAttributeHelper::Summary MenuAircraftAttributeHelper::Describe(const DatabaseOrganizer::AbstractAircraftData& aircraft, int qualityLevel) const {
    const std::vector<AircraftAttributes>& qualities = aircraft.AircraftQualityAttributes;
    if (qualities.empty()) return {};
    // Levels outside the list use its nearest end: with three qualities, level 5 reads index 2 and
    // level -1 reads index 0. The empty list has to be ruled out before this.
    AircraftAttributes attributes = qualities[std::size_t(std::clamp(qualityLevel, 0, int(qualities.size()) - 1))];
    const bool hasAbility = attributes.specialAbilityID != SkillLabel(-1);
    std::vector<std::string> texts =
        attributes.GetAttributeStrings(hasAbility ? UserProfileController::Instance()->GetAircraftSkillData(attributes.specialAbilityID) : nullptr);
    // Guarantees that the indices 0 to 5 below exist; missing texts become empty. They are read as
    // name and value, name and value, the ability's name and its description.
    texts.resize(6);
    return {{texts[0], texts[1], GetAttributIcon(attributes.attribute1Type), m_PositiveAttributeArrow},
            {texts[2], texts[3], GetAttributIcon(attributes.attribute2Type), attributes.secondNegativ ? m_NegativeAttributeArrow : m_PositiveAttributeArrow},
            {texts[4], "", attributes.specialAircraftIcon, nullptr},
            texts[5]};
}

// ---- a row

void AttributeContainer::Fill(const MenuAircraftAttributeHelper::Line& line) {
    // A line without a name is made transparent, while its object stays active.
    m_CanvasGroup->alpha = line.name.empty() ? 0 : 1;
    m_Icon->sprite = line.icon;
    if (m_Text) m_Text->text = line.name;
    if (m_Value) m_Value->text = line.value;
    if (!m_Arrow) return;
    m_Arrow->sprite = line.arrow;
    m_Arrow->color = WhiteIf(bool(line.arrow));
}

void AttributeContainer::FillDescriptionText(std::string descriptionText) {
    if (m_TextSkillDescription) m_TextSkillDescription->text = std::move(descriptionText);
    skillDescriptionStateTimer = 0;
    if (m_Text) m_Text->color.a = 1;
    // Places the description at its starting point right away, without waiting for the next
    // update.
    UpdateMe();
}

void AttributeContainer::UpdateMe() {
    static constexpr float fadeSeconds = 0.25f;
    if (!m_TextSkillDescription) return;
    engine::Text& description = *m_TextSkillDescription.Get();
    const float running = std::max(0.0f, skillDescriptionStateTimer - SKILL_NAME_DISPLAY_DURATION);
    // The description waits at the mask's width while the name is shown, then moves left. With a
    // mask of 200 and a text 300 wide, x runs from 200 to just below -300, and the timer then
    // returns to 0.
    const float x = m_TextSkillMaskRect->Size().x - running * SKILL_DESC_SCROLL_SPEED;
    description.Rectangle().SetAnchoredPosition({x, 0});
    if (description.text.empty()) return;
    // The name fades out while the description moves and fades in again after the restart, each
    // within 0.25 seconds. An empty description never gets here, so its name stays visible.
    m_Text->color.a = engine::Clamp01(m_Text->color.a + MenuDeltaTime() / (running > 0 ? -fadeSeconds : fadeSeconds));
    skillDescriptionStateTimer = x < -description.PreferredWidth() ? 0 : skillDescriptionStateTimer + MenuDeltaTime();
}

// ---- the card

void AircraftAttributeTemplate::SetName(WINGMAN_NAME wingman, bool npc) {
    static constexpr std::string_view dot = "・";       // separates names, only in Japanese
    std::string name = Language::Get(GameConstants::GetWingmanTranslationMakro(wingman));
    // Breaks the line after the first dot. The dot takes several bytes, so its whole size is added
    // to keep the character intact.
    if (const std::size_t at = name.find(dot); at != name.npos) name.insert(at + dot.size(), 1, '\n');
    m_WingmanName->text = std::move(name);              // no ToUpper: the font has only capitals
    m_NpcIcon->alpha = npc ? 1 : 0;
    m_PlayerTag->alpha = npc ? 0 : 1;
}

void AircraftAttributeTemplate::SetAircraft(std::string name) const { m_AircraftName->text = std::move(name); }

void AircraftAttributeTemplate::SetAttributes(const MenuAircraftAttributeHelper::Summary& summary) {
    // The note replaces the rows when all three names are empty, as they are for the empty Summary
    // of an aircraft without qualities.
    m_PlainNote->SetActive((summary.first.name + summary.second.name + summary.ability.name).empty());
    m_AttributeContainer1.Fill(summary.first);
    m_AttributeContainer2.Fill(summary.second);
    m_AttributeContainer3.Fill(summary.ability);
    // Comes after Fill, so that the new name starts fully visible and the cycle begins anew.
    m_AttributeContainer3.FillDescriptionText(summary.abilityDescription);
}

} // namespace Vask
