/*
 * Checks how one health handler turns hits, heals and modifiers into hp, events and a visible
 * state. Each test starts with a balloon of 100 hp, and hits go straight to the handler with no
 * battle around it. Time passes only through Update, so effects that depend on the frame, such as
 * the shield, healing and blinking, are stepped by hand. The amounts are chosen so that each rule
 * leaves a different number behind.
 */
#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "database/units/DebuffData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/MissionManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "support/SceneTest.h"
#include "units/health/HealthHandler.h"

using namespace Vask;

namespace {

// The least a unit needs to own a health handler. It lets a test change its immunities between
// hits and keeps a list of its deaths, so that a second death would show.
class Balloon : public VaskModularUnit, public IHasHealthHandler {
public:
    ImmunityData immunities;
    std::vector<int> deaths;

    const ImmunityData* GetImmunities() const override { return &immunities; }
    void OnDeath(int forcedDeathType) override { deaths.push_back(forcedDeathType); }
};
FIELDS(Balloon, VaskModularUnit)

/// Writes down the events of a health handler.
struct Diary : engine::Living {
    std::vector<std::string> events;

    // Writes down what the record holds on arrival, before this hit's damage is worked out. That
    // is why a later hit reads "incoming 8": the 8 was left by the hit before.
    void Incoming(DamageInfo* record) { events.push_back("incoming " + std::to_string(int(record->m_Damage))); }
    void ShotAt() { events.push_back("shot at"); }
    void Possible(DamageInfo* record) { events.push_back("possible " + std::to_string(int(record->m_Damage))); }
    void ShieldRemoved(HealthHandler*) { events.push_back("shield"); }
    void Dealt(float damage, HealthHandler* who) { events.push_back("dealt " + std::to_string(int(damage)) + ", left " + std::to_string(int(who->hp))); }
    void Damaged() { events.push_back("damaged"); }
    void Death(int type) { events.push_back("death " + std::to_string(type)); }

    explicit Diary(HealthHandler& health) {
        health.OnIncomingDamage.Add(this, &Diary::Incoming);
        health.OnShotAt.Add(this, &Diary::ShotAt);
        health.OnPossibleDamage.Add(this, &Diary::Possible);
        health.OnShieldRemoved.Add(this, &Diary::ShieldRemoved);
        health.OnDealDamage.Add(this, &Diary::Dealt);
        health.OnDamagedUnit.Add(this, &Diary::Damaged);
        health.OnDeath.Add(this, &Diary::Death);
    }
    // Hands the events out and leaves the list empty, so each check sees just what happened since
    // the last one.
    std::vector<std::string> Read() { return std::exchange(events, {}); }
};

class HealthHandlerTest : public SceneTest {
protected:
    HealthHandlerTest() { health.Initialize(balloon, 100, {}, {}, false); }
    /// Runs a frame of the handler alone.
    void Update() {
        Step();
        health.UpdateMe();
    }

    // Must stay above health, which is taken from it: members are initialised in the order in
    // which they are declared.
    Balloon* balloon = Make<Balloon>();
    HealthHandler& health = *balloon->healthHandler;
    DamageInfo record;
};

} // namespace

TEST_F(HealthHandlerTest, OneHitTellsEverybodyInOrder) {
    Diary diary(health);
    record.m_Damage = 1;
    record.m_ForcedDeathType = DamageInfo::ExplodeAtOnce;
    // A quarter is taken off: 10 becomes 7.5 and is rounded to 8, and 1000 becomes 750.
    health.damageReceivedMod = 0.25f;
    health.DealDamage(10, &record, false);
    using List = std::vector<std::string>;
    EXPECT_EQ(diary.Read(), (List{"incoming 1", "shot at", "possible 8", "dealt 8, left 92", "damaged"}));

    health.damageShieldIsActive = true;
    // A frame has to pass between raising the shield and the hit. Within one frame the shield
    // would stay up, as WhatKeepsItAlive shows.
    Update();
    health.DealDamage(10, &record, false);
    EXPECT_EQ(diary.Read(), (List{"incoming 8", "shot at", "possible 8", "shield"}));
    EXPECT_FALSE(health.damageShieldIsActive);

    health.SetImmortal(true);
    health.DealDamage(10, &record, false);
    EXPECT_EQ(diary.Read(), (List{"incoming 8", "shot at", "possible 8"}));
    health.SetImmortal(false);

    // The event reports the full 750 though 92 hp were left, while hp itself stops at 0. The death
    // type 1 comes from the record's m_ForcedDeathType.
    health.DealDamage(1000, &record, false);
    EXPECT_EQ(diary.Read(), (List{"incoming 8", "shot at", "possible 750", "dealt 750, left 0", "damaged", "death 1"}));
    health.DealDamage(10, &record, false);
    EXPECT_EQ(diary.Read(), (List{"incoming 750"})) << "it dies once";
    EXPECT_EQ(balloon->deaths, std::vector{1});
}

TEST_F(HealthHandlerTest, ResistanceAndRounding) {
    auto* enemy = Make<Balloon>();
    enemy->faction = FACTION::AXIS;
    // Resistance is in percent. 150 would turn 10 into -5, but the loss stops at 0 and does not
    // heal; -50 raises 10 to 15. FIRE_BLUE is not covered by the resistance to fire.
    balloon->immunities.m_FireResistance = 150;
    balloon->immunities.m_IceResistance = -50;
    balloon->immunities.m_FactionImmunityFaction = FACTION::AXIS;
    const struct {
        float damage, reduction;
        DebuffEffectType element;
        bool immuneToAxis;
        float lost;
    } cases[] = {
        {5, 0.5f, DebuffEffectType::NONE, false, 2},        // 2.5 is rounded to the even number
        {7, 0.5f, DebuffEffectType::NONE, false, 4},        // 3.5
        {0.4f, 0, DebuffEffectType::NONE, false, 0},
        {10, 0, DebuffEffectType::FIRE, false, 0},
        {10, 0, DebuffEffectType::ICE, false, 15},
        {10, 0, DebuffEffectType::FIRE_BLUE, false, 10},
        {10, 0, DebuffEffectType::NONE, true, 0},
    };
    for (const auto& [damage, reduction, element, immuneToAxis, lost] : cases) {
        // Brings hp back to 100, from which the loss of each case is counted.
        health.ResetHealth(-1);
        health.damageReceivedMod = reduction;
        balloon->immunities.m_FactionImmunity = immuneToAxis;
        // Names the enemy as the source, whose AXIS faction is what the faction immunity is
        // compared with.
        record.SetInfo(enemy, balloon, "", false);
        record.m_ElementalType = element;
        health.DealDamage(damage, &record, false);
        EXPECT_EQ(100 - health.hp, lost) << damage << " of " << engine::NameOf(element);
    }
}

TEST_F(HealthHandlerTest, WhatKeepsItAlive) {
    health.SetImmortal(true);
    health.SetImmortal(false);
    // Switching off once more than on must do no harm.
    health.SetImmortal(false);
    EXPECT_FALSE(health.isImmortal());
    health.keepHealthAtOne = true;
    // Neither a hit of 500 nor KillIt gets below 1 hp while keepHealthAtOne is set.
    health.DealDamage(500, nullptr, false);
    health.KillIt(nullptr, true);
    EXPECT_EQ(health.hp, 1);
    health.keepHealthAtOne = false;
    health.godMode = true;
    health.KillIt(nullptr, true);
    EXPECT_FALSE(health.IsDead());
    health.godMode = false;
    health.damageShieldIsActive = true;         // the shield takes every hit of this frame
    health.DealDamage(500, nullptr, false);
    health.DealDamage(500, nullptr, false);
    EXPECT_TRUE(health.damageShieldIsActive);
    // Forced damage goes past the shield that has just taken two hits. It is the one death in the
    // list, so none of the attempts before it was reported as one; without a record its type is 0.
    health.ForcedDamage(500, true);
    EXPECT_TRUE(health.IsDead());
    EXPECT_EQ(balloon->deaths, std::vector{0});
}

