#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class LineRenderer;
}

namespace Vask {

/// A jagged electric line between two points. Its corners, called knots, shiver with every update, except while the game is
/// paused.
class LightningBranch : public engine::Living {
public:
    static constexpr float DISTANCE_TO_KNOT = 1;            // units between two knots, not yet scaled to the altitude
    static constexpr float MAX_KNOT_OFFSET_FACTOR = 0.2f;   // units by which the middle knot leaves the straight line, at most
    static constexpr float KNOT_SHIVER_FACTOR = 0.4f;       // units by which a knot shivers, at most

    LightningBranch(engine::LineRenderer* line, Vec2 endPoint, Vec2 startPoint, float altitudeScaleFactor);

    Ref<engine::LineRenderer> line;
    float offset = 0;                                       // units by which UpdateSimpleLightningLine moves inner knots along x
    Ref<LightningBranch> next, previous;                    // neighbours in a chain of lines, or null
    std::vector<Ref<LightningBranch>> lightningBranches;    // the lines that fork off this one

    /// Gives the line new knots, and draws it between two objects, which may move.
    void UpdateSimpleLightningLine(const SceneObject& start, const SceneObject& end, float scaleFactor, float alpha, float width);
    /// Draws the line where it was made, with its forks and the lines that follow it in its chain.
    void UpdateLightningLine(float alpha, float width);

private:
    void GenerateLightningKnots(Vec2 endPoint, Vec2 startPoint);
    void RecursiveLightningSegmentGeneration(std::size_t start, std::size_t end, float maxOffsetFactor);
    void Shiver(float shift, float alpha, float width);

    float distance;
    float altitudeScaleFactor;
    std::vector<Vec2> lightningKnotStart;                   // knots before they shiver; an odd number, three at least
};

} // namespace Vask
