#pragma once

#include "database/units/DropData.h"
#include "missions/drops/Drop.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

/// A crate with medals, blueprints, coins or a new difficulty inside. Contents that are of no use any more turn into medals.
class DropQualityCrate : public Drop {
public:
    std::vector<Ref<engine::ParticleSystem>> qualityColorParticleSystems;       // for GREEN, BLUE and PURPLE crates

    void SetupCrate(DropQuality dropQuality, DropItems content);
    /// Adds the contents of another crate, which does not appear because too many crates would be in the sky.
    void PutIn(DropQuality dropQuality, const DropItems& content);
    void Collect(Wingman* collectedBy) override;
    void ReturnToPool() override;

private:
    /// What a blueprint has changed about its aircraft.
    struct Improvement {
        int previousAircraftQuality = 0;
        bool newUnlock = true;
    };

    void Explain() override { PointOut(GameplayInfoLabelType::QUALITY_CRATE_DROP); }
    /// Gives an item to the player. Returns false if the player has no use for it any more.
    static bool Grant(DropItem& item, Improvement& improvement);
    static bool GrantBlueprint(DropItem& item, Improvement& improvement);
    void SpawnFxDisplay(Vec3 collectorPosition, const DropItem& dropItem, int dropAmount, Improvement improvement) const;

    DropItems itemContent;
    DropQuality crateQuality = DropQuality::COMMON;
};

} // namespace Vask
