#pragma once

#include "core/types/SkillTypes.h"
#include "core/types/UnitTypes.h"
#include "database/pilots/PilotData.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "skills/pilot/SkillLogInfo.h"
#include "skills/tools/Changes.h"
#include "skills/tools/SkillEffects.h"

namespace Vask {

class DamageInfo;
class Pilot;
class TemporaryEffectDisplay;
class VaskModularUnit;
class Wingman;
enum class SkillLabel : std::int32_t;
enum class SkillType : std::int32_t;
enum class SoundFxLabel : std::int32_t;

/// Something that a pilot can do besides flying and shooting. Skills derive from one of the four kinds: PilotActiveSkill,
/// PilotBuffSkill, PilotProcSkill, PilotAuraSkill. See docs/skills.md.
///
/// For each rank, a skill's record gives numbers, called modifiers. See the skill's class for what they mean. The record also has
/// two lists of templates: for effects, and for other objects that the skill makes.
///
///     disabled → Enable → idle → Trigger → running, until its duration is over → CleanUp → idle, cooling down
///
/// `duration` and `cooldown` are seconds that slow motion does not stretch, and count only while the owner flies. A pilot's
/// active skills share one cooldown, which slow motion may stretch.
class PilotSkill : public engine::Living {
public:
    using Wingmen = std::vector<Ref<Wingman>>;
    using Sprites = std::vector<Ref<engine::Sprite>>;
    using Templates = std::vector<Ref<engine::Template>>;

    // ---- the switch for all skills of all pilots
    /// Returns whether skills may work at all: only while the players fight, and nobody holds a block. When this turns false,
    /// effects that have a duration end, except in a pause.
    static bool globalSkillsToggle();
    /// Adds a block with false, and takes one back with true.
    static void SetGlobalSkillsToggle(bool allowed);
    /// A level begins with one block, which the arrival of the players takes back.
    struct Blocks : engine::BlockCount {
        Blocks() { Add(); }
    };
    static inline engine::LevelStatic<Blocks> globalSkillBlocks;

    /// Returns the name by which nodes of skill trees require a skill and its rank, such as AIRBOMB_RANK_2.
    static std::string SkillDependencyString(SkillLabel skillLabel, int skillRank);

    // ---- from the skill's record
    std::string name;
    SkillType skillType{};
    SkillLabel skillLabel{};
    int rank = 0;                               // from 0
    float duration = 0;                         // seconds; at 0 or below, the effect never runs out
    float cooldown = 0;
    float chance = 1;                           // 0 to 1
    float abilityValue = 0;                     // the first modifier

    // ---- its owner and its state
    Ref<Wingman> skilledWingman;
    Ref<Pilot> pilot;
    bool disabled = true;
    bool isActive = false;                      // its effect runs
    float timer = 0;                            // seconds until the effect ends
    Wingmen affectedAircrafts;                  // targets of the last trigger, or those that Setup has chosen

    /// `currentRank` counts from 1.
    virtual void Initialize(const PilotSkillData::Skill& skillData, int currentRank, Wingman& owner, Pilot& ownPilot);
    /// Called once, when the pilot has all skills. Here a skill makes its objects and subscribes to events.
    virtual void PostInitialization() {}
    /// Called when the pilot's skills were rebuilt during the level, and this one was kept. A skill that changes the others or
    /// subscribes to their events does so again here.
    virtual void OnSkillsRebuilt() {}

    void Enable();
    virtual void Disable();
    /// Sets the skill off. Returns false if it may not go off now. `forced` skips all checks, and ends a running effect first.
    virtual bool Trigger(bool forced);
    virtual void Update();

    virtual float cooldownTimer() const { return ownCooldownTimer; }
    virtual void SetCooldownTimer(float seconds) { ownCooldownTimer = seconds; }
    virtual void ModifyCooldown(float seconds) { cooldown = std::max(cooldown + seconds, 0.0f); }
    void ModifyDuration(float factor) { duration *= factor; }

protected:
    // ---- the steps that skills fill in
    /// Called by Initialize, before the derived kind, such as PilotBuffSkill, sets its own values.
    virtual void SetupModifiers(const std::vector<float>& /*currentModifiers*/) {}
    /// Called by Enable, which may come twice in a row.
    virtual void Setup();
    virtual bool PassedTriggerCheck() { return !isActive; }
    virtual Wingmen GetTargetForSkill() { return {}; }
    virtual void ApplyEffect(const Wingmen& /*targets*/) {}
    /// Ends the effect. PilotSkill's own version undoes `changes`.
    virtual void CleanUp();
    virtual void UpdateCooldown();
    /// These two are called for any friendly aircraft, from the first Setup on, even while the skill is disabled.
    virtual void OnWingmanDied(Wingman* /*wingman*/) {}
    virtual void OnWingmanRespawning(Wingman* /*wingman*/) {}
    /// Called whenever a hit or a debuff costs any unit health, after the skill has called ListenToDamage. Hits on a unit that
    /// cannot be hurt do not count.
    virtual void OnDamaged(UnitType /*predatorType*/, UnitType /*victimType*/, bool /*isGoingToDie*/, DamageInfo* /*dmgInfo*/) {}

