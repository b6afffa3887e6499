/*
 * Shows the player's level, a bar of medals towards the next one, and the coins that level-ups
 * bring. ShowLevelProgress sets the display up; SetLevelProgress, which relies on the bar's length
 * from there, starts the count. Tick then moves shownXP towards targetXP through Count, which
 * calls LevelUp at the thresholds it passes. LevelUp changes and saves the career at once, while
 * ChangeNumber and FlyCoin show this bit by bit, and coinsOnTheirWay holds the coin label back
 * until a coin lands. Initialize must come first, as it finds the label and makes the first coin.
 */
#include "frontend/results/PlayerLevelDisplay.h"

#include "audio/Sounds.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "frontend/popups/PauseManager.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/MenuBurst.h"
#include "hud/labels/BitmapFontLabel.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "save/statistics/AchievementManager.h"

#include <algorithm>

namespace Vask {

FIELDS(PlayerLevelDisplay, Component, lvlNumberLabel, lvlBar, lvlUpFX, lvlUpFXAxis, lvlUpCoin, lvlUpCoinShine, upgradeCurrencyRect, maxLevelObject)
FIELDS(ScreenCopy, Component)

void ScreenCopy::OnCreate() { engine::Destroy(this); }

static CampaignSaveData& Career() { return *CurrentProfile()->currentCampaign; }
// Reads a stored level outside the range as the nearest valid one, so 0 counts as 1.
static int PlayerLevel() { return std::clamp(Career().playerLevel, 1, UserProfile::CURRENT_MAX_PLAYER_LEVEL); }
static bool IsAtHighestLevel() { return PlayerLevel() == UserProfile::CURRENT_MAX_PLAYER_LEVEL; }

void PlayerLevelDisplay::Initialize() {
    // ChangeNumber scales by multiples of this size, so it must be read before an animation has
    // altered it.
    defaultLvlLabelScale = lvlNumberLabel->object->LocalScale();
    // Chosen once here, so that LevelUp can play lvlUpFX without asking for the side.
    if (CurrentCampaign() == CampaignFaction::AXIS) lvlUpFX = lvlUpFXAxis;
    upgradeCoinsTextLabel = upgradeCurrencyRect->object->GetInChildren<engine::Text>(engine::WithInactive);
    ShowCoinCount();
    // This coin stays hidden as the model: NewCoin copies it, and FlyCoin reads its size and
    // starting place.
    lvlUpCoin->object->SetActive(false);
    lvlUpCoins = {NewCoin()};
    maxLevelObject->SetActive(false);
    object->SetActive(false);
    if (Ref profile = UserProfileController::Instance()) {
        profile->MedalsReset.AddUnique(this, &PlayerLevelDisplay::OnMedalsReset);
        profile->UpdateCoins.AddUnique(this, &PlayerLevelDisplay::ShowCoinCount);
    }
}

void PlayerLevelDisplay::ShowLevelProgress(int currentMedals, float barSpeed) {
    object->SetActive(true);
    object->SetLocalScale(1);
    // A number change that is cut off here may leave the label too small or too large, hence the
    // reset of its scale below.
    Stop(numberChange);
    lvlUpExecution = false;
    lvlNumberLabel->object->SetLocalScale(defaultLvlLabelScale);
    ShowNumber();
    barTimerSpeed = barSpeed;
    // This alone starts no count, because Tick also asks for totalExecution, which
    // SetLevelProgress sets.
    countingExecution = true;
    shownXP = float(currentMedals);
    UpdateBar();
    ShowCoinCount();
}

void PlayerLevelDisplay::HideLevelProgress() {
    countingExecution = lvlUpExecution = totalExecution = isShownForReset = false;
    object->SetActive(false);
}

// Shows in the bar the medals that are left after a reset of skills, and ends a running count.
void PlayerLevelDisplay::OnMedalsReset() {
    isShownForReset = GameController::Instance()->currentGameState() == GameState::PAUSED;
    ShowLevelProgress(Career().collectedMedals, 999);
    // With both ends equal to shownXP, a running count finds itself at its target in the next
    // Tick.
    startXP = targetXP = Career().collectedMedals;
}

void PlayerLevelDisplay::ReparentXpBar(SceneObject* newParent) { object->SetParent(newParent, engine::KeepLocal); }

void PlayerLevelDisplay::ShowNumber() const { lvlNumberLabel->SetLabel(engine::ToText(PlayerLevel())); }
// The career already contains the new coins, so those still flying are taken off: 5 coins with 2
// in the air show as 3.
void PlayerLevelDisplay::ShowCoinCount() { upgradeCoinsTextLabel->text = engine::ToText(std::max(Career().upgradeCoins - coinsOnTheirWay, 0)); }

// ---- counting

void PlayerLevelDisplay::SetLevelProgress(int _startXP, int _targetXP) {
    startXP = _startXP;
    targetXP = _targetXP;
    shownXP = float(startXP);
    xpTimer = 0;
    countingExecution = totalExecution = true;
    // The emptier the bar, the longer the count: a bar filled to 0.25 gets 1.5 seconds plus one
    // frame.
    restTime = (1 - fillAmount) * 2 + VaskTime::generalUITimeInfo.deltaTime;
}

void PlayerLevelDisplay::Tick() {
    if (isShownForReset && !GameController::Instance()->popupManager->popup_PauseMenu->m_PauseManager->m_SkillManager->IsUp()) return HideLevelProgress();
    if (totalExecution && countingExecution) Count();
    if (totalExecution && GetProgressFinished()) {
        // Cleared before the callback, so that a new count started by the callback is not switched
        // off again.
        totalExecution = false;
        onCountFinished();
    }
    // Waits for the coins as well as for the count, and a later count does not take it back here.
    progressDone |= !totalExecution && std::ranges::none_of(lvlUpCoins, &LevelUpCoin::isFlying);
}

void PlayerLevelDisplay::Count() {
    const float step = VaskTime::generalUITimeInfo.deltaTime;
    if (shownXP >= float(targetXP) || IsAtHighestLevel()) {
        shownXP = float(targetXP);
        countingExecution = false;
    } else {
        // From 100 to 300 with a restTime of 2, an xpTimer of 0.5 gives 150. A barTimerSpeed of 2
        // makes the timer run twice as fast.
        shownXP = xpTimer < restTime ? engine::Lerp(float(startXP), float(targetXP), xpTimer / restTime) : float(targetXP);
        xpTimer += step * barTimerSpeed;
        // One frame can pass several thresholds, and each needs its own LevelUp. That call raises
        // PlayerLevel, so the loop ends at the highest level at the latest.
        while (!IsAtHighestLevel() && shownXP >= float(UserProfile::CurrentLevelUpStep(PlayerLevel()))) {
            LevelUp();
            restTime = step + 2;
        }
    }
    UpdateBar();
}

// Keeps the bar's length between empty and full. Otherwise it could be negative after a reset of skills in the pause, which
// takes medals away.
void PlayerLevelDisplay::UpdateBar() {
    // With thresholds of 100 and 200 around the current level, 150 medals fill half of the bar.
    const float lower = float(UserProfile::CurrentLevelUpStep(PlayerLevel() - 1)), upper = float(UserProfile::CurrentLevelUpStep(PlayerLevel()));
    fillAmount = engine::Clamp01((shownXP - lower) / (upper - lower));
    lvlBar->fillAmount = IsAtHighestLevel() ? 1 : fillAmount;
    maxLevelObject->SetActive(IsAtHighestLevel());
}

void PlayerLevelDisplay::LevelUp() {
    // The caller must rule out the highest level first, or the stored level would go beyond it.
    const int level = Career().playerLevel = PlayerLevel() + 1;
    const int needed = UserProfile::CurrentLevelUpStep(level);
    engine::LogInfo("LEVEL UP! New Level: ", level, "\nTotal XP: ", Career().collectedMedals, "/", needed,
                    "\nXP for next Level: ", UserProfile::CurrentLevelUpStep(level + 1) - needed);
    if (Ref achievements = AchievementManager::Instance()) achievements->AddProgress("com.norvi.vask2.pilottraining", 1);
    ++Career().upgradeCoins;
    ++coinsOnTheirWay;
    // Comes after the level and the coin have been entered, so both are kept even if the player
    // leaves before the coin lands.
    UserProfile::Instance()->SaveUnseen();          // without the saving icon, because prompts such as "Skip" need its corner

    lvlUpFX->Play();
    Stop(numberChange);
    numberChange = Start(ChangeNumber());
    // Looks for a coin at rest. If all are flying, the index equals the size, which is where the
    // new coin is added. A new coin also starts later, by 0.25 seconds for each coin before it:
    // index 2 waits 0.5 seconds.
    const auto idle = std::size_t(std::ranges::find(lvlUpCoins, false, &LevelUpCoin::isFlying) - lvlUpCoins.begin());
    const bool follows = idle == lvlUpCoins.size();
    if (follows) lvlUpCoins.push_back(NewCoin());
    Start(FlyCoin(idle, follows ? 0.25f * float(idle) : 0));
}

Routine PlayerLevelDisplay::ChangeNumber() {
    const VaskTimeInformation& clock = VaskTime::generalUITimeInfo;
    SceneObject& number = *lvlNumberLabel->object;
    lvlUpExecution = true;
    co_await NextFrame();           // so that several levels in one frame sound only once
    // Above a speed of 1, hasSoundedFast silences the changes after the first.
    if (barTimerSpeed <= 1 || !std::exchange(hasSoundedFast, true)) Sounds::PlayInterface(SoundFxLabel::UiLvlUp_A);
    // The label shrinks to nothing, takes its new number while it cannot be seen, grows to double
    // size and settles at its normal one. At speed 1 this takes 0.4 seconds, at speed 2 half as
    // long.
    for (Tween shrink(clock, 0.15f / barTimerSpeed); shrink; co_await shrink.Next()) number.SetLocalScale(defaultLvlLabelScale * (1 - shrink.Part()));
    ShowNumber();
    for (Tween grow(clock, 0.15f / barTimerSpeed); grow; co_await grow.Next()) number.SetLocalScale(defaultLvlLabelScale * (2 * grow.Part()));
    for (Tween settle(clock, 0.1f / barTimerSpeed); settle; co_await settle.Next()) number.SetLocalScale(defaultLvlLabelScale * (2 - settle.Part()));
    lvlUpExecution = false;
}

// ---- coins

PlayerLevelDisplay::LevelUpCoin PlayerLevelDisplay::NewCoin() const {
    SceneObject* coin = engine::Instantiate(lvlUpCoin->object, lvlUpCoin->object->Parent());
    // The copy's own shine is found by the name of the original's, so the two must be called the
    // same.
    return {&engine::RectTransform::Of(*coin), coin->FindInChildren(lvlUpCoinShine->name.Text(), engine::WithInactive)};
}

Routine PlayerLevelDisplay::FlyCoin(std::size_t index, float delay) {
    const VaskTimeInformation& clock = VaskTime::generalUITimeInfo;
    // The coin is passed as an index because LevelUp can add coins during the flight, and
    // push_back may move the vector's elements. These references lead to the objects themselves,
    // which stay where they are.
    engine::RectTransform& place = *lvlUpCoins[index].rectangle;
    SceneObject &coin = *place.object, &shine = *lvlUpCoins[index].shine;
    const Vec3 size = lvlUpCoin->object->LocalScale();
    const Vec2 start = lvlUpCoin->AnchoredPosition(), middle = start + Vec2(0, 200);

    // Set before the first wait, so that a later level-up picks another coin even while this one
    // is still delayed.
    lvlUpCoins[index].isFlying = true;
    co_await WaitOn(clock, delay);
    Sounds::PlayInterface(SoundFxLabel::UiLvlUp_B);
    co_await WaitOn(clock, 0.25f);
    coin.SetActive(true);
    place.SetAnchoredPosition(start);
    coin.SetLocalAngles({});
    shine.SetLocalScale(0);
    for (Tween grow(clock, 0.25f); grow; co_await grow.Next()) coin.SetLocalScale(size * grow.Part());
    for (Tween rise(clock, 0.75f); rise; co_await rise.Next()) {
        place.SetAnchoredPosition(engine::Lerp(start, middle, rise.Part()));
        // 1080 degrees are three full turns, so the coin faces forward again at the top.
        coin.SetLocalAngles({0, 1080 * rise.Part(), 0});
    }
    coin.SetLocalAngles({});
    for (Tween gleam(clock, 1); gleam; co_await gleam.Next()) {
        // The shine swells and fades evenly: 0 at the start, 0.5 after a quarter, 1 halfway and 0
        // at the end.
        shine.SetLocalScale(1 - std::abs(2 * gleam.Part() - 1));
        shine.SetLocalAngles({0, 0, 360 * gleam.Part()});
    }

    Sounds::PlayInterface(SoundFxLabel::UiLvlUp_C);
    const Vec3 from = coin.Position();
    // Reads the target anew at each step, so the coin still arrives if the currency display moves.
    for (Tween fly(clock, 0.5f); fly; co_await fly.Next()) coin.SetPosition(engine::Lerp(from, upgradeCurrencyRect->object->Position(), fly.Part()));
    // Must come before ShowCoinCount, which would otherwise still leave this coin out.
    --coinsOnTheirWay;
    ShowCoinCount();
    if (Ref profile = UserProfileController::Instance()) profile->UpdateCoins();
    Sounds::PlayInterface(SoundFxLabel::UiLvlUp_D);
    for (Tween shrink(clock, 0.25f); shrink; co_await shrink.Next()) coin.SetLocalScale(size * (1 - shrink.Part()));
    coin.SetActive(false);
    // Comes last, so that the coin is not reused while it is still visible, and progressDone waits
    // for it.
    lvlUpCoins[index].isFlying = false;
}

// Coins and numbers that were still moving count as arrived.
void PlayerLevelDisplay::OnDeactivated() {
    for (LevelUpCoin& coin : lvlUpCoins) {
        // A scale of 0 hides a coin that was cut off in flight; its next flight sets the size
        // again.
        if (std::exchange(coin.isFlying, false) && coin.rectangle) coin.rectangle->object->SetLocalScale(0);
    }
    if (std::exchange(lvlUpExecution, false) && lvlNumberLabel) lvlNumberLabel->object->SetLocalScale(defaultLvlLabelScale);
    // ShowCoinCount needs both the label and a profile, so it is called only while both are there.
    if (std::exchange(coinsOnTheirWay, 0) > 0 && upgradeCoinsTextLabel && CurrentProfile()) ShowCoinCount();
}

} // namespace Vask
