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

/// Parts of the HUD that fade together.
struct ObfuscatorObject {
    std::vector<Ref<engine::CanvasGroup>> groupToFade;
    std::vector<Ref<engine::Image>> obfuscatingImages;      // invisible; each enabled one is an area that the parts cover

    bool covers = false;                // the parts fade: players have to see something behind them, or a crate's card
    float fadingTimer = 0;              // seconds into the fade; at 0 the parts are opaque

    void UpdateFading(float deltaTime);
};

/// Fades parts of the HUD while a player's aircraft, or something else that players have to see, is behind them. All parts
/// fade for a crate's card, which shows in the middle of the screen what a crate has given.
class AntiObfuscator : public Component {
public:
    static constexpr float FADE_OUT_ALPHA = 0.2f;
    static constexpr float FADING_DURATION = 0.333f, CHECK_DURATION = 0.4f;     // seconds

    std::vector<ObfuscatorObject> obfuscatingElements;
    Ref<engine::Image> BossObfuscator, DashObfuscator;      // two of the obfuscatingImages

    /// Lets the HUD fade over this player's aircraft, too, until the level is won or lost.
    void Initialize(SceneObject* aircraft);
    /// Adds a part of the HUD that has a CanvasGroup. Its child "Reach" is the area that the part covers. Without
    /// this child the part fades only for a crate's card. A second object, `around`, fades together with the part.
    void Add(const SceneObject& part, const SceneObject* around = nullptr);
    /// Lets the HUD fade over this object, too, such as a warning, a target or a light, while it is active and not scaled
    /// to 0. The object is `ahead` units long, from its position forwards.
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
