#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "engine/base/Gradient.h"

#include <string>
#include <vector>

namespace engine {
class Image;
class Outline;
class Shadow;
class Sprite;
class SpriteRenderer;
class Text;
}

namespace Vask {

class CampaignSpriteDictionary;

/// Replaces a picture by the campaign's own. The Allies keep the original.
class CampaignSpriteSwapper : public Component {
public:
    // The components that show the picture. If both are null, the swapper takes those on its own object.
    Ref<engine::Image> uiImage;
    Ref<engine::SpriteRenderer> spriteRenderer;
    std::string objectID;                           // name of the picture in the dictionary
    Ref<engine::Sprite> originalSprite;             // the Allies' picture; null: the one that the object shows at first

    /// `spriteDict` may be null for the Allies.
    void SetupSprite(const CampaignSpriteDictionary* spriteDict, CampaignFaction campaignFaction);
    void OnCreate() override;

private:
    void Show(engine::Sprite* sprite) const;
};

struct CampaignTextInfo {
    CampaignFaction campaignFaction = CampaignFaction::ALLIES;
    Color textColor, outlineColor, shadowColor;
};

/// Gives a text the campaign's colours.
class CampaignTextSwapper : public Component {
public:
    Ref<engine::Text> textComponent;                // null: the one on this object
    Ref<engine::Outline> textOutline;
    Ref<engine::Shadow> textShadow;
    std::vector<CampaignTextInfo> campaignTextInfos;

    void SetupText(CampaignFaction selectedCampaign);
    void SetTextColors(const CampaignTextInfo& textInfo);
    void OnCreate() override;

private:
    bool isDressed = false;
};

struct MinMaxGradientInfo {
    bool useInfo = true;
    Color colorMin, colorMax, color;
    engine::Gradient gradient, gradientMin, gradientMax;
};

struct ParticleSystemInfo {
    CampaignFaction campaignFaction = CampaignFaction::ALLIES;
    MinMaxGradientInfo startColor, colorOverTime, colorBySpeed;
    std::string campaignMaterialIdentity, campaignTrailMaterialIdentity;
};

/// Gives the particle effect on its object the campaign's colours and materials. Each ParticleSystemInfo holds all of them for
/// one campaign.
class CampaignParticleSwapper : public Component {
public:
    std::vector<ParticleSystemInfo> particleSystemInfos;

    void SetupParticleSystem(CampaignFaction campaign);
    void SetupMaterial(const CampaignSpriteDictionary* spriteDict, CampaignFaction campaignFaction);
};

struct RectTransformValues {
    Vec3 anchoredPosition3D;
    Vec2 anchorMax{0.5f}, anchorMin{0.5f}, pivot{0.5f};
    Vec2 sizeDelta{100};
    Quat localRotation{1, 0, 0, 0};
    Vec3 localScale{1};
};

/// Moves and resizes its rectangle for the campaign.
class CampaignPositionSwapper : public Component {
public:
    std::vector<RectTransformValues> m_Positions;   // in the order of CampaignFaction

    void SetupPosition(CampaignFaction newFaction);
    /// Stores the rectangle's current place and size as those for this campaign.
    void ReadCurrentValues(CampaignFaction faction);
};

/// Shows a pilot of the campaign that is played.
class PortraitChanger : public Component {
public:
    Ref<engine::Image> m_Portrait;
    int m_Idx = 0;                                  // which pilot: 0 is the leader, 1 to 3 are the wingmen

    void ChangeCampaign();
    static CharacterIdentity GetCharacterIdentity(WINGMAN_NAME wingman);
};

} // namespace Vask
