#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/MissionTypes.h"
#include "core/types/WingmanTypes.h"
#include "units/aircraft/Aircraft.h"
#include "wingmen/WingmanChanges.h"

namespace engine {
class ParticleSystem;
class Sprite;
class SpriteRenderer;
}

namespace Vask {

class DirectionTracker;
class DisplayPowerupOrganizer;
class DodgeAbility;
class Hindrance;
class NPCAircraftInfoHUD;
class Pilot;

/// An aircraft of the friendly side: a computer pilot's, or a player's.
class Wingman : public Aircraft {
public:
    WINGMAN_NAME wingmanName = WINGMAN_NAME::DORRAN_QUILL;
    WingmanState state = WingmanState::ACTIVE;
    bool isPlayer = false;
    /// False while the level hides the aircraft, or while the cursed pilot's ghost flies instead (see `ghostCourseCounter`).
    bool isVisible = true;
    Ref<Pilot> pilotClass;
    Ref<Hindrance> hindrance;                   // null for a pilot without a weakness
    Ref<DodgeAbility> dodgeAbility;
    Ref<DirectionTracker> directionTracker;

    // ---- in the formation
    /// Which of the four copies of a skill's effect this aircraft gets. Computer pilots count up from 0, players down from 3.
    int wingmanIndex = 0;
    Ref<SceneObject> anchor;                    // its place in the formation, or its former place while it is dead; or null
    float scaleFactor = 1;                      // size at its place in the formation, as a factor of the usual size
    bool PerformingLayerChange = false;         // true while its size changes, as on the way to another altitude
    /// Resizes the sensor for dodging, too.
    void ResizeColliders(float factor) override;

    // ---- set-up
    using Aircraft::Initialize;
    void Initialize(const AircraftSetup& setup) override;
    virtual void RegisterAsPilot();
    void AddDodgeAbility(float chance, bool isFearless);
    /// Adds a renderer with the outline of this kind of aircraft. Returns null if it has no outline.
    engine::SpriteRenderer* MakeOutline(const char* name, Color color);
    /// Drawn around a computer pilot's aircraft while the last living player is cursed (see `ghostCourseCounter`). That player's
    /// own aircraft is invisible then, so the outlines show where the formation flies. Null for players.
    Ref<engine::SpriteRenderer> outline;
    Ref<NPCAircraftInfoHUD> wingmanHealthBar;   // null for players; shows after every hit

    // ---- death and return
    int revivals = 0;                           // how often it has begun a new life
    bool showDeathExplosion = true;
    bool waitingForReEnteringBattleArea = false;        // true while a player's aircraft flies back into view
    engine::Event<> onRespawn;

    void OnDeath(int forcedDeathType) override;
    /// Brings the aircraft back with full health, unless it is respawning already. For three seconds it blinks, and cannot be
    /// touched or hurt. If it is the leader, its wingmen blink and are protected with it.
    void ReviveThisWingman(bool playWelcomeSound);

    void UpdateMe() override;

    // ---- the curse. When ghostCourseCounter reaches ten, the pilot's aircraft vanishes as if destroyed, and an enemy
    // aircraft, the pilot's ghost, attacks the squad. Once the ghost is destroyed, or its time is over, the pilot really dies.
    int ghostCourseCounter = 0;
    bool isGhostified = false;                  // true from when the counter reaches ten until the curse ends
    void IncreaseGhostCounter(int value, VaskModularUnit* unit) override;
    void LowerGhostCounter(int value) override { ghostCourseCounter -= value; }
    /// Destroys the pilot's ghost, if that can be hurt.
    void PurgeTheGhost();

