#pragma once

#include "units/contacts/Collider.h"

#include <array>
#include <span>

namespace Vask {

/// Finds the colliders that touch, without comparing all pairs. Contacts come in the order in which trying all pairs
/// would find them, because skills and statistics depend on which unit is told first.
class ContactFinder {
public:
    static constexpr std::size_t sides = std::size_t(FACTION::NONE) + 1;
    static constexpr std::size_t types = std::size_t(ColliderType::SKILLOBJECT) + 1;

    struct Contact {
        Ref<Collider> first;
        Ref<Collider> second;
    };

    /// Adds a collider with its present place and size.
    void Add(Collider& collider, FACTION faction);
    /// Compares the sides with each other, type by type, in the order in which colliders were added, and at the end the side
    /// ATTACK_ALL with itself. Then forgets the colliders. The result is valid until the next call.
    std::span<const Contact> Find();

private:
    struct Circle {
        float x, y, radius;

        bool Touches(const Circle& other) const {
            const float dx = x - other.x, dy = y - other.y, reach = radius + other.radius;
            return dx * dx + dy * dy <= reach * reach;
        }
    };
    struct Entry : Circle {
        Collider* collider;
    };
    using Entries = std::vector<Entry>;         // the colliders of one side and type, in the order in which they were added

    /// Circles sorted into cells, so that a search checks only few of them. Large circles are kept apart, because they would
    /// widen every search.
    class Grid {
    public:
        void Build(const Entries& entries);
        /// Returns the indices of the entries that touch this circle, in ascending order.
        std::span<const std::uint32_t> Find(const Circle& around);

    private:
        struct Axis {
            float start = 0;            // where the first cell begins
            float cellsPerUnit = 0;
            int cells = 1;

            Axis() = default;
            Axis(float middle, float halfWidth, float cellSize);
            /// Returns the index of the cell at this position, or of the nearest cell if the position lies outside.
            int CellOf(float position) const;
        };

        struct Place : Circle {
            std::uint32_t index;        // of the circle, among the entries
        };

        void See(const Circle& around, std::uint32_t from, std::uint32_t to);

        Axis columns, rows;
        float largestRadius = 0;                // of the circles in cells, so without the large ones
        std::vector<Place> sorted;              // the circles cell by cell, then the large ones
        std::vector<std::uint32_t> cellStarts;  // where each cell begins in `sorted`, and then where the large circles begin
        std::vector<std::uint32_t> cellOf;      // the cell of each circle, while the grid is built
        std::vector<std::uint32_t> found;
    };

    struct List {
        Entries entries;
        Grid grid;
        bool hasGrid = false;
    };
    using Side = std::array<List, types>;

    void Compare(const Side& first, Side& second);
    void Compare(const Entries& first, List& second, bool sameSide);
    void TryAllPairs(std::span<const Entry> first, std::span<const Entry> second, bool sameSide);
    std::span<const Entry> Near(const Entries& many, const Entries& few);
    void Note(const Entry& first, const Entry& second);

    std::array<Side, sides> lists;
    std::array<bool, sides> takesPart{};
    std::vector<Contact> contacts;
    Entries near;                               // the entries of a long list that are near those of a short one
};

} // namespace Vask
