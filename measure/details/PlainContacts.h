/*
 * Keeps a snapshot of each added collider in a list for its faction and type, then compares the
 * lists pair by pair. A round consists of all calls of `Add` and then one `Find`, which empties
 * the lists, so the next round has to add everything again. The colliders are borrowed and must
 * live until their round and the use of its contacts are over.
 */
#pragma once

#include "units/contacts/Collider.h"
#include "units/contacts/ContactFinder.h"

/// Finds colliders that touch by trying every pair. The game's own search has to find the same, and faster.
class PlainContacts {
public:
    using Contact = std::pair<Vask::Collider*, Vask::Collider*>;

    // Copies place and radius at this moment. A collider that moves before `Find` is still
    // measured at its old place, though `IsColliding` asks the object itself.
    void Add(Vask::Collider& collider, Vask::FACTION faction) {
        lists[std::size_t(faction)][std::size_t(collider.colliderType)].push_back(
            {collider.currentMainCollider.x, collider.currentMainCollider.y, collider.currentMainColliderRadius, &collider});
    }

    // The result refers to a member that the next call overwrites. In pairs across factions, the
    // collider of the higher-numbered faction comes first.
    const std::vector<Contact>& Find() {
        contacts.clear();
        for (std::size_t i = 0; i < sides; ++i)
            for (std::size_t j = i + 1; j < sides; ++j)
                for (std::size_t a = 0; a < types; ++a)
                    for (std::size_t b = 0; b < types; ++b)
                        if (table[a][b])
                            for (const Snapshot& m : lists[j][a])
                                for (const Snapshot& c : lists[i][b]) Test(m, c);
        // The one faction whose members are also compared with each other.
        auto& attackAll = lists[std::size_t(Vask::FACTION::ATTACK_ALL)];
        for (std::size_t a = 0; a < types; ++a)
            for (std::size_t b = 0; b < types; ++b)
                if (table[a][b])
                    for (std::size_t m = 0; m < attackAll[a].size(); ++m)
                        for (std::size_t c = m + 1; c < attackAll[b].size(); ++c) Test(attackAll[a][m], attackAll[b][c]);
        for (auto& side : lists)
            for (auto& list : side) list.clear();
        return contacts;
    }

private:
    // Faction and type serve as indices without a check, so their values must stay below these
    // sizes. The table is symmetric: change [a][b] and [b][a] together.
    static constexpr std::size_t sides = 5, types = 8;
    // Which types can touch. Rows and columns are PLAYER, AIRCRAFT, GROUND, PROJECTILE, BOMB, SENSOR_PLAYER, SPECIAL, SKILLOBJECT
    static constexpr bool table[types][types] = {
        {0, 1, 0, 1, 0, 1, 0, 0}, {1, 1, 0, 1, 0, 0, 0, 1}, {0, 0, 0, 1, 1, 0, 0, 1}, {1, 1, 1, 0, 0, 0, 0, 0},
        {0, 0, 1, 0, 0, 0, 0, 0}, {1, 0, 0, 0, 0, 0, 0, 0}, {0, 0, 0, 0, 0, 0, 1, 0}, {0, 1, 1, 0, 0, 0, 0, 0}};

    struct Snapshot {
        float x, y, radius;
        Vask::Collider* collider;
    };

    // Compares squares to save the root. Radii 1 and 2 at a distance of exactly 3 give 9 <= 9 and
    // pass; an offset of (3, 1) gives 10 and fails. The costlier question to the collider comes
    // last.
    void Test(const Snapshot& one, const Snapshot& other) {
        const float dx = one.x - other.x, dy = one.y - other.y, reach = one.radius + other.radius;
        if (dx * dx + dy * dy <= reach * reach && one.collider->IsColliding(*other.collider))
            contacts.emplace_back(one.collider, other.collider);
    }

    std::vector<Snapshot> lists[sides][types];
    std::vector<Contact> contacts;
};
