#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/WingmanTypes.h"
#include "database/pilots/PilotData.h"
#include "skills/pilot/SkillLogInfo.h"
#include "wingmen/WingmanChanges.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Effect;
class SoundInstance;
class Wingman;
enum class BonusScoreConditionType : std::int32_t;
enum class SoundFxLabel : std::int32_t;

/// A pilot's weakness, such as poisoning or sleep. The level makes it active for a while, or only shows its first signs, such as
/// particles and a pale aircraft. A pilot who dies meanwhile comes back with the same hindrance.
///
///     idle → TriggerVisualEffect → shown → NegativeEffect → active → NegativeEffectCleanUp → idle
///
/// A derived class notes its changes to the aircraft in `untilStart`, `untilDeath` or `untilEnd`, which take them back.
class Hindrance : public Component {
public:
    using Info = WingmanData::WingmanInfo;

    HINDRANCE_TYPE type = HINDRANCE_TYPE::POISONED;
    bool active = false;
    float duration = 1;                 // seconds
    float breakOutChance = 0;           // set by the level, but nothing reads it
    engine::Event<> OnHindranceEnded;

    /// Adds the hindrance that the pilot's name stands for; `hindranceInfo` only has its settings. Returns null for a pilot
    /// without one.
    static Hindrance* AddWingmanSpecificHindrance(Wingman& wingman, const Info& hindranceInfo);

    /// Starts the hindrance, anew if it is active. Does nothing for a dead pilot.
    void Activate(float newDuration, float chance);
    /// Starts the hindrance's effect and sound. Does nothing if they have begun already.
    virtual void TriggerVisualEffect();
    /// Ends the hindrance, with the reward that the squad has earned.
    virtual void DeActivate();
    /// Ends an active hindrance. Does nothing for null, or while only the first signs show.
    static void End(const Ref<Hindrance>& hindrance) {
        if (hindrance && hindrance->GetIsActive()) hindrance->DeActivate();
    }

    bool GetIsActive() const { return active; }
    bool GetHindranceIsSomehowTriggered() const { return active || visualsAlreadyTriggered; }
    bool Is(HINDRANCE_TYPE which) const { return active && type == which; }
    /// Returns whether the formation closes up as if this pilot's place were empty. The other pilots keep their own places,
    /// which move closer together.
    virtual bool blockWingmanAnchorUpdate() const { return active; }

    void Tick() override;
    void OnTeardown() override;

protected:
    // ---- the steps that derived classes fill in
    virtual void HindranceSpecificSetup(const Info& hindranceInfo) = 0;
    /// Makes the changes that belong to the first signs, for example that the pilot stands still, cannot be hurt or turns pale.
    virtual void ShowSymptoms() {}
    virtual void TriggerSfx() {}
    virtual void NegativeEffect();
    virtual void NegativeEffectCleanUp();
    virtual void OnKilledWhileActive() { untilDeath.Undo(); }
    virtual void OnRespawnWhileActive() {}

    // ---- tools for derived classes
    WingmanChanges untilStart;          // undone when the hindrance becomes active
    WingmanChanges untilDeath;          // undone at death or at the end; OnRespawnWhileActive makes them again
    WingmanChanges untilEnd;

    /// Returns the settings from the pilot's record, or the defaults if it has none.
    template<class Settings>
    Settings Take(const std::optional<Settings>& given) {
        const Settings settings = given.value_or(Settings());
        activationEffect = settings.activationEffect;
        activationFX = settings.activationFX;
        return settings;
    }
    void Warn(WingmanChanges& until, const std::string& text, float seconds, float blinkingRate, bool fades = true);
    static void SetWarningRate(float blinkingRate);
    /// Shows on a player's health ring that something keeps the player from acting.
    void ShowBlockedIconAtWingman(WingmanChanges& until) const;
    /// Plays a looping sound until these changes are undone.
    Ref<SoundInstance> PlayLoop(WingmanChanges& until, SoundFxLabel label, bool alwaysHearable = false) const;
    void PlaySound(SoundFxLabel label, bool alwaysHearable = false) const;
    void HandOnLead() const;
    /// Pays `reached` / `whole` of the bonus for hindrances. A label with the reward appears over the pilot, or over `anchor`.
    void Reward(BonusScoreConditionType condition, float reached, float whole, SceneObject* anchor = nullptr) const;
    /// Puts the aircraft at a random point close to a place.
    void Shake(Vec3 place) const;
    float DeltaTime() const;
    static bool IsGameplay();

    Ref<Wingman> affectedWingman;
    float hindranceTimer = 0;           // seconds for which it has been active
    bool stayActiveTillTrigger = false; // true: lasts until DeActivate is called, not for `duration`
    HindranceLogInfo hindranceLogInfo;

    std::shared_ptr<Effect> hindranceEffect;
    Ref<SceneObject> effectObject;
    std::vector<Ref<engine::ParticleSystem>> effectParticleSystems;

private:
    void Initialize(HINDRANCE_TYPE kind, const Info& hindranceInfo, Wingman& wingman, const char* effectPath);
    void ShowEffect(bool show);
    void EndCheck();

    bool visualsAlreadyTriggered = false;
    bool activationEffect = false;
    FXPoolDict activationFX{};
};

} // namespace Vask
