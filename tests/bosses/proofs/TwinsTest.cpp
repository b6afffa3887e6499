/*
 * Checks the fight of the twin sisters phase by phase: taking turns on top, the machine with its
 * black hole, and the circle in which one sister can be revived or devoured. A test begins at a
 * phase, brings about one event and then compares health, immortality and the pattern of guns that
 * fire. These patterns are strings with one character per gun, in the order of the phase's weapon
 * list, so a change in that order changes the expected strings.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/ForceField.h"
#include "bosses/twins/Boss_Twins.h"
#include "core/VaskMath.h"
#include "motion/MotionHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanManager.h"

#include <set>

namespace Vask {

TEST_F(BossProof, Twins) { Prove({.level = "LEVEL_ALLIES_03_05"}); }

// The three pointers are null until Begin has run, and it sets them anew each time. A test that
// begins twice must therefore not keep anything from the first fight.
class TwinsFight : public BossProof {
protected:
    /// Opens the fight at this phase. The squad holds its fire.
    void Begin(Boss_Twins::Phase phase) {
        OpenFight({.level = "LEVEL_ALLIES_03_05"}, phase);
        twins = &TheBoss<Boss_Twins>();
        angel = twins->angelTwin->healthHandler.Get();
        devil = twins->devilTwin->healthHandler.Get();
        for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(true, false)) wingman->shootingHandler->SetBlockedFromExternal(true);
        Steer({0, -6});
        // The devil enters the circle immortal. Without this wait, a test could destroy her weak
        // spot while nothing can hurt her.
        if (phase == Boss_Twins::CIRCLE) StepUntil([&] { return !devil->isImmortal(); });
    }
    /// Returns a character for each gun of the phase: x if it fires within these seconds, otherwise a dot.
    std::string WhoFiresWithin(float seconds) {
        // The callback is a plain function pointer and cannot capture, so the set is static and is
        // emptied at each call.
        static std::set<const VaskModularUnit*> shooters;
        shooters.clear();
        // The list is taken once, so the guns that get the callback are the ones that lose it
        // again, even if the phase changes in between. With six guns, "x...xx" means that the
        // first, fifth and sixth fired.
        const auto guns = twins->currentWeapons();
        for (const auto& gun : guns) gun->shootingHandler->projectileModifications.Add(+[](Projectile* shot) { shooters.insert(shot->shooter->rootUnit.Get()); });
        StepSeconds(seconds);
        std::string fired;
        for (const auto& gun : guns) {
            gun->shootingHandler->projectileModifications.Clear();
            fired += shooters.contains(gun.Get()) ? 'x' : '.';
        }
        return fired;
    }

    Boss_Twins* twins = nullptr;
    HealthHandler *angel = nullptr, *devil = nullptr;
};

TEST_F(TwinsFight, TheSisterOnTopIsSafeAndLendsHerAura) {
    Begin(Boss_Twins::LANES);
    EXPECT_TRUE(angel->isImmortal() && devil->isImmortal()) << "while they come in";
    EXPECT_EQ(twins->SpeakerPoint(CharacterIdentity::BOSS_AXIS_TWINS_ONE), twins->angelEntity.Get());
    const ShootingHandler& trumpet = *twins->currentWeapons().back()->shootingHandler;
    for (const bool devilsTurn : {true, false, true}) {
        SCOPED_TRACE(devilsTurn);
        // Waits for the change of places instead of a fixed time, so each round starts at the
        // beginning of a turn and its 5.5 seconds of watching see the same guns.
        StepUntil([&] { return twins->devilIsOnTop == devilsTurn; });
        EXPECT_EQ(devil->isImmortal(), devilsTurn);
        EXPECT_EQ(angel->isImmortal(), !devilsTurn);
        EXPECT_EQ(trumpet.damageModifier, devilsTurn ? 2 : 1);
        // The devil gets a gap of 1000 in her bar in each round. It may close only while the angel
        // is on top; in the devil's own turn her health must not rise.
        devil->hp = devil->currentMaxHp - 1000;
        StepSeconds(1);
        EXPECT_EQ(WhoFiresWithin(5.5f), devilsTurn ? "x...xx" : ".xxx..");
        EXPECT_EQ(devil->hp > devil->currentMaxHp - 1000, !devilsTurn) << "healed";
    }

    // To skip the phase, EndCurrentPhase hurts both sisters. This must not kill a sister who is already damaged.
    angel->hp = std::round(angel->currentMaxHp * (1 - twins->p1PercentualDamageThreshold));
    devil->hp = devil->currentMaxHp;
    SkipPhase();
    EXPECT_GT(angel->hp, 0);
    StepUntil([&] { return twins->transformerEntity->IsActive(); }, 8);
}

TEST_F(TwinsFight, TheBlackHolePullsAndStrikesWhoStaysInside) {
    Begin(Boss_Twins::MACHINE);
    const HealthHandler& machine = *twins->transformer->healthHandler;
    HealthHandler& player = *PlayerPlane()->healthHandler;
    for (const bool staysInside : {false, true}) {
        SCOPED_TRACE(staysInside);
        EXPECT_FALSE(machine.isImmortal());
        // The four guns work in two pairs: the first two while the machine can be hurt, the other
        // two while the force field makes it immortal.
        EXPECT_EQ(WhoFiresWithin(8), "xx..");
        StepUntil([&] { return twins->p2ForceField->IsActive(); });
        EXPECT_TRUE(machine.isImmortal());
        EXPECT_EQ(WhoFiresWithin(2.5f), "..xx");
        if (!staysInside) {
            const float before = PlayerPlane()->object->Position().y;
            // The plane would fly against the pull as long as it is steered, so the pull shows
            // only once the steering stops.
            StopSteering();
            StepSeconds(1);
            EXPECT_GT(PlayerPlane()->object->Position().y, before + 0.3f) << "pulled";
        }
        Steer({0, staysInside ? -1.5f : -6});
        StepUntil([&] { return !twins->p2ForceField->IsActive(); });
        // The strike comes after the field is gone. Setting the health to 1000 just before it
        // shuts out earlier damage, so the loss can be read directly: the black hole's damage
        // inside, nothing outside, give or take 2.
        player.SetHP(1000, 1000);
        StepSeconds(0.5f);
        EXPECT_NEAR(player.hp, staysInside ? 1000 - twins->p2BlackHoleDamage : 1000, 2);
        StepUntil([&] { return twins->p2ShootingActive; }, 2);
    }
}

TEST_F(TwinsFight, WhoWasSuckedInIsStruckBeforeTheFingerLeadsOut) {
    Begin(Boss_Twins::MACHINE);
    HealthHandler& player = *PlayerPlane()->healthHandler;
    // This height lies between the two places of the test above, -1.5 inside and -6 outside. The
    // plane is struck in full although it was not steered to the middle.
    Steer({0, -3.6f});
    // Waits for the field to appear and then to vanish, which is when the strike is due.
    for (const bool pulls : {true, false}) StepUntil([&] { return twins->p2ForceField->IsActive() == pulls; });
    player.SetHP(1000, 1000);
    StepSeconds(0.5f);
    EXPECT_NEAR(player.hp, 1000 - twins->p2BlackHoleDamage, 2);
}

TEST_F(TwinsFight, TheDevilComesBackAsOftenAsTheAngelHasTime) {
    Begin(Boss_Twins::CIRCLE);
    twins->reviveDevilTime = 12;        // longer than the test watches the guns
    for (const bool isSpared : {false, true}) {
        Boss::DestroyWeakSpot(twins->devilTwin.Get());
        StepSeconds(1);
        EXPECT_EQ(WhoFiresWithin(9), "...xx");
        // In the second round the devil is immortal while she is out, and she must still return on
        // time and with half her health.
        if (isSpared) devil->SetImmortal(true);
        // One second and nine seconds of watching have passed since she fell, so of 12 seconds 2
        // are left. StepUntil returns the time it waited.
        EXPECT_NEAR(StepUntil([&] { return devil->hp > 0; }), twins->reviveDevilTime - 10, 0.2f);
        EXPECT_EQ(devil->hp, devil->currentMaxHp / 2);
        EXPECT_EQ(WhoFiresWithin(9), ".xxxx");
    }
}

TEST_F(TwinsFight, TheDevilDevoursTheAngelAndLetsTheSquadGoAgain) {
    for (const bool isCutShort : {false, true}) {
        SCOPED_TRACE(isCutShort);
        Begin(Boss_Twins::CIRCLE);
        EXPECT_EQ(twins->FocusPoint(), twins->angelEntity.Get());
        // A plane counts as held if it is immortal or if its own motion is switched off; both must
        // end for the squad to be free.
        const auto isHeld = [](const Wingman* plane) { return plane->healthHandler->isImmortal() || !plane->motionHandler->useBaseMotion(); };
        Boss::DestroyWeakSpot(twins->angelTwin.Get());
        EXPECT_EQ(twins->FocusPoint(), twins->devilEntity.Get());
        const float before = devil->hp;
        StepUntil([&] { return twins->alreadyAbsorbedWings; });
        EXPECT_TRUE(isHeld(PlayerPlane()) && devil->isImmortal());
        const float height = PlayerPlane()->object->Position().y;
        // Ends the phase in the middle of the devouring, where the squad is still held. The planes
        // must be released in this case too, only later.
        if (isCutShort) twins->EndCurrentPhase();
        StepSeconds(0.5f);
        // Half a second, 3.2 and 1.8 seconds make 5.5 in which no gun may fire; the height is
        // compared in between, while the planes should be back near where they were caught.
        EXPECT_EQ(WhoFiresWithin(3.2f), ".....");
        EXPECT_NEAR(PlayerPlane()->object->Position().y, height, 0.5f) << "carried up to her";
        EXPECT_EQ(WhoFiresWithin(1.8f), ".....");
        if (isCutShort) StepSeconds(3);
        EXPECT_TRUE(std::ranges::none_of(WingmanManager::Instance()->GetGoodGuys(false, true), isHeld));
        if (isCutShort) continue;
        EXPECT_FALSE(devil->isImmortal());
        EXPECT_GT(devil->hp, before + twins->p3DevilTwinFusionHpHeal);
        EXPECT_EQ(WhoFiresWithin(9), "xxx..");
    }
}

TEST_F(TwinsFight, SheFliesOnWhileSheDevoursOnlyInARage) {
    for (const bool isEnraged : {false, true}) {
        Begin(Boss_Twins::CIRCLE);
        // Rage starts at a set time. A devouring that takes one second longer than that runs into
        // it, one that takes a single second ends before.
        twins->consumeAngelTime = isEnraged ? twins->p3EnrageStartTime + 1 : 1;
        Boss::DestroyWeakSpot(twins->angelTwin.Get());
        StepUntil([&] { return twins->alreadyAbsorbedWings; }, 60);
        const Vec2 middle = Boss::InBattleArea(twins->p3CircleCenter);
        const auto side = [&] { return VaskMath::Normalize(Vec2(twins->devilEntity->Position()) - middle); };
        const Vec2 before = side();
        StepSeconds(2);
        // Both values are directions of length 1 from the centre of the circle, so only the angle
        // counts, not the distance. A difference of 0.3 is a turn of about 17 degrees.
        EXPECT_EQ(glm::distance(side(), before) > 0.3f, isEnraged);
    }
}

} // namespace Vask
