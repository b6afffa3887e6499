/*
 * Exercises the particle system by counting its particles and measuring where they are after a
 * known number of frames. Each system is written as YAML and read into an object that is switched
 * off, so it begins to play with its fields complete. The tests cover emission, the life cycle
 * from play to the last particle, time scale and random numbers, local and world space, trails and
 * running ahead. A frame is a sixtieth of a second, so most expected counts are rate times
 * seconds.
 */
#include "engine/particles/ParticleSystem.h"

#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"
#include "support/SceneTest.h"

using namespace engine;

namespace {

class ParticleSystemTest : public SceneTest {
protected:
    /// Adds a particle system with these fields, on an object of its own.
    ParticleSystem* Add(const char* yaml, SceneObject* parent = nullptr) {
        SceneObject* object = Make("Effect", parent);
        // Off while the fields are read, because switching the object on starts the system, unless
        // playOnActivate is false.
        object->SetActive(false);
        auto* system = object->Add<ParticleSystem>();
        Problems problems;
        ReadFields(*ParseYaml(yaml, "effect.yaml", problems), *system, &problems);
        // Whatever the reader complains about fails the test, so a mistake in the YAML cannot pass
        // as a default value.
        for (const std::string& line : problems.Lines()) ADD_FAILURE() << line;
        object->SetActive(true);
        return system;
    }
    static int Count(ParticleSystem* system) { return int(system->Particles().size()); }
};

/// Plays its blast in LateTick, as aircraft do, when all particles of the frame have moved already.
struct Bomb : Component {
    Ref<ParticleSystem> blast;
    void LateTick() override { blast->Play(); }
};
// The blast is left out of the list: the test sets it in code.
FIELDS(Bomb, Component)

} // namespace

TEST_F(ParticleSystemTest, EmitsAtTheWrittenRateWhateverTheStep) {
    struct Case {
        const char* yaml;
        float seconds;
        int count;
    };
    // Without loop, emission ends with the duration: 7 a second for 2 of the 5 seconds make 14.
    // The first burst case gives 3 + 3 * 2 = 9. With cycles 0 the burst repeats to the end of the
    // round, at 0.5, 0.7 and 0.9, which is 9 a round and 27 after the third. In the last case
    // births and deaths balance at 40 * 0.5 = 20.
    const Case cases[] = {
        {"{duration: 10, startLifetime: 20, emission: {rate: 30}}", 5, 150},
        {"{duration: 2, startLifetime: 20, emission: {rate: 7}}", 5, 14},
        {"{duration: 2, startLifetime: 20, startDelay: 1, emission: {rate: 10}}", 2, 10},
        {"{duration: 2, startLifetime: 20, emission: {enabled: false, rate: 10}}", 2, 0},
        {"{duration: 2, startLifetime: 20, maxParticles: 25, emission: {rate: 100}}", 2, 25},
        {"{duration: 1, startLifetime: 20, emission: {bursts: [{count: 3}, {time: 0.5, count: 2, cycles: 3, interval: 0.1}]}}", 3, 9},
        {"{duration: 1, loop: true, startLifetime: 20, emission: {bursts: [{count: 3}, {time: 0.5, count: 2, cycles: 0, interval: 0.2}]}}", 2.95f, 27},
        {"{duration: 1, loop: true, startLifetime: 0.5, emission: {rate: 40}}", 7, 20},
    };
    for (const Case& one : cases)
        for (const int frames : {1, 30, 600}) {
            ParticleSystem* system = Add(one.yaml);
            // Covers the same time in any number of frames: 5 seconds take a speed of 300 in one
            // frame, and 0.5 in 600 frames.
            system->simulationSpeed = one.seconds * 60 / float(frames);
            Step(frames);
            // A tolerance of 0.5 on whole numbers means exactly equal. One particle more or less
            // is allowed where more than 100 are expected.
            EXPECT_NEAR(Count(system), one.count, one.count > 100 ? 1 : 0.5) << one.yaml << " in " << frames << " frames";
        }
}

