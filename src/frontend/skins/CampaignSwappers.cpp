/*
 * Swaps pictures, text colours, particle effects, positions and portraits on single objects to fit
 * a campaign. Pictures and texts dress themselves when created, and the Setup methods can be
 * called again for another campaign. Pictures and effect materials come from the dictionary held
 * by GlobalController, the other values from lists on each component. Where a list has nothing for
 * the campaign, the present look stays.
 */
#include "frontend/skins/CampaignSwappers.h"

#include "content/DLCUtil.h"
#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/pilots/CharacterData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/skins/CampaignSpriteDictionary.h"
#include "save/profile/CurrentProfile.h"

namespace Vask {

FIELDS(CampaignSpriteSwapper, Component, uiImage, spriteRenderer, objectID, originalSprite)
FIELDS(CampaignTextInfo, void, campaignFaction, textColor, outlineColor, shadowColor)
FIELDS(CampaignTextSwapper, Component, textComponent, textOutline, textShadow, campaignTextInfos)
FIELDS(MinMaxGradientInfo, void, useInfo, colorMin, colorMax, color, gradient, gradientMin, gradientMax)
FIELDS(ParticleSystemInfo, void, campaignFaction, startColor, colorOverTime, colorBySpeed, campaignMaterialIdentity,
       campaignTrailMaterialIdentity)
FIELDS(CampaignParticleSwapper, Component, particleSystemInfos)
FIELDS(RectTransformValues, void, anchoredPosition3D, anchorMax, anchorMin, pivot, sizeDelta, localRotation, localScale)
FIELDS(CampaignPositionSwapper, Component, m_Positions)
FIELDS(PortraitChanger, Component, m_Portrait, m_Idx)

// ---- pictures

void CampaignSpriteSwapper::OnCreate() {
    Ref global = GlobalController::Instance();
    if (!global) return;
    // The first picture created loads the dictionary for all, and only with the DLC installed.
    // Without a dictionary, pictures stay as they were made.
    if (!global->swapperDictionary && DLCUtil::IsDLCInstalled(DLC::AXIS_DLC))
        global->swapperDictionary = ResourceUtil::LoadResourceAsset<CampaignSpriteDictionary>(VaskUtil::SpriteSwapperDictionaryPath);
    if (global->swapperDictionary) SetupSprite(global->swapperDictionary.Get(), CurrentCampaign());
}

void CampaignSpriteSwapper::SetupSprite(const CampaignSpriteDictionary* spriteDict, CampaignFaction campaignFaction) {
    if (!uiImage && !spriteRenderer) {
        uiImage = object->Get<engine::Image>();
        spriteRenderer = object->Get<engine::SpriteRenderer>();
    }
    // Remembered before the first swap, because Show overwrites the component's picture. Later
    // calls keep it, so going to AXIS and back to ALLIES restores the first picture.
    if (!originalSprite) originalSprite = uiImage ? uiImage->sprite : spriteRenderer ? spriteRenderer->sprite : nullptr;
    // The original picture is the one for ALLIES, so this works without a dictionary.
    if (campaignFaction == CampaignFaction::ALLIES) return Show(originalSprite.Get());
    if (!spriteDict) return;
    for (const CampaignSpriteDictionaryEntry& entry : spriteDict->spriteDictionaryEntries)
        if (entry.spriteIdentity == objectID && entry.campaignFaction == campaignFaction) return Show(entry.swappedSprite.Get());
}

void CampaignSpriteSwapper::Show(engine::Sprite* sprite) const {
    if (uiImage) uiImage->sprite = sprite;
    if (spriteRenderer) spriteRenderer->sprite = sprite;
}

// ---- texts

// CampaignMenuSwapManager colours only the texts that exist when it runs. Those of rows and cards, which are made later, get
// their colours here.
void CampaignTextSwapper::OnCreate() {
    Ref global = GlobalController::Instance();
    // SetupText may have run before this, through a swap that includes inactive objects. Its
    // colours then stay, even if they are for a campaign other than the current one.
    if (!isDressed && global && global->swapperDictionary) SetupText(CurrentCampaign());
}

void CampaignTextSwapper::SetupText(CampaignFaction selectedCampaign) {
    isDressed = true;
    // The search does not stop at a match, so of several entries for a campaign the last one
    // counts.
    for (const CampaignTextInfo& info : campaignTextInfos)
        if (info.campaignFaction == selectedCampaign) SetTextColors(info);
}

void CampaignTextSwapper::SetTextColors(const CampaignTextInfo& textInfo) {
    // Only the text is looked up on the object; outline and shadow are coloured only if they were
    // assigned.
    if (!textComponent) textComponent = object->Get<engine::Text>();
    if (textComponent) textComponent->color = textInfo.textColor;
    if (textOutline) textOutline->effectColor = textInfo.outlineColor;
    if (textShadow) textShadow->effectColor = textInfo.shadowColor;
}

// ---- effects

static void TakeColors(engine::MinMaxGradient& colors, const MinMaxGradientInfo& info) {
    if (!info.useInfo) return;
    colors.min = info.colorMin;
    // A gradient with a single colour keeps it in max, and the info has a field of its own for
    // that case. The mode is read but not changed, so an effect with two colours still has two
    // after the swap.
    colors.max = colors.mode == engine::MinMaxMode::Constant ? info.color : info.colorMax;
    colors.minOverTime = info.gradientMin;
    colors.maxOverTime = colors.mode == engine::MinMaxMode::OverTime ? info.gradient : info.gradientMax;
}

void CampaignParticleSwapper::SetupParticleSystem(CampaignFaction campaign) {
    auto* particles = object->Get<engine::ParticleSystem>();
    // Entries for the campaign are applied in order, so a later one overrides an earlier one, but
    // only in the parts whose useInfo is set.
    for (const ParticleSystemInfo& info : particleSystemInfos) {
        if (!particles || info.campaignFaction != campaign) continue;
        if (info.startColor.useInfo) particles->startColor = info.startColor.color;
        TakeColors(particles->colorOverLife, info.colorOverTime);
        TakeColors(particles->colorBySpeed, info.colorBySpeed);
    }
}

void CampaignParticleSwapper::SetupMaterial(const CampaignSpriteDictionary* spriteDict, CampaignFaction campaignFaction) {
    auto* particles = object->Get<engine::ParticleSystem>();
    // Searches from the end, so that the last entry wins as it does for the colours: of AXIS,
    // ALLIES, AXIS, the third is used for AXIS.
    const auto info = std::ranges::find(particleSystemInfos.rbegin(), particleSystemInfos.rend(), campaignFaction, &ParticleSystemInfo::campaignFaction);
    if (!spriteDict || !particles || info == particleSystemInfos.rend()) return;
    // Main and trail material are looked up separately, so one can change while the other stays.
    if (const auto* entry = spriteDict->GetMatEntry(info->campaignMaterialIdentity, campaignFaction)) particles->material = entry->swappedMaterial;
    if (const auto* entry = spriteDict->GetMatEntry(info->campaignTrailMaterialIdentity, campaignFaction))
        particles->trails.material = entry->swappedMaterial;
}

// ---- places

void CampaignPositionSwapper::SetupPosition(CampaignFaction newFaction) {
    // The faction's number is the index into the positions, and an object without an entry for it
    // stays where it is.
    if (std::size_t(newFaction) >= m_Positions.size()) return;
    const RectTransformValues& values = m_Positions[std::size_t(newFaction)];
    engine::RectTransform& rectangle = engine::RectTransform::Of(*object);
    rectangle.SetAnchoredPosition3D(values.anchoredPosition3D);
    rectangle.SetAnchorMax(values.anchorMax);
    rectangle.SetAnchorMin(values.anchorMin);
    rectangle.SetPivot(values.pivot);
    rectangle.SetSizeDelta(values.sizeDelta);
    object->SetLocalRotation(values.localRotation);
    object->SetLocalScale(values.localScale);
}

void CampaignPositionSwapper::ReadCurrentValues(CampaignFaction faction) {
    const engine::RectTransform& now = engine::RectTransform::Of(*object);
    // One place for each of two campaigns. An entry already read for the other campaign is kept,
    // and a faction number above 1 makes at() throw.
    m_Positions.resize(2);
    // Filled by position, so the order must match the members of RectTransformValues.
    m_Positions.at(std::size_t(faction)) = {now.AnchoredPosition3D(), now.AnchorMax(), now.AnchorMin(), now.Pivot(), now.SizeDelta(),
                                            object->LocalRotation(), object->LocalScale()};
}

// ---- pilots

CharacterIdentity PortraitChanger::GetCharacterIdentity(WINGMAN_NAME wingman) {
    // Relies on both enums giving a pilot the same number. As unsigned, a negative value becomes
    // very large, so it ends up as MAX like those past the end.
    return unsigned(wingman) < unsigned(WINGMAN_NAME::_MAX) ? CharacterIdentity(wingman) : CharacterIdentity::MAX;
}

void PortraitChanger::ChangeCampaign() {
    const std::span<const WINGMAN_NAME> pilots = MainMenuController::WingmanOrder(CurrentCampaign());
    Ref records = DatabaseLoadingHelper::Instance();
    // The index counts within the current campaign's order of wingmen, so the same slot can show
    // another pilot after a swap. A negative index turns into a huge one and is refused here.
    if (!records || std::size_t(m_Idx) >= pilots.size()) return;
    // A pilot without a record leaves the portrait unchanged.
    if (const CharacterData* pilot = records->GetCharacterData(GetCharacterIdentity(pilots[std::size_t(m_Idx)]))) m_Portrait->sprite = pilot->portraitImage;
}

} // namespace Vask
