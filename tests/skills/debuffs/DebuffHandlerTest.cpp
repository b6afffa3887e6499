/*
 * Checks how debuffs hurt, slow, freeze and haunt a unit, and that their effects are taken back at
 * the end. The fixture ties a DebuffHandler to a Patient, which only adds up what the handler
 * tells it. A test builds a debuff with Make, hands it over with Apply and lets time pass with
 * Run. Then it reads the patient's counters or health. Resistances are set in `immunity`, to which
 * the handler got a pointer, before the debuff is applied.
 */
#include "skills/debuffs/DebuffHandler.h"

#include "bosses/common/Boss.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "engine/object/Fields.h"
#include "support/SceneTest.h"
#include "units/health/HealthHandler.h"

#include <map>

using namespace Vask;

namespace {

/// A unit that shows some effects of debuffs. Slowness, freezing, ghosts and bad aim each change a value below, and change it
/// back when they end.
class Patient : public VaskModularUnit, public IHasHealthHandler, public IHasDebuffHandler {
public:
    float speed = 1;
    int freezes = 0, ghosts = 0;
    float accuracy = 0;

    void OnDeath(int) override {}
    // Multiplying here and dividing below lets several slowdowns end in any order. A value of 0
    // could not be undone in this way.
    void SetSlowDownSpeed(float value) override { speed *= value; }
    void ResetSlowDownSpeed(float value) override { speed /= value; }
    void ApplyFreeze() override { ++freezes; }
    void RemoveFreeze() override { --freezes; }
    void IncreaseGhostCounter(int value, VaskModularUnit*) override { ghosts += value; }
    void LowerGhostCounter(int value) override { ghosts -= value; }
    void DecreaseAccuracy(float value) override { accuracy += value; }
    void RemoveAccuracyDebuff(float value) override { accuracy -= value; }
};
FIELDS(Patient, VaskModularUnit)

class DebuffHandlerTest : public SceneTest {
protected:
    DebuffHandlerTest() {
        patient->healthHandler->Initialize(patient, 100, {}, {}, false);
        debuffs.Initialize({{}, {}}, patient, &immunity, false, false);
    }
    void Apply(const DebuffData& debuff) { debuffs.ApplyDebuff(debuff, Vec2(0), nullptr, Vec3(0), false); }
    void Run(float seconds) {
        // Counts 60 frames to the second, so Run(0.1f) makes 6. The handler is updated by hand
        // after each of them.
        for (int frame = 0; frame < int(seconds * 60); ++frame) {
            Step();
            debuffs.UpdateMe();
        }
    }
    static DebuffData Make(DebuffEffectType type, float duration = 1) {
        DebuffData debuff;
        debuff.debuffType = type;
        debuff.duration = duration;
        return debuff;
    }

    ImmunityData immunity;              // how well the patient resists debuffs
    // Has to stand before `debuffs`, which is bound through this pointer; members are set up in
    // the order of their declaration.
    Patient* patient = SceneTest::Make<Patient>();
    DebuffHandler& debuffs = *patient->debuffHandler;
};

} // namespace

TEST_F(DebuffHandlerTest, HurtsInStepsUntilItIsOver) {
    DebuffData fire = Make(DebuffEffectType::FIRE, 3.3f);
    fire.damagePerSec = 3;
    fire.damageInterval = 0.5f;
    Apply(fire);
    Run(0.5f);
    EXPECT_EQ(patient->GetCurrentHealth(), 100);
    Run(0.1f);
    EXPECT_EQ(patient->GetCurrentHealth(), 98) << "1.5 is rounded to 2";
    // Two seconds would be enough for several steps, but a pause has to stop them without using up
    // the duration.
    debuffs.PauseDebuffs = true;
    Run(2);
    EXPECT_EQ(patient->GetCurrentHealth(), 98);
    debuffs.PauseDebuffs = false;
    Run(5);
    EXPECT_EQ(patient->GetCurrentHealth(), 88) << "six steps in all";
    EXPECT_FALSE(debuffs.CheckForDebuff(DebuffEffectType::FIRE));
}

// The poison comes anew every 0.3 seconds, before its interval of 0.5 is over. If that restarted
// the interval, it would not hurt at all. In 3 seconds five steps of 4 * 0.5 = 2 are expected.
TEST_F(DebuffHandlerTest, HurtsNoLessWhoGetsItAgainAndAgain) {
    DebuffData poison = Make(DebuffEffectType::POISON);
    poison.damagePerSec = 4;
    poison.damageInterval = 0.5f;
    for (int hit = 0; hit < 10; ++hit) {
        Apply(poison);
        Run(0.3f);
    }
    EXPECT_EQ(patient->GetCurrentHealth(), 90);
}

TEST_F(DebuffHandlerTest, HurtsABossAtItsWeakSpotsOnly) {
    // The round without a weak spot comes first and must cost nothing, so the second one starts
    // from full health as well.
    for (const bool isWeakspot : {false, true}) {
        debuffs.Initialize({{}, {}}, patient, &immunity, isWeakspot, false, SceneTest::Make<Boss>());
        DebuffData fire = Make(DebuffEffectType::FIRE);
        fire.damagePerSec = 100;
        fire.damageInterval = 0.5f;
        Apply(fire);
        Run(2);
        EXPECT_EQ(patient->GetCurrentHealth(), isWeakspot ? 50 : 100);
    }
}

TEST_F(DebuffHandlerTest, TheSameAgainReplacesOrAddsUp) {
    DebuffData ice = Make(DebuffEffectType::ICE);
    ice.speedModifier = 0.5f;
    Apply(ice);
    Apply(ice);
    EXPECT_EQ(patient->speed, 0.5f);
    DebuffData wind = Make(DebuffEffectType::WIND);
    wind.speedModifier = 0.5f;
    wind.stackable = true;
    Apply(wind);
    Apply(wind);
    // Ice counts once and wind twice: 0.5 * 0.5 * 0.5. Removing the wind takes back both of its
    // layers and leaves the 0.5 of the ice.
    EXPECT_EQ(patient->speed, 0.125f);
    debuffs.RemoveDebuff(DebuffEffectType::WIND);
    EXPECT_EQ(patient->speed, 0.5f);
    DebuffData stop = Make(DebuffEffectType::SHOCK);
    stop.speedModifier = 0;
    stop.freeze = true;
    Apply(stop);
    // A single debuff with both a speed of 0 and the freeze flag is expected to freeze twice.
    // Death then has to lift both, along with the ice.
    EXPECT_EQ(patient->freezes, 2);
    patient->healthHandler->KillIt(nullptr, false);
    EXPECT_EQ(patient->speed, 1);
    EXPECT_EQ(patient->freezes, 0);
}

TEST_F(DebuffHandlerTest, ResistanceWeakensIt) {
    immunity.m_GhostResistance = 50;
    immunity.m_DarknessResistance = 50;
    immunity.m_ElectroResistance = 100;
    immunity.m_SlowDownImmunity = true;
    DebuffData ghost = Make(DebuffEffectType::GHOST);
    ghost.ghostValue = 5;
    ghost.accuracyDecrease = 0.5f;
    ghost.speedModifier = 0.5f;
    Apply(ghost);
    // Half of 5 is 2.5, and the expected 2 shows that this is not rounded up.
    EXPECT_EQ(patient->ghosts, 2) << "2.5";
    EXPECT_EQ(patient->accuracy, 0.25f);
    EXPECT_EQ(patient->speed, 1);
    Run(1.1f);
    EXPECT_EQ(patient->ghosts, 0);
    EXPECT_EQ(patient->accuracy, 0);
    // The first is kept out by the resistance of 100. The other two are refused although nothing
    // above is set against them.
    for (DebuffEffectType none : {DebuffEffectType::ELECTRO_RED, DebuffEffectType::EARTH, DebuffEffectType::NONE}) {
        Apply(Make(none));
        EXPECT_FALSE(debuffs.CheckForDebuff(none)) << engine::NameOf(none);
    }
}
