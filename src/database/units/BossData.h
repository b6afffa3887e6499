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
    /// Health values at which power-ups fall.
    struct PowerUpDropHurdle {
        std::vector<int> healthValues{0};
        GameDifficulty gameDifficulty = GameDifficulty::EASY;
    };
    struct BossPhaseData : IHasWeaponSlotData {
        std::vector<WeakSpotData> weakSpotData;
        ColliderData colliderData;
        std::vector<FXOffsetData> effectData;
        std::vector<Guid<FlightPathData>> flightTypeDBItemIDs;
        std::vector<std::string> flightVariantIDs;          // of each of these paths
        float flightVariantBaseSpeed = 1;
        std::vector<WeaponSlotData> _weaponSlotData;
        int weaponVariantCount = 1;
        std::vector<std::string> inactivePhaseObjects;      // child objects that are hidden meanwhile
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
    int health = 0;                 // of its own, on NORMAL for one player; most have all of it in their weak spots
    CharacterIdentity bossIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
    bool useNormalProgress = false;
    std::vector<PowerUpDropHurdle> powerUpDropHurdles;      // one for each difficulty
    std::vector<BossDifficulty> bossDifficulties;
    std::optional<ImmunityData> immunities;
    std::vector<DropConfiguration> dropConfiguration;

    /// Null where there is nothing for this difficulty.
    const BossDifficulty* GetBossDifficulty(GameDifficulty difficulty) const;
    /// Where there is nothing for it, those of the last difficulty. Null without any.
    const std::vector<BossPhaseData>* GetPhaseDataByDifficulty(GameDifficulty difficulty) const;
    /// What a health that is right on NORMAL for one player becomes.
    static float ScaledHealth(float health, GameDifficulty difficulty, int players);

    /// Authors write the phases once for all difficulties: see docs/bosses.md.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask
