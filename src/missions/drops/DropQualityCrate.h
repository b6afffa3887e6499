#pragma once

#include "database/units/DropData.h"
#include "missions/drops/Drop.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

/// With medals, blueprints, coins or a difficulty inside. What is of no use any more when it is opened turns into medals.
class DropQualityCrate : public Drop {
public:
    std::vector<Ref<engine::ParticleSystem>> qualityColorParticleSystems;       // green, blue, purple

    void SetupCrate(DropQuality dropQuality, DropItems content);
    /// More of it, from somebody whose own crate would be one too many in the sky.
    void PutIn(DropQuality dropQuality, const DropItems& content);
    void Collect(Wingman* collectedBy) override;
    void ReturnToPool() override;

private:
    /// What a blueprint has done.
    struct Improvement {
        int previousAircraftQuality = 0;
        bool newUnlock = true;
    };

    void Explain() override { PointOut(GameplayInfoLabelType::QUALITY_CRATE_DROP); }
    /// False for what cannot be given.
    static bool Grant(DropItem& item, Improvement& improvement);
    static bool GrantBlueprint(DropItem& item, Improvement& improvement);
    void SpawnFxDisplay(Vec3 collectorPosition, const DropItem& dropItem, int dropAmount, Improvement improvement) const;

    DropItems itemContent;
    DropQuality crateQuality = DropQuality::COMMON;
};

} // namespace Vask
