#pragma once

#include "core/update/UpdateBase.h"
#include "world/layers/IHaveRenderer.h"

#include <memory>
#include <vector>

namespace Vask {

class Weapon;

/// Shows a copy of an object's look in another place. Parts that are on when the copy is made move, and switch on and off, as the
/// object's do. On the map, players see such copies of the ground units, which are themselves invisible and fight on the battle
/// area.
class GhostGameObject : public UpdateBaseMono {
public:
    struct ReplicationStruct {
        Ref<SceneObject> gameObject;
        std::vector<Ref<SceneObject>> transforms;       // the object itself and its active children, depth first
    };
    ReplicationStruct original, ghost;

    /// Replaces the former copy by one of this object. Muzzle flashes of the object's weapons then appear at the copy, unless
    /// `ghostbuster` is set.
    void AssignObjectToCopy(SceneObject* objToBeCopied, bool ghostbuster);

    void OnFirstTick() override;
    void UpdateMe() override;
    void OnTeardown() override;

private:
    struct Pose {
        Vec3 position, angles, scale;
    };
    /// Stands for the copy of a weapon, so that muzzle flashes are drawn in front of that copy.
    struct WeaponLook final : engine::Living, IHaveRenderer {
        Ref<Weapon> weapon;

        ALTITUDE* Altitude() const override;
        void SetAltitude(ALTITUDE*) override {}
    };

    void Pair(SceneObject& source, SceneObject& copy, bool isMirrored, bool linksWeapons);
    void LinkWeapon(Weapon& weapon, SceneObject& copy);
    void UnlinkWeapons();

    std::vector<Pose> poses;                            // of the source's parts, a frame ago
    std::vector<std::unique_ptr<WeaponLook>> weaponLooks;
};

} // namespace Vask
