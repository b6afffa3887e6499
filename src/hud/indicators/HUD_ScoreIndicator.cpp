/*
 * Shows the score with leading zeros in a colour of their own, and counts up to each new value.
 * UpdateScore only sets the target and the starting point, and Tick works out the shown value from
 * the real time since then. Show writes the text and must colour the zeros afterwards, because
 * setting the text repaints every character.
 */
#include "hud/indicators/HUD_ScoreIndicator.h"

#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "flow/game/GameController.h"
#include "hud/labels/BitmapFontLabel.h"
#include "save/statistics/RunStatisticsManager.h"

namespace Vask {

FIELDS(HUD_ScoreIndicator, Component, scoreZeroColor, scoreZeroColorOutline, scoreColor, scoreColorOutline, multiplierLabel)

namespace {

constexpr std::size_t digits = 8;

std::string Padded(int score) {
    const std::string text = std::to_string(score);
    // 1234 becomes "00001234". The comparison keeps the unsigned difference from wrapping when a
    // score has more than eight digits, which are then all shown.
    return std::string(text.size() < digits ? digits - text.size() : 0, '0') + text;
}

} // namespace

void HUD_ScoreIndicator::Initialize() {
    if (isInitialized) return;
    isInitialized = true;
    if (const Ref<GameController> game = GameController::Instance(); game && game->runStatisticsManager)
        game->runStatisticsManager->OnScoreChanged.Add(this, &HUD_ScoreIndicator::UpdateScore);
    scoreDisplay = object->GetInChildren<BitmapFontLabel>(engine::WithInactive);
    if (scoreDisplay) scoreDisplay->SetLabel(Padded(0));
    UpdateColors();
    if (multiplierLabel) multiplierLabel->SetLabel("");
}

void HUD_ScoreIndicator::UpdateColors() {
    if (!scoreDisplay) return;
    // The true stores these colours in the label, so the texts that Show sets later use them too.
    scoreDisplay->ChangeLabelColors(scoreColor, scoreColorOutline, true);
    Show();
}

void HUD_ScoreIndicator::UpdateScore(RunStatisticsManager* runStatistics) {
    targetScore = runStatistics->GetValue(RunStatisticsValues::Score);
    // Starts from what is on the screen, so a new score during the count causes no jump.
    fromScore = shownScore;
    timeStamp = engine::Time::realTime;
}

void HUD_ScoreIndicator::Tick() {
    if (shownScore == targetScore) return;
    const double counted = std::clamp((engine::Time::realTime - timeStamp) * 2, 0.0, 1.0);
    // From 100 to 300, a quarter of a second gives 100 + 200 * 0.5 = 200. A target below the shown
    // score is reached at once, because the minimum picks it.
    shownScore = std::min(int(engine::RoundHalfEven(fromScore + (double(targetScore) - fromScore) * counted)), targetScore);
    Show();
}

void HUD_ScoreIndicator::Show() {
    if (!scoreDisplay) return;
    scoreDisplay->SetLabel(Padded(shownScore), true);
    scoreDisplay->ChangeCharColors(scoreZeroColor, scoreZeroColorOutline, '0', true, false);
}

} // namespace Vask
