#pragma once

#include "core/update/UpdateBase.h"
#include "world/layers/IHaveRenderer.h"

#include <memory>
#include <vector>

namespace Vask {

class Weapon;

/// Shows an object in another place, by a copy of its look. The copy's parts move, and switch on and off, as the object's do.
/// A unit on the ground fights on the battle area, and this is what players see of it on the map.
class GhostGameObject : public UpdateBaseMono {
public:
    struct ReplicationStruct {
        Ref<SceneObject> gameObject;
        std::vector<Ref<SceneObject>> transforms;       // the object itself and its active children, depth first
    };
    ReplicationStruct original, ghost;

    /// Replaces the former copy. Unless `ghostbuster` is set, the muzzle flashes of the source's weapons now appear at the copy.
    void AssignObjectToCopy(SceneObject* objToBeCopied, bool ghostbuster);

    void OnFirstTick() override;
    void UpdateMe() override;
    void OnTeardown() override;

private:
    struct Pose {
        Vec3 position, angles, scale;
    };
    /// The copy of a weapon, over which muzzle flashes are drawn.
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
