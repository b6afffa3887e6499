/*
 * Builds a comic page below its own object and runs the fades and the light around it as routines.
 * InitializeComicStripArea makes the page, ShowComicStrip fades in the background, SetStripTarget
 * brings out panels, and HideComicStrip fades it all away. There is one handle each for page fade,
 * light movement and light alpha, so a new routine replaces the old one of its kind. The index of
 * the current panel is shared: the light looks it up in each frame.
 */
#include "story/cutscenes/ComicStripArea.h"

#include "content/ResourceUtil.h"
#include "core/time/Waits.h"
#include "database/levels/LevelData.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "story/cutscenes/ComicStrip.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(ComicStripArea, UpdateBaseMono, backgroundImage, lightImage, fadeDuration, visibleColor, invisibleColor, invisibleBlack, visibleBlack,
       useLightImage)

static constexpr float areaScale = 10;      // at the highest altitude; each other altitude multiplies it by its own scaleFactor

void ComicStripArea::InitializeComicStripArea(std::string_view comicStripID, Color backgroundColor) {
    object->SetLocalScale(areaScale * ALTITUDE::GetAltitudeFromEnum(GameController::Instance()->currentLevelData->initialPlayerAltitudeEnum)->scaleFactor);
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(comicStripID, DLC::BASE_GAME);
    currentComicStrip = pattern && pattern->Get<ComicStrip>() ? engine::Instantiate(pattern, object)->Get<ComicStrip>() : nullptr;
    if (!currentComicStrip) return engine::LogError("The level goes on without its comic strip ", comicStripID);
    currentComicStrip->object->SetLocalPosition(Vec3(0));
    backgroundImage->color = invisibleBlack;
    visibleBlack = backgroundColor;
}

void ComicStripArea::Play(RoutineHandle& running, Routine routine) {
    Stop(running);
    running = Start(std::move(routine));
}

// ---- the page

void ComicStripArea::ShowComicStrip() {
    if (!currentComicStrip) return;
    // Starting the new fade stops a FadeOut that is still running, and with it the step that
    // switches the old page off, so that is done here. A page that is shown again is left as it
    // is.
    if (Ref before = std::exchange(leavingPage, nullptr); before && before != currentComicStrip) before->object->SetActive(false);
    lightImage->color = invisibleColor;
    backgroundImage->object->SetActive(true);
    if (useLightImage) lightImage->object->SetActive(true);
    Play(pageFade, FadeIn());
}

Routine ComicStripArea::FadeIn() {
    for (Tween fade(VaskTime::gameUITimeInfo, fadeDuration); fade; co_await fade.Next())
        backgroundImage->color = engine::Lerp(invisibleBlack, visibleBlack, fade.Part());
}

void ComicStripArea::HideComicStrip() {
    if (!currentComicStrip) return;
    // These routines write the light's place and alpha and the panels' colours, which FadeOut is
    // about to take over.
    Stop(lightMovement);
    Stop(lightFade);
    currentComicStrip->StopAll();
    leavingPage = currentComicStrip;
    Play(pageFade, FadeOut(currentComicStrip));
}

// The page is a parameter because InitializeComicStripArea may put another one in
// currentComicStrip before the fade ends.
Routine ComicStripArea::FadeOut(Ref<ComicStrip> page) {
    for (Tween fade(VaskTime::gameUITimeInfo, fadeDuration); fade; co_await fade.Next()) {
        const Color color = engine::Lerp(visibleColor, invisibleColor, fade.Part());
        // Panels still unseen are skipped, otherwise they would flash up at the start of the fade.
        for (const Ref<engine::SpriteRenderer>& panel : page->comicSprites)
            if (panel && panel->color != invisibleColor) panel->color = color;
        backgroundImage->color = lightImage->color = color;
    }
    for (SceneObject* part : {backgroundImage->object, lightImage->object, page->object}) part->SetActive(false);
}

// ---- its panels

void ComicStripArea::SetStripTarget(int comicSpriteIndex, float duration, float lightDuration, bool show, bool hideOthers) {
    // Set even without `show`: a light already on its way turns to this panel, because MoveLight
    // asks for its target in each frame.
    currentActiveSpriteIndex = comicSpriteIndex;
    if (!show || !currentComicStrip) return;
    currentComicStrip->ShowSprite(comicSpriteIndex, duration, true);
    if (useLightImage) {
        lightImage->color = visibleColor.WithAlpha(visibleColor.a * currentLightAlpha);
        Play(lightMovement, MoveLight(lightDuration));
    }
    // The others take half of the page's fade, 1 second with the default of 2. ShowSprite ignores
    // those that are not fully visible.
    for (int i = 0; hideOthers && i < std::ssize(currentComicStrip->comicSprites); ++i)
        if (i != comicSpriteIndex) currentComicStrip->ShowSprite(i, fadeDuration / 2, false);
}

SceneObject* ComicStripArea::GetActiveComicTransform() const {
    const engine::SpriteRenderer* panel = currentComicStrip ? currentComicStrip->Panel(currentActiveSpriteIndex) : nullptr;
    return panel ? panel->object : object;
}

void ComicStripArea::TriggerComicStripClip(std::string_view animationID) {
    if (currentComicStrip && currentComicStrip->comicAnimator) currentComicStrip->comicAnimator->SetTrigger(animationID);
}

// ---- the light

Routine ComicStripArea::MoveLight(float duration) {
    const Vec3 start = lightImage->object->Position();
    for (Tween glide(VaskTime::gameUITimeInfo, duration); glide; co_await glide.Next())
        lightImage->object->SetPosition(engine::Lerp(start, GetActiveComicTransform()->Position(), glide.Part()));
    // A page tied to the camera moves on after the glide, so the light keeps following until it is
    // stopped or the page is no longer tied.
    for (; currentComicStrip && currentComicStrip->anchorToCamCenter; co_await NextFrame())
        lightImage->object->SetPosition(GetActiveComicTransform()->Position());
}

void ComicStripArea::UpdateLightAlpha(float newAlphaValue) {
    if (useLightImage && newAlphaValue != currentLightAlpha) Play(lightFade, FadeLight(newAlphaValue));
}

Routine ComicStripArea::FadeLight(float targetLightAlpha) {
    // Begins at the present alpha, so a fade that replaces another one goes on from where that one
    // stopped.
    const float initialLightAlpha = currentLightAlpha;
    for (Tween fade(VaskTime::levelExecution, 1); fade; co_await fade.Next())
        lightImage->color.a = currentLightAlpha = engine::Lerp(initialLightAlpha, targetLightAlpha, fade.Part());
}

void ComicStripArea::ShowHole(bool show, float scaleFactor) {
    object->SetLocalScale(areaScale * CameraSystem::Instance()->currentAltitude->scaleFactor);
    SceneObject& light = *lightImage->object;
    lightImage->color = show ? visibleColor : invisibleColor;
    if (show) light.SetLocalPosition(Vec3(0));
    // The factor multiplies the present scale, so calls build on each other: 2 when showing and
    // 0.5 when hiding gives the old size back.
    light.SetLocalScale(light.LocalScale() * scaleFactor);
    light.SetActive(show);
}

} // namespace Vask
