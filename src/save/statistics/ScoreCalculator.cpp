/*
 * Turns kills into score with a combo multiplier, and pays out queued bonuses one after another.
 * AddScore collects combo points; when a step is full, the multiplier rises up to its maximum, and
 * from 2 on its label grows, settles and stays for a while, driven by Tick. If a multiplier above
 * 1 sees no further step in time, Tick resets the combo. EnqueueBonusScore only works out a bonus
 * and stores it; the points reach the score when the bonus is shown. Kills and bonuses both go
 * through AddToScore to RunStatisticsManager.
 */
#include "save/statistics/ScoreCalculator.h"

#include "core/VaskMath.h"
#include "core/constants/Score.h"
#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/indicators/HUD_ScoreIndicator.h"
#include "hud/labels/BitmapFontLabel.h"
#include "hud/labels/DisplayInfoLabel.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "save/statistics/RunStatisticsManager.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/text/Language.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(ScoreCalculator, UpdateBaseMono, bonusScoreColor, bonusScoreOutlineColor)

// Seconds.
static constexpr float comboTimeout = GameConstants::Score::COMBO_MAX_TIME;
static constexpr float multiplierShowTime = GameConstants::Score::MULTIPLIER_LABEL_SHOWTIME;
static constexpr float bonusShowTime = GameConstants::Score::BONUS_SCORE_SHOWTIME;
static constexpr float bonusPause = GameConstants::Score::BONUS_SCORE_PAUSE;

static void AddToScore(int points) {
    Ref game = GameController::Instance();
    if (game && game->runStatisticsManager) game->runStatisticsManager->IncreaseValue(RunStatisticsValues::Score, points);
}

void ScoreCalculator::Initialize() {
    Ref game = GameController::Instance();
    if (game && game->hudManager && game->hudManager->scoreCounter) multiplierLabel = game->hudManager->scoreCounter->multiplierLabel;
    if (Ref wingmen = WingmanManager::Instance())
        for (const Wingman* wingman : wingmen->GetGoodGuys(false, false))
            wingman->healthHandler->OnDamagedUnit.AddUnique(this, &ScoreCalculator::OnDamage);
}

// ---- kills

int ScoreCalculator::AddScore(int scorePoints, int comboPoints) {
    // WHOLE_STEP fills the step whatever was collected before. Otherwise the surplus carries over:
    // if a step were 100, a value of 80 plus 30 would complete it and leave 10.
    currentComboValue = comboPoints == WHOLE_STEP ? COMBO_STEP : currentComboValue + comboPoints;
    if (currentComboValue >= COMBO_STEP) {
        currentComboValue -= COMBO_STEP;
        // Only a completed step restarts the clock; smaller kills do not.
        comboTimer = 0;
        currentScoreMultiplier = std::min(currentScoreMultiplier + 1, MAX_MULTIPLIER);
        if (currentScoreMultiplier > 1) ShowMultiplier();
        // Only the kill that completes a step is multiplied. After a reset, the first step brings
        // the multiplier from 0 to 1 and gains nothing; the second doubles its kill.
        scorePoints *= currentScoreMultiplier;
    }
    AddToScore(scorePoints);
    return scorePoints;
}

void ScoreCalculator::ResetScoreMultiplier() {
    currentScoreMultiplier = 0;
    currentComboValue = 0;
    currentMultiplierLabelScale = 1;
    comboTimer = 0;
}

std::string ScoreCalculator::GetMultiplierText() const {
    return currentScoreMultiplier > 1 ? engine::ToText('x', currentScoreMultiplier) : "";
}

void ScoreCalculator::ShowMultiplier() {
    // The combo value is what is left after the step was taken off. Half a step left at the
    // highest multiplier gives 0.5, and so a scale of 1.25; a WHOLE_STEP leaves nothing and gives
    // 1.
    const float excitement = float(currentComboValue * currentScoreMultiplier) / float(COMBO_STEP * MAX_MULTIPLIER);
    currentMultiplierLabelScale = VaskMath::Lerp(1, 1.5f, excitement);
    multiplierLabelTimer = 0;
    multiplierLabelShowState = LabelState::Growing;
    if (!multiplierLabel) return;
    multiplierLabel->SetLabel(GetMultiplierText());
    const Ref game = GameController::Instance();
    const bool isScene = game && game->currentGameState() == GameState::CUTSCENE;       // then no hint explains the multiplier
    if (Ref hints = GameplayInfoHandler::Instance(); hints && !isScene)
        hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_COMBO, multiplierLabel->object, CanvasType::OVERLAY, LineDrawDirection::LEFT_BOTTOM, -1);
    // Starts at zero, so that the new text is not seen at full size before UpdateMultiplierLabel
    // begins to grow it.
    multiplierLabel->object->SetLocalScale(0);
    multiplierLabel->object->SetLocalAngles({0, 0, engine::Random::Looks().Float(-15, 15)});
}

// ---- bonuses

static std::string LabelOf(BonusScoreConditionType type) {
    using enum BonusScoreConditionType;
    switch (type) {
        case TIME: return Language::Get("T_BONUS_TIME");
        case LIVES: return Language::Get("T_BONUS_LIVES");
        case HEALTH: return Language::Get("T_BONUS_HEALTH");
        case MISSION: return Language::Get("T_MENU_MISSIONS_HEADER");
        case DAMAGE_TAKEN: return Language::Get("T_AIRCRAFT_ATTRIBUTE_DAMAGE");
    }
    return "";
}

