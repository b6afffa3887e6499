#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class CanvasGroup;
class RectTransform;
}

namespace Vask {

class PlayerAircraft;

/// The pane in front of the battle, which cracks as the players together lose health. It has a canvas group.
class CrackedGlass : public Component {
public:
    // Widgets at their full size. The last ones come first.
    std::vector<Ref<SceneObject>> glassCrackObjects;        // these grow
    std::vector<Ref<SceneObject>> glassCrackHoleObjects;    // these are there at once
    float startingRange = 0.75f;                            // the part of the health over which they are spread

    void InitializeGlassCrackSystem(const std::vector<PlayerAircraft*>& aircrafts);
    /// As the health calls for.
    void UpdateCracks();
    /// The pane fades and is whole again. With `instant` that happens whenever it is out of sight next.
    void ResetCracks(bool instant);
    void EndGlassCrackSystem() { ResetCracks(false); }
    void OnRevivePlayer() { ResetCracks(false); }

    /// Within a second.
    void SetGlassCrackSystemAlpha(float newAlpha);
    float GetCanvasAlpha() const;
    float GetCurrentPlayersHealthTotal() const;

    void OnCreate() override;
    void Tick() override;
    void OnTeardown() override;

private:
    struct GlassCrack {
        Ref<engine::RectTransform> crackTransform;
        Ref<engine::CanvasGroup> crackCanvasGroup;          // may be missing
        Vec2 crackMaxSize;
        bool isHole = false;
        bool currentlyShown = false;
        float grown = 0;                                    // 0..1, size and alpha
        float grownBefore = 0;
        float secondsLeft = 0;                              // of growing or shrinking

        void Draw(float newGrown);
        void Update(float step);
    };

    void AddCrack(SceneObject& widget, bool isHole);
    void ForgetPlayers();

    std::vector<GlassCrack> glassCracks;
    std::vector<Ref<PlayerAircraft>> playerAircrafts;
    float crackStep = 1;                                    // health from one to the next
    bool clearsWhenUnseen = false;

    Ref<engine::CanvasGroup> myCanvasGroup;
    bool updateAlpha = false;
    float oldAlphaValue = 0, newAlphaValue = 0;
    float alphaTimer = 0;
};

} // namespace Vask
