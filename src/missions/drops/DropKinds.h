#pragma once

#include "core/types/CoreTypes.h"
#include "missions/drops/Drop.h"

namespace engine {
class ParticleSystem;
class Sprite;
}

namespace Vask {

enum class SkillLabel : std::int32_t;

/// A medal. It counts as one medal, or as ten if its kind in the pool is BIG_MEDAL.
class DropMedal : public Drop {
public:
    Ref<engine::SpriteRenderer> look;
    std::vector<Ref<engine::Sprite>> shimmer;       // shown in turn: hundreds of animators would cost too much

    void Collect(Wingman* collectedBy) override;
    void OnActivated() override;
    void Tick() override;

private:
    bool IsBig() const { return dropPoolItem->dropType == DropPool::DropPoolType::BIG_MEDAL; }
    void Explain() override;
    void PlayArrival() const override;

    float shimmerFrame = 0;
};

/// The power-up, on its parachute.
class DropCrate : public Drop {
public:
    bool onlyWeaponAllowed = false;                 // improves weapons, and revives nobody

    void CollectPreparation(Wingman* finder) override;
    void Collect(Wingman* collectedBy) override;
    void ReturnToPool() override;

private:
    void Explain() override { PointOut(GameplayInfoLabelType::POWERUP_DROP); }
};

/// Teaches a pilot a skill. It cannot be missed: its reach grows for as long as it waits.
class SkillCrate : public Drop {
public:
    Ref<engine::ParticleSystem> glow;

    void ActivateForSpawn(WINGMAN_NAME pilot, SkillLabel skill, int rank, int displayId, bool isSaved);
    void Collect(Wingman* collectedBy) override;
    void Tick() override;

private:
    WINGMAN_NAME wingmanName{};
    SkillLabel skillLabel{};
    int skillRank = 0;
    int skillDisplayId = 0;
    bool manipulateSaveGame = false;
};

} // namespace Vask