TEST_F(ParticleSystemTest, PlaysUntilTheLastParticleHasDied) {
    ParticleSystem* system = Add("{duration: 0.5, startLifetime: 1, playOnActivate: false, emission: {rate: 60}}");
    ParticleSystem* child = Add("{loop: true, startLifetime: 0.2, playOnActivate: false, emission: {rate: 60}}", system->object);
    EXPECT_FALSE(system->IsPlaying());
    system->Play();
    EXPECT_TRUE(system->IsPlaying() && system->IsEmitting() && child->IsEmitting());
    // 40 frames are 0.67 seconds: past the duration of 0.5, but the particles live for a second.
    Step(40);
    EXPECT_TRUE(system->IsPlaying());
    EXPECT_FALSE(system->IsEmitting());
    system->Play();
    EXPECT_TRUE(system->IsEmitting()) << "started again while old particles live on";
    // Reaches the child too. It has no more than 0.2 seconds of life left in its particles, so it
    // is over after 13 frames, while the parent still has some.
    system->Stop();
    EXPECT_TRUE(system->IsPlaying() && child->IsPlaying());
    Step(13);
    EXPECT_FALSE(child->IsPlaying());
    EXPECT_TRUE(system->IsPlaying());
    Step(60);
    EXPECT_FALSE(system->IsPlaying());

    system->Restart();
    Step(10);
    system->Pause();
    const int count = Count(system);
    // Longer than a particle lives, so the equal count shows that a pause holds back deaths as
    // well as births.
    Step(200);
    EXPECT_EQ(Count(system), count);
    system->Play();
    Step();
    EXPECT_GT(Count(system), count);
    system->object->SetActive(false);
    EXPECT_EQ(Count(system), 0);
    system->Play();
    EXPECT_FALSE(system->IsPlaying()) << "nothing plays on an object that is off";
    system->object->SetActive(true);
    // Switching the object on does not start this system, and the Play from before has not been
    // kept for later.
    EXPECT_FALSE(system->IsPlaying());
}

TEST_F(ParticleSystemTest, FollowsTheScaledTimeAndLeavesTheGamesChanceAlone) {
    Random::Play().Seed(5);
    // What the game's own generator has to give first after the same seed. It is compared at the
    // end, when the particles have drawn their random speeds: had they drawn from that generator,
    // it would be further on.
    const int next = Random(5).Int(0, 1'000'000);
    ParticleSystem* system = Add("{loop: true, startSpeed: [1, 5], startLifetime: 9, emission: {rate: 60}}");
    ParticleSystem* menu = Add("{loop: true, ignoresTimeScale: true, startLifetime: 9, emission: {rate: 60}}");
    Time::timeScale = 0;
    Step(10);
    EXPECT_EQ(Count(system), 0);
    EXPECT_EQ(Count(menu), 10);
    Time::timeScale = 0.5f;
    // 20 frames at half speed are a sixth of a second, which makes 10 particles at 60 a second.
    Step(20);
    EXPECT_EQ(Count(system), 10);
    EXPECT_EQ(Random::Play().Int(0, 1'000'000), next);
}

TEST_F(ParticleSystemTest, ParticlesMoveInTheirSpace) {
    for (const char* space : {"LOCAL", "WORLD"}) {
        ParticleSystem* system = Add(ToText("{space: ", space, ", startLifetime: 9, startSpeed: 2, shape: {kind: EDGE, radius: 0}, emission: {bursts: [{count: 1}]}}").c_str());
        system->object->SetAngles({0, 0, 90});
        system->object->SetLocalScale(2);
        system->Restart();
        // Half a second at speed 2 is 1 unit, and the scale makes it 2, so the particle is at x =
        // -2 before the object moves. A local particle goes along by 10 and ends at 8, while one
        // in the world stays.
        Step(30);
        system->object->SetPosition({10, 0, 0});
        // The object is turned by 90 degrees and scaled by 2, so up leads to the left, twice as far.
        const bool isLocal = system->space == ParticleSpace::LOCAL;
        EXPECT_NEAR(system->GetBounds().center.x, isLocal ? 8 : -2, 0.05f) << space;
        EXPECT_NEAR(system->GetBounds().center.y, 0, 0.01f);
    }
    // A particle that is thrown up comes back down after v / g * 2, however its object is turned.
    ParticleSystem* system = Add("{gravity: 10, startLifetime: 9, startSpeed: 5, shape: {kind: EDGE, radius: 0}, emission: {bursts: [{count: 1}]}}");
    // 2 * 5 / 10 is one second, or 60 frames. The particle is back at its height with its speed
    // reversed.
    Step(60);
    EXPECT_NEAR(system->Particles()[0].position.y, 0, 0.1f);
    EXPECT_NEAR(system->Particles()[0].velocity.y, -5, 0.2f);
}

