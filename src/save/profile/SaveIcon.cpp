#include "save/profile/SaveIcon.h"

#include "core/ScreenShapes.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"

namespace Vask {

FIELDS(SaveIcon, UpdateBaseMono, imgCentre, imgRingInner, imgRingOuter, saveIcon, ringRPS, fadeInSpeed,
       fadeMaxCenterValue, fadeMinCenterValue, fadeMaxInnerValue, fadeMinInnerValue, fadeMaxOuterValue,
       fadeMinOuterValue, minTime)

void SaveIcon::OnCreate() {
    Singleton::OnCreate();
    if (!animation) saveIcon->SetActive(false);
}

void SaveIcon::StartAnimation() {
    requestStop = false;
    isWanted = true;
    if (animation) return;
    // The routine runs on an object that stays active, whatever happens to the icon's screen.
    engine::Component* host = GlobalController::Instance().Get();
    animation = (host ? host : this)->Start(Animate());
}

engine::Routine SaveIcon::Animate() {
    saveIcon->SetActive(true);
    do {
        timer = 0;
        co_await Fade(Hidden, Most);
        do {
            co_await Fade(Most, Least);
            co_await Fade(Least, Most);
        } while (timer < minTime || !requestStop);
        isWanted = false;
        co_await Fade(Most, Hidden);
    } while (isWanted);         // shows the icon again for a save that has begun during the last fade
    saveIcon->SetActive(false);
}

// On a tablet the icon is higher up, because the HUD, radio messages and menus leave no room at the bottom. Over the loading
// screen it stays at the bottom, because the texts of that screen are higher up.
void SaveIcon::Place() const {
    Ref loading = LoadingScreen::Instance();
    const bool isLow = !IsTabletScreen() || (loading && loading->IsLoadingScreenActive());
    engine::RectTransform::Of(*saveIcon).SetAnchoredPosition({342, isLow ? 24 : 340});
}

engine::Routine SaveIcon::Fade(Strength from, Strength to) {
    Show(from, to, 0);
    float time = 0;
    do {
        Place();
        co_await engine::NextFrame();
        time += engine::Time::unscaledDeltaTime;
        timer += engine::Time::unscaledDeltaTime;
        Show(from, to, std::min(time / fadeInSpeed, 1.0f));
        const Vec3 turn{0, 0, ringRPS * engine::Time::unscaledDeltaTime};
        imgRingInner->object->SetLocalAngles(imgRingInner->object->LocalAngles() + turn);
        imgRingOuter->object->SetLocalAngles(imgRingOuter->object->LocalAngles() - turn);
    } while (time < fadeInSpeed);
}

void SaveIcon::Show(Strength from, Strength to, float part) {
    auto show = [&](engine::Image& image, float least, float most) {
        const float alphas[] = {0, least, most};
        image.color.a = engine::Lerp(alphas[from], alphas[to], part);
    };
    show(*imgCentre, fadeMinCenterValue, fadeMaxCenterValue);
    show(*imgRingInner, fadeMinInnerValue, fadeMaxInnerValue);
    show(*imgRingOuter, fadeMinOuterValue, fadeMaxOuterValue);
}

} // namespace Vask
