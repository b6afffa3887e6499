#pragma once

#include "motion/motions/BasicFlightMotion.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

/// Lets an aircraft freeze for a moment, so that it drifts down the screen, though more slowly than the ground. Then it flees
/// sideways, beyond the nearer edge of the battle area.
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
/// reward. If a player flies this pilot, the level is lost once no other player is alive and no extra life is left.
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
    static constexpr int bonusLives = 3;        // after so many deaths of wingmen there is no reward

    void CheckForGameOver(Aircraft* dyingAircraft);
    void ScoreReduction(Aircraft*) { --deadCountStart; }

    WingmanData::HindranceInfoAcrophobia settings;
    WingmanChanges safety;
    int deadCountStart = bonusLives;            // how many more wingmen can die before there is no reward
};

} // namespace Vask
