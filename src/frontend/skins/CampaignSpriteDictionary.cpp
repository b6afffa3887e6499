/*
 * Looks up campaign pictures and materials by name in plain lists, from front to back. Pictures
 * can be found here by name alone, materials only by name and campaign together.
 */
#include "frontend/skins/CampaignSpriteDictionary.h"

#include "engine/base/Log.h"
#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CampaignSpriteDictionaryEntry, void, campaignFaction, swappedSprite, spriteIdentity)
FIELDS(CampaignMaterialDictionaryEntry, void, campaignFaction, swappedMaterial, materialIdentity)
FIELDS(CampaignSpriteDictionary, engine::Asset, spriteDictionaryEntries, materialDictionaryEntries)

const CampaignSpriteDictionaryEntry* CampaignSpriteDictionary::GetEntry(std::string_view entryID) const {
    for (const CampaignSpriteDictionaryEntry& entry : spriteDictionaryEntries)
        if (entry.spriteIdentity == entryID) return &entry;
    return nullptr;
}

const CampaignMaterialDictionaryEntry* CampaignSpriteDictionary::GetMatEntry(std::string_view entryID, CampaignFaction faction) const {
    // An empty name matches nothing, so an effect that names no material keeps its own.
    for (const CampaignMaterialDictionaryEntry& entry : materialDictionaryEntries)
        if (!entryID.empty() && entry.materialIdentity == entryID && entry.campaignFaction == faction) return &entry;
    return nullptr;
}

void CampaignSpriteDictionary::AddMaterialEntry(const CampaignMaterialDictionaryEntry& matEntry) {
    // A second entry with the same name and campaign could never be found behind the first, so it
    // is logged and left out.
    if (GetMatEntry(matEntry.materialIdentity, matEntry.campaignFaction))
        return engine::LogError("ID already existing...:", matEntry.materialIdentity, " for ", matEntry.campaignFaction);
    // Adding may move the list in memory, so pointers that GetMatEntry returned earlier must not
    // be used afterwards.
    materialDictionaryEntries.push_back(matEntry);
}

} // namespace Vask