TEST_F(HealthHandlerTest, HealsAtOnceAndOverTime) {
    health.SetHP(90, 100);
    HealInfo info;
    // 90 and 30 make 120; hp stops at 100 and the other 20 are noted as healed in vain.
    health.Heal(30, &info);
    EXPECT_EQ(health.hp, 100);
    EXPECT_EQ(info.m_OverHealValue, 20);

    health.SetHP(40, 100);
    // 50 over 2 seconds is 25 a second: 60 frames lead from 40 to 65. The next 70 pass the end by
    // ten frames, and hp must stay at 90.
    health.HealOverTime(50, 2);
    for (int i = 0; i < 60; ++i) Update();
    EXPECT_NEAR(health.hp, 65, 1);
    for (int i = 0; i < 70; ++i) Update();
    EXPECT_NEAR(health.hp, 90, 1);
    health.DealDamage(10, nullptr, false);
    Update();
    EXPECT_NEAR(health.hp, 80, 1) << "the healing is over";
}

TEST_F(HealthHandlerTest, TheMaximumChangesForAWhile) {
    health.SetHP(50, 100);
    Modifier more{1.5f};
    // The maximum grows by 50 and hp by the same 50, so 50 of 100 becomes 100 of 150. Taking the
    // modifier back takes the 50 away again.
    health.ApplyMod(more);
    EXPECT_EQ(health.hp, 100);
    EXPECT_EQ(health.currentMaxHp, 150);
    EXPECT_EQ(health.myHealthState, HealthStates::FULL);
    health.ResetDeBuff(more);
    EXPECT_EQ(health.hp, 50);
    Update();
    EXPECT_EQ(health.myHealthState, HealthStates::SMOKING) << "half of what it can have now";
    health.ApplyMod(more);
    EXPECT_EQ(health.myHealthState, HealthStates::SMOKING) << "the smoke stays when that is taken back at once";
    health.ResetDeBuff(more);
    health.SetHP(20, 100);
    Modifier less{0.5f};
    // Halving the maximum takes 50 off, more than the 20 hp there are. The loss stops at 1, since
    // a modifier must not kill.
    health.ApplyMod(less);
    EXPECT_EQ(health.hp, 1);
    health.KillIt(nullptr, false);
    health.ResetDeBuff(less);
    EXPECT_EQ(health.hp, 0) << "the dead stay dead";
    EXPECT_EQ(health.currentMaxHp, 100);
}

TEST_F(HealthHandlerTest, ShowsItsStateAndBlinks) {
    auto* picture = balloon->object->Add<engine::SpriteRenderer>();
    auto* steady = Make("Badge", balloon->object)->Add<engine::SpriteRenderer>();
    // The tag has to be set before ReinitializeHighlighting gathers the renderers; it keeps the
    // badge from blinking.
    steady->object->tag = "KeepMaterial";
    health.ReinitializeHighlighting({balloon->object});
    health.DealDamage(40, nullptr, false);
    EXPECT_EQ(health.myHealthState, HealthStates::SMOKING);
    std::vector<int> alpha;
    for (int i = 0; i < 7; ++i) {
        Update();
        // Alpha in whole percent: three frames at 20 after the hit, then a rise to full by the
        // seventh.
        alpha.push_back(int(std::lround(picture->color.a * 100)));
    }
    EXPECT_EQ(alpha, (std::vector{20, 20, 20, 29, 50, 74, 100}));
    EXPECT_EQ(steady->color.a, 1);
    // 60 hp were left, so this leaves 30, which burns. Healing 45 makes 75, which counts as full
    // again.
    health.DealDamage(30, nullptr, false);
    EXPECT_EQ(health.myHealthState, HealthStates::BURNING);
    health.Heal(45, nullptr);
    EXPECT_EQ(health.myHealthState, HealthStates::FULL);
}
