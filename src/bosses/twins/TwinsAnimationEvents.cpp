/*
 * Carries events from the animation clips to the boss. A clip calls a method on the handler beside
 * its animator, and the handler uses Tell to pass the call to the linked bosses that are enabled.
 * Idle sounds of the angel and the devil can also play at the handler's own object, so they are
 * heard outside the boss fight too. The machine's handler mostly forwards to Boss_Twins, whose
 * routines wait for some of these events.
 */
#include "audio/Sounds.h"
#include "bosses/twins/Boss_Twins.h"
#include "core/types/SoundFxLabel.h"
#include "units/aircraft/Aircraft.h"

namespace Vask {

/// Passes the events of the twins' animation clips on to the boss. Must be on the same object as the clips' animator.
class TwinsEventHandler : public Component {
public:
    // May be empty or hold null entries and disabled bosses; Tell skips those.
    std::vector<Ref<Boss_Twins>> twins;

protected:
    using Part = Ref<SceneObject> Boss_Twins::*;

    // front() must not be called on an empty vector, so that is checked first. Just the first
    // entry counts, and a disabled boss still counts as linked: its sounds are then dropped by
    // Tell instead of playing at this object.
    bool IsLinked() const { return !twins.empty() && twins.front(); }

    template<class Call>
    void Tell(Call call) const {
        // std::invoke accepts a member function such as &Boss_Twins::Proceed as well as a lambda
        // that takes the boss.
        for (const Ref<Boss_Twins>& boss : twins)
            if (boss && boss->IsEnabled()) std::invoke(call, *boss);
    }
    // The part is a pointer to a member, so it can be named before a boss is known and is looked
    // up in each boss that Tell reaches.
    void PlayAt(Part part, SoundFxLabel label) const {
        Tell([&](Boss_Twins& boss) { Boss_Twins::PlayAt(boss.*part, label); });
    }
    /// Plays a sound at this object, for a sister who appears outside the boss fight.
    void PlayHere(SoundFxLabel label) const { Sounds::Play(label, {.source = object, .alwaysHearable = true}); }
};
FIELDS(TwinsEventHandler, Component, twins)

class TwinsAngelAnimtionEventHandler : public TwinsEventHandler {
public:
    Ref<Aircraft> twinsAircraft;            // set if this sister, the angel, flies as a normal aircraft

    void PlayAngelIdleSFX() {
        // A set aircraft takes precedence over a linked boss.
        if (twinsAircraft || !IsLinked()) PlayHere(SoundFxLabel::BossTwinsAngelIdle);
        else PlayAt(&Boss_Twins::angelEntity, SoundFxLabel::BossTwinsAngelIdle);
    }
};
FIELDS(TwinsAngelAnimtionEventHandler, TwinsEventHandler, twinsAircraft)
METHODS(TwinsAngelAnimtionEventHandler, PlayAngelIdleSFX)

class TwinsDevilAnimtionEventHandler : public TwinsEventHandler {
public:
    void PlayArmLeftSFX() { Play(SoundFxLabel::BossTwinsDevilIdleArm_1); }
    void PlayArmRightSFX() { Play(SoundFxLabel::BossTwinsDevilIdleArm_2); }
    void PlayLegLeftSFX() { Play(SoundFxLabel::BossTwinsDevilIdleLeg_1); }
    void PlayLegRightSFX() { Play(SoundFxLabel::BossTwinsDevilIdleLeg_2); }
    void PlayWingsFlapSFX() { Play(SoundFxLabel::BossTwinsAngelWings); }
    // Unlike the idle sounds, this has no fallback and stays silent without an enabled boss.
    void PlayAngelAbsorptionSFX() { PlayAt(&Boss_Twins::devilEntity, SoundFxLabel::BossTwinsDevilTransfom); }
    void FocusCamOnAbsorption() {
        // The link is checked first, so an unlinked handler does not use up its one chance. After
        // the first linked call the flag stays false and later events do nothing.
        if (IsLinked() && std::exchange(notYetFocused, false)) Tell(&Boss_Twins::FocusCamOnAbsorption);
    }
    void ActivateDamageShield() { Note("ActivateDamageShield"); }
    void DeActivateDamageShield() { Note("DeActivateDamageShield"); }
    void StartRocketBarrage() { Note("StartRocketBarrage"); }
    void EndRocketBarage() { Note("EndRocketBarage"); }

private:
    /// Logs an event that animation clips may raise. Apart from that line in the log, these events have no effect.
    static void Note(const char* event) { engine::LogInfo("TODO: ", event); }
    void Play(SoundFxLabel label) const { IsLinked() ? PlayAt(&Boss_Twins::devilEntity, label) : PlayHere(label); }

    bool notYetFocused = true;
};
FIELDS(TwinsDevilAnimtionEventHandler, TwinsEventHandler)
METHODS(TwinsDevilAnimtionEventHandler, PlayArmLeftSFX, PlayArmRightSFX, PlayLegLeftSFX, PlayLegRightSFX, PlayWingsFlapSFX, PlayAngelAbsorptionSFX,
        FocusCamOnAbsorption, ActivateDamageShield, DeActivateDamageShield, StartRocketBarrage, EndRocketBarage)

class TwinsTransformerAnimtionEventHandler : public TwinsEventHandler {
public:
    void StartElectroEffects() { Tell(&Boss_Twins::StartElectroEffects); }
    void StopElectroEffects() { Tell(&Boss_Twins::EndElectroEffects); }
    void StartBlackHoleLoop() { Tell(&Boss_Twins::StartBlackHoleLoop); }
    void BlackHoleExplosion() { Tell(&Boss_Twins::BlackHoleExplosion); }
    void TriggerFlamethrower() { Tell(&Boss_Twins::TriggerFlamethrower); }
    // This and ReadyToSplitUp raise the same signal: the one ends a black hole's last wait, the
    // other the wait in PhaseSplitUp.
    void GoBackToShooting() { Tell(&Boss_Twins::Proceed); }
    void ReadyToSplitUp() { Tell(&Boss_Twins::Proceed); }
    void StartFormingBlackHoleSFX() { Tell(&Boss_Twins::StartFormingBlackHoleSFX); }
    void EndFormingBlackHoleSFX() { Tell(&Boss_Twins::EndFormingBlackHoleSFX); }
    void StartTransformerIdleSFX() { Tell(&Boss_Twins::StartTransformerIdleSFX); }
    void PlayTransformerFoldSFX() { Tell(&Boss_Twins::PlayTransformerFoldSFX); }
    void PlayTransformerUnfoldSFX() { PlayAt(&Boss_Twins::transformerEntity, SoundFxLabel::BossTwinsMechanic_Start); }
    void PlaySnoutSound() { PlayAt(&Boss_Twins::transformerEntity, SoundFxLabel::BossTwinsExtension); }
};
FIELDS(TwinsTransformerAnimtionEventHandler, TwinsEventHandler)
METHODS(TwinsTransformerAnimtionEventHandler, StartElectroEffects, StopElectroEffects, StartBlackHoleLoop, BlackHoleExplosion, TriggerFlamethrower,
        GoBackToShooting, ReadyToSplitUp, StartFormingBlackHoleSFX, EndFormingBlackHoleSFX, StartTransformerIdleSFX, PlayTransformerFoldSFX,
        PlayTransformerUnfoldSFX, PlaySnoutSound)

} // namespace Vask
