#include "units/contacts/ContactFinder.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace Vask {

namespace {

struct TypePair {
    ColliderType first, second;
};

/// The types that can touch each other, in the order in which they are compared.
constexpr auto touching = [] {
    using enum ColliderType;
    return std::to_array<TypePair>({
        {PLAYER, AIRCRAFT}, {PLAYER, PROJECTILE}, {PLAYER, SENSOR_PLAYER},
        {AIRCRAFT, PLAYER}, {AIRCRAFT, AIRCRAFT}, {AIRCRAFT, PROJECTILE}, {AIRCRAFT, SKILLOBJECT},
        {GROUND, PROJECTILE}, {GROUND, BOMB}, {GROUND, SKILLOBJECT},
        {PROJECTILE, PLAYER}, {PROJECTILE, AIRCRAFT}, {PROJECTILE, GROUND},
        {BOMB, GROUND},
        {SENSOR_PLAYER, PLAYER},
        {SPECIAL, SPECIAL},
        {SKILLOBJECT, AIRCRAFT}, {SKILLOBJECT, GROUND},
    });
}();

/// With fewer pairs or circles than these, trying all pairs is quicker than sorting one side into a grid first.
constexpr std::size_t fewPairs = 6000;
constexpr std::size_t fewCircles = 24;
/// If the shorter list has this many entries, it pays to pick the nearby entries of the longer list first.
constexpr std::size_t worthALook = 3;

constexpr float rounding = 0.01f;           // the largest rounding error of a position

} // namespace

// ---- the grid

ContactFinder::Grid::Axis::Axis(float middle, float halfWidth, float cellSize)
    : start(middle - halfWidth), cellsPerUnit(cellSize > 0 ? 1 / cellSize : 0) {
    constexpr float most = 64;
    const float wanted = 2 * halfWidth * cellsPerUnit;
    cells = 1 + int(wanted > 0 ? std::min(wanted, most - 1) : 0);
}

int ContactFinder::Grid::Axis::CellOf(float position) const {
    const float cell = (position - start) * cellsPerUnit;
    return cell > 0 ? int(std::min(cell, float(cells - 1))) : 0;
}

void ContactFinder::Grid::Build(const Entries& circles) {
    const float count = float(circles.size());
    float x = 0, y = 0, radius = 0;
    for (const Circle& circle : circles) {
        x += circle.x;
        y += circle.y;
        radius += circle.radius;
    }
    x /= count;
    y /= count;
    radius /= count;
    float spreadX = 0, spreadY = 0;
    for (const Circle& circle : circles) {
        spreadX += std::abs(circle.x - x);
        spreadY += std::abs(circle.y - y);
    }
    // Twice the average distance from the middle covers evenly spread circles. A few circles far away hardly widen the grid.
    spreadX *= 2 / count;
    spreadY *= 2 / count;
    const float cellSize = std::max(2 * radius, 2 * std::sqrt(2 * spreadX * spreadY / count));
    columns = Axis(x, spreadX, cellSize);
    rows = Axis(y, spreadY, cellSize);

    // A counting sort. While a cell is filled, its entry in `cellStarts` moves on to where the next cell begins. In the end, all
    // entries are shifted by one cell to make up for that.
    const std::uint32_t cells = std::uint32_t(columns.cells * rows.cells);
    const float large = 4 * radius;
    largestRadius = 0;
    cellStarts.assign(cells + 2, 0);
    cellOf.resize(circles.size());
    for (std::size_t i = 0; i < circles.size(); ++i) {
        const Circle& circle = circles[i];
        const bool isLarge = circle.radius > large;
        if (!isLarge) largestRadius = std::max(largestRadius, circle.radius);
        cellOf[i] = isLarge ? cells : std::uint32_t(rows.CellOf(circle.y) * columns.cells + columns.CellOf(circle.x));
        ++cellStarts[cellOf[i] + 1];
    }
    for (std::uint32_t cell = 0; cell < cells; ++cell) cellStarts[cell + 1] += cellStarts[cell];
    sorted.resize(circles.size());
    for (std::size_t i = 0; i < circles.size(); ++i) sorted[cellStarts[cellOf[i]]++] = {circles[i], std::uint32_t(i)};
    for (std::uint32_t cell = cells; cell > 0; --cell) cellStarts[cell] = cellStarts[cell - 1];
    cellStarts[0] = 0;
}

inline void ContactFinder::Grid::See(const Circle& around, std::uint32_t from, std::uint32_t to) {
    for (std::uint32_t i = from; i < to; ++i)
        if (around.Touches(sorted[i])) found.push_back(sorted[i].index);
}

