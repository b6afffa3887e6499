#include "engine/draw/Between.h"

namespace engine {

// An eighth of the picture, which is 2 wide in these units. Anything that moves farther in one step has jumped, and is shown only
// at its new place. The same goes for a camera whose view grows or shrinks by more than a quarter.
static constexpr float leap = 0.25f;

static bool Leaps(const DrawnView& view, Vec2 way) {
    return std::abs(glm::dot(way, view.right)) > leap || std::abs(glm::dot(way, view.up)) > leap;
}

// Returns whether a sprite or widget still shows the same picture or letters as a step ago. Also returns false if it has turned
// by more than 60 degrees since then, or is now more than twice or less than half as large.
bool Between::HaveOneShape(const Point* then, std::span<const Point> now) {
    for (const std::size_t corner : {1, 3}) {
        const Vec2 before = then[corner].to - then[0].to, edge = now[corner].to - now[0].to;
        if (glm::dot(before, edge) < 0.5f * std::max(glm::dot(before, before), glm::dot(edge, edge))) return false;
    }
    return std::equal(now.begin(), now.end(), then, [](const Point& a, const Point& b) { return a.uv == b.uv; });
}

void Between::Follow(const DrawList& list) {
    const std::map<const Camera*, Eye> eyesBefore = std::exchange(eyes, {});
    for (const DrawnView& view : list.views) {
        Eye& eye = eyes[view.camera] = {{view.middle, view.middle, {}}, {view.right, view.right, {}}, {view.up, view.up, {}}};
        const auto old = eyesBefore.find(view.camera);
        if (old == eyesBefore.end() || Leaps(view, old->second.middle.to - view.middle) ||
            glm::distance(old->second.up.to, view.up) > leap * glm::length(view.up)) continue;
        eye.middle.from = old->second.middle.to;
        eye.right.from = old->second.right.to;
        eye.up.from = old->second.up.to;
    }

    std::swap(points, pointsBefore);
    points.resize(list.vertexCount);
    for (std::size_t i = 0; i < points.size(); i++) {
        const Vertex& vertex = list.vertices[i];
        points[i] = {vertex.position, vertex.position, vertex.uv};
    }
    clips.clear();
    for (const DrawnPiece& piece : list.pieces) {
        const auto old = pieces.find(piece.name);
        if (old == pieces.end()) continue;
        const std::span now(&points[piece.first], piece.count);
        const Point* then = &pointsBefore[old->second.first];
        if (old->second.count == piece.count && (!piece.pivot || HaveOneShape(then, now))) {
            for (Point& point : now) point.from = then++->to;
        } else if (piece.pivot && old->second.pivot) {
            for (Point& point : now) point.from += *old->second.pivot - *piece.pivot;
        }
        if (Leaps(list.views[piece.view], now[0].from - now[0].to))
            for (Point& point : now) point.from = point.to;
        else if (piece.clip && old->second.clip) clips.push_back({piece.view, piece.batch, *old->second.clip, *piece.clip});
    }
    pieces.clear();
    for (const DrawnPiece& piece : list.pieces) pieces[piece.name] = piece;
}

void Between::Put(DrawList& list, float part) const {
    for (std::size_t i = 0; i < points.size(); i++) list.vertices[i].position = points[i].At(part);
    for (DrawnView& view : list.views) {
        const Eye& eye = eyes.at(view.camera);
        view.middle = eye.middle.At(part);
        view.right = eye.right.At(part);
        view.up = eye.up.At(part);
    }
    for (const auto& [view, batch, from, to] : clips) {
        const Vec2 corner = glm::mix(from.Min(), to.Min(), part), size = glm::mix(from.Size(), to.Size(), part);
        list.views[view].batches[batch].clip = {corner.x, corner.y, size.x, size.y};
    }
}

} // namespace engine
