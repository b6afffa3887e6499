/*
 * Shows or hides the island through its sprite's colour, at once or as a fade.
 */
#include "frontend/screens/levels/MenuSecretIsland.h"

#include "core/time/Waits.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "frontend/widgets/MenuMotions.h"

namespace Vask {

FIELDS(MenuSecretIsland, Component, m_FadingTime)

void MenuSecretIsland::ShowMap(bool show, bool instant) {
    // A fade still running would overwrite the new colour.
    Stop(fading);
    if (instant) object->Get<engine::SpriteRenderer>()->color = WhiteIf(show);
    else fading = Start(FadeIsland(WhiteIf(show), m_FadingTime));
}

Routine MenuSecretIsland::FadeIsland(Color targetColor, float seconds) {
    auto* sprite = object->Get<engine::SpriteRenderer>();
    // Starting from the present colour lets a fade turn round halfway without a jump.
    const Color from = sprite->color;
    for (Tween fade = Tween::InMenu(seconds); fade; co_await fade.Next()) sprite->color = engine::Lerp(from, targetColor, fade.Part());
}

} // namespace Vask
