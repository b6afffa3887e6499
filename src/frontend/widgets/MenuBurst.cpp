/*
 * Throws sparks outwards from the origin of its object while they turn and shrink. Play adds
 * missing sparks and restarts Fly, which passes the elapsed part of the duration to Pose. The
 * sparks stay for the next burst, and their pose depends on nothing but index and part.
 */
#include "frontend/widgets/MenuBurst.h"

#include "core/time/Waits.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

#include <numbers>

namespace Vask {

FIELDS(MenuBurst, Component, m_Sprite, m_Color, m_Count, m_Size, m_Reach, m_Duration)

void MenuBurst::Play() {
    while (int(sparks.size()) < m_Count) {
        SceneObject* spark = SceneObject::Make("Spark");
        spark->SetParent(object, engine::KeepLocal);
        spark->Add<engine::RectTransform>()->SetSize(Vec2(m_Size));
        sparks.push_back(spark->Add<engine::Image>());
        sparks.back()->sprite = m_Sprite;
        sparks.back()->color = m_Color;
        sparks.back()->isRayTarget = false;
    }
    Stop(flight);
    flight = Start(Fly());
}

Routine MenuBurst::Fly() {
    for (Tween time = Tween::InMenu(m_Duration); time; co_await time.Next()) Pose(time.Part());
}

// The sparks spread like the seeds of a sunflower, which looks random and leaves no gaps.
void MenuBurst::Pose(float part) const {
    constexpr float turn = 2 * std::numbers::pi_v<float> * std::numbers::phi_v<float>;
    const float way = 1 - std::pow(1 - part, 3.0f);
    for (std::size_t i = 0; i < sparks.size(); ++i) {
        const float far = engine::Lerp(0.45f, 1.0f, float(i) / float(sparks.size())), angle = turn * float(i);
        SceneObject& spark = *sparks[i]->object;
        spark.SetLocalPosition(Vec3(std::cos(angle) * m_Reach.x, std::sin(angle) * m_Reach.y, 0) * (far * way));
        spark.SetLocalAngles({0, 0, (i % 2 ? 120 : -120) * part});
        // Each spark grows from 0 until about an eighth of the time, then shrinks back to 0. The
        // nearest has the factor 1, the farther ones less.
        spark.SetLocalScale((1.45f - far) * std::min(8 * part, 1 - part * part));
    }
}

// At part 1 the scale is 0, so a flight that is cut short leaves no spark standing.
void MenuBurst::OnDeactivated() { Pose(1); }

} // namespace Vask
