#include "hud/AntiObfuscator.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "missions/mapobjects/InteractiveMapObject.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/aircraft/PlayerAircraft.h"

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

void AntiObfuscator::Initialize(SceneObject* aircraft) {
    players.push_back(aircraft->Get<PlayerAircraft>());
    EnableObfuscatorInteraction();
    Ref game = GameController::Instance();
    game->onGameOver.AddUnique(this, &AntiObfuscator::DisableObfuscatorInteraction);
    game->onLevelSucceeded.AddUnique(this, &AntiObfuscator::DisableObfuscatorInteraction);
}

void AntiObfuscator::Add(const SceneObject& part, const SceneObject* around) {
    const SceneObject* reach = part.Find("Reach");
    ObfuscatorObject& element = obfuscatingElements.emplace_back();
    for (const SceneObject* each : {&part, around})
        if (each) element.groupToFade.push_back(each->Get<engine::CanvasGroup>());
    if (reach) element.obfuscatingImages.push_back(reach->Get<engine::Image>());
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
    if (players.empty()) return;
    // While a card in the middle of the screen shows what a crate has given, all parts of the HUD fade, so that none shines
    // through the card. Game time almost stands still then, so they fade in real time.
    const bool isCardShown = DisplayQualityCrateOrganizer::IsCardShown();
    const float step = isCardShown ? VaskTime::generalUITimeInfo.deltaTime : VaskTime::gameplayAndFX.deltaTime;
    checkTimer += step;
    if (isCardShown)
        for (ObfuscatorObject& element : obfuscatingElements) element.covers = true;
    else if (checkTimer >= CHECK_DURATION) Check();
    for (ObfuscatorObject& element : obfuscatingElements) element.UpdateFading(step);
}

void AntiObfuscator::KeepInSight(SceneObject& object, float ahead) {
    std::erase_if(*sights, [&](const Sight& sight) { return !sight.object || sight.object.Get() == &object; });
    sights->push_back({&object, ahead});
}

// Whether players have to see this object now. They have to see a mission's target only while the mission runs and the target
// reacts to aircraft that touch it.
static bool HasToBeSeen(const SceneObject& object) {
    const auto* target = object.Get<InteractiveMapObject>();
    return object.IsActive() && object.Scale().x > 0.01f && (!target || (target->IsSensing() && InteractiveMapObject::IsMissionActive()));
}

std::vector<Vec2> AntiObfuscator::PixelsToSee() const {
    std::vector<Vec2> pixels;
    for (const Ref<PlayerAircraft>& player : players)
        if (player && !player->alreadyDeadOrGone) pixels.push_back(VaskUtil::WorldToScreenPoint(player->object->Position()));
    for (const Sight& sight : *sights) {
        if (!sight.object || !HasToBeSeen(*sight.object)) continue;
        if (const auto* widget = sight.object->Get<engine::RectTransform>()) {
            pixels.push_back(widget->WorldArea().Center());
            continue;
        }
        const Vec3 reach = sight.object->Rotation() * Vec3(0, sight.ahead, 0);
        // Takes points along the object, at most one unit apart. No button is so small that it fits between two of them.
        const int steps = std::max(1, int(std::ceil(sight.ahead)));
        for (int step = 0; step <= steps; ++step)
            pixels.push_back(VaskUtil::WorldToScreenPoint(sight.object->Position() + reach * (float(step) / float(steps))));
    }
    return pixels;
}

// Finds out which parts of the HUD cover something that players have to see. Compares places on the screen and casts no rays,
// because images that stop rays would also stop the fingers that steer there.
void AntiObfuscator::Check() {
    checkTimer = 0;
    // Nothing fades in a cutscene, because an aircraft behind the dialogue box is hidden by the black bars anyway.
    Ref bars = CinematicBarsController::OfLevel();
    const std::vector<Vec2> pixels = bars && bars->CurrentlyActive() ? std::vector<Vec2>() : PixelsToSee();
    for (ObfuscatorObject& element : obfuscatingElements)
        element.covers = std::ranges::any_of(element.obfuscatingImages, [&](const Ref<engine::Image>& image) {
            return image && image->IsEnabled() && image->object->IsActive() &&
                   std::ranges::any_of(pixels, [&](Vec2 pixel) { return image->Rectangle().ContainsPixel(pixel); });
        });
}

} // namespace Vask
