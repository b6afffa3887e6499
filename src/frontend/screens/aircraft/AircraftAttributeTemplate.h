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
        std::string name, value;        // an empty name hides the line
        Ref<engine::Sprite> icon, arrow;
    };
    struct Summary {
        Line first, second, ability;
        std::string abilityDescription;
    };

    std::vector<AircraftAttributeInfo> m_AttributeInfoList;
    Ref<engine::Sprite> m_PositiveAttributeArrow, m_NegativeAttributeArrow;

    engine::Sprite* GetAttributIcon(AircraftAttributeType type) const;
    /// `qualityLevel` counts from 0. If the aircraft does not exist in this quality, describes it in the nearest one.
    Summary Describe(const DatabaseOrganizer::AbstractAircraftData& aircraft, int qualityLevel) const;
};

/// Shows one Line. With a description, the name and the scrolling description take turns.
struct AttributeContainer {
    static constexpr float SKILL_NAME_DISPLAY_DURATION = 2;     // seconds
    static constexpr float SKILL_DESC_SCROLL_SPEED = 100;       // units a second

    // All parts but the group and the icon may be null. If m_TextSkillDescription is set, m_Text and the mask must be set, too.
    Ref<engine::CanvasGroup> m_CanvasGroup;
    Ref<engine::Image> m_Icon, m_Arrow;
    Ref<engine::Text> m_Text, m_Value;
    Ref<engine::Text> m_TextSkillDescription;       // scrolls in the mask below; must be anchored at its left edge
    Ref<engine::RectTransform> m_TextSkillMaskRect;

    float skillDescriptionStateTimer = 0;

    void Fill(const MenuAircraftAttributeHelper::Line& line);
    void FillDescriptionText(std::string descriptionText);
    /// Call it every frame.
    void UpdateMe();
};

/// The hangar's card for one place in the formation: the pilot, the aircraft and what it can do.
class AircraftAttributeTemplate : public Component {
public:
    Ref<engine::Text> m_WingmanName, m_AircraftName;
    Ref<engine::CanvasGroup> m_PlayerTag, m_NpcIcon;
    Ref<SceneObject> m_PlainNote;       // shown if the aircraft has no attributes or skill
    AttributeContainer m_AttributeContainer1, m_AttributeContainer2, m_AttributeContainer3;

    void SetName(WINGMAN_NAME wingman, bool npc);
    void SetAircraft(std::string name) const;
    void SetAttributes(const MenuAircraftAttributeHelper::Summary& summary);
    void Tick() override { m_AttributeContainer3.UpdateMe(); }
};

} // namespace Vask
