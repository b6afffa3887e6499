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

/// A pilot's weakness, which the level switches on for a while, or only shows. It lasts through the pilot's death.
///
///     idle → TriggerVisualEffect → shown → NegativeEffect → active → NegativeEffectCleanUp → idle
///
/// A kind notes what it does to the aircraft in one of three lists, and the end takes back just that.
class Hindrance : public Component {
public:
    using Info = WingmanData::WingmanInfo;

    HINDRANCE_TYPE type = HINDRANCE_TYPE::POISONED;
    bool active = false;
    float duration = 1;                 // seconds
    float breakOutChance = 0;           // as the level says; nothing comes of it
    engine::Event<> OnHindranceEnded;

    /// That of the wingman's pilot; null for who has none.
    static Hindrance* AddWingmanSpecificHindrance(Wingman& wingman, const Info& hindranceInfo);

    /// An active one begins anew. Nothing happens to the dead.
    void Activate(float newDuration, float chance);
    /// Look and sound, once until the next end.
    virtual void TriggerVisualEffect();
    /// With the reward that the squad has earned.
    virtual void DeActivate();
    /// Does nothing for none, and for one that does not hinder.
    static void End(const Ref<Hindrance>& hindrance) {
        if (hindrance && hindrance->GetIsActive()) hindrance->DeActivate();
    }

    bool GetIsActive() const { return active; }
    bool GetHindranceIsSomehowTriggered() const { return active || visualsAlreadyTriggered; }
    bool Is(HINDRANCE_TYPE which) const { return active && type == which; }
    /// The formation closes up as if this pilot's place were free.
    virtual bool blockWingmanAnchorUpdate() const { return active; }

    void Tick() override;
    void OnTeardown() override;

protected:
    // ---- the steps that the kinds fill in
    virtual void HindranceSpecificSetup(const Info& hindranceInfo) = 0;
    /// The pilot stands still, cannot be hurt, turns pale: what belongs to the look.
    virtual void ShowSymptoms() {}
    virtual void TriggerSfx() {}
    virtual void NegativeEffect();
    virtual void NegativeEffectCleanUp();
    virtual void OnKilledWhileActive() { untilDeath.Undo(); }
    virtual void OnRespawnWhileActive() {}

    // ---- what they work with
    WingmanChanges untilStart;          // while it is only shown
    WingmanChanges untilDeath;          // or the end; a respawn has to make these changes again
    WingmanChanges untilEnd;

    /// The settings of a kind, or its defaults where the pilot's record has none.
    template<class Settings>
    Settings Take(const std::optional<Settings>& given) {
        const Settings settings = given.value_or(Settings());
        activationEffect = settings.activationEffect;
        activationFX = settings.activationFX;
        return settings;
    }
    void Warn(WingmanChanges& until, const std::string& text, float seconds, float blinkingRate, bool fades = true);
    static void SetWarningRate(float blinkingRate);
    /// On a player's ring.
    void ShowBlockedIconAtWingman(WingmanChanges& until) const;
    /// One that loops until then.
    Ref<SoundInstance> PlayLoop(WingmanChanges& until, SoundFxLabel label, bool alwaysHearable = false) const;
    void PlaySound(SoundFxLabel label, bool alwaysHearable = false) const;
    void HandOnLead() const;
    /// So much of the whole bonus; over the pilot, unless another place is given.
    void Reward(BonusScoreConditionType condition, float reached, float whole, SceneObject* anchor = nullptr) const;
    /// Around a place, for this frame.
    void Shake(Vec3 place) const;
    float DeltaTime() const;
    static bool IsGameplay();

    Ref<Wingman> affectedWingman;
    float hindranceTimer = 0;           // seconds for which it has been active
    bool stayActiveTillTrigger = false; // time does not end it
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