    // ---- what a skill may set in its constructor
    bool periodicalTrigger = false;             // it goes off by itself whenever its cooldown is over
    bool endsWithCurse = false;                 // the effect ends when a curse makes the owner a ghost
    bool displayIcons = true;                   // shows the icon over the skill's targets when it goes off
    bool displayFullscreenEffect = false;
    bool autoDisplayBuff = false;               // shows the icon in the players' buff bars while the skill is active
    BuffBarSorting buffBarSorting = BuffBarSorting::TEMP;

    // ---- tools for derived skills
    Changes changes;                            // undone by CleanUp
    SkillEffects effectAtPilot;                 // copies of the record's first effect template
    SkillEffects effecSpecial;                  // copies of the record's first template for other objects

    /// Returns a modifier of the skill's rank, or 0 if the rank has none at this index.
    float Value(std::size_t index) const { return index < skillModifiers.size() ? skillModifiers[index] : 0; }
    /// These return null if the record has no template at this index.
    const SceneObject* EffectTemplate(std::size_t index) const;
    const SceneObject* SkillTemplate(std::size_t index) const;

    static float DeltaTime();
    bool RollChance() const;
    /// Call it once a frame. Counts down, and when the time is up, returns true and starts anew with `interval`.
    static bool IsDue(float& countdown, float interval);
    void ListenToDamage();
    /// Returns whether the skill is enabled, the game is not paused, and the owner takes part in the fight.
    bool MayUpdate() const;
    bool IsOwner(const Ref<VaskModularUnit>& unit) const;
    bool IsOwnerHindered() const;
    /// Returns the scale factor of the owner's altitude, or of the camera's if the owner is dead.
    float AltitudeScale() const;
    static Wingmen LivingFriends(bool withoutGhosts = false);
    static Wingmen AllFriends();                // the dead too
    /// Runs a routine that goes on when the owner dies. It is cut off when the level ends, or when the pilot loses this skill.
    static RoutineHandle Start(Routine routine);

    // ---- what is seen, heard and felt
    using Displays = std::vector<Ref<TemporaryEffectDisplay>>;

    /// At the owner, unless another aircraft is given.
    void PlaySound(SoundFxLabel label, const Wingman* at = nullptr) const;
    virtual void PlayVibration() const;
    /// On the owner's pad and on the first pad, if a player is the owner.
    void Vibrate(VibrationType type, const VibrationCurve& curve) const;
    void DisplayBuff(const Wingmen& targets) const;
    virtual void EndBuffDisplay();
    void ShowBuff(const Wingmen& targets, bool show, float seconds) const;
    /// Sets the icon for the buff bars, and replaces it in the owner's bar if it shows now.
    void ChangeBuffIcon(const Ref<engine::Sprite>& newIcon);
    /// Shows the skill's icon over the first four targets.
    void DisplayIcon(const Wingmen& targets, Vec3 position = Vec3(0)) const { DisplayIcon(icon, targets, position); }
    static void DisplayIcon(const Displays& icons, const Wingmen& targets, Vec3 position = Vec3(0));
    static void DisplayFullScreenEffect(const Ref<TemporaryEffectDisplay>& effect, float maxAlpha, float displayScale);
    /// Makes `amount` displays that show one sprite.
    Displays SetupTemporaryEffects(const Ref<engine::Sprite>& sprite, int amount) const;

    Sprites triggerIcons, buttonIcon, buttonIconBW, buffBarIcon;
    Ref<engine::Sprite> currentBuffIcon;        // null: the skill shows no buff
    Displays icon;
    Displays fullScreenEffects;                 // one for each of `triggerIcons`; only a PilotActiveSkill has them
    Ref<TemporaryEffectDisplay> currentFullScreenEffect;

private:
    void TakePictures(const PilotSkillData::Skill& skillData, const PilotSkillData::SkillRank& skillRank);
    void SetupFullScreenEffects();
    bool MayTrigger();
    bool IsDueAgain() const;

    struct Vibration {
        bool isUsed = false;
        VibrationType type{};
        VibrationTarget target{};
        bool useAmpModifier = false;
        float ampModifierLow = 0, ampModifierHigh = 0;
        VibrationCurve curve;
    };

    std::vector<float> skillModifiers;
    Templates effectTemplates, skillTemplates;
    Vibration vibration;
    SkillLogInfo skillLogInfo;
    float ownCooldownTimer = 0;
};

/// Makes skills by their labels.
class SkillTable {
public:
    using Maker = std::unique_ptr<PilotSkill> (*)();
    static bool Add(SkillLabel label, Maker maker);
    /// Null for a label without a class.
    static std::unique_ptr<PilotSkill> Make(SkillLabel label);
};

/// Adds a skill's class to the SkillTable. Write it below the class.
#define SKILL(label, Class) \
    static const bool isListed##Class = SkillTable::Add(SkillLabel::label, []() -> std::unique_ptr<PilotSkill> { return std::make_unique<Class>(); });

} // namespace Vask
