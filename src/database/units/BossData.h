#pragma once

#include "core/types/WorldTypes.h"
#include "database/units/DropData.h"
#include "database/units/FXOffsetData.h"
#include "database/units/WeakSpotData.h"
#include "database/units/WeaponData.h"

namespace engine {
class Data;
class FieldReader;
}

namespace Vask {

class FlightPathData;

/// A boss, with the phases it goes through on each difficulty.
class BossData : public DatabaseItem {
public:
    /// A power-up falls each time the boss's health points drop below one of these values. More players do not raise the values.
    struct PowerUpDropHurdle {
        std::vector<int> healthValues{0};
        GameDifficulty gameDifficulty = GameDifficulty::EASY;
    };
    struct BossPhaseData : IHasWeaponSlotData {
        std::vector<WeakSpotData> weakSpotData;
        ColliderData colliderData;
        std::vector<FXOffsetData> effectData;
        std::vector<Guid<FlightPathData>> flightTypeDBItemIDs;
        std::vector<std::string> flightVariantIDs;          // one for each of these paths
        float flightVariantBaseSpeed = 1;
        std::vector<WeaponSlotData> _weaponSlotData;
        int weaponVariantCount = 1;
        std::vector<std::string> inactivePhaseObjects;      // paths of child objects that vanish for good when the phase begins
        DifficultyModule difficultyModule;

        const std::vector<WeaponSlotData>& weaponsSlotData() const override { return _weaponSlotData; }
        int maxSlotWeapons() const override { return weaponVariantCount; }
    };
    struct BossDifficulty {
        GameDifficulty gameDifficulty = GameDifficulty::EASY;
        std::vector<BossPhaseData> phases;
    };

    std::string prefabPath;
    ALTITUDE_ENUM altitudeEnum = ALTITUDE_ENUM::MIDDLE;
    float idleSpeed = 0.5f;
    float maxTilt = 30;
    float hoverValue = 1;
    int baseScorePoints = 1;
    float radius = 1;
    int health = 0;                 // Boss_Snake's health, on NORMAL for one player; other bosses have that of their weak spots
    CharacterIdentity bossIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
    bool useNormalProgress = false;
    std::vector<PowerUpDropHurdle> powerUpDropHurdles;      // one for each difficulty
    std::vector<BossDifficulty> bossDifficulties;
    std::optional<ImmunityData> immunities;
    std::vector<DropConfiguration> dropConfiguration;

    /// Returns null if the boss has no phases of its own for this difficulty.
    const BossDifficulty* GetBossDifficulty(GameDifficulty difficulty) const;
    /// Returns the phases for this difficulty, or those of the last difficulty listed. Null if none is listed.
    const std::vector<BossPhaseData>* GetPhaseDataByDifficulty(GameDifficulty difficulty) const;
    /// Converts a health for one player on NORMAL to this difficulty and number of players.
    static float ScaledHealth(float health, GameDifficulty difficulty, int players);

    /// Called by the builder. Makes the phases of each difficulty from those that authors write once: see docs/bosses.md.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask
