#pragma once

#include "core/types/ComponentTypes.h"
#include "world/screen/FxColorOverlay.h"

#include <deque>
#include <vector>

namespace engine { class ParticleSystem; }

namespace Vask {

class GameplayScreenFxOverlay;
class ShaderManager;

/// Of tints: the highest one shows.
ENUM(ScreenFxPriority, LOW = 100, MIDDLE = 200, HIGH = 300)

/// An effect that was attached to the screen.
struct ScreenFxItem {
    Ref<SceneObject> fxGameObject;
    Ref<engine::ParticleSystem> fxParticleSystem;       // the first of them all
    std::vector<Ref<engine::ParticleSystem>> allFxParticleSystems;

    explicit ScreenFxItem(SceneObject& fxObject);
    void Show() const;
    void Hide() const;
};

/// Effects that fill the screen between the battle and the interface: a tint of the ground, colours over everything, and
/// particles. These are made for the view from the highest altitude, 16 units high. Times are seconds.
class ScreenFxCanvas : public Component {
public:
    static constexpr float UNTIL_ENDED = -1;

    Ref<ShaderManager> shaderManager;                   // tints the ground
    Ref<engine::SpriteRenderer> screenBackground, screenBackgroundEvent;
    Ref<SceneObject> backgroundFxObject;                // effects hang on it
    Ref<GameplayScreenFxOverlay> gameplayScreenOverlay;
    std::vector<FxColorOverlay> fxColorOverlays;

    void Initialize();

    // ---- the ground's tint
    /// Several colours show in turn. It stays unless `removeTime` is above 0. Its id is never 0.
    int ColorizeFXBackground(ScreenFxPriority priority, float lerpTime, float removeTime, std::vector<Color> colors);
    int ColorizeFXBackground(ScreenFxPriority priority, float lerpTime, float removeTime, Color color) {
        return ColorizeFXBackground(priority, lerpTime, removeTime, std::vector{color});
    }
    /// False when there is no such tint.
    bool EndColorizeFXBackground(int colorizationID);

    // ---- overlays. Nothing happens with one that the scene lacks.
    FxColorOverlay* GetFxOverlay(FxColorOverlayID id);
    /// With `fadeInAndOut` half of the time is for the way back.
    void ColorizeFxOverlay(FxColorOverlayID id, Color targetColor, float lerpTime, bool fadeInAndOut);
    void ColorizeFxOverlay(FxColorOverlayID id, Color startColor, Color targetColor, float lerpTime, bool fadeInAndOut);
    /// Flickers: so many flashes, then so many seconds of pause.
    void ColorizeFxOverlay(FxColorOverlayID id, Color targetColor, float duration, float flickeringFadingTime, Vec2 flickerMinMax,
                           Vec2 pauseMinMax);
    void EndFxOverlay(FxColorOverlayID id);

    // ---- effects. One is attached once, and known by its name from then on: template and copy mean the same.
    /// Gives what is attached: a copy with `instantiate`. Null for null.
    SceneObject* SetFxObject(SceneObject* fxObject, bool activate = false, bool instantiate = true, bool battleAreaEffect = false);
    void DeactivateFxObject(const SceneObject* fxObject);
    void StartScreenEffect(SceneObject* effectObject, float duration);
    /// Null ends them all.
    void EndScreenEffect(const SceneObject* fxObject);
    void ActivateFx(ScreenFxItem& item) const;
    void DeActivateFx(ScreenFxItem& item) const { item.Hide(); }
    /// The one started last, or null.
    ScreenFxItem* GetActiveFxItem() const { return currentlyActiveItem; }
    bool backgroundFxActive() const { return inUse > 0; }

    void Tick() override;

private:
    ScreenFxItem* FindItem(const SceneObject& fxObject);
    ScreenFxItem& Attach(SceneObject& fxObject, bool battleAreaEffect);

    std::deque<ScreenFxItem> attachedObjects;           // they stay where they are
    ScreenFxItem* currentlyActiveItem = nullptr;
    int inUse = 0;
    float fxDurationTimer = UNTIL_ENDED;
};

} // namespace Vask