TEST_F(ParticleSystemTest, ATrailHasNoGapsAtAnySpeed) {
    // Flies for one second, so the speed is also the length of the way. Restart comes after the
    // scaling, so that nothing emitted at the old scale is counted.
    const auto fly = [&](float speed, float scale) {
        ParticleSystem* system = Add("{loop: true, space: WORLD, startLifetime: 9, emission: {rate: 30, spacing: 0.1}}");
        system->object->SetLocalScale(scale);
        system->Restart();
        for (int i = 1; i <= 60; ++i) {
            system->object->SetPosition({speed * float(i) / 60, 0, 0});
            Step();
        }
        return system;
    };
    EXPECT_NEAR(Count(fly(1, 1)), 30, 1) << "the rate is enough";
    // 20 units with a particle every 0.1 make 200. Half the scale halves the spacing, which makes
    // 400. At speed 1 the spacing alone would give 10, so the rate of 30 decides. At speed 600
    // each frame covers 10 units.
    EXPECT_NEAR(Count(fly(20, 1)), 200, 4);
    EXPECT_NEAR(Count(fly(20, 0.5f)), 400, 8) << "small puffs lie closer";
    EXPECT_NEAR(Count(fly(600, 1)), 30, 1) << "so far in one frame is a leap, which leaves no trail";

    // Particles that are already in the world keep their size when the system's object shrinks.
    ParticleSystem* system = fly(5, 1);
    const Vec3 before = system->GetBounds().extents;
    system->object->SetLocalScale(0.2f);
    EXPECT_EQ(system->GetBounds().extents, before);
}

TEST_F(ParticleSystemTest, TheSameSeedGivesTheSamePicture) {
    const char* yaml = "{seed: 7, duration: 3, startLifetime: [1, 3], startSpeed: [1, 4], startSize: [1, 2], emission: {rate: [20, 40]}}";
    ParticleSystem* one = Add(yaml);
    ParticleSystem* other = Add(yaml);
    Step(100);
    // Must stop the test if it fails, since the loop below uses the count of one to index both
    // lists.
    ASSERT_EQ(Count(one), Count(other));
    ASSERT_GT(Count(one), 10);
    for (int i = 0; i < Count(one); ++i) EXPECT_EQ(one->Particles()[std::size_t(i)].position, other->Particles()[std::size_t(i)].position);
}

TEST_F(ParticleSystemTest, RunsAheadWithItsChildren) {
    const char* yaml = "{duration: 1, loop: true, startLifetime: 20, emission: {rate: 10}}";
    ParticleSystem* system = Add(yaml);
    ParticleSystem* child = Add(yaml, system->object);
    Step(30);
    system->RunAhead(2.05f);
    // 2.05 seconds at 10 a second, and nothing from the 30 frames before: running ahead begins
    // from the start. Adding to what had played would have given 25.
    EXPECT_EQ(Count(system), 20);
    EXPECT_EQ(Count(child), 20);
    Step(60);
    EXPECT_EQ(Count(child), 30);
}

TEST_F(ParticleSystemTest, WhatBeginsLateInAFrameIsSeenInIt) {
    Bomb* bomb = Make("Bomb")->Add<Bomb>();
    bomb->blast = Add("{playOnActivate: false, startLifetime: 9, emission: {bursts: [{count: 5}]}}");
    Step();
    // The blast was played after the particles of this frame had moved, and still its burst is
    // there at the end of the same frame.
    EXPECT_EQ(Count(bomb->blast.Get()), 5);
    Step();
    // The bomb calls Play in each frame. On a system that is already playing this must not fire
    // the burst again.
    EXPECT_EQ(Count(bomb->blast.Get()), 5);
}
