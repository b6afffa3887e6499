/*
 * Keeps the panels of a comic page invisible until asked, then fades them on the UI clock. A
 * panel's own colour is its state: ShowSprite starts a fade only from the exact colour at the
 * other end, so nothing else records which panels are out. If anchorToCamCenter is set, the page
 * also follows the camera.
 */
#include "story/cutscenes/ComicStrip.h"

#include "core/time/Waits.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(ComicStrip, Component, comicAnimator, comicSprites, invisibleColor, visibleColor, anchorToCamCenter)

void ComicStrip::OnCreate() {
    for (const Ref<engine::SpriteRenderer>& panel : comicSprites)
        if (panel) panel->color = invisibleColor;
    if (comicAnimator) comicAnimator->SetEnabled(false);
}

engine::SpriteRenderer* ComicStrip::Panel(int index) const {
    return index >= 0 && index < std::ssize(comicSprites) ? comicSprites[std::size_t(index)].Get() : nullptr;
}

void ComicStrip::ShowSprite(int spriteIndex, float duration, bool show) {
    if (comicAnimator && !comicAnimator->IsEnabled()) {
        comicAnimator->SetEnabled(true);
        comicAnimator->Play();
    }
    const Color from = show ? invisibleColor : visibleColor, to = show ? visibleColor : invisibleColor;
    if (auto* panel = Panel(spriteIndex); panel && panel->color == from && object->IsActive()) Start(Fade(panel, from, to, duration));
}

Routine ComicStrip::Fade(Ref<engine::SpriteRenderer> panel, Color from, Color to, float duration) {
    // The last step writes `to` itself and not a computed colour, because ShowSprite compares
    // colours exactly and a rounding error would keep the panel from fading back.
    for (Tween fade(VaskTime::gameUITimeInfo, duration); fade; co_await fade.Next())
        panel->color = fade.Part() < 1 ? engine::Lerp(from, to, fade.Part()) : to;
}

void ComicStrip::LateTick() {
    if (Ref camera = CameraSystem::Instance(); camera && anchorToCamCenter)
        object->SetPosition(Vec3(Vec2(camera->currentCameraPosition), object->Position().z));
}

} // namespace Vask
