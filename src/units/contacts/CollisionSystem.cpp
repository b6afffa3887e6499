/*
 * Keeps lists of colliders by type and, late in the frame, hands those that still take part to the
 * ContactFinder and tells both units of each contact. Leaving does not touch the lists: Deregister
 * only changes marks on the collider, and the next full run of LateUpdateMe drops the entry. An
 * entry therefore counts only while its number equals that of its collider.
 */
#include "units/contacts/CollisionSystem.h"

#include "core/time/VaskTime.h"
#include "flow/game/GlobalController.h"
#include "units/contacts/ColliderHandler.h"

namespace Vask {

FIELDS(CollisionSystem, UpdateBaseMono)

static constexpr std::int64_t stays = -1;

bool CollisionSystem::Register(Collider& toRegister) {
    if (toRegister.registeredAtColissionSystem) return false;
    toRegister.registeredAtColissionSystem = true;
    // A collider that left with delay in this same frame still has a valid entry, so it keeps its
    // number and gets no second entry. Otherwise it gets a new number, which also outdates an old
    // entry: if it left at once with number 7 and returns with 9, the entry with 7 is dropped.
    const bool stillTakesPart = toRegister.registration && toRegister.leavesAfterFrame == engine::Time::frameCount;
    toRegister.leavesAfterFrame = stays;
    if (stillTakesPart) return true;
    toRegister.registration = ++lastRegistration;
    registeredObjects[std::size_t(toRegister.colliderType)].push_back({&toRegister, toRegister.registration});
    return true;
}

bool CollisionSystem::Deregister(Collider& toDeRegister, bool withDelay) {
    toDeRegister.registeredAtColissionSystem = false;
    if (!toDeRegister.registration) return false;
    // With delay the number stays, so the entry still takes part in this frame's search. A
    // repeated call keeps the frame of the first one.
    if (!withDelay) toDeRegister.registration = 0;
    else if (toDeRegister.leavesAfterFrame == stays) toDeRegister.leavesAfterFrame = engine::Time::frameCount;
    return true;
}

void CollisionSystem::ToggleCollisionSystem(bool active) {
    if (active) collisionBlocked.Release();
    else collisionBlocked.Add();
}

void CollisionSystem::LateUpdateMe() {
    Ref global = GlobalController::Instance();
    // Checks for a pause separately, because the game state does not always show one: it is GAMEPLAY again before a pause ends,
    // and stays GAMEPLAY while a tutorial box pauses the game.
    if (!isInitialized || !global || VaskTime::isPaused) return;
    const GameState state = global->InternalCurrentGameState;
    if (state != GameState::GAMEPLAY && state != GameState::CUTSCENE) return;

    for (std::vector<Entry>& list : registeredObjects)
        std::erase_if(list, [this](const Entry& entry) { return !TakePart(entry); });
    // Find runs even while contacts are blocked, because it also empties the finder. Without it,
    // the next frame would add the same colliders on top of the old ones.
    const std::span<const ContactFinder::Contact> contacts = contactFinder.Find();
    if (!collisionBlocked.Blocked()) Report(contacts);
}

// Updates the entry's collider and adds it to the search. Returns false if the entry is out of date.
bool CollisionSystem::TakePart(const Entry& entry) {
    Collider* collider = entry.collider.Get();
    if (!collider || collider->registration != entry.registration) return false;
    // A collider that left with delay in frame 10 is still searched in frame 10 and dropped in
    // frame 11, since 10 < 11.
    const bool hasLeft = collider->leavesAfterFrame != stays && collider->leavesAfterFrame < engine::Time::frameCount;
    ColliderHandler* handler = collider->colliderHandler.Get();
    if (hasLeft || !handler || !handler->colliderObject) {
        collider->registration = 0;
        return false;
    }
    if (!handler->object->IsActive()) return true;      // keeps the entry, because the object may become active again
    // Must come before Add, which copies the collider's centre and radius.
    collider->UpdateCollider();
    contactFinder.Add(*collider, handler->colliderObject->faction);
    return true;
}

// Tells both units of each contact, even if an earlier contact of the frame has killed one of them.
void CollisionSystem::Report(std::span<const ContactFinder::Contact> contacts) const {
    const auto tell = [](const Ref<Collider>& who, const Ref<Collider>& whom) {
        if (!who || !whom) return;
        try {
            // An exception ends only this one call, so the remaining contacts are still told.
            who->OnCollision(*whom);
        } catch (...) {
            engine::LogCaught(who->colliderHandler.Get(), "a contact");
        }
    };
    for (const ContactFinder::Contact& contact : contacts) {
        tell(contact.first, contact.second);
        tell(contact.second, contact.first);
    }
}

// Compares the numbers itself, because outdated entries stay in the lists until LateUpdateMe
// removes them.
std::vector<const Collider*> CollisionSystem::Registered() const {
    std::vector<const Collider*> all;
    for (const std::vector<Entry>& ofType : registeredObjects)
        for (const Entry& entry : ofType)
            if (entry.collider && entry.collider->registration == entry.registration && entry.collider->collisionEnabled &&
                entry.collider->colliderHandler && entry.collider->colliderHandler->object->IsActive() &&
                !entry.collider->colliderHandler->untouchable.Blocked())
                all.push_back(entry.collider.Get());
    return all;
}

void CollisionSystem::DumpSystemState() const {
    for (const std::vector<Entry>& list : registeredObjects) {
        for (const Entry& entry : list) {
            const Collider* collider = entry.collider.Get();
            if (!collider || collider->registration != entry.registration || !collider->colliderHandler) continue;
            engine::LogInfo(collider->colliderType, " of ", *collider->colliderHandler, " at ", collider->currentMainCollider.x, ", ",
                            collider->currentMainCollider.y, ", radius ", collider->currentMainColliderRadius);
        }
    }
}

} // namespace Vask
