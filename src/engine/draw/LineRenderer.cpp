/*
 * Turns points into ribbons with a width, a colour and a texture position at each point. A line
 * first measures the distance along its points, since its widths and colours follow from the share
 * of the whole length. A trail goes by the age of its points instead: Advance ages, drops and adds
 * them, and Paint only reads them.
 */
#include "engine/draw/LineRenderer.h"

#include "engine/draw/Ribbon.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace engine {

FIELDS(LineRenderer, Renderer, points, isLocal, isClosed, startWidth, endWidth, startColor, endColor, textureLength, textureStart, roundness)
FIELDS(TrailRenderer, Renderer, time, minDistance, width, colors, isEmitting)

namespace {

// Rounds both ends of a line over a length of `end`: adds points there, and narrows the line towards its ends. `lengths` are the
// distances from the line's start to each point.
void RoundOff(Ribbon& ribbon, std::vector<float>& lengths, float end) {
    constexpr int steps = 10;
    ribbon.strips = 8;
    const float whole = lengths.back();
    for (int step = 1; step <= steps; step++) {
        // The cosine crowds the new points near the tip, where a round outline turns fastest: with
        // `end` 1, step 1 lies 0.012 from the tip, step 9 at 0.84 and step 10 at 1.
        const float way = end * (1 - std::cos(float(step) / steps * Pi * 0.5f));
        for (const float length : {way, whole - way}) {
            const auto next = std::ranges::upper_bound(lengths, length);
            // `next` is the first point farther along than `length`, so the division below never
            // meets a segment without length. At the very end of the line there is no such point,
            // and none is added.
            if (next == lengths.begin() || next == lengths.end()) continue;
            const auto after = ribbon.points.begin() + (next - lengths.begin());
            const Ribbon::Point &from = after[-1], &to = *after;
            const float part = (length - next[-1]) / (next[0] - next[-1]);
            ribbon.points.insert(after, {glm::mix(from.place, to.place, part), Lerp(from.width, to.width, part),
                                         Lerp(from.along, to.along, part), Lerp(from.color, to.color, part)});
            // Both lists grow at the same index, because the loop below pairs them by position.
            lengths.insert(next, length);
        }
    }
    for (std::size_t i = 0; i < lengths.size(); i++) {
        // `missing` falls from 1 at a tip to 0 at `end`, and the root makes that a circle's
        // outline: halfway, the width is multiplied by 0.87, at the tip by 0.
        const float missing = 1 - std::min({lengths[i] / end, (whole - lengths[i]) / end, 1.0f});
        ribbon.points[i].width *= std::sqrt(std::max(0.0f, 1 - missing * missing));
    }
}

} // namespace

void LineRenderer::SetPoint(int index, Vec3 point) {
    if (index >= 0 && index < int(points.size())) points[std::size_t(index)] = point;
}

Bounds LineRenderer::GetBounds() const {
    if (points.empty()) return Bounds(object->Position(), Vec3(0));
    Vec3 min(Infinity), max(-Infinity);
    for (const Vec3& point : points) {
        const Vec3 place = isLocal ? object->ToWorld(point) : point;
        min = glm::min(min, place);
        max = glm::max(max, place);
    }
    Bounds bounds = Bounds::FromMinMax(min, max);
    // The ribbon reaches half its width to either side of the points, so the larger width is used
    // for the whole box.
    bounds.extents += Vec3(std::max(startWidth, endWidth) * 0.5f);
    return bounds;
}

void LineRenderer::Paint(Painter& painter) const {
    Ribbon ribbon;
    std::vector<float> lengths{0};
    // A closed line visits its first point again at the end, so the closing segment counts in the
    // length too.
    const std::size_t count = points.size() + (isClosed ? 1 : 0);
    for (std::size_t i = 0; i < count; i++) {
        const Vec3& point = points[i % points.size()];
        const Vec2 place(isLocal ? object->ToWorld(point) : point);
        if (i > 0) lengths.push_back(lengths.back() + glm::distance(ribbon.points.back().place, place));
        ribbon.points.push_back({place, 0, 0, {}});
    }
    const float whole = lengths.back();
    // Points that all share one place in x and y give no length to divide by.
    if (whole <= 0) return;
    for (std::size_t i = 0; i < count; i++) {
        const float part = lengths[i] / whole;
        Ribbon::Point& point = ribbon.points[i];
        point.width = Lerp(startWidth, endWidth, part);
        point.color = Lerp(startColor, endColor, part);
        // With a `textureLength` of 2, a point 3 units along the line gets 1.5 plus
        // `textureStart`.
        point.along = textureStart + (textureLength > 0 ? lengths[i] / textureLength : part);
    }
    const float end = std::min(std::max(startWidth, endWidth) * roundness, whole * 0.5f);
    if (end > 0 && !isClosed) RoundOff(ribbon, lengths, end);
    ribbon.Draw(painter, isClosed);
}

void TrailRenderer::OnActivated() {
    // Without this, points from an earlier activation would be joined to the object's new place.
    Clear();
    Renderer::OnActivated();
}

void TrailRenderer::Advance(float seconds) {
    for (Point& point : trail) point.age += seconds;
    std::erase_if(trail, [this](const Point& point) { return point.age >= time; });
    const Vec3 place = object->Position();
    if (!isEmitting) return;
    // An object at rest adds nothing until its last point has expired; then the empty trail takes
    // a new one.
    if (trail.empty() || glm::distance(trail.back().position, place) >= minDistance) trail.push_back({place, 0});
}

Bounds TrailRenderer::GetBounds() const {
    const Vec3 head = object->Position();
    Vec3 min = head, max = head;
    for (const Point& point : trail) {
        min = glm::min(min, point.position);
        max = glm::max(max, point.position);
    }
    return Bounds::FromMinMax(min, max);
}

void TrailRenderer::Paint(Painter& painter) const {
    Ribbon ribbon;
    auto add = [&](Vec3 place, float age) {
        const float part = time > 0 ? age / time : 1;
        ribbon.points.push_back({Vec2(place), width.Evaluate(part), part, colors.Evaluate(part)});
    };
    for (const Point& point : trail) add(point.position, point.age);
    // The object may have moved up to `minDistance` past the newest point, and this closes that
    // gap.
    if (isEmitting) add(object->Position(), 0);
    ribbon.Draw(painter);
}

} // namespace engine