std::span<const std::uint32_t> ContactFinder::Grid::Find(const Circle& around) {
    const float reach = around.radius + largestRadius + rounding;
    const int left = columns.CellOf(around.x - reach), right = columns.CellOf(around.x + reach);
    const int bottom = rows.CellOf(around.y - reach), top = rows.CellOf(around.y + reach);
    found.clear();
    for (int row = bottom; row <= top; ++row) {
        const std::uint32_t* cells = &cellStarts[std::size_t(row * columns.cells)];
        See(around, cells[left], cells[right + 1]);
    }
    See(around, cellStarts[std::size_t(columns.cells * rows.cells)], std::uint32_t(sorted.size()));
    std::ranges::sort(found);
    return found;
}

// ---- all pairs

void ContactFinder::Add(Collider& collider, FACTION faction) {
    const Vec2 centre = collider.currentMainCollider;
    lists[std::size_t(faction)][std::size_t(collider.colliderType)].entries.push_back(
        {{centre.x, centre.y, collider.currentMainColliderRadius}, &collider});
    takesPart[std::size_t(faction)] = true;
}

std::span<const ContactFinder::Contact> ContactFinder::Find() {
    contacts.clear();
    for (std::size_t second = 0; second < sides; ++second)
        for (std::size_t first = second + 1; first < sides; ++first)
            if (takesPart[first] && takesPart[second]) Compare(lists[first], lists[second]);
    constexpr auto everybodysEnemy = std::size_t(FACTION::ATTACK_ALL);
    if (takesPart[everybodysEnemy]) Compare(lists[everybodysEnemy], lists[everybodysEnemy]);
    for (std::size_t side = 0; side < sides; ++side) {
        if (!std::exchange(takesPart[side], false)) continue;
        for (List& list : lists[side]) {
            list.entries.clear();
            list.hasGrid = false;
        }
    }
    return contacts;
}

void ContactFinder::Compare(const Side& first, Side& second) {
    for (const TypePair& pair : touching)
        Compare(first[std::size_t(pair.first)].entries, second[std::size_t(pair.second)], &first == &second);
}

// Notes the contacts between two lists. With `sameSide`, the entry with index i is compared only with entries of `second`
// whose index is above i, so that no pair comes twice.
void ContactFinder::Compare(const Entries& first, List& second, bool sameSide) {
    const Entries& others = second.entries;
    if (first.empty() || others.empty()) return;
    const std::size_t fewer = std::min(first.size(), others.size()), more = std::max(first.size(), others.size());
    if (fewer < fewCircles || fewer * more < fewPairs) {
        if (sameSide || fewer < worthALook || more < 4 * fewer) return TryAllPairs(first, others, sameSide);
        if (first.size() == more) return TryAllPairs(Near(first, others), others, false);
        return TryAllPairs(first, Near(others, first), false);
    }
    if (!std::exchange(second.hasGrid, true)) second.grid.Build(others);
    for (std::size_t i = 0; i < first.size(); ++i)
        for (std::uint32_t k : second.grid.Find(first[i]))
            if (!sameSide || k > i) Note(first[i], others[k]);
}

void ContactFinder::TryAllPairs(std::span<const Entry> first, std::span<const Entry> second, bool sameSide) {
    for (std::size_t i = 0; i < first.size(); ++i) {
        const Circle circle = first[i];
        for (std::size_t k = sameSide ? i + 1 : 0; k < second.size(); ++k)
            if (circle.Touches(second[k])) Note(first[i], second[k]);
    }
}

// Returns the entries of `many` that reach into the rectangle around `few`, in their order.
std::span<const ContactFinder::Entry> ContactFinder::Near(const Entries& many, const Entries& few) {
    constexpr float far = std::numeric_limits<float>::infinity();
    float left = far, right = -far, bottom = far, top = -far;
    for (const Circle& circle : few) {
        const float reach = circle.radius + rounding;
        left = std::min(left, circle.x - reach);
        right = std::max(right, circle.x + reach);
        bottom = std::min(bottom, circle.y - reach);
        top = std::max(top, circle.y + reach);
    }
    if (near.size() < many.size()) near.resize(many.size());
    std::size_t count = 0;
    for (const Entry& entry : many) {
        near[count] = entry;
        count += (entry.x + entry.radius >= left) & (entry.x - entry.radius <= right) &
                 (entry.y + entry.radius >= bottom) & (entry.y - entry.radius <= top);
    }
    return {near.data(), count};
}

void ContactFinder::Note(const Entry& first, const Entry& second) {
    const bool areCircles = first.collider->subCollider.empty() && second.collider->subCollider.empty();
    if (areCircles || first.collider->IsColliding(*second.collider)) contacts.push_back({first.collider, second.collider});
}

} // namespace Vask
