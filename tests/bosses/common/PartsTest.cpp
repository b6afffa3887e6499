/*
 * Tests three kinds of boss parts by the positions and sizes they bring about: a force field that
 * pulls or pushes the player, a chain that reaches for a target, and a gun barrel that grows and
 * shrinks. Each part is built by hand on a bare object, prepared by its own call, and then judged
 * after some stepped time.
 */
#include "bosses/common/ExtendGunBarrel.h"
#include "bosses/common/ForceField.h"
#include "bosses/common/InverseKinematic2D.h"
#include "core/time/VaskTime.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"

namespace Vask {

class BossParts : public BattleTest {};

TEST_F(BossParts, AForceFieldMovesThePlayerOnlyWhileItIsOn) {
    for (const auto& [force, side] : {std::pair(ForceField::Force::PULLING, 1.0f), {ForceField::Force::PUSHING, -1.0f}}) {
        Open();
        const auto drift = [&](float seconds) {
            const float from = PlayerPlane()->object->Position().x;
            StepSeconds(seconds);
            return (PlayerPlane()->object->Position().x - from) * side;
        };
        auto* field = SceneObject::Make("Field")->Add<ForceField>();
        field->object->SetPosition(PlayerPlane()->object->Position() + Vec3(9, 0, 0));
        field->Initialize(0.5f);
        field->ActivateForceField(force, 1.5f);
        // The force still grows during these 1.5 seconds, so the second half has to move the
        // player clearly farther than the first. The factor side makes both directions positive.
        const float early = drift(0.75f), late = drift(0.75f);
        EXPECT_GT(late, std::max(early * 1.5f, 0.4f));
        field->DeactivateForceField();
        StepSeconds(1);
        EXPECT_NEAR(drift(0.75f), 0, 0.3f);
    }
}

TEST_F(BossParts, AForceFieldMovesWhoFollowsAFingerThatRests) {
    Open();
    Steer({-2, -2});
    StepSeconds(1);
    const float from = PlayerPlane()->object->Position().x;
    auto* field = SceneObject::Make("Field")->Add<ForceField>();
    field->object->SetPosition({9, -2, 0});
    field->Initialize(0.5f);
    field->ActivateForceField(ForceField::Force::PULLING, 1);
    StepSeconds(2);
    EXPECT_GT(PlayerPlane()->object->Position().x, from + 1.5f);
}

TEST_F(BossParts, NobodyIsShakenInTheMiddleOfAForceField) {
    Open();
    Steer({0.5f, -2});
    auto* field = SceneObject::Make("Field")->Add<ForceField>();
    field->object->SetPosition({0, -2, 0});
    field->Initialize(0.45f);
    field->ActivateForceField(ForceField::Force::PULLING, 1);
    StepSeconds(2);
    for (int frame = 0; frame < 30; ++frame) {
        const Vec3 from = PlayerPlane()->object->Position();
        Step();
        // The player was steered to half a unit beside the centre. After two seconds it has to be
        // at rest; a pull that keeps overshooting the centre would show as a jump of 0.02 or more
        // in some step.
        EXPECT_LT(glm::distance(PlayerPlane()->object->Position(), from), 0.02f);
    }
}

TEST_F(BossParts, AChainReachesItsTargetAndStraightensAgain) {
    OpenWithoutPlayers();
    SceneObject *root = SceneObject::Make("Tail"), *end = root, *target = SceneObject::Make("Target");
    for (int i = 0; i < 4; ++i) (end = SceneObject::Make("Link", end))->SetLocalPosition({0, 1, 0});
    SceneObject::Make("Sting", end);
    auto* chain = root->Add<InverseKinematic2D>();
    chain->m_LastChildToMove = end;
    chain->m_Target = target;
    chain->InitializeNodes();
    EXPECT_EQ(chain->m_MoveNodes.size(), 4u);
    // Both places are within the chain's reach of 4: about 2.8 and 1.5 from the root.
    for (const Vec3& place : {Vec3(2, 2, 0), Vec3(-1.5f, 0, 0)}) {
        target->SetPosition(place);
        Step(3);
        EXPECT_LT(glm::distance(end->Position(), place), 0.05f);
    }
    chain->ToggleActivity(false, true);
    // No step in between: the chain has to be straight as soon as ToggleActivity returns.
    EXPECT_LT(glm::distance(end->Position(), Vec3(0, 4, 0)), 0.01f);
}

TEST_F(BossParts, ABarrelTurnsBackFromWhereItIs) {
    OpenWithoutPlayers();
    auto* gun = SceneObject::Make("Gun")->Add<ExtendGunBarrel>();
    gun->barrel = gun->object;
    gun->OnCreate();
    gun->Extend(&VaskTime::gameplayAndFX);
    StepSeconds(0.25f);
    gun->Retract(&VaskTime::gameplayAndFX);
    StepSeconds(0.25f);
    EXPECT_NEAR(gun->barrel->LocalScale().y, 0.25f, 0.04f);
    // With a time of 0 there is no growth to spread over frames; one step gives the full length.
    gun->extensionTime = 0;
    gun->Extend(&VaskTime::gameplayAndFX);
    Step(1);
    EXPECT_EQ(gun->barrel->LocalScale().y, 1);
}

} // namespace Vask
