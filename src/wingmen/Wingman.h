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
    bool isVisible = true;                      // a level may hide it
    Ref<Pilot> pilotClass;
    Ref<Hindrance> hindrance;                   // none for a pilot without a weakness
    Ref<DodgeAbility> dodgeAbility;
    Ref<DirectionTracker> directionTracker;

    // ---- in the formation
    int wingmanIndex = 0;                       // computer pilots count up from 0, players down from 3
    Ref<SceneObject> anchor;                    // its place
    float scaleFactor = 1;                      // what its place makes of its size
    bool PerformingLayerChange = false;         // it is on its way to another altitude
    /// And what it notices shots with.
    void ResizeColliders(float factor) override;

    // ---- set-up
    using Aircraft::Initialize;
    void Initialize(const AircraftSetup& setup) override;
    virtual void RegisterAsPilot();
    void AddDodgeAbility(float chance, bool isFearless);
    /// A renderer of its own with the outline of its kind; none when that has no outline.
    engine::SpriteRenderer* MakeOutline(const char* name, Color color);
    Ref<engine::SpriteRenderer> outline;        // of a computer pilot; hidden
    Ref<NPCAircraftInfoHUD> wingmanHealthBar;   // likewise; shows after every hit

    // ---- death and return
    int revivals = 0;                           // how often it has begun a new life
    bool showDeathExplosion = true;
    bool waitingForReEnteringBattleArea = false;        // its return waits until it is back in view
    engine::Event<> onRespawn;

    void OnDeath(int forcedDeathType) override;
    /// Back in the fight with full health, unless it is on its way already. For three seconds it blinks, and can neither be
    /// hit nor hit anybody; so do the wingmen of a leader.
    void ReviveThisWingman(bool playWelcomeSound);

    void UpdateMe() override;

    // ---- the curse. At ten points it seems to die, and its ghost turns on the squad; when that is gone, it dies.
    int ghostCourseCounter = 0;
    bool isGhostified = false;                  // a ghost has taken its place
    void IncreaseGhostCounter(int value, VaskModularUnit* unit) override;
    void LowerGhostCounter(int value) override { ghostCourseCounter -= value; }
    /// Its ghost, if that can be hurt.
    void PurgeTheGhost();

    // ---- power-ups, one level each
    void UpgradeWeapons();
    void UpgradeSpecials();
    // Displays over the aircraft: of a pilot who comes back, and of a new weapon, if that has a picture.
    void SpawnWingmanPowerUpDisplay(WINGMAN_NAME name) const;
    void ShowRespawnPicture(WINGMAN_NAME name) const { SpawnWingmanPowerUpDisplay(name); }
    void SpawnCollectEffect(PowerupType powerupType, Ref<engine::Sprite> powerupSprite) const;
    /// In its place and still empty; null when there is none.
    DisplayPowerupOrganizer* ShowDisplayPowerup() const;

    // ---- effects. These count requests: an effect shows as long as one is left.
    void ToggleOutlineEffect(bool show);
    void ToggleDodgeEffect(bool show);

    /// By which voices are found.
    std::string GetWingmanName() const;

    // ---- a slow freeze: who stands still in it freezes for the rest of its time
    void ApplyInstaSlowFreeze(float duration, float speedModifier) override;
    void RemoveSlowFreeze() override;
    /// The dead come back as they were.
    void RemoveFreeze() override { Thaw(); }

    SortingKind GetSortingKind() const override { return isPlayer ? SortingKind::PLAYER : SortingKind::WINGMAN; }

protected:
    engine::BlockCount* HoldersOf(Freedom freedom) const override;
    /// Lets go of whom it held back while it returned.
    void ReleaseRespawningWingmen();

private:
    enum class RespawnState : std::uint8_t { None, Begins, Blinks };
    enum class GhostState : std::uint8_t { Struck, Transforms, Pauses, Untouchable, Haunts };

    void SetupHealthBar();
    void SetupOutlineEffect();
    void ResetAndDeregisterWingman();

    /// False while the rest of its update has to wait.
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
    float respawnTimer = 0;                     // seconds of blinking
    std::vector<Ref<Wingman>> respawningWingmen;
    engine::Blocks respawnSafety;   // of these
    bool blocksExecution = false;               // the timeline waits for it

    GhostState ghostState = GhostState::Struck;
    float ghostTimer = 0;                       // seconds in this state
    Ref<VaskModularUnit> ghostifier;            // who has cursed it
    Ref<Aircraft> ghost;
    WingmanChanges curse, ghostPause, ghostSafety;
    bool diesForGood = false;                   // the last player, without a life left, leaves no ghost
    bool awaitsSilentDeath = false;

    Ref<engine::ParticleSystem> outlineEffect;
    Ref<engine::ParticleSystem> dodgeEffect;
    int showOutlineEffectCounter = 0;

    DebuffData SlowFreezeSlowDownData;
    bool slowFreezeActive = false;
    float slowFreezeDuration = 0;               // seconds left
    float slowFreezeTickTimer = 0;
    Vec2 previousPosition{0};                   // at the last tick
};

} // namespace Vask