void ScoreCalculator::EnqueueBonusScore(int basePoints, float maxFactor, BonusScoreConditionType type, float condition,
                                        float comparison, SceneObject* anchor) {
    // The bonus is proportional: 30 of 120 with a maxFactor of 0.5 gives 0.125, so 1500 points
    // earn 187. A negative condition or a comparison of zero gives no bonus.
    const float factor = comparison > 0 ? std::max(condition, 0.0f) / comparison * maxFactor : 0;
    const int points = engine::Truncate(float(basePoints) * factor);
    if (points >= 1) bonusScoreQueue.push_back({points, anchor, LabelOf(type), {}});
}

DisplayInfoLabel* ScoreCalculator::AddBonusScore(int points, Vec3 startPosition, const std::string& label) {
    // The score comes first, so a missing label costs only the display, not the points.
    AddToScore(points);
    Ref shown = DisplayInfoLabel::Take(FXPoolDict::DisplayInfoLabel);
    if (!shown) return nullptr;
    const std::string text = engine::ToText(Language::Get("T_BONUS"), label.empty() ? "" : " ", label, " +", points);
    shown->SetupLabel({.text = text, .color = bonusScoreColor, .outlineColor = bonusScoreOutlineColor, .showTime = bonusShowTime, .movingDistance = 2},
                      startPosition);
    return shown.Get();
}

// ---- every frame

void ScoreCalculator::Tick() {
    const float step = VaskTime::gameUITimeInfo.deltaTime;
    if (!SkipHandler::IsSkippingActive()) {       // otherwise the fast time of a skipped scene would end the combo
        // At 1 or below, time takes nothing away, and a partly filled step waits for the next
        // kill.
        if (currentScoreMultiplier > 1) {
            comboTimer += VaskTime::gameplayAndFX.deltaTime;
            if (comboTimer > comboTimeout) ResetScoreMultiplier();
        }
        UpdateMultiplierLabel(step);
    }
    // The bonus queue goes on while a scene is skipped. Once it is empty, the state stays at
    // Pause, and the next bonus first waits out the rest of the pause.
    if (!bonusScoreQueue.empty()) UpdateBonusQueue(step);
}

// Lets the label grow a little too large, and then settle.
void ScoreCalculator::UpdateMultiplierLabel(float step) {
    using enum LabelState;
    if (!multiplierLabel || multiplierLabelShowState == Hidden) return;
    using namespace GameConstants::Score;
    constexpr float growTime = MULTIPLIER_LABEL_SCALE_UP_TIME, settleTime = MULTIPLIER_LABEL_SCALE_DOWN_TIME, overshoot = 1.1f;
    const auto enter = [this](LabelState state) {
        multiplierLabelShowState = state;
        multiplierLabelTimer = 0;
    };
    const auto scale = [this](float factor) { multiplierLabel->object->SetLocalScale(factor * currentMultiplierLabelScale); };

    // The phases are separate ifs and not else branches, so that a phase that ends hands over to
    // the next in the same frame. Halfway through growing, the factor is 1.1 * 0.5 = 0.55.
    if (multiplierLabelShowState == Growing) {
        if (multiplierLabelTimer < growTime) scale(overshoot * multiplierLabelTimer / growTime);
        else enter(Settling);
    }
    if (multiplierLabelShowState == Settling) {
        if (multiplierLabelTimer < settleTime) {
            scale(VaskMath::Lerp(overshoot, 1, multiplierLabelTimer / settleTime));
        } else {
            scale(1);
            enter(Shown);
        }
    }
    if (multiplierLabelShowState == Shown && multiplierLabelTimer > multiplierShowTime) {
        multiplierLabel->SetLabel("");
        return enter(Hidden);
    }
    multiplierLabelTimer += step;
}

void ScoreCalculator::StartBonus(BonusScoreElement& bonus) {
    // Without an anchor, the label appears where the previous one did.
    if (bonus.bonusLabelAnchor) lastBonusScorePos = bonus.bonusLabelAnchor->Position();
    bonus.displayInfoLabel = AddBonusScore(bonus.conditionBonusScore, lastBonusScorePos, bonus.bonusLabel);
    if (bonus.displayInfoLabel) bonus.displayInfoLabel->object->SetLocalScale(0);
}

static float BonusScale(float time) {
    // Reaches 0.625 after 0.25 seconds, peaks at 1.25 after 0.5, and is back to 1 after 0.75.
    constexpr float growTime = 0.5f, settleTime = 0.25f, overshoot = 1.25f;
    return time < growTime ? overshoot * time / growTime : VaskMath::Lerp(overshoot, 1, (time - growTime) / settleTime);
}

void ScoreCalculator::UpdateBonusQueue(float step) {
    using enum BonusState;
    const auto enter = [this](BonusState state) {
        bonusScoreState = state;
        bonusTimer = 0;
    };
    // Idle only leads in; afterwards the cycle runs Start, Showing, Pause and back to Start. Tick
    // calls this only with a filled queue, on which front() relies.
    switch (bonusScoreState) {
        case Idle: enter(Start); break;
        case Start:
            StartBonus(bonusScoreQueue.front());
            enter(Showing);
            [[fallthrough]];
        case Showing:
            if (Ref label = bonusScoreQueue.front().displayInfoLabel) label->object->SetLocalScale(BonusScale(bonusTimer));
            if (bonusTimer <= bonusShowTime) break;
            bonusScoreQueue.pop_front();
            enter(Pause);
            break;
        case Pause:
            if (bonusTimer > bonusPause) enter(Start);
            break;
    }
    bonusTimer += step;
}

} // namespace Vask
