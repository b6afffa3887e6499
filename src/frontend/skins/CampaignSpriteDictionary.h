#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/EngineTypes.h"
#include "engine/object/Asset.h"

#include <string>
#include <vector>

namespace engine {
class Material;
class Sprite;
}

namespace Vask {

struct CampaignSpriteDictionaryEntry {
    CampaignFaction campaignFaction = CampaignFaction::AXIS;
    Ref<engine::Sprite> swappedSprite;
    std::string spriteIdentity;
};

struct CampaignMaterialDictionaryEntry {
    CampaignFaction campaignFaction = CampaignFaction::AXIS;
    Ref<engine::Material> swappedMaterial;
    std::string materialIdentity;
};

/// Pictures and materials that change with the campaign. Of several entries with the same name and campaign, the first counts.
class CampaignSpriteDictionary : public engine::Asset {
public:
    std::vector<CampaignSpriteDictionaryEntry> spriteDictionaryEntries;
    std::vector<CampaignMaterialDictionaryEntry> materialDictionaryEntries;

    /// Returns the first entry with this name, whatever its campaign. This and the next function return null if there is none.
    const CampaignSpriteDictionaryEntry* GetEntry(std::string_view entryID) const;
    const CampaignMaterialDictionaryEntry* GetMatEntry(std::string_view entryID, CampaignFaction faction) const;
    void AddMaterialEntry(const CampaignMaterialDictionaryEntry& matEntry);
};

} // namespace Vask
