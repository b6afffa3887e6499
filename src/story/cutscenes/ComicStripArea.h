#pragma once

#include "core/Singleton.h"

#include <string_view>

namespace engine { class SpriteRenderer; }

namespace Vask {

class ComicStrip;

/// Lays a page of a comic over the battle. Its panels come one by one, and a spot of light glides to the newest.
/// Durations are seconds. Without a page, the functions for pages and panels do nothing.
class ComicStripArea : public Singleton<ComicStripArea> {
public:
    Ref<engine::SpriteRenderer> backgroundImage;
    Ref<engine::SpriteRenderer> lightImage;     // a dark picture with a hole, which looks like a spot of light
    float fadeDuration = 2;                     // of the whole page
    Color visibleColor{1, 1, 1, 1}, invisibleColor{1, 1, 1, 0};
    Color invisibleBlack{0, 0, 0, 0}, visibleBlack{0.5f, 0.5f, 0.5f, 1};        // of the background
    bool useLightImage = true;

    Ref<ComicStrip> currentComicStrip;

    /// Makes the page from a template among the resources, but does not show it yet.
    void InitializeComicStripArea(std::string_view comicStripID, Color backgroundColor);
    void ShowComicStrip();
    void HideComicStrip();
    /// Makes a panel the current one. With `show` it appears, and the light glides to it.
    void SetStripTarget(int comicSpriteIndex, float duration, float lightDuration, bool show, bool hideOthers);
    void TriggerComicStripClip(std::string_view animationID);
    /// Fades the light to this alpha within a second.
    void UpdateLightAlpha(float newAlphaValue);
    /// Shows or hides the light without a page, to point out a boss's drops.
    void ShowHole(bool show, float scaleFactor);

    /// Returns the current panel, or the whole area if there is none.
    SceneObject* GetActiveComicTransform() const;
    int GetActiveComicIndex() const { return currentActiveSpriteIndex; }

private:
    void Play(RoutineHandle& running, Routine routine);
    Routine FadeIn();
    Routine FadeOut(Ref<ComicStrip> page);
    Routine MoveLight(float duration);
    Routine FadeLight(float targetLightAlpha);

    int currentActiveSpriteIndex = 0;
    float currentLightAlpha = 1;
    Ref<ComicStrip> leavingPage;
    RoutineHandle pageFade, lightMovement, lightFade;
};

} // namespace Vask
