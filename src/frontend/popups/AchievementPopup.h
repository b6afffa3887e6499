#pragma once

#include "core/types/ComponentTypes.h"
#include "save/statistics/Achievement.h"

#include <deque>

namespace engine {
class Image;
class RectTransform;
class Sprite;
class Text;
}

namespace Vask {

/// The toast that slides in for an achievement that has just been earned. Several come one after the other.
class AchievementPopup : public Component {
public:
    Ref<engine::RectTransform> m_RectTransform;
    Vec2 m_PosInside{0}, m_PosOutside{0};
    Vec2 m_PosAtEdge{0};            // replaces m_PosInside at a level's end: higher up, to leave room for the results
    Ref<engine::Text> m_UnlockedText, m_AchievementTitle, m_AchievementProgress;
    Ref<engine::Image> m_AchievementIcon, m_AchievementFrame;
    Ref<engine::Sprite> m_GoldFrame, m_SilverFrame, m_BronceFrame;

    void ShowAchievemnt(const Achievement& achievement);

private:
    Vec2 RestingPlace() const;
    Routine ShowAll();
    Routine Slide(Vec2 from, Vec2 to);
    void Fill(const Achievement& achievement);

    std::deque<Achievement> m_AchievementQueue;
    RoutineHandle m_DisplayRoutine;
};

} // namespace Vask
