/*
 * Scatters clouds over a patch, decides by density how many of them show, and lets the patch
 * drift. Initialize runs in a fixed order, since the clouds need the anchors and the density needs
 * the clouds. The clouds keep their order, and the visible ones are those at the front of the
 * list. Tick moves the patch but updates only clouds that have registered for a fade; a hidden
 * patch keeps ticking until the last fade is over and then deactivates itself.
 */
#include "world/weather/CloudSpace.h"

#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "world/layers/VisibilityManager.h"
#include "world/weather/CloudInstance.h"
#include "world/weather/CloudManager.h"

#include <algorithm>

namespace Vask {

FIELDS(CloudSpace, Component, m_CloudAnchor)

static int PercentOf(float percent, std::size_t count) { return std::max(0, engine::Truncate(percent / 100 * float(count))); }

void CloudSpace::Initialize(CloudManager* manager, const CloudLayerSettings& layerSettings, float paralaxModifier, float initialDensity,
                            Vec3 startPos, ALTITUDE_ENUM altitude, bool fullSize) {
    m_Manager = manager;
    m_LayerSettings = layerSettings;
    m_ParalaxModifier = paralaxModifier;
    m_ResetPosition = startPos;
    GenerateGrid(fullSize);
    FillWithClouds(altitude);
    SetDensity(initialDensity, 0.1f, true);
}

void CloudSpace::GenerateGrid(bool fullSize) {
    const float part = fullSize ? 1 : 0.5f, view = 2 * m_LayerSettings.m_OrthographicSize;
    // Half the extent to each side of the middle, with 2 units added to the view. Size 10 and
    // aspect 1.5 give 16 by 11, or 8 by 11 for a patch of half width.
    const Vec2 reach = Vec2((view * m_Manager->Aspect() + 2) * part, view + 2) / 2.0f;
    engine::Random& random = engine::Random::Looks();
    // A negative count must become 0 before the cast, which would otherwise turn it into a huge
    // size.
    m_CloudAnchor.resize(std::size_t(std::max(0.0f, float(m_LayerSettings.m_AnchorCount) * part)));
    for (Vec3& anchor : m_CloudAnchor) anchor = {random.Float(-reach.x, reach.x), random.Float(-reach.y, reach.y), 0};
}

void CloudSpace::FillWithClouds(ALTITUDE_ENUM altitude) {
    const CloudLayerSettings& settings = m_LayerSettings;
    const auto share = [&](float percent) { return PercentOf(percent, m_CloudAnchor.size()); };
    const int medium = share(settings.m_PercentageCloudsMedium), small = share(settings.m_PercentageCloudsSmall);
    // Big clouds get at most what the other sizes leave. With 10 anchors and 50, 30, 20 and 20
    // percent from big to tiny, 3 are left, so big gets 3 instead of 5: indices 0 to 2 are big, 3
    // to 5 medium, 6 and 7 small, 8 and 9 tiny. Anchors that no share covers become tiny.
    const int left = int(m_CloudAnchor.size()) - medium - small - share(settings.m_PercentageCloudsTiny);
    const int big = std::max(0, std::min(share(settings.m_PercentageCloudsBig), left));
    const auto spritesOf = [&](int i) -> const std::vector<Ref<engine::Sprite>>& {
        return i < big ? m_Manager->m_CloudBig : i < big + medium ? m_Manager->m_CloudMedium
             : i < big + medium + small ? m_Manager->m_CloudSmall : m_Manager->m_CloudTiny;
    };
    Ref visibility = VisibilityManager::Instance();
    const Vec2 alpha = Vec2(settings.m_MinAlpha, settings.m_MaxAlpha) * (visibility ? visibility->GetCloudAlphaMod() : 1);

    updatingInstances.reserve(m_CloudAnchor.size());
    for (int i = 0; const Vec3& anchor : m_CloudAnchor) {
        auto* cloud = engine::Instantiate(m_Manager->m_CloudInstancePrefab->object, object)->Get<CloudInstance>();
        cloud->object->SetLocalPosition(anchor);
        cloud->SetAlphaSizeRangeAndColor(alpha, {settings.m_MinSize, settings.m_MaxSize}, settings.m_CloudColor);
        const auto& sprites = spritesOf(i);
        // Goes through the drawings of a size in turn. A list that is used must hold at least one
        // sprite, since its length is the divisor.
        cloud->Initialize(sprites[std::size_t(i++) % sprites.size()].Get(), this, altitude);
        clouds.push_back(cloud);
    }
}

// A density above 100 still counts no more clouds than there are.
std::size_t CloudSpace::CountVisible() const { return std::min(clouds.size(), std::size_t(PercentOf(CurrentDensity, clouds.size()))); }

void CloudSpace::SetDensity(float newDensity, float duration, bool force) {
    CurrentDensity = newDensity;
    // Without `force` only clouds whose state changes start a fade. If 10 clouds go from density
    // 50 to 70, only those at 5 and 6 fade in, with new random looks.
    for (std::size_t i = 0, visible = CountVisible(); i < clouds.size(); ++i) {
        if (i < visible) clouds[i]->FadeIn(duration, force, true);
        else clouds[i]->FadeOut(duration, force);
    }
}

void CloudSpace::SetColor(Color newColor, float duration) {
    for (std::size_t i = 0, visible = CountVisible(); i < clouds.size(); ++i) {
        // Clouds that are not visible take the colour too and show it when they next appear.
        clouds[i]->SetVisibleColor(newColor);
        if (i < visible) clouds[i]->FadeIn(duration, true, false);
    }
}

void CloudSpace::LayerChangeHide(float duration) {
    // A repeated call must not restart the fades that are already running.
    if (std::exchange(m_IsHidden, true)) return;
    for (const auto& cloud : clouds) cloud->LayerChangeHide(duration);
}

void CloudSpace::LayerChangeShow(float duration) {
    if (!std::exchange(m_IsHidden, false)) return;
    // LayerChangeHide may have led to the patch being deactivated; it has to be active again for
    // Tick to run the fades.
    object->SetActive(true);
    for (std::size_t i = 0, visible = CountVisible(); i < clouds.size(); ++i) clouds[i]->LayerChangeShow(duration, i < visible);
}

void CloudSpace::ResetPosition() { object->SetPosition(m_ResetPosition); }

void CloudSpace::Randomize() {
    for (const auto& cloud : clouds) cloud->Randomize();
    engine::Random::Looks().Shuffle(m_CloudAnchor);
    if (engine::Random::Looks().Value() < 0.5f) object->SetLocalScale(object->LocalScale() * Vec3(-1, 1, 1));
}

void CloudSpace::StartUpdating(CloudInstance* instance) { updatingInstances.push_back(instance); }

void CloudSpace::Tick() {
    if (!m_Manager) return;
    Move();
    // The condition itself advances each fade by a frame, and a cloud leaves the list in the
    // update that completes it.
    std::erase_if(updatingInstances, [](const Ref<CloudInstance>& cloud) { return !cloud->UpdateCloud(); });
    if (m_IsHidden && updatingInstances.empty()) object->SetActive(false);
}

// Lets the space drift, and undoes the movement of the camera, whose child it is. Otherwise the clouds would stick to the view.
void CloudSpace::Move() {
    const float scroll = m_Manager->LevelScrollSpeed, drift = m_LayerSettings.m_ParalaxSpeed * (1 + m_ParalaxModifier);
    const float limit = 2.8f * m_LayerSettings.m_OrthographicSize;
    Vec3 position = object->LocalPosition();
    // The drift adds to the scrolling in either direction: with a drift of 1, a scroll of 2 moves
    // the patch down by 3 units a second, and -2 moves it up by 3.
    position.y -= (scroll < 0 ? scroll - drift : scroll + drift) * VaskTime::gameplayAndFX.deltaTime;
    // Wraps by the full range and keeps the overshoot. For size 10 the limit is 28, and a patch at
    // -28.5 continues at 27.5.
    if (position.y < -limit) position.y += 2 * limit;
    else if (position.y > limit) position.y -= 2 * limit;
    object->SetLocalPosition(position + m_Manager->NegativeCameraVector());
}

} // namespace Vask
