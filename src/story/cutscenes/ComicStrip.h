#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Animator;
class SpriteRenderer;
}

namespace Vask {

/// A page of a comic. Its panels are unseen until the level shows them.
class ComicStrip : public Component {
public:
    Ref<engine::Animator> comicAnimator;        // may be null; begins to play with the first panel
    std::vector<Ref<engine::SpriteRenderer>> comicSprites;
    Color invisibleColor{1, 1, 1, 0};
    Color visibleColor{1, 1, 1, 1};
    bool anchorToCamCenter = false;

    /// Null for a number that the page does not have.
    engine::SpriteRenderer* Panel(int index) const;
    /// Shows or hides a panel within `duration` seconds. Does nothing while the panel is fading.
    void ShowSprite(int spriteIndex, float duration, bool show);

    void OnCreate() override;
    void LateTick() override;

private:
    static Routine Fade(Ref<engine::SpriteRenderer> panel, Color from, Color to, float duration);
};

} // namespace Vask
