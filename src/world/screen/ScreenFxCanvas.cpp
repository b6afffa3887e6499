/*
 * Attaches effect objects to the screen or the battle area, scales them to the camera's altitude
 * and shows them, for a set time or until they are ended. StartScreenEffect goes through
 * SetFxObject, which finds or attaches the item, and ActivateFx, which scales and shows it. Tick
 * advances the colour overlays and then one countdown that all screen effects share. Tints of the
 * ground are passed on to the shader manager.
 */
#include "world/screen/ScreenFxCanvas.h"

#include "core/time/VaskTime.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/ShaderManager.h"
#include "world/screen/GameplayScreenFxOverlay.h"

#include <algorithm>

namespace Vask {

FIELDS(ScreenFxCanvas, Component, shaderManager, screenBackground, screenBackgroundEvent, backgroundFxObject, gameplayScreenOverlay,
       fxColorOverlays)

ScreenFxItem::ScreenFxItem(SceneObject& fxObject) : fxGameObject(&fxObject) {
    for (auto* system : fxObject.GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) allFxParticleSystems.push_back(system);
    if (!allFxParticleSystems.empty()) fxParticleSystem = allFxParticleSystems.front();
}

void ScreenFxItem::Show() const {
    // The object is switched on before its particles play. Hide does the reverse and stops them
    // first.
    if (fxGameObject) fxGameObject->SetActive(true);
    if (fxParticleSystem) fxParticleSystem->Play();
}

void ScreenFxItem::Hide() const {
    if (fxParticleSystem) fxParticleSystem->Stop();
    if (fxGameObject) fxGameObject->SetActive(false);
}

void ScreenFxCanvas::Initialize() {
    if (shaderManager) shaderManager->Initialize(false);
    // Tick's countdown rests until the next StartScreenEffect.
    inUse = 0;
}

void ScreenFxCanvas::Tick() {
    if (VaskTime::isPaused) return;
    for (FxColorOverlay& overlay : fxColorOverlays) overlay.Update(VaskTime::gameplayAndFX.deltaTime);

    // Comparing floats exactly works here, because the countdown stops at 0 and cannot reach
    // UNTIL_ENDED by itself.
    if (!backgroundFxActive() || fxDurationTimer == UNTIL_ENDED) return;
    fxDurationTimer = std::max(0.0f, fxDurationTimer - VaskTime::generalUITimeInfo.deltaTime);
    if (fxDurationTimer > 0 || !currentlyActiveItem) return;
    // Null hides every attached effect, not just the one that was started last.
    EndScreenEffect(nullptr);
    fxDurationTimer = UNTIL_ENDED;
}

// ---- the ground's tint

int ScreenFxCanvas::ColorizeFXBackground(ScreenFxPriority priority, float lerpTime, float removeTime, std::vector<Color> colors) {
    if (!shaderManager) return ShaderManager::Refused;
    // The enum's number is the priority itself, so HIGH arrives as 300.
    return shaderManager->AddColorAction(int(priority), lerpTime, true, 1, removeTime, true, false, std::move(colors));
}

bool ScreenFxCanvas::EndColorizeFXBackground(int colorizationID) { return shaderManager && shaderManager->RemoveColorAction(colorizationID); }

// ---- overlays

FxColorOverlay* ScreenFxCanvas::GetFxOverlay(FxColorOverlayID id) {
    const auto found = std::ranges::find(fxColorOverlays, id, &FxColorOverlay::fxColorID);
    return found == fxColorOverlays.end() ? nullptr : &*found;
}

void ScreenFxCanvas::ColorizeFxOverlay(FxColorOverlayID id, Color targetColor, float lerpTime, bool fadeInAndOut) {
    // Starts from the colour on screen, so that a fade which interrupts another does not jump.
    if (FxColorOverlay* overlay = GetFxOverlay(id)) overlay->Fade(overlay->GetColor(), targetColor, lerpTime, fadeInAndOut);
}

void ScreenFxCanvas::ColorizeFxOverlay(FxColorOverlayID id, Color startColor, Color targetColor, float lerpTime, bool fadeInAndOut) {
    if (FxColorOverlay* overlay = GetFxOverlay(id)) overlay->Fade(startColor, targetColor, lerpTime, fadeInAndOut);
}

void ScreenFxCanvas::ColorizeFxOverlay(FxColorOverlayID id, Color targetColor, float duration, float flickeringFadingTime,
                                       Vec2 flickerMinMax, Vec2 pauseMinMax) {
    if (FxColorOverlay* overlay = GetFxOverlay(id)) overlay->Flicker(targetColor, duration, flickeringFadingTime, flickerMinMax, pauseMinMax);
}

void ScreenFxCanvas::EndFxOverlay(FxColorOverlayID id) {
    if (FxColorOverlay* overlay = GetFxOverlay(id)) overlay->End();
}

// ---- effects

ScreenFxItem* ScreenFxCanvas::FindItem(const SceneObject& fxObject) {
    const std::string& name = fxObject.name.Text();
    // Instantiate marks a copy with this suffix. A template "Smoke" thus finds its copy
    // "Smoke(Clone)", and the copy finds itself by its own name. Two different effects must not
    // share a name, or the second would be taken for the first.
    const std::string nameOfCopy = name + "(Clone)";
    for (ScreenFxItem& item : attachedObjects)
        if (item.fxGameObject && (item.fxGameObject->name.Text() == name || item.fxGameObject->name.Text() == nameOfCopy)) return &item;
    return nullptr;
}

ScreenFxItem& ScreenFxCanvas::Attach(SceneObject& fxObject, bool battleAreaEffect) {
    Ref area = BattleArea::Instance();
    // Stays off until ActivateFx has set its size.
    fxObject.SetActive(false);
    fxObject.SetLayerOfAll(object->Layer());
    // Falls back to the screen's own parent object if there is no battle area.
    fxObject.SetParent(battleAreaEffect && area ? area->object : backgroundFxObject.Get(), engine::KeepLocal);
    fxObject.SetLocalPosition(Vec3(0));
    return attachedObjects.emplace_back(fxObject);
}

SceneObject* ScreenFxCanvas::SetFxObject(SceneObject* fxObject, bool activate, bool instantiate, bool battleAreaEffect) {
    if (!fxObject) return nullptr;
    ScreenFxItem* item = FindItem(*fxObject);
    // `instantiate` and `battleAreaEffect` count only when an effect is first attached. Later
    // calls return the attached object under the parent it already has.
    if (!item) item = &Attach(instantiate ? *engine::Instantiate(fxObject) : *fxObject, battleAreaEffect);
    if (activate) {
        currentlyActiveItem = item;
        ActivateFx(*item);
    }
    return item->fxGameObject.Get();
}

void ScreenFxCanvas::DeactivateFxObject(const SceneObject* fxObject) {
    if (ScreenFxItem* item = fxObject ? FindItem(*fxObject) : nullptr) item->Hide();
}

void ScreenFxCanvas::ActivateFx(ScreenFxItem& item) const {
    if (!item.fxGameObject) return;
    Ref cameras = CameraSystem::Instance();
    const float size = cameras ? float(cameras->currentAltitude->scaleFactor) : 1;
    const Vec2 above = backgroundFxObject ? Vec2(backgroundFxObject->Scale()) : Vec2(1);
    // Dividing by the parent's scale cancels it. With a scale factor of 0.5 and a parent scale of
    // 2, the local scale is 0.25 and the effect appears at 0.5.
    item.fxGameObject->SetLocalScale(Vec3(size / above, 1));
    // Systems with LOCAL scaling heed only their own object's scale, so the size is set on each of
    // them, 10% larger: 0.55 for a factor of 0.5.
    for (const auto& system : item.allFxParticleSystems)
        if (system && system->scaling == engine::ParticleScaling::LOCAL) system->object->SetLocalScale(size * 1.1f);
    item.Show();
}

void ScreenFxCanvas::StartScreenEffect(SceneObject* effectObject, float duration) {
    if (!effectObject) return;
    ++inUse;
    SetFxObject(effectObject, true);
    // Replaces the time left for an earlier effect, as there is only one timer.
    fxDurationTimer = duration;
}

void ScreenFxCanvas::EndScreenEffect(const SceneObject* fxObject) {
    if (fxObject) DeactivateFxObject(fxObject);
    else std::ranges::for_each(attachedObjects, &ScreenFxItem::Hide);
    currentlyActiveItem = nullptr;
    // Without the lower limit, one surplus call would leave -1, and the next start would only
    // reach 0, so Tick would not count down its duration.
    inUse = std::max(0, inUse - 1);
}

} // namespace Vask
