#pragma once

#include "core/Singleton.h"
#include "engine/base/Bounds.h"
#include "engine/object/Event.h"

#include <vector>

namespace engine {
class Camera;
class SpriteRenderer;
}

namespace Vask {

/// Lets the map go on for ever: when the view reaches the map's top, a second camera shows the map's beginning above it.
class LevelBackgroundLooper : public Singleton<LevelBackgroundLooper> {
public:
    Ref<engine::Camera> backgroundCamera;
    Ref<engine::Camera> auxCamera;

    float levelTop = 0;                     // height of the map
    /// If set, ground units that have moved do not jump back to their home while players can see it.
    bool DelayedGuMotionReset = false;
    engine::Event<> onBackgroundLoop;       // the view is at the beginning again

    /// Called once per level.
    void Initialize(const std::vector<Ref<engine::SpriteRenderer>>& mapSpriteRenderer);
    /// Called late in every frame. `scrollpos` can have any height, even below 0.
    void SetBackgroundCam(Vec3 scrollpos);

    /// Returns the second camera while it is enabled, otherwise the first.
    engine::Camera* GetBackgroundCameraReference() const;
    /// Returns where in the battle players see a place on the map. The map has cameras and coordinates of its own.
    static Vec3 PlaceInBattle(Vec3 onMap);
    /// Whether a place on the map is in view, edges included.
    bool IsVisibleInBackground(Vec2 position) const;
    /// Whether a ground unit must wait before it jumps home: `DelayedGuMotionReset` is set, and this area around its home is
    /// wholly in view.
    bool DelayedGuMotionResetCheck(Vec2 topRight, Vec2 bottomLeft) const;

private:
    void SetBackgroundCamSize();

    bool isInitialized = false;
    bool auxCameraWasEnabled = false;
    engine::Bounds mainView;                // of the last update
    engine::Bounds auxView;
};

} // namespace Vask
