/*
 * Gives a tree of objects the look of a campaign by finding the swappers in it and handing each
 * the faction, along with the shared dictionary where pictures or materials are needed.
 * SwapCampaign does this for its own object and also changes the water.
 */
#include "frontend/skins/CampaignMenuSwapManager.h"

#include "engine/draw/Material.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"
#include "frontend/skins/CampaignSpriteDictionary.h"
#include "frontend/skins/CampaignSwappers.h"

namespace Vask {

FIELDS(CampaignMenuSwapManager, UpdateBaseMono, m_waterMeshRenderer, m_WaterMaterials)

void CampaignMenuSwapManager::SwapCampaign(CampaignFaction newFaction) {
    Dress(*object, newFaction);
    // A faction without a material in the list leaves the water as it is.
    if (m_waterMeshRenderer && std::size_t(newFaction) < m_WaterMaterials.size())
        m_waterMeshRenderer->material = m_WaterMaterials[std::size_t(newFaction)];
}

void CampaignMenuSwapManager::Dress(const SceneObject& top, CampaignFaction faction) {
    using engine::WithInactive;
    Ref global = GlobalController::Instance();
    // May be null. Texts and positions do not need it, and the swappers that do check for it
    // themselves.
    const CampaignSpriteDictionary* dictionary = global ? global->swapperDictionary.Get() : nullptr;
    // Inactive objects are included, or they would appear in the old look when shown later.
    for (auto* swapper : top.GetAllInChildren<CampaignParticleSwapper>(WithInactive)) {
        swapper->SetupParticleSystem(faction);
        swapper->SetupMaterial(dictionary, faction);
    }
    for (auto* swapper : top.GetAllInChildren<CampaignSpriteSwapper>(WithInactive)) swapper->SetupSprite(dictionary, faction);
    for (auto* swapper : top.GetAllInChildren<CampaignTextSwapper>(WithInactive)) swapper->SetupText(faction);
    for (auto* swapper : top.GetAllInChildren<CampaignPositionSwapper>(WithInactive)) swapper->SetupPosition(faction);
}

} // namespace Vask
