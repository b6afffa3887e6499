#pragma once

#include "engine/particles/ParticleSystem.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

class Hallucination;

/// The pilot sees things that are not there, and can neither fire nor use skills before having flown into enough of them. The
/// sooner, the higher the reward.
class HallucinatingHindrance : public Hindrance {
public:
    static constexpr int POOLED_HALLUCINATION_OBJECTS = 16;

    std::vector<Ref<Hallucination>> hallucinationObjects;       // used in turn

    void HallucinationCollected();
    void DeActivate() override;
    void Tick() override;

protected:
    void HindranceSpecificSetup(const Info& hindranceInfo) override;
    void NegativeEffect() override;
    void NegativeEffectCleanUp() override;
    void OnRespawnWhileActive() override;

private:
    /// Values of one of the effect's particle systems, before ThinOutEffect reduces them.
    struct FullEffect {
        engine::MinMaxCurve trailLifetime, speed;
        std::vector<engine::ParticleBurst> bursts;
    };

    void SuppressWingmanShooting();
    void ShowProgress();
    void ThinOutEffect(float part) const;
    void SpawnWave();

    WingmanData::HindranceInfoHallucination settings;
    std::vector<FullEffect> fullEffect;
    std::size_t nextObject = 0;
    int currentlyCollected = 0;
    float spawnTimer = 0;               // seconds until the next wave
    float bonusTimer = 0;               // seconds until there is no reward any more
};

} // namespace Vask
