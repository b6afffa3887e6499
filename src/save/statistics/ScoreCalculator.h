#pragma once

#include "core/Singleton.h"
#include "core/constants/Score.h"
#include "engine/object/Enum.h"

#include <deque>
#include <string>

namespace Vask {

class BitmapFontLabel;
class DisplayInfoLabel;

/// What a bonus is paid for.
ENUM(BonusScoreConditionType, TIME, LIVES, HEALTH, MISSION, DAMAGE_TAKEN)

/// Turns kills into score. Many kills without being hit, and without a long pause, raise a multiplier. It also pays
/// bonuses, one after another, with a label for each.
class ScoreCalculator : public Singleton<ScoreCalculator> {
public:
    static constexpr int MAX_MULTIPLIER = GameConstants::Score::MULTIPLIER_MAX_VALUE;
    static constexpr int COMBO_STEP = GameConstants::Score::COMBO_STEP_VALUE;    // combo points that raise the multiplier by one
    static constexpr int WHOLE_STEP = -1;           // given as combo points, raises the multiplier at once

    Color bonusScoreColor{1, 1, 1, 1};
    Color bonusScoreOutlineColor{0, 0, 0, 1};

    /// Called once a level, when the squad is there. A hit on any of its aircraft ends the combo.
    void Initialize();

    /// Adds the points for a kill, and returns them. Only a kill that completes a combo step is multiplied.
    int AddScore(int scorePoints, int comboPoints);
    void ResetScoreMultiplier();
    int GetCurrentCombo() const { return currentScoreMultiplier; }
    /// Empty while the multiplier is below 2.
    std::string GetMultiplierText() const;

    /// Pays the base points times `maxFactor` times `condition` / `comparison`, such as the lives that are left / the lives at
    /// the start. The quotient may be above 1. The bonus's label appears over the anchor.
    void EnqueueBonusScore(int basePoints, float maxFactor, BonusScoreConditionType type, float condition, float comparison,
                           SceneObject* anchor);
    /// Pays a bonus at once, and returns the label that shows it, or null if there is no effects pool.
    DisplayInfoLabel* AddBonusScore(int points, Vec3 startPosition, const std::string& label);

    void Tick() override;

private:
    struct BonusScoreElement {
        int conditionBonusScore = 100;
        Ref<SceneObject> bonusLabelAnchor;
        std::string bonusLabel;
        Ref<DisplayInfoLabel> displayInfoLabel;     // once it is shown
    };
    enum class LabelState : std::uint8_t { Hidden, Growing, Settling, Shown };
    enum class BonusState : std::uint8_t { Idle, Start, Showing, Pause };

    void OnDamage() { ResetScoreMultiplier(); }
    void ShowMultiplier();
    void UpdateMultiplierLabel(float step);
    void UpdateBonusQueue(float step);
    void StartBonus(BonusScoreElement& bonus);

    int currentScoreMultiplier = 1;
    int currentComboValue = 0;                      // combo points towards the next step
    float comboTimer = 0;                           // seconds since the last complete combo step

    Ref<BitmapFontLabel> multiplierLabel;
    LabelState multiplierLabelShowState = LabelState::Hidden;
    float multiplierLabelTimer = 0;
    float currentMultiplierLabelScale = 1;

    std::deque<BonusScoreElement> bonusScoreQueue;
    BonusState bonusScoreState = BonusState::Idle;
    float bonusTimer = 0;
    Vec3 lastBonusScorePos;
};

} // namespace Vask
