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

/// Lets the map go on for ever: when the view reaches its top, a second camera shows the beginning above it.
class LevelBackgroundLooper : public Singleton<LevelBackgroundLooper> {
public:
    Ref<engine::Camera> backgroundCamera;
    Ref<engine::Camera> auxCamera;

    float levelTop = 0;                     // height of the map
    bool DelayedGuMotionReset = false;
    engine::Event<> onBackgroundLoop;       // the view is at the beginning again

    /// Once a level.
    void Initialize(const std::vector<Ref<engine::SpriteRenderer>>& mapSpriteRenderer);
    /// Late in every frame. It may be any height, below 0 too.
    void SetBackgroundCam(Vec3 scrollpos);

    /// The second one while it is on.
    engine::Camera* GetBackgroundCameraReference() const;
    /// Where in the battle a place on the map is seen.
    static Vec3 PlaceInBattle(Vec3 onMap);
    /// Whether a place on the map is seen. Edges are.
    bool IsVisibleInBackground(Vec2 position) const;
    /// Whether ground units that are seen whole must wait before they go back to their beginnings.
    bool DelayedGuMotionResetCheck(Vec2 topRight, Vec2 bottomLeft) const;

private:
    void SetBackgroundCamSize();

    bool isInitialized = false;
    bool auxCameraWasEnabled = false;
    engine::Bounds mainView;                // of the last update
    engine::Bounds auxView;
};

} // namespace Vask
