#include "frontend/popups/AchievementPopup.h"

#include "core/time/Waits.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "save/statistics/AchievementManager.h"
#include "story/text/Language.h"

namespace Vask {

FIELDS(AchievementPopup, Component, m_RectTransform, m_PosInside, m_PosOutside, m_UnlockedText, m_AchievementTitle, m_AchievementProgress,
       m_AchievementIcon, m_AchievementFrame, m_GoldFrame, m_SilverFrame, m_BronceFrame)

void AchievementPopup::ShowAchievemnt(const Achievement& achievement) {
    m_AchievementQueue.push_back(achievement);
    if (!m_DisplayRoutine) m_DisplayRoutine = Start(ShowAll());
}

Routine AchievementPopup::ShowAll() {
    for (; !m_AchievementQueue.empty(); m_AchievementQueue.pop_front()) {
        Fill(m_AchievementQueue.front());
        co_await Slide(m_PosOutside, m_PosInside);
        co_await engine::RealSeconds(4);
        co_await Slide(m_PosInside, m_PosOutside);
    }
}

Routine AchievementPopup::Slide(Vec2 from, Vec2 to) {
    for (Tween slide = Tween::InMenu(0.1f); slide; co_await slide.Next()) m_RectTransform->SetAnchoredPosition(glm::mix(from, to, slide.Part()));
}

void AchievementPopup::Fill(const Achievement& achievement) {
    if (m_UnlockedText) m_UnlockedText->text = Language::Get("T_ACHIEVEMENT_UNLOCKED");
    m_AchievementTitle->text = Language::Get(achievement.Name);
    m_AchievementProgress->text = engine::ToText(achievement.Steps, "/", achievement.Steps);
    if (achievement.Type == AchievementType::GOLD) m_AchievementFrame->sprite = m_GoldFrame;
    else if (achievement.Type == AchievementType::SILVER) m_AchievementFrame->sprite = m_SilverFrame;
    else if (achievement.Type == AchievementType::BRONCE) m_AchievementFrame->sprite = m_BronceFrame;
    if (const AchievementSprites* pictures = AchievementManager::GetSpritesForAchievement(achievement.Identifier))
        m_AchievementIcon->sprite = pictures->m_Unlocked;
}

} // namespace Vask
