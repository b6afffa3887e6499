/*
 * Plays boss fights from start to victory and checks that disturbances do not break them. Prove
 * takes one boss through every phase: it begins the level again, compares the opening state with
 * the first one, walks to the phase, and then pauses, kills the player and applies debuffs. After
 * that the fight is played out twice by damage alone, on easy with one player and on hard with
 * four. Every wait is limited by the patience of the boss's row, so a phase that hangs fails its
 * test.
 */
#include "bosses/BossProof.h"

#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "database/levels/LevelData.h"
#include "engine/input/InputFeed.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "missions/Mission.h"
#include "motion/MotionHandler.h"
#include "save/profile/UserProfile.h"
#include "skills/debuffs/DebuffHandler.h"
#include "tools/flight/BossPreview.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

using engine::ToText;

// Can be called only once the preloader holds the boss of the level.
Boss& BossProof::BossOfLevel() { return *BossPreloader::Instance()->bossReference; }

// False between two phases and after the boss's death, so waiting for it leads past the
// transitions.
bool BossProof::IsFighting() { return !BossPreloader::Instance()->bossKilled && TheBoss().currentPhaseState == Boss::PhaseState::EXECUTION; }

void BossProof::KeepPlayersAlive(bool keep) {
    // This reaches only the aircraft that are active now. WaitForPhase therefore repeats it for
    // each phase.
    for (PlayerAircraft* player : WingmanManager::Instance()->GetActivePlayerAircrafts()) player->healthHandler->keepHealthAtOne = keep;
}

void BossProof::OpenFight(BattlePlan plan, int phase) {
    // This replaces any change of the level that the plan brings along.
    plan.changeLevel = [](LevelData& level) { BeginAtBossPhase(level, 0); };
    Open(std::move(plan));
    // The fight begins at phase 0 whatever phase is wanted. The ones before it are skipped one by
    // one, so the boss arrives as it would in play.
    WaitForPhase(0);
    while (TheBoss().currentPhaseIndex < phase) SkipPhase();
}

void BossProof::WaitForPhase(int phase) {
    UserProfile::Instance()->showTutorials = false;
    KeepPlayersAlive(true);
    // A later phase counts too, since a boss may move on by itself while this waits.
    StepUntil([&] { return TheBoss().currentPhaseIndex >= phase && IsFighting(); }, patience);
}

void BossProof::SkipPhase() {
    const int phase = TheBoss().currentPhaseIndex;
    // This is worked out before any time passes, because the index may change below. With three
    // phases, phase 2 is the last, and there is no phase 3 to wait for.
    const bool isLast = phase + 1 == TheBoss().phaseCount;
    StepSeconds(0.5f);
    if (maySkip) StepUntil(maySkip, patience);
    // The phase may have ended by itself in the meantime. Without this check the call would end
    // the next one as well.
    if (IsFighting() && TheBoss().currentPhaseIndex == phase) TheBoss().EndCurrentPhase();
    if (isLast) StepUntil([] { return BossPreloader::Instance()->bossKilled; }, patience);
    else WaitForPhase(phase + 1);
}

void BossProof::HitWeakSpots(float part) {
    for (const Ref<WeakSpot>& spot : TheBoss().bossWeakSpotList) {
        const auto isInPlay = [](const auto& collider) { return collider->registeredAtColissionSystem; };
        // A spot counts only if at least one of its colliders is registered for contacts. Hidden
        // or closed spots are left alone, as shots would leave them.
        if (spot && !spot->isDead && std::ranges::any_of(spot->colliderHandler->Colliders, isInPlay))
            spot->healthHandler->DealDamage(std::ceil(spot->healthHandler->currentMaxHp * part), nullptr, true);
    }
}

// ---- the state that a fight must begin with each time

BossProof::Survey BossProof::Look() const {
    Boss& boss = TheBoss();
    // The state is kept as named texts, so that a failed comparison shows which entry differs.
    Survey seen{{"health", ToText(boss.currentHealth(), " of ", boss.maxHealth)},
                {"clocks", ToText(GlobalController::Instance()->skipTimeScale, " ", VaskTime::gameplayAndFX.GetTimeScale())},
                {"altitudes", ToText(ALTITUDE::GetEnumFromAltitude(boss.altitude), " ", float(ALTITUDE::LOW.scaleFactor))},
                {"squad", WhatHoldsTheSquad()},
                {"lives", ToText(Game()->GetRemainingPlayerLifeTotal())}};
    // Spots are named by their place in the list. An empty place is left out but does not shift
    // the numbers of the others.
    for (std::size_t i = 0; i < boss.bossWeakSpotList.size(); ++i)
        if (const Ref<WeakSpot>& spot = boss.bossWeakSpotList[i])
            seen[ToText("weak spot ", i)] = ToText(spot->healthHandler->hp, " ", spot->isDead, " ", spot->healthHandler->isImmortal());
    return seen;
}

// Names everything that keeps the squad from playing freely. An empty text means that nothing
// does, and DieAndComeBack waits for that.
std::string BossProof::WhatHoldsTheSquad() const {
    std::string what;
    if (State() != GameState::GAMEPLAY) what += ToText(State(), ". ");
    if (!Game()->IsPlayerMotionEnabled() || !Game()->IsShootingForWingmanAllowed()) what += "It may not move or shoot. ";
    for (const Wingman* plane : WingmanManager::Instance()->GetGoodGuys(false, true)) {
        if (plane->healthHandler->isImmortal()) what += ToText(plane->wingmanName, " is immortal. ");
        if (!plane->motionHandler->useBaseMotion()) what += ToText(plane->wingmanName, " is held. ");
        if (plane->shootingHandler->isBlockedFromExternal()) what += ToText(plane->wingmanName, " cannot shoot. ");
    }
    return what;
}

// ---- disturbing a phase: a pause, a player's death, debuffs

void BossProof::Pause() {
    const auto poses = [] {
        std::vector<std::string> all;
        for (const Component* part : TheBoss().object->GetAllInChildren<Component>(engine::ActiveOnly)) {
            // Places are rounded to hundredths of a unit and angles to whole degrees, so tiny
            // differences do not count as movement. A place of 1.234 becomes 123.
            const Vec3 place = part->object->Position() * 100.0f;
            all.push_back(ToText(*part->object, " ", std::lround(place.x), " ", std::lround(place.y), " ", std::lround(part->object->Angles().z)));
        }
        return all;
    };
    StepUntil(GameState::GAMEPLAY, patience);
    Game()->TogglePause();
    StepUntil([] { return bool(VaskTime::isPaused); });
    // Two frames pass before the first look, so that what still changes as the pause begins is not
    // taken for movement in it.
    Step(2);
    const auto before = poses();
    StepSeconds(2);
    EXPECT_EQ(poses(), before) << "in the pause";
    Game()->TogglePause();
    StepUntil([] { return !VaskTime::isPaused; });
}

void BossProof::DieAndComeBack() {
    PlayerAircraft* player = PlayerPlane();
    const int revivals = player->revivals;
    // The player must be open to harm before the kill, and the guard on the last point of health
    // must be lifted for it. Both are in place again before the fight goes on.
    StepUntil([&] { return State() == GameState::GAMEPLAY && !player->healthHandler->isImmortal(); }, patience);
    KeepPlayersAlive(false);
    Kill(player);
    StepUntil([&] { return player->revivals > revivals; }, patience);
    KeepPlayersAlive(true);

    const auto canBeHurt = [](const Ref<WeakSpot>& spot) { return spot && !spot->isDead && !spot->healthHandler->isImmortal(); };
    const auto lives = [](const Ref<WeakSpot>& spot) { return spot && !spot->isDead; };
    std::string held;
    bool isSpared = true;
    // Runs until the squad is free and the boss has been open to harm, or until patience has run
    // out at 60 frames a second.
    for (int frame = 0; frame < int(patience * 60) && (isSpared || !held.empty()); ++frame) {
        Step(1);
        // The first frame fills the text, and after that it is renewed only while something holds
        // the squad. Once it is empty it stays so, and a later hold does not count.
        if (frame == 0 || !held.empty()) held = WhatHoldsTheSquad();
        const auto spots = TheBoss().CurrentWeakSpots();
        // Stays true only while every frame has a living spot and none that can be hurt. A single
        // frame with an open spot, or with no living one, clears it for good.
        isSpared &= std::ranges::any_of(spots, lives) && std::ranges::none_of(spots, canBeHurt);
    }
    EXPECT_EQ(held, "");
    EXPECT_FALSE(isSpared) << "no weak spot can be hurt after the player's return";
}

