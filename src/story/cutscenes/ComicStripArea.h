#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Shows comic strips in the middle of a level.
class ComicStripArea : public Singleton<ComicStripArea> {
public:
    /// The panel that is shown, else the whole area.
    SceneObject* GetActiveComicTransform() const { return object; }
    /// The light that lies over the battle when a boss has left something.
    void ShowHole(bool /*show*/, float /*scaleFactor*/) {}
};

} // namespace Vask
