#pragma once

#include "core/types/ComponentTypes.h"
#include "world/screen/FxColorOverlay.h"

#include <deque>
#include <vector>

namespace engine { class ParticleSystem; }

namespace Vask {

class GameplayScreenFxOverlay;
class ShaderManager;

/// Priorities of the ground's tints. Only the tint with the highest one shows.
ENUM(ScreenFxPriority, LOW = 100, MIDDLE = 200, HIGH = 300)

/// An effect that was attached to the screen.
struct ScreenFxItem {
    Ref<SceneObject> fxGameObject;
    Ref<engine::ParticleSystem> fxParticleSystem;       // the first of `allFxParticleSystems`
    std::vector<Ref<engine::ParticleSystem>> allFxParticleSystems;

    explicit ScreenFxItem(SceneObject& fxObject);
    void Show() const;
    void Hide() const;
};

/// Effects that fill the screen between the battle and the interface: a tint of the ground, colours over everything, and
/// particles. The particles are made for a view that shows 16 units from top to bottom, as at the highest altitude. Those that
/// start at a lower altitude are made smaller, to fit its view. Times are seconds.
class ScreenFxCanvas : public Component {
public:
    static constexpr float UNTIL_ENDED = -1;

    Ref<ShaderManager> shaderManager;                   // tints the ground
    Ref<engine::SpriteRenderer> screenBackground, screenBackgroundEvent;
    Ref<SceneObject> backgroundFxObject;                // parent of the effects
    Ref<GameplayScreenFxOverlay> gameplayScreenOverlay;
    std::vector<FxColorOverlay> fxColorOverlays;

    void Initialize();

    // ---- the ground's tint
    /// Tints the ground in several colours by turns, for `removeTime` seconds, or with 0 until EndColorizeFXBackground gets the
    /// returned id. The id is never 0.
    int ColorizeFXBackground(ScreenFxPriority priority, float lerpTime, float removeTime, std::vector<Color> colors);
    int ColorizeFXBackground(ScreenFxPriority priority, float lerpTime, float removeTime, Color color) {
        return ColorizeFXBackground(priority, lerpTime, removeTime, std::vector{color});
    }
    /// False when there is no such tint.
    bool EndColorizeFXBackground(int colorizationID);

    // ---- overlays. Calls for an overlay that the scene lacks do nothing.
    FxColorOverlay* GetFxOverlay(FxColorOverlayID id);
    /// Fades to a colour, and with `fadeInAndOut` back again in the second half of the time.
    void ColorizeFxOverlay(FxColorOverlayID id, Color targetColor, float lerpTime, bool fadeInAndOut);
    void ColorizeFxOverlay(FxColorOverlayID id, Color startColor, Color targetColor, float lerpTime, bool fadeInAndOut);
    /// Flickers; see FxColorOverlay::Flicker.
    void ColorizeFxOverlay(FxColorOverlayID id, Color targetColor, float duration, float flickeringFadingTime, Vec2 flickerMinMax,
                           Vec2 pauseMinMax);
    void EndFxOverlay(FxColorOverlayID id);

    // ---- effects. Each is attached only once, and then found by its name, so callers can pass the template or its copy.
    /// Attaches an effect, with `instantiate` a copy of it, and returns what is attached. With `battleAreaEffect` its parent is
    /// the battle area, not the screen. Returns null if `fxObject` is null.
    SceneObject* SetFxObject(SceneObject* fxObject, bool activate = false, bool instantiate = true, bool battleAreaEffect = false);
    void DeactivateFxObject(const SceneObject* fxObject);
    /// `duration` can be UNTIL_ENDED.
    void StartScreenEffect(SceneObject* effectObject, float duration);
    /// Ends this effect, or all for null.
    void EndScreenEffect(const SceneObject* fxObject);
    void ActivateFx(ScreenFxItem& item) const;
    void DeActivateFx(ScreenFxItem& item) const { item.Hide(); }
    /// Returns the effect that was started last, or null if any has ended since.
    ScreenFxItem* GetActiveFxItem() const { return currentlyActiveItem; }
    bool backgroundFxActive() const { return inUse > 0; }

    void Tick() override;

private:
    ScreenFxItem* FindItem(const SceneObject& fxObject);
    ScreenFxItem& Attach(SceneObject& fxObject, bool battleAreaEffect);

    std::deque<ScreenFxItem> attachedObjects;           // a deque, because `currentlyActiveItem` points into it
    ScreenFxItem* currentlyActiveItem = nullptr;
    int inUse = 0;
    float fxDurationTimer = UNTIL_ENDED;
};

} // namespace Vask
