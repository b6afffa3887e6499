#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "database/DatabaseOrganizer.h"

namespace engine {
class CanvasGroup;
class Image;
class RectTransform;
class Text;
}

namespace Vask {

struct AircraftAttributeInfo {
    AircraftAttributeType m_Type = AircraftAttributeType::NONE;
    Ref<engine::Sprite> m_Icon;
};

/// What the hangar tells of an aircraft: two of its attributes, and its skill.
class MenuAircraftAttributeHelper : public Component {
public:
    struct Line {
        std::string name, value;        // no name: there is none
        Ref<engine::Sprite> icon, arrow;
    };
    struct Summary {
        Line first, second, ability;
        std::string abilityDescription;
    };

    std::vector<AircraftAttributeInfo> m_AttributeInfoList;
    Ref<engine::Sprite> m_PositiveAttributeArrow, m_NegativeAttributeArrow;

    engine::Sprite* GetAttributIcon(AircraftAttributeType type) const;
    /// A quality that it does not come in counts as the nearest that it does.
    Summary Describe(const DatabaseOrganizer::AbstractAircraftData& aircraft, int qualityLevel) const;
};

/// A row of that. With a description it shows its name for a while, then lets the description run through, and so on.
struct AttributeContainer {
    static constexpr float SKILL_NAME_DISPLAY_DURATION = 2;     // seconds
    static constexpr float SKILL_DESC_SCROLL_SPEED = 100;       // units a second

    Ref<engine::CanvasGroup> m_CanvasGroup;
    Ref<engine::Image> m_Icon, m_Arrow;
    Ref<engine::Text> m_Text, m_Value;                          // all but the group and the icon may be missing
    Ref<engine::Text> m_TextSkillDescription;                   // anchored at the left of its mask
    Ref<engine::RectTransform> m_TextSkillMaskRect;

    float skillDescriptionStateTimer = 0;

    void Fill(const MenuAircraftAttributeHelper::Line& line);
    void FillDescriptionText(std::string descriptionText);
    void UpdateMe();
};

/// The card of one place in the formation.
class AircraftAttributeTemplate : public Component {
public:
    Ref<engine::Text> m_WingmanName, m_AircraftName;
    Ref<engine::CanvasGroup> m_PlayerTag, m_NpcIcon;
    Ref<SceneObject> m_PlainNote;       // when there is nothing to tell
    AttributeContainer m_AttributeContainer1, m_AttributeContainer2, m_AttributeContainer3;

    void SetName(WINGMAN_NAME wingman, bool npc);
    void SetAircraft(std::string name) const;
    void SetAttributes(const MenuAircraftAttributeHelper::Summary& summary);
    void Tick() override { m_AttributeContainer3.UpdateMe(); }
};

} // namespace Vask
