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

/// Shows the campaign's own picture. The first campaign has those that content gives.
class CampaignSpriteSwapper : public Component {
public:
    Ref<engine::Image> uiImage;                     // with neither of these two: what stands beside it
    Ref<engine::SpriteRenderer> spriteRenderer;
    std::string objectID;                           // in the dictionary
    Ref<engine::Sprite> originalSprite;             // none: the one that it is made with

    /// The allies need no dictionary.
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
    Ref<engine::Text> textComponent;                // none: the one beside it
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

/// Gives the effect beside it the campaign's colours and materials. Each side's info holds the whole look.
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

/// Gives its rectangle the campaign's place.
class CampaignPositionSwapper : public Component {
public:
    std::vector<RectTransformValues> m_Positions;   // by side

    void SetupPosition(CampaignFaction newFaction);
    /// Where it is now becomes its place for this side.
    void ReadCurrentValues(CampaignFaction faction);
};

/// Shows a pilot of the campaign that is played.
class PortraitChanger : public Component {
public:
    Ref<engine::Image> m_Portrait;
    int m_Idx = 0;                                  // in the menus' order of pilots

    void ChangeCampaign();
    static CharacterIdentity GetCharacterIdentity(WINGMAN_NAME wingman);
};

} // namespace Vask
