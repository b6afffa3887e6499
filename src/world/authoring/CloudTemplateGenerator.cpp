#include "world/authoring/CloudTemplateGenerator.h"

#include "core/VaskUtil.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "world/weather/CloudInstance.h"
#include "world/weather/CloudSpace.h"

#include <algorithm>

namespace Vask {

FIELDS(CloudTemplateGenerator, Component, m_AnchorCount, m_OrthographicSize, m_AspectWidth, m_AspectHeight, m_CloudBig, m_CloudMed,
       m_CloudSmall, m_CloudTiny, m_PercentageBig, m_PercentageMed, m_PercentageSmall, m_PercentageTiny, m_NewDensity, m_MinAlpha,
       m_MaxAlpha, m_MinSize, m_MaxSize)

static int PercentOf(int all, float percent) { return std::clamp(engine::Truncate(percent / 100 * float(all)), 0, all); }

void CloudTemplateGenerator::GenerateGrid(CloudSpace* cloudSpace) const {
    if (!cloudSpace) cloudSpace = object->Get<CloudSpace>();
    if (!cloudSpace) return;
    const Vec2 half(m_OrthographicSize * m_AspectWidth / m_AspectHeight, m_OrthographicSize);
    engine::Random& random = engine::Random::Looks();
    cloudSpace->m_CloudAnchor.resize(std::size_t(std::max(m_AnchorCount, 0)));
    for (Vec3& anchor : cloudSpace->m_CloudAnchor) anchor = {random.Float(-half.x, half.x), random.Float(-half.y, half.y), 0};
}

void CloudTemplateGenerator::MakeAnchorVisible() {
    const auto* space = object->Get<CloudSpace>();
    if (!space || space->m_CloudAnchor.empty()) return engine::LogError("Generate Grid First");
    for (const Ref<SceneObject>& old : std::exchange(tmpVisibleAnchor, {}))
        if (old) engine::DestroyNow(old.Get());

    const int all = int(space->m_CloudAnchor.size());
    const int medium = PercentOf(all, m_PercentageMed), small = std::min(PercentOf(all, m_PercentageSmall), all - medium);
    const int tiny = std::max(0, std::min(PercentOf(all, m_PercentageTiny), all - PercentOf(all, m_PercentageBig) - medium - small));
    const int big = all - medium - small - tiny;
    for (int i = 0; i < all; ++i) {
        SceneObject* cloud = SceneObject::Make(engine::ToText("Anchor: ", i), object);
        cloud->SetPosition(space->m_CloudAnchor[std::size_t(i)]);
        cloud->Add<engine::SpriteRenderer>()->sprite =
            i < big ? m_CloudBig : i < big + medium ? m_CloudMed : i < all - tiny ? m_CloudSmall : m_CloudTiny;
        tmpVisibleAnchor.push_back(cloud);
    }
    engine::LogInfo(big, " - ", medium, " - ", small, " - ", tiny);
    VaskUtil::Shuffle(tmpVisibleAnchor);
    SetDensity(100);
}

void CloudTemplateGenerator::SetDensity(float forceDensity) {
    if (forceDensity >= 0) m_NewDensity = forceDensity;
    if (tmpVisibleAnchor.empty()) return;
    engine::Random& random = engine::Random::Looks();
    if (random.Value() < 0.5f) object->SetLocalScale(object->LocalScale() * Vec3(-1, 1, 1));
    int shown = PercentOf(int(tmpVisibleAnchor.size()), m_NewDensity);
    for (const Ref<SceneObject>& cloud : tmpVisibleAnchor) {
        const bool isShown = shown-- > 0;
        if (!cloud) continue;
        cloud->Get<engine::SpriteRenderer>()->color = Color().WithAlpha(isShown ? random.Float(m_MinAlpha, m_MaxAlpha) : 0);
        if (isShown) cloud->SetLocalScale(random.Float(m_MinSize, m_MaxSize));
    }
}

} // namespace Vask
