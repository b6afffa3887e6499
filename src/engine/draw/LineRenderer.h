#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Gradient.h"
#include "engine/draw/Renderer.h"

namespace engine {

/// A line through some points. A width or alpha of 0 hides it.
class LineRenderer final : public Renderer {
public:
    std::vector<Vec3> points;
    bool isLocal = true;            // `points` are in the object's own coordinates; otherwise in the world's
    bool isClosed = false;          // the last point is joined to the first
    float startWidth = 0.1f;        // units
    float endWidth = 0.1f;
    Color startColor;
    Color endColor;
    float textureLength = 0;        // units of the line until the texture repeats; 0: it covers the whole line once
    float textureStart = 0;         // where in the texture the line begins: 0.5 is its middle
    float roundness = 0;            // length of each round end, in widths of the line; 0: cut straight, 0.5: half a circle

    void SetCount(int count) { points.resize(count > 0 ? count : 0); }
    /// Ignores an index that is not there.
    void SetPoint(int index, Vec3 point);
    void SetWidth(float width) { startWidth = endWidth = width; }
    void SetColor(Color color) { startColor = endColor = color; }

    Bounds GetBounds() const override;

protected:
    void Paint(Painter& painter) const override;
    bool HasPicture() const override { return points.size() > 1; }
};

/// A trail along the way that its object has just come.
class TrailRenderer final : public Renderer {
public:
    float time = 1;                 // seconds until a point is gone
    float minDistance = 0.1f;       // units between two points
    Curve width = Curve::Constant(0.1f);    // from 0, the trail's new end at the object, to 1, where points are `time` old
    Gradient colors;                // likewise
    bool isEmitting = true;

    void Clear() { trail.clear(); }

    Bounds GetBounds() const override;
    void OnActivated() override;

protected:
    void Paint(Painter& painter) const override;
    bool HasPicture() const override { return trail.size() > 1; }

private:
    friend class Drawing;
    struct Point {
        Vec3 position;
        float age;
    };

    void Advance(float seconds);

    std::vector<Point> trail;       // the oldest first
};

} // namespace engine
