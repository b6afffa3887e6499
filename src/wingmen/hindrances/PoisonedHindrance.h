#pragma once

#include "audio/HeldSound.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

class AmplitudeModifier;
class VibrationSourceNode;

/// The pilot has less health and slower guns. Every second of slow flight takes some of the poison away, every fast one
/// brings some back.
class PoisonedHindrance : public Hindrance {
public:
    int hindranceSeverityLevelCurrent = 0;      // 0 when cured

    void Tick() override;
    void OnTeardown() override;

protected:
    void HindranceSpecificSetup(const Info& hindranceInfo) override;
    void ShowSymptoms() override;
    void TriggerSfx() override;
    void NegativeEffect() override;
    void NegativeEffectCleanUp() override;
    void OnKilledWhileActive() override;
    void OnRespawnWhileActive() override;

private:
    float severityModifier() const;
    void SetLevel(int level);
    void Weaken();
    void BeginStep();
    void FeelHeartbeat();
    void StopHeartbeat();
    void UpdateHindranceSeverityLevel();
    void ChangeHindranceEmission(float part) const;
    void ShowWarning();
    void OnLevelEnd();
    static Routine ResetWithDelay(Ref<PoisonedHindrance> poison);

    WingmanData::HindranceInfoPoison settings;
    WingmanChanges symptoms;                    // changes for the current severity
    std::vector<float> fullEmission;            // particles a second of each particle system, at the highest severity

    Vec2 previousPosition{0};
    // Tells whether the pilot has flown too fast since the severity was last set, so that it must rise and not fall: the sum of
    // squared speed × seconds over all frames.
    float squareDistance = 0;
    float stepTimer = 0;

    HeldSound poisonedSfx;
    std::shared_ptr<VibrationSourceNode> vibrationNode;
    std::shared_ptr<AmplitudeModifier> vibrationModifier;
    bool heartIsFelt = false;
};

} // namespace Vask
