#pragma once

#include "core/Singleton.h"
#include "engine/base/BlockCount.h"
#include "units/contacts/ContactFinder.h"

#include <array>

namespace Vask {

/// Tells both units of a contact, late in every frame in which they touch. Reports nothing in pauses, nor outside the game states
/// GAMEPLAY and CUTSCENE, such as while a player dies. So code that expects a report in each frame must stand still then, too.
/// Only units of different sides touch. Units of the side ATTACK_ALL also touch each other.
class CollisionSystem : public Singleton<CollisionSystem> {
public:
    /// Starts the search for contacts. Called once per level.
    void Initialize() { isInitialized = true; }

    /// Returns false if the collider is registered already.
    bool Register(Collider& toRegister);
    /// Removes the collider now, or with `withDelay` when the frame is over. Returns false if it was not registered.
    bool Deregister(Collider& toDeRegister, bool withDelay);

    /// Switches all contacts on or off. Each call with false needs a call with true to undo it.
    void ToggleCollisionSystem(bool active);

    void LateUpdateMe() override;

    std::vector<const Collider*> Registered() const;
    /// Writes the registered colliders into the log.
    void DumpSystemState() const;

private:
    struct Entry {
        Ref<Collider> collider;
        std::uint32_t registration;     // the entry is out of date once the collider has another number
    };

    bool TakePart(const Entry& entry);
    void Report(std::span<const ContactFinder::Contact> contacts) const;

    bool isInitialized = false;
    std::array<std::vector<Entry>, ContactFinder::types> registeredObjects;     // indexed by ColliderType
    std::uint32_t lastRegistration = 0;
    engine::BlockCount collisionBlocked;
    ContactFinder contactFinder;
};

} // namespace Vask
