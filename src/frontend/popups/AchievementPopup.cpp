#include "frontend/popups/AchievementPopup.h"

#include "core/constants/Achievements.h"
#include "core/time/Waits.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "missions/MissionResultsEffect.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "save/statistics/AchievementManager.h"
#include "story/text/Language.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(AchievementPopup, Component, m_RectTransform, m_PosInside, m_PosAtEdge, m_PosOutside, m_UnlockedText, m_AchievementTitle, m_AchievementProgress,
       m_AchievementIcon, m_AchievementFrame, m_GoldFrame, m_SilverFrame, m_BronceFrame)

void AchievementPopup::ShowAchievemnt(const Achievement& achievement) {
    m_AchievementQueue.push_back(achievement);
    if (!m_DisplayRoutine) m_DisplayRoutine = Start(ShowAll());
}

// Whether the toast's place is needed for something else: the card that shows what a crate held, a tutorial box, a warning, or
// the stamp that tells how a mission ended.
static bool IsPlaceTaken() {
    Ref effects = ScreenEffects::Instance();
    Ref info = GameplayInfoHandler::Instance();
    const bool isStamped = effects && effects->missionResultsFx && effects->missionResultsFx->headerObject->IsActive();
    const bool isWarned = effects && effects->IsWarningShown();
    return isStamped || isWarned || DisplayQualityCrateOrganizer::IsCardShown() || (info && info->tutorialBoxActive);
}

Vec2 AchievementPopup::RestingPlace() const {
    using enum GameState;
    static constexpr GameState withoutHud[] = {CONTINUE_SCREEN, GAME_OVER, GAME_OVER_SCREEN, LEVEL_SUCCESS, RESULTS_SCREEN};
    Ref game = GameController::Instance();
    return game && std::ranges::count(withoutHud, game->currentGameState()) > 0 ? m_PosAtEdge : m_PosInside;
}

// Shows the waiting toasts one after the other. A toast leaves early if something else needs its place. If more than half of its
// time was left, it is shown again.
Routine AchievementPopup::ShowAll() {
    constexpr float duration = GameConstants::Achievements::ACHIEVEMENT_POPUP_DURATION, speed = 600;
    while (!m_AchievementQueue.empty()) {
        do co_await NextFrame();            // first, so that IsPlaceTaken sees a card that opens in this frame
        while (IsPlaceTaken());
        Fill(m_AchievementQueue.front());
        co_await Slide(m_PosOutside, RestingPlace());
        float time = 0;
        for (; time < duration && !IsPlaceTaken(); time += engine::Time::unscaledDeltaTime) {
            m_RectTransform->SetAnchoredPosition(engine::MoveTowards(m_RectTransform->AnchoredPosition(), RestingPlace(), speed * engine::Time::unscaledDeltaTime));
            co_await NextFrame();
        }
        co_await Slide(m_RectTransform->AnchoredPosition(), m_PosOutside);
        if (time > duration / 2) m_AchievementQueue.pop_front();
    }
}

// Runs on generalUITimeInfo, because MenuDeltaTime is almost 0 while a crate's card is shown.
Routine AchievementPopup::Slide(Vec2 from, Vec2 to) {
    for (Tween slide(VaskTime::generalUITimeInfo, 0.1f); slide; co_await slide.Next()) m_RectTransform->SetAnchoredPosition(glm::mix(from, to, slide.Part()));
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
