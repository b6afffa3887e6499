#pragma once

#include "core/update/InitializableBehaviour.h"
#include "database/units/DropData.h"
#include "engine/base/Gradient.h"
#include "missions/drops/QualityDisplayElement.h"

#include <optional>
#include <string_view>
#include <vector>

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Aircraft;
class DisplayPowerupOrganizer;
class DisplayQualityCrateOrganizer;
class Drop;
class DropQualityCrate;
class IHaveRenderer;
class PlayerAircraft;
class Wingman;
struct ALTITUDE;
enum class SkillLabel : std::int32_t;

enum class PowerupBehaviourType : std::uint8_t { REVIVE_WINGMAN, UPGRADE_BASE, UPGRADE_SPECIAL, EXTRA_LIVE, CANCELED };

/// Decides what destroyed enemies drop, puts the drops into the sky, and queues what crates have given until it has been shown.
class DropManager : public InitializableBehaviour<> {
public:
    using QualityDisplayElement = Vask::QualityDisplayElement;

    // Changed by skills.
    float dropRateModifier = 1;             // factor of the score that a kill adds towards the next power-up
    /// A higher value makes quality crates likelier, but rarer for enemies whose DropBag has `useIndividualChances`.
    float rareDropChanceModifier = 1;
    float medalDropChanceModifier = 1;      // a higher value makes medals and quality crates from kills rarer

    // One for each DropQuality: for a card's title, the light behind its picture, and the stars around the card.
    std::vector<engine::Gradient> qualityGradients;
    std::vector<Color> qualityColors, qualityParticleColors;
    Ref<engine::ParticleSystem> collectionGlints;

    bool DisableDrops = false;              // `SpawnPowerUp` does nothing; kills still leave power-ups
    int currentQualityDrops = 0;            // quality crates in the sky
    Vec3 lastDropSpot{0};                   // where a crate was collected last

    // ---- dropping things
    void EnemyUnitDeath(Aircraft* deadAircraft);
    int GetCurrentPowerupScore() const { return powerupLevel; }
    /// Drops medals and a quality crate in a ring around the position. Drops of a boss are drawn over the leader: for them,
    /// `rendererObject` is the boss, otherwise null. The next call overwrites the returned list.
    const std::vector<Drop*>& DropSpecificItems(const DropItems& items, Vec3 dropPosition, IHaveRenderer* rendererObject,
                                                bool manualEnableCollectability, std::optional<float> emissionRadius);
    /// Drops a power-up on a parachute, or a crate that teaches a skill.
    void SpawnPowerUp(Vec2 position, const ALTITUDE* dropAltitude, float emissionModifier, bool onlyWeaponAllowed);
    void SpawnPowerUp(Vec2 position, WINGMAN_NAME wingmanName, SkillLabel skillLabel, int skillRank, int skillDisplayId,
                      bool manipulateSaveGame, const ALTITUDE* dropAltitude, float emissionModifier);

    // ---- bags: named lists of what may drop, which can contain other bags. `bagInBag` is 0 for a bag that lies in no other, and
    // grows with each bag around it.
    /// Returns null for an unknown id.
    DropBag* GetSpecificDropBag(std::string_view dropBagID) const;
    /// Chooses what a kill leaves: at random or, if the bag has `stopDroppingAfterFirstDrop`, the first item that the player can
    /// still use. Does not open quality crates. Empty only if `dropBag` is null.
    DropItems GetRandomDropItems(DropBag* dropBag, int bagInBag) const;
    /// Chooses at random what is in a crate. Bags in its bag are opened, too. Never empty.
    DropItems GetRandomCrateItem(const DropBag* dropBag) const;
    /// Whether the player can still use the item.
    static bool ItemIsAllowed(const DropItem& dropItem);
    static int GetMaxAircraftQuality(GameDifficulty difficulty);

    // ---- what collecting brings
    /// Counts medals for the run, the level and the campaign.
    static void AwardMedals(int amount);
    static PowerupBehaviourType PerformRandomPowerupBehaviour(Wingman* collectedBy, bool onlyWeaponAllowed);
    static void UpgradePlayerWeapons(PlayerAircraft& player);
    static void UpgradePlayerSpecials(PlayerAircraft& player);
    static void ReviveRandomWingman(PlayerAircraft& player);
    void SetLastDropSpot(Vec3 dropPos) { lastDropSpot = dropPos; }
    void ShowGlints(Vec3 position, float scale, int count) const;

    // ---- displays of what was collected
    std::vector<Ref<DisplayPowerupOrganizer>> currentlyActivePowerupDisplays;
    Ref<DisplayQualityCrateOrganizer> currentDisplay;       // null while nothing is shown
    bool crateDropsCollected = false;                       // a crate was collected, and all its contents have been shown
    bool saveProfile = false;                               // the profile has to be saved once all has been shown

    /// Shows the element, or lets it wait while another is shown. Of those that wait, the last comes next.
    void EnqueueDisplayFx(std::shared_ptr<QualityDisplayElement> element, DisplayQualityCrateOrganizer& display);
    void DequeueDisplayFx(const std::shared_ptr<QualityDisplayElement>& element, DisplayQualityCrateOrganizer& display);
    /// Forgets what waits to be shown. The player owns it already.
    void ClearDisplayFx(DisplayQualityCrateOrganizer& display);

    static engine::Gradient GetDropQualityGradient(DropQuality dropQuality);
    static Color GetDropQualityColor(DropQuality dropQuality);
    static Color GetDropQualityFXColor(DropQuality dropQuality);

    void OnTeardown() override { SaveIfOwed(); }

protected:
    Routine InitializeInternalAsync() override;

private:
    void SaveIfOwed();
    void RollMedals(const DropConfiguration& config, Vec3 position);
    Drop* TakeMedal(bool isBig) const;
    Drop* TakeQualityCrate(const DropItem& item);
    void SpawnDropItems(Vec3 source, float maxRadius, bool isOverLeader, bool manualEnableCollectability) const;
    /// Returns null if the pool has no such kind.
    static Drop* ReleaseCrate(int nameHash, Vec3 position, float emissionModifier);

    float WeightOf(const DropItem& item) const;
    bool GetItemsOfABag(DropItems& items, const DropBag* dropBag, int bagInBag) const;
    bool GetRandomCrateItemIndividualChance(DropItems& items, const DropBag& dropBag, int bagInBag) const;
    bool GetRandomCrateItemCombinedChance(DropItems& items, const DropBag& dropBag, int bagInBag) const;
    bool PutIntoCrate(DropItems& items, const std::shared_ptr<DropItem>& item, int bagInBag) const;
    bool IsValidItem(const DropItem& item, int bagInBag) const;
    bool BagContainsValidItem(const DropBag* dropBag, int bagInBag) const;

    int powerupLevel = 0;                   // score of the kills since a kill last left a power-up
    float multiplayerDropScoreMod = 1;
    std::vector<Drop*> dropSpecificItemsList;
    Ref<DropQualityCrate> crateInTheSky;
    std::vector<std::shared_ptr<QualityDisplayElement>> displayCrateElements;
};

} // namespace Vask
