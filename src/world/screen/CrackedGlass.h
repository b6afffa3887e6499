#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class CanvasGroup;
class RectTransform;
}

namespace Vask {

class PlayerAircraft;

/// The glass in front of the battle. It cracks as the players' total health falls.
class CrackedGlass : public Component {
public:
    // The cracks, at their full size. As health falls, they appear in reverse order: the last one of each list comes first.
    std::vector<Ref<SceneObject>> glassCrackObjects;        // these grow
    std::vector<Ref<SceneObject>> glassCrackHoleObjects;    // these appear at once
    float startingRange = 0.75f;                            // the first crack appears at about this fraction of the full health

    void InitializeGlassCrackSystem(const std::vector<PlayerAircraft*>& aircrafts);
    /// Shows the cracks that the players' health calls for.
    void UpdateCracks();
    /// Fades the glass out within a second, and then removes the cracks. With `instant` there is no fade, and the
    /// cracks stay until the glass is invisible for another reason.
    void ResetCracks(bool instant);
    void EndGlassCrackSystem() { ResetCracks(false); }
    void OnRevivePlayer() { ResetCracks(false); }

    /// Fades the glass to this alpha within a second. A fade to 0 may also remove the cracks, see ResetCracks.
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
    float crackStep = 1;                                    // health lost from one crack to the next
    bool clearsWhenUnseen = false;

    Ref<engine::CanvasGroup> myCanvasGroup;
    bool updateAlpha = false;
    float oldAlphaValue = 0, newAlphaValue = 0;
    float alphaTimer = 0;
};

} // namespace Vask