    // ---- power-ups. UpgradeWeapons raises the guns by one upgrade level, UpgradeSpecials the turrets.
    void UpgradeWeapons();
    void UpgradeSpecials();
    // Both show the icon of a pilot who comes back, over this aircraft.
    void SpawnWingmanPowerUpDisplay(WINGMAN_NAME name) const;
    void ShowRespawnPicture(WINGMAN_NAME name) const { SpawnWingmanPowerUpDisplay(name); }
    /// Shows the icon of a new weapon over this aircraft. Does nothing if the weapon has none.
    void SpawnCollectEffect(PowerupType powerupType, Ref<engine::Sprite> powerupSprite) const;
    /// Returns an empty display over the aircraft, or null in a scene without a HUD.
    DisplayPowerupOrganizer* ShowDisplayPowerup() const;

    // ---- effects. The outline shows until as many calls have switched it off as on.
    void ToggleOutlineEffect(bool show);
    void ToggleDodgeEffect(bool show);

    /// Returns the name under which the pilot's voice lines are stored.
    std::string GetWingmanName() const;

    // ---- a slow freeze: a pilot who stands still while it lasts is frozen for the rest of it
    void ApplyInstaSlowFreeze(float duration, float speedModifier) override;
    void RemoveSlowFreeze() override;
    /// Thaws dead aircraft as well, because they come back.
    void RemoveFreeze() override { Thaw(); }

    SortingKind GetSortingKind() const override { return isPlayer ? SortingKind::PLAYER : SortingKind::WINGMAN; }

protected:
    engine::BlockCount* HoldersOf(Freedom freedom) const override;
    /// Ends the respawn, and the protection of this aircraft and its wingmen.
    void ReleaseRespawningWingmen();

private:
    enum class RespawnState : std::uint8_t { None, Begins, Blinks };
    enum class GhostState : std::uint8_t { Struck, Transforms, Pauses, Untouchable, Haunts };

    void SetupHealthBar();
    void SetupOutlineEffect();
    void ResetAndDeregisterWingman();

    /// Returns false if the rest of the aircraft's update has to wait.
    bool UpdateRespawn();
    void BeginRespawn();
    void FinishRespawn();
    bool SkipsBlinking() const;
    void Blink(bool isVisible);
    void ShowOutline();

    void GhostlyUpdate();
    void GoOnTo(GhostState next);
    void SimulateDeath();
    void ShowGhostCrash();
    void CheckForGhost();
    void Vanish();
    void Exorcised(float damageToGhost, HealthHandler* ghostHealthHandler);
    void LiftCurse();
    void EndCurse();
    void DieSilently(bool ignoreImmortality);

    void SlowFreeze();

    RespawnState respawnState = RespawnState::None;
    float respawnTimer = 0;                     // seconds for which the aircraft has blinked
    std::vector<Ref<Wingman>> respawningWingmen;        // the leader with its wingmen, or this aircraft alone
    engine::Blocks respawnSafety;               // protects respawningWingmen
    bool blocksExecution = false;               // the timeline waits until the respawn is over

    GhostState ghostState = GhostState::Struck;
    float ghostTimer = 0;                       // seconds in this state
    Ref<VaskModularUnit> ghostifier;            // the unit that has cursed the pilot
    Ref<Aircraft> ghost;
    // `curse` is undone when the curse ends, and `ghostPause` when the ghost may move and fire. `ghostSafety` protects the ghost
    // until no friendly aircraft is near it any more.
    WingmanChanges curse, ghostPause, ghostSafety;
    bool diesForGood = false;                   // the last player, without extra lives: dies at once, and leaves no ghost
    bool awaitsSilentDeath = false;             // dies once it is no longer immortal

    Ref<engine::ParticleSystem> outlineEffect;
    Ref<engine::ParticleSystem> dodgeEffect;
    int showOutlineEffectCounter = 0;

    DebuffData SlowFreezeSlowDownData;
    bool slowFreezeActive = false;
    float slowFreezeDuration = 0;               // seconds left
    float slowFreezeTickTimer = 0;
    Vec2 previousPosition{0};                   // where the aircraft was at the last tick of the slow freeze
};

} // namespace Vask