// Expects every debuff but frost to take hold of weak spots. They must be immune to frost, because a frozen one would die from a
// single critical hit.
void BossProof::Afflict() {
    for (const Ref<WeakSpot>& spot : TheBoss().CurrentWeakSpots()) {
        // Dead and immortal spots are passed over, so a phase that has no open spot at this moment
        // expects nothing.
        if (!spot || spot->isDead || spot->healthHandler->hp <= 0 || spot->healthHandler->isImmortal()) continue;
        for (DebuffEffectType type : {DebuffEffectType::FIRE, DebuffEffectType::POISON, DebuffEffectType::DARKNESS, DebuffEffectType::FREEZE}) {
            DebuffData debuff;
            debuff.debuffType = type;
            spot->debuffHandler->ApplyDebuff(debuff, Vec2(0), nullptr, Vec3(0), false);
            EXPECT_EQ(spot->debuffHandler->CheckForDebuff(type), type != DebuffEffectType::FREEZE) << ToText(type, " on ", *spot->object);
        }
    }
}

void BossProof::ExpectVictory() {
    constexpr int finger = 7;
    int frame = 0;
    StepUntil([&] {
        // If the boss drops the blueprint of an aircraft, the game pauses and shows it until a finger presses the screen.
        if (++frame % 20 == 10) engine::InputFeed::LiftFinger(finger);
        if (frame % 20 == 0 && VaskTime::isPaused) engine::InputFeed::PutFinger(finger, Vec2(1));
        return State() == GameState::LEVEL_SUCCESS || State() == GameState::RESULTS_SCREEN || State() == GameState::INBETWEEN_LEVEL;
    }, patience * 2);
    // A level may have no mission, and then the state of the game alone decides.
    if (const Mission* mission = Mission::Current()) { EXPECT_EQ(mission->state, MissionState::Succeeded); }
}

void BossProof::PlayOut(const BossRow& row, GameDifficulty difficulty, int players) {
    SCOPED_TRACE(ToText("played out on ", difficulty));
    OpenFight({.level = row.level, .difficulty = difficulty, .players = players});
    // The phase is read from the boss each time and not counted up, so a boss that jumps over a
    // phase is followed correctly.
    for (int phase = 0; !BossPreloader::Instance()->bossKilled; phase = TheBoss().currentPhaseIndex) {
        SCOPED_TRACE(ToText("in phase ", phase));
        int frame = 0;
        StepUntil([&] {
            // A hit of at least a twentieth every half second takes a spot's whole health in at
            // most 20 hits, about ten seconds, unless it heals or is out of play.
            if (++frame % 30 == 0) HitWeakSpots(0.05f);
            // Some bosses need more than damage to move on, and their row brings a function for it
            // that runs in every frame.
            if (row.help) row.help(TheBoss());
            return BossPreloader::Instance()->bossKilled || TheBoss().currentPhaseIndex != phase;
        }, patience * 2);
    }
    ExpectVictory();
}

void BossProof::Prove(const BossRow& row) {
    // This comes first, because opening the fight already waits with it.
    patience = row.patience;
    OpenFight({.level = row.level});
    const Survey first = Look();
    const int phases = TheBoss().phaseCount;
    for (int phase = 0; phase < phases; ++phase) {
        SCOPED_TRACE(ToText("in phase ", phase));
        StepSeconds(4);
        // Each round leaves the fight where the round before has brought it, so the level is left
        // from a different point each time. What a phase fails to undo shows in the comparison
        // below.
        BeginAgain();
        WaitForPhase(0);
        EXPECT_EQ(Look(), first) << "after the level was left and begun again";

        while (TheBoss().currentPhaseIndex < phase) SkipPhase();
        StepSeconds(4);
        Pause();
        DieAndComeBack();
        Afflict();
        // The phase may have ended during the disturbances. Skipping then would end the next phase
        // untested.
        if (TheBoss().currentPhaseIndex == phase) SkipPhase();
    }
    // The last round has skipped the last phase, so the boss is dead and only the end of the level
    // is left to wait for.
    ExpectVictory();
    PlayOut(row, GameDifficulty::EASY, 1);
    PlayOut(row, GameDifficulty::HARD, 4);
}

} // namespace Vask
