#pragma once

#include "engine/base/Math.h"
#include "engine/ui/CanvasGroup.h"

namespace engine {

class Canvas;
class Graphic;
class RectTransform;

/// Goes over what a canvas shows, from the hindmost graphic to the top-most.
class CanvasWalk {
public:
    void Over(const Canvas& canvas);

protected:
    ~CanvasWalk() = default;
    /// Called for each graphic. `view` is the part of the world in which it may be seen.
    virtual void See(Graphic& graphic, const RectTransform& rectangle, const CanvasGroup::State& state, const Rect& view) = 0;

private:
    void Visit(SceneObject& object, CanvasGroup::State state, const Rect& view);

    const Canvas* top = nullptr;
};

} // namespace engine
