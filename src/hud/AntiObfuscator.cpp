#include "hud/AntiObfuscator.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"

#include <algorithm>

namespace Vask {

FIELDS(ObfuscatorObject, void, groupToFade, obfuscatingImages)
FIELDS(AntiObfuscator, Component, obfuscatingElements, BossObfuscator, DashObfuscator)

void ObfuscatorObject::UpdateFading(float deltaTime) {
    const float former = fadingTimer;
    fadingTimer = std::clamp(former + (covers ? deltaTime : -deltaTime), 0.0f, AntiObfuscator::FADING_DURATION);
    if (fadingTimer == former) return;
    for (const Ref<engine::CanvasGroup>& group : groupToFade)
        if (group) group->alpha = std::lerp(1.0f, AntiObfuscator::FADE_OUT_ALPHA, fadingTimer / AntiObfuscator::FADING_DURATION);
}

void AntiObfuscator::Initialize(SceneObject* playerOneTransform) {
    antiObfuscatingObject = playerOneTransform;
    EnableObfuscatorInteraction();
    Ref game = GameController::Instance();
    game->onGameOver.AddUnique(this, &AntiObfuscator::DisableObfuscatorInteraction);
    game->onLevelSucceeded.AddUnique(this, &AntiObfuscator::DisableObfuscatorInteraction);
}

void AntiObfuscator::ToggleObfuscatorInteraction(bool enabled) {
    for (const ObfuscatorObject& element : obfuscatingElements)
        for (const Ref<engine::Image>& image : element.obfuscatingImages)
            if (image) image->SetEnabled(enabled);
}

void AntiObfuscator::ToggleBossObfuscator(bool isBossFight) {
    if (BossObfuscator) BossObfuscator->SetEnabled(isBossFight);
}

void AntiObfuscator::ToggleDashObfuscator(bool dashAvailable) {
    if (DashObfuscator) DashObfuscator->SetEnabled(dashAvailable);
}

void AntiObfuscator::Tick() {
    if (!antiObfuscatingObject) return;
    const float step = VaskTime::gameplayAndFX.deltaTime;
    checkTimer += step;
    if (checkTimer >= CHECK_DURATION) Check();
    for (ObfuscatorObject& element : obfuscatingElements) element.UpdateFading(step);
}

// The images are no targets of rays: a finger has to steer through them.
void AntiObfuscator::Check() {
    checkTimer = 0;
    const Vec2 pixel = VaskUtil::WorldToScreenPoint(antiObfuscatingObject->Position());
    for (ObfuscatorObject& element : obfuscatingElements)
        element.covers = std::ranges::any_of(element.obfuscatingImages, [&](const Ref<engine::Image>& image) {
            return image && image->IsEnabled() && image->object->IsActive() && image->Rectangle().ContainsPixel(pixel);
        });
}

} // namespace Vask
