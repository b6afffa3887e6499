/*
 * Builds a jagged line by splitting the stretch between two points again and again and pushing
 * each middle knot aside, then draws it with a fresh shiver. One way of updating makes new knots
 * between two moving objects each time; the other keeps the knots and also draws forks and
 * followers.
 */
#include "skills/effects/LightningBranch.h"

#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "engine/draw/LineRenderer.h"

namespace Vask {

LightningBranch::LightningBranch(engine::LineRenderer* line, Vec2 endPoint, Vec2 startPoint, float altitudeScaleFactor)
    : line(line), distance(glm::distance(startPoint, endPoint)), altitudeScaleFactor(altitudeScaleFactor) {
    GenerateLightningKnots(endPoint, startPoint);
    if (line) line->SetCount(int(lightningKnotStart.size()));
}

void LightningBranch::GenerateLightningKnots(Vec2 endPoint, Vec2 startPoint) {
    const float spacing = DISTANCE_TO_KNOT * altitudeScaleFactor;
    // A distance of 4.5 at a spacing of 1 gives 5 inner knots and 7 in all; a distance of 4 also
    // gives 7, since the inner number is made odd. A distance or spacing of zero leaves 3.
    const std::size_t inner = spacing > 0 ? std::size_t(std::ceil(distance / spacing)) : 0;
    lightningKnotStart.resize((inner | 1) + 2);
    lightningKnotStart.front() = startPoint;
    lightningKnotStart.back() = endPoint;
    RecursiveLightningSegmentGeneration(0, lightningKnotStart.size() - 1, MAX_KNOT_OFFSET_FACTOR);
}

// Both end knots must be set before the call. With 7 knots, knot 3 moves by up to 0.2, then 1 and
// 4 by 0.1, then 2 and 5 by 0.05. Neighbours have no knot between them, which ends the recursion.
void LightningBranch::RecursiveLightningSegmentGeneration(std::size_t start, std::size_t end, float maxOffsetFactor) {
    const std::size_t middle = (start + end) / 2;
    if (middle == start) return;
    std::vector<Vec2>& knots = lightningKnotStart;
    knots[middle] = (knots[start] + knots[end]) / 2.0f + engine::Random::Looks().InsideDisc() * maxOffsetFactor;
    RecursiveLightningSegmentGeneration(start, middle, maxOffsetFactor / 2);
    RecursiveLightningSegmentGeneration(middle, end, maxOffsetFactor / 2);
}

void LightningBranch::UpdateSimpleLightningLine(const SceneObject& start, const SceneObject& end, float scaleFactor, float alpha, float width) {
    if (VaskTime::isPaused) return;
    altitudeScaleFactor = scaleFactor;
    distance = glm::distance(start.Position(), end.Position());
    GenerateLightningKnots(Vec2(end.Position()), Vec2(start.Position()));
    Shiver(offset, alpha, width);
}

// Runs forward through `next` and down the forks, so these links must not form a circle.
void LightningBranch::UpdateLightningLine(float alpha, float width) {
    if (VaskTime::isPaused) return;
    for (const Ref<LightningBranch>& fork : lightningBranches)
        if (fork) fork->UpdateLightningLine(alpha, width);
    if (next) next->UpdateLightningLine(alpha, width);
    Shiver(0, alpha, width);
}

void LightningBranch::Shiver(float shift, float alpha, float width) {
    if (!line) return;
    const int count = int(lightningKnotStart.size());
    line->SetCount(count);
    for (int i = 0; i < count; ++i) {
        Vec2 knot = lightningKnotStart[std::size_t(i)];
        // Works on a copy, so the shiver does not build up from one update to the next. The first
        // and last knot stay put to keep the line attached to its ends.
        if (i > 0 && i < count - 1) knot += engine::Random::Looks().InsideDisc() * KNOT_SHIVER_FACTOR + Vec2(shift, 0);
        line->SetPoint(i, Vec3(knot, 0));
    }
    line->startColor.a = line->endColor.a = alpha;
    line->SetWidth(width);
}

} // namespace Vask
