#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/BossLine.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "bosses/wolfpack/Wolf.h"
#include "engine/base/Curve.h"

#include <array>

namespace engine {
class Material;
}

namespace Vask {

class DarknessWolf;
class NPCAircraftInfoHUD;

/// Four wolves and their leader, the alpha. In phase 1, the four fight one after the other; in phase 2, the alpha fights alone;
/// in phase 3, which is called the hunt, all five fight together. The dark wolf brings nights, and punishes players who move or
/// fire in them. Times are seconds. In positions, 0 is the middle of the battle area and 1 its edge.
class Boss_WolfPack : public Boss {
public:
    using Effect = Ref<engine::ParticleSystem>;
    static constexpr Color nightColor{0, 0, 0, 0.85f};

    // ---- the pack
    WolfParts wolfIce, wolfWind, wolfFire, wolfDarkness;
    float wolfBaseSpeed = 3;
    float wolfFireRamSpeed = 2;                                 // units a second
    Effect wolfFireRing;
    float wolfFireInitialDPS = 0;                               // damage a second to pilots in the ring, besides the burning
    // In each frame of a touch, the ring lights one more fire with these values on the pilot.
    float wolfFireDebuffDps = 4, wolfFireDebuffDpsInterval = 0.25f, wolfFireDebuffDpsDuration = 0.5f;
    float wolfDarknessIdleDuration = 8;
    float wolfDarknessFreezeDuration = 6;                       // least length of a night, including the two seconds of warning
    // Slows the dark wolf before it turns round: a factor for its speed, by the part of the braking distance that is left.
    engine::Curve moveSmoothCurve{{{0, 0.2f}, {1, 1}}};

    // ---- the alpha
    Ref<SceneObject> wolfAlphaTransform;
    Ref<SceneObject> wolfAlphaWeakspotTransform;
    Ref<engine::Animator> mouthAnimator;
    Effect wolfAlphaFx, wolfAlphaVanish;
    Effect wolfRegenerationFx;                                  // shown on the alpha when it is healed; in phase 3 also on wolves
    float ghostMissilesHealingFactor = 2;
    Ref<engine::Material> dissolve;                             // burns a wolf away

    // ---- phase 1
    Vec2 p1StartPosition{0, 0.9f};
    float p1IntroSpeed = 4;
    float p1TargetSwitchDuration = 5;
    std::vector<WolfType> p1WolfSpawnSequence{WolfType::ICE, WolfType::WIND, WolfType::FIRE, WolfType::DARKNESS};
    ALTITUDE_ENUM p1RestingAltitude = ALTITUDE_ENUM::LOW;       // of beaten wolves

    // ---- phase 2
    float p2EnrageStartTime = 33, p2EnrageMaxTime = 30;
    float p2SpeedBase = 4, p2SpeedEnraged = 6;
    float p2WeaponReloadTimeModifierEnraged = 0.666f;
    float p2AlphaHealthFactor = 0.5f;                           // the phase ends when the alpha has this part of its health left

    // ---- phase 3
    Vec2 p3RestingPosition{0, 0.8f};
    float p3FireWolfSpeed = 4;
    float p3AlphaStrafingSpeed = 2, p3AlphaStrafingExtent = 0.8f;
    float p3TargetSwitchDuration = 6;
    float p3VanishDelayTillStart = 2, p3VanishInbetweenDelay = 1;
    float p3VanishFadeOutDuration = 0.5f, p3VanishFadeOutDurationAlphaWolf = 2;

    std::vector<std::unique_ptr<Wolf>> wolfPack;                // in the order of WolfType
    Ref<WeakSpot> alphaWeakSpot;

    Wolf& WolfOf(WolfType type) const { return *wolfPack.at(std::size_t(type)); }
    DarknessWolf& DarkOne() const;
    /// Returns how fast the fire wolf rams in the current phase.
    float RamSpeed() const { return currentPhaseIndex == 2 ? p3FireWolfSpeed : wolfFireRamSpeed; }

    // ---- called by the wolves and their missiles
    /// Counts a beaten wolf, and lets the next one come. Phase1 also calls this to let the first one come.
    void SignalWolfBeaten();
    /// Begins a night: turns the wolves into shadows that nothing can touch or hurt. The caller ends it with `until.Undo()`.
    void BringTheNight(Changes& until);
    static void Shade(const Ref<ShaderManager>& looks, int priority, Color color, Changes& until);
    /// Called when a wolf leaves for the altitude `at`. Tints the wolf if that is the low altitude, and otherwise ends the tint.
    /// So players see which wolves fight.
    static void LieInHaze(const Ref<ShaderManager>& looks, const ALTITUDE* at, Changes& haze);
    /// Heals the alpha, if it lives, because a ghost missile has done this much damage.
    void HealTheAlphaWolf(float amount);

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    void EndCurrentPhase() override;
    SceneObject* FocusPoint() const override { return wolfAlphaTransform.Get(); }
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override { return {"P3_Darkness_Trigger", "Mouth_Open", "Mouth_Close"}; }

protected:
    void GeneratePhases() override;
    void OnGameOver() override;

private:
    enum Signal { P3_Darkness_Trigger, Mouth_Open, Mouth_Close };

    void PrepareTalk();
    void GenerateSmallWolves();
    void SetupRegenerationFx();

    Routine Phase1();
    /// Sends the whole pack down to the low altitude, unless it is there already.
    void LieDown();
    Routine DelayedWolfActivation(Ref<Wolf> newActiveWolf);
    bool AllSmallWolvesBeaten() { return p1WolvesBeatenCounter >= int(p1WolfSpawnSequence.size()); }
    void P1PhaseEnded();

    Routine Phase2();
    void P2Action();
    void P2Enrage();
    void MouthControl();
    void SetMouth(bool open);
    bool AlphaWolveBeaten();

    Routine Phase3();
    void P3StartTheWyldHunt();
    void P3Action();
    void P3UpdateHealEffect();
    void AlphaWolfDied(int forcedDeathType);
    bool WolfPackDefeated();
    void P3PhaseEnded();
    Routine Vanish();
    Routine BurnAway(Ref<SceneObject> wolf, Effect vanishes, float duration);

    /// Brings the alpha back up to the players' altitude, and then sets `isUp`. Only the first call does anything.
    void RiseOnce();
    Routine ChangeAlphaAltitude(ALTITUDE* newAltitude);
    Routine Rise();
    void ToggleAlphaColliders(bool enabled);
    void UpdateWolves();
    void UpdateRandomTargetsForSquad(float switchDuration);
    void ClearScreen() const;
    void Regenerate(const SceneObject& at, float size);

    ShootingPatternModule shootingPatternModule;
    PatternWeapons p2Weapons, p3Weapons;
    EnrageModule enrage;
    float p2WeaponReloadTimeModifierCurrent = 1;
    bool mouthOpen = false;

    std::array<BossLine, 4> bossDialogues;
    BossLine howToHide;                                         // said in the first night
    int p1WolvesBeatenCounter = -1;                             // -1 until the first wolf is called
    bool blockDelayedWolfActivation = false;
    float targetSwitchTimer = 0;
    bool rises = false, isUp = true;                            // `isUp` is false from LieDown until the alpha is up again
    Changes haze;                                               // tints the alpha while it is on the low altitude
    std::vector<Ref<NPCAircraftInfoHUD>> hpBars;
    std::deque<Effect> regenerationFxPool;

    bool p3AlphaStrafeRight = false;
    float p3AlphaSpeedCurrent = 0;
};

} // namespace Vask
