#pragma once

#include "motion/motions/BasicFlightMotion.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

/// Lets an aircraft stand still over the ground for a moment, then flee to the nearer side of the battle area.
class AcrophobiaMotion : public BasicFlightMotion {
public:
    AcrophobiaMotion(IHasMotion* movingObject, float freezeDuration);

    void UpdateBaseMotion() override;

private:
    enum class AcrophobiaMotionStates : std::uint8_t { FREEZE, RUN_AWAY };

    float GetParalaxSpeed() const;
    void Freeze();

    AcrophobiaMotionStates state = AcrophobiaMotionStates::FREEZE;
    float delayTimer = 0, freezeDuration;       // seconds
    float parallaxSpeedModifier;
    Vec3 hidingPlace;
};

/// The pilot panics and leaves the squad, until the level ends the hindrance. The fewer wingmen die meanwhile, the higher the
/// reward. If a player flies this pilot, the level is lost when no other player can fly on.
class AcrophobiaHindrance : public Hindrance {
public:
    void DeActivate() override;

protected:
    void HindranceSpecificSetup(const Info& hindranceInfo) override;
    void ShowSymptoms() override;
    void TriggerSfx() override;
    void NegativeEffect() override;
    void NegativeEffectCleanUp() override;

private:
    static constexpr int bonusLives = 3;

    void CheckForGameOver(Aircraft* dyingAircraft);
    void ScoreReduction(Aircraft*) { --deadCountStart; }

    WingmanData::HindranceInfoAcrophobia settings;
    WingmanChanges safety;
    int deadCountStart = bonusLives;            // lives that count for the reward; each wingman's death takes one
};

} // namespace Vask
