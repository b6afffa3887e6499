#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Static.h"

#include <vector>

namespace engine {
class CanvasGroup;
class Image;
}

namespace Vask {

class PlayerAircraft;

/// Parts of the display that fade together.
struct ObfuscatorObject {
    std::vector<Ref<engine::CanvasGroup>> groupToFade;
    std::vector<Ref<engine::Image>> obfuscatingImages;      // invisible; they count while they are switched on

    bool covers = false;                // at the last check
    float fadingTimer = 0;              // seconds: 0 is opaque

    void UpdateFading(float deltaTime);
};

/// Makes those parts of the display pale that a player's aircraft flies behind, or anything else that one has to see.
class AntiObfuscator : public Component {
public:
    static constexpr float FADE_OUT_ALPHA = 0.2f;
    static constexpr float FADING_DURATION = 0.333f, CHECK_DURATION = 0.4f;     // seconds

    std::vector<ObfuscatorObject> obfuscatingElements;
    Ref<engine::Image> BossObfuscator, DashObfuscator;      // among their images

    /// One more player's aircraft that it watches while it lives, until the level is won or lost.
    void Initialize(SceneObject* aircraft);
    /// One more part of the display, with a group and a reach of its own; what stands around it may fade with it.
    void Add(const SceneObject& part, const SceneObject* around = nullptr);
    /// Nor may a warning, a target or a light be hidden, while it is active and has a size. It reaches so many units ahead.
    static void KeepInSight(SceneObject& object, float ahead = 0);
    void ToggleObfuscatorInteraction(bool enabled);
    void EnableObfuscatorInteraction() { ToggleObfuscatorInteraction(true); }
    void DisableObfuscatorInteraction() { ToggleObfuscatorInteraction(false); }
    void ToggleBossObfuscator(bool isBossFight);
    void ToggleDashObfuscator(bool dashAvailable);

    void Tick() override;

private:
    struct Sight {
        Ref<SceneObject> object;
        float ahead;
    };

    std::vector<Vec2> PixelsToSee() const;
    void Check();

    std::vector<Ref<PlayerAircraft>> players;
    float checkTimer = 0;
    static inline engine::LevelStatic<std::vector<Sight>> sights;
};

} // namespace Vask
