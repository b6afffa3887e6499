#pragma once

#include "core/Singleton.h"
#include "core/types/CoreTypes.h"

#include <vector>

namespace engine {
class Material;
class Renderer;
}

namespace Vask {

/// Gives its object and all children the look of a campaign.
class CampaignMenuSwapManager : public Singleton<CampaignMenuSwapManager> {
public:
    Ref<engine::Renderer> m_waterMeshRenderer;
    std::vector<Ref<engine::Material>> m_WaterMaterials;    // in the order of CampaignFaction

    void SwapCampaign(CampaignFaction newFaction);
    /// Gives an object and all its children the look of a campaign. Levels use it for the HUD.
    static void Dress(const SceneObject& top, CampaignFaction faction);
};

} // namespace Vask
