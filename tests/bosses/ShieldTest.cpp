/*
 * Raises a shield around a dummy on a shooting range and checks by lost health what the shield
 * stops and whom its own damage reaches. Raise has to run first in a test, because HurtsFrom reads
 * the target that it sets.
 */
#include "bosses/common/DamageShield.h"
#include "bosses/common/Shield.h"
#include "engine/particles/ParticleSystem.h"
#include "weapons/ShootingRange.h"
#include "weapons/beams/SonicRingMesh.h"

namespace Vask {

class ShieldTest : public ShootingRange {
protected:
    /// Opens a level with a target at (0, 2), and raises a shield around it.
    void Raise() {
        Open();
        PlayerAt({-8, -4});
        target = Dummy({0, 2});
        shield = SceneObject::Make("Shield")->Add<Shield>();
        shield->object->SetPosition(target->object->Position());
        shield->visualRing = SceneObject::Make("Ring", shield->object)->Add<SonicRingMesh>();
        shield->Intitialize(*target, 4);
    }
    // Compares the loss before and after one shot, so earlier damage does not count. A continuous
    // shot gets three more seconds to take effect.
    bool HurtsFrom(const char* weapon, float y) {
        const float before = Lost(target);
        const Ref<Projectile> shot = Fire(Gun(weapon, {0, y}, 100));
        StepSeconds(1.5f);
        if (shot->continousShot) StepSeconds(3);
        return Lost(target) > before;
    }

    Aircraft* target = nullptr;
    Shield* shield = nullptr;
};

TEST_F(ShieldTest, SwallowsShotsFromOutsideWhileItIsUp) {
    Raise();
    shield->expansionSpeed = 2;
    EXPECT_TRUE(HurtsFrom("TwinGun_1", -4)) << "while it swells";
    StepSeconds(1.5f);
    // The target is at y = 2: a shot from -4 starts 6 away, outside the 4 of the shield, and one
    // from -1 starts 3 away, inside it.
    const struct { const char* weapon; float from; bool hurts; } cases[] = {
        {"TwinGun_1", -4, false}, {"Rockets_1", -4, false}, {"TwinGun_1", -1, true}, {"Laser_1", -4, true}, {"ShockRing", -3, true}};
    for (const auto& shot : cases) EXPECT_EQ(HurtsFrom(shot.weapon, shot.from), shot.hurts) << shot.weapon << " from " << shot.from;

    Weapon* gun = Gun("TwinGun_1", {0, -3}, 10);
    for (int i = 0; i < 3; ++i) Fire(gun);
    const auto flashes = [&] {
        return std::ranges::count_if(shield->object->GetAllInChildren<DamageShield>(engine::ActiveOnly), [](auto* flash) { return flash->shieldEffect->IsPlaying(); });
    };
    StepUntil(flashes, 1);
    EXPECT_EQ(flashes(), 1) << "several hits in one spot share a flash";

    shield->PowerShieldsDown();
    for (const auto& shot : cases) EXPECT_TRUE(HurtsFrom(shot.weapon, shot.from)) << shot.weapon;
    EXPECT_FALSE(shield->visualRing->object->IsActiveSelf());
}

TEST_F(ShieldTest, HurtsOneSideInsideIt) {
    Raise();
    const Aircraft* outside = Dummy({4, 2});
    shield->DealDamage(30, true);
    EXPECT_EQ(Lost(PlayerPlane()), 0);
    // The player's distance to the shield's centre falls from 10 to about 2.8, so the second 30
    // counts where the first did not.
    PlayerAt({-2, 0});
    shield->DealDamage(30, true);
    shield->DealDamage(7, false);
    EXPECT_EQ(Lost(PlayerPlane()), 30);
    EXPECT_EQ(Lost(target), 7);
    EXPECT_EQ(Lost(outside), 0);
}

} // namespace Vask
