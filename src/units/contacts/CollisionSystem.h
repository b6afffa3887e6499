#pragma once

#include "core/Singleton.h"
#include "engine/base/BlockCount.h"
#include "units/contacts/ContactFinder.h"

#include <array>

namespace Vask {

/// Finds out who touches whom, late in every frame, and tells both. A contact that lasts is reported in every frame, except
/// in pauses; so code that relies on it must wait in pauses, too. Only units of different sides touch. Those that attack
/// everybody also touch each other.
class CollisionSystem : public Singleton<CollisionSystem> {
public:
    /// Called once a level. Before that there are no contacts.
    void Initialize() { isInitialized = true; }

    /// Returns false if the collider is registered already.
    bool Register(Collider& toRegister);
    /// Removes the collider now, or with `withDelay` when the frame is over. Returns false if it was not registered.
    bool Deregister(Collider& toDeRegister, bool withDelay);

    /// Every switching off needs a switching on of its own.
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
    std::array<std::vector<Entry>, ContactFinder::types> registeredObjects;     // by ColliderType
    std::uint32_t lastRegistration = 0;
    engine::BlockCount collisionBlocked;
    ContactFinder contactFinder;
};

} // namespace Vask
