/*
 * Moves the black bars in and out, and holds back the HUD, skills and voices meanwhile. ShowBars
 * and CoverScreen start a movement through MoveIn, HideBars starts the way back, and Tick carries
 * it on. The states run from INACTIVE through MOVING_IN to SHOWN or COVERING, then through
 * MOVING_OUT and HIDDEN back to INACTIVE. InitializeController must come first, because it
 * measures the height that ShowBars uses.
 */
#include "story/cutscenes/CinematicBarsController.h"

#include "audio/SoundFxHandler.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/player/WingmanRespawnDisplay.h"
#include "skills/pilot/PilotSkill.h"
#include "story/cutscenes/SkipHandler.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(CinematicBarsController, Component, upperBar, lowerBar, canvasGroup)

Ref<CinematicBarsController> CinematicBarsController::OfLevel() {
    Ref effects = ScreenEffects::Instance();
    return effects ? effects->cinematicBars : nullptr;
}

bool CinematicBarsController::CurrentlyCovering() const {
    using enum CinematicBarState;
    return currentBarState == MOVING_IN || currentBarState == MOVING_OUT || currentBarState == COVERING;
}

void CinematicBarsController::InitializeController() {
    currentBarState = CinematicBarState::INACTIVE;
    // The height must be read before SetHeight(0) overwrites it.
    if (lowerBar) barHeight = lowerBar->Height();
    SetHeight(0);
}

// Returns half the height of the bar's parent, and a little more so that no gap is left.
static float CoveringHeight(const Ref<engine::RectTransform>& bar) {
    const engine::RectTransform* screen = bar ? bar->Parent() : nullptr;
    // With a parent 1080 high, each bar gets 1080 / 2 + 10 = 550, so the two overlap by 20 in the
    // middle.
    return screen ? screen->Height() / 2 + 10 : 0;
}

// HideScreen and ShowScreen set the height at once and leave the state alone, so Tick does not
// animate them.
void CinematicBarsController::HideScreen() { SetHeight(CoveringHeight(lowerBar)); }
void CinematicBarsController::ShowScreen() { SetHeight(0); }

void CinematicBarsController::SetHeight(float newHeight) {
    height = newHeight;
    for (const Ref<engine::RectTransform>& bar : {upperBar, lowerBar}) {
        if (!bar) continue;
        bar->object->SetActive(height > 0);
        bar->SetHeight(height);
    }
}

// ---- moving the bars in and out

// Returns whether the bars hide a skipped cutscene. ShowBars and CoverScreen then leave them closed; only HideBars opens them.
bool CinematicBarsController::CoversSkip() const {
    Ref skip = SkipHandler::Instance();
    // fullCover alone is not enough, since MoveBars clears it as soon as the bars have closed.
    return skip && skip->m_SkippingStarted && (fullCover || CurrentlyFullyCovering());
}

void CinematicBarsController::ShowBars(bool skippingAllowed) {
    if (Ref skip = SkipHandler::Instance(); skip && skippingAllowed) skip->m_skippingAllowed = true;
    if (CoversSkip()) return;
    // Starts from 0 whatever the present height, while CoverScreen goes on from where the bars
    // are.
    MoveIn(0, barHeight);
    fullCover = false;
}

void CinematicBarsController::CoverScreen(bool uncover, bool restoreHud) {
    // Both wishes are stored before the check for a skip, so a call during a skip still decides
    // whether Tick opens the closed bars and whether the HUD returns.
    uncoverAfterwards = uncover;
    restorePreviousHUD = restoreHud;
    if (CoversSkip()) return;
    MoveIn(height, CoveringHeight(lowerBar));
    fullCover = true;
}

static Ref<CrackedGlass> Glass() {
    Ref effects = ScreenEffects::Instance();
    return effects ? effects->crackedGlass : nullptr;
}

void CinematicBarsController::MoveIn(float from, float to) {
    startDelayTime = 0;
    Ref glass = Glass();
    // Only the first movement saves the glass and the HUD. A second one, such as CoverScreen after
    // ShowBars, would save the glass already at 0 and the HUD already hidden, and HideBars could
    // not bring them back.
    if (currentBarState == CinematicBarState::INACTIVE) {
        if (glass) currentGlassCrackAlpha = glass->GetCanvasAlpha();
        HideHud();
    }
    if (glass) glass->SetGlassCrackSystemAlpha(0);
    HoldSkillsAndVocals(true);
    currentBarState = CinematicBarState::MOVING_IN;
    // A negative timer is a delay: if HideHud has set 0.5, the bars stand still for half a second
    // while the HUD fades, and then move for one second.
    barStateTimer = -startDelayTime;
    startHeight = from;
    targetHeight = to;
}

void CinematicBarsController::HideBars(bool restoreHud, bool endSkipping, int delayedFrames) {
    restorePreviousHUD = restoreHud;
    currentBarState = CinematicBarState::MOVING_OUT;
    // The delay from the last MoveIn counts here too. With 0.5, a frame of 0.02 seconds and one
    // delayed frame, the timer starts at -0.52.
    barStateTimer = -startDelayTime - VaskTime::generalUINoSkipTimeInfo.deltaTime * float(delayedFrames);
    fullCover = false;
    startHeight = height;
    targetHeight = 0;

    if (Ref skip = SkipHandler::Instance()) {
        if (endSkipping || skip->m_SkippingStarted) skip->EndSkipping();
        skip->m_skippingAllowed = false;
    }
    // Must come before HoldSkillsAndVocals(false), which clears holdsBlocks. The flag keeps a
    // repeated HideBars from setting the glass again.
    if (Ref glass = Glass(); glass && holdsBlocks) glass->SetGlassCrackSystemAlpha(currentGlassCrackAlpha);
    HoldSkillsAndVocals(false);
}

void CinematicBarsController::Tick() {
    using enum CinematicBarState;
    if (currentBarState == MOVING_IN || currentBarState == MOVING_OUT) {
        MoveBars();
    } else if (currentBarState == COVERING && uncoverAfterwards) {
        HideBars(restorePreviousHUD, false, 1);
    } else if (currentBarState == HIDDEN) {
        // HIDDEN lasts only until the next tick, which shows the saved HUD groups if wanted and
        // then forgets them.
        currentBarState = INACTIVE;
        if (restorePreviousHUD) RestoreHud();
        currentOpenButtonGroups.clear();
        currentOpenDisplayGroups.clear();
    }
}

void CinematicBarsController::MoveBars() {
    using enum CinematicBarState;
    if (barStateTimer >= 0) SetHeight(VaskMath::Lerp(startHeight, targetHeight, barStateTimer));
    if (barStateTimer < 1) barStateTimer += VaskTime::generalUINoSkipTimeInfo.deltaTime;
    else if (std::exchange(fullCover, false)) currentBarState = COVERING;
    else currentBarState = currentBarState == MOVING_IN ? SHOWN : HIDDEN;
}

// ---- the HUD, skills and pilots' voices, which the bars hide or silence

static constexpr float hudSeconds = 0.5f;

static Ref<HUDManager> HudBehindBars() {
    Ref game = GameController::Instance();
    return game ? game->hudManager : nullptr;
}

void CinematicBarsController::HideHud() {
    Ref hud = HudBehindBars();
    if (!hud) return;
    currentOpenButtonGroups = hud->currentlyActiveButtonGroups;
    currentOpenDisplayGroups = hud->currentlyActiveDisplayGroups;
    for (ButtonGroup group : currentOpenButtonGroups) hud->HideHud(group, hudSeconds);
    for (TopDisplayGroup group : currentOpenDisplayGroups) hud->HideSpecificTopDisplay(group, hudSeconds, true);
    // If nothing was open, there is no fade to wait for and the bars move at once.
    if (!currentOpenButtonGroups.empty() || !currentOpenDisplayGroups.empty()) startDelayTime = hudSeconds;
}

void CinematicBarsController::RestoreHud() {
    Ref hud = HudBehindBars();
    if (!hud) return;
    for (ButtonGroup group : currentOpenButtonGroups) hud->ShowHud(group, hudSeconds);
    for (TopDisplayGroup group : currentOpenDisplayGroups) {
        if (group == TopDisplayGroup::WINGMANRESPAWN) {
            const bool isNeeded = WingmanRespawnDisplay::CheckForDeadWingmen();
            engine::LogInfo(isNeeded ? "Wingman Respawn?" : "NO");
            // The respawn display may have lost its purpose while the bars were shown, so it
            // returns only if the check still finds dead wingmen.
            if (!isNeeded) continue;
        }
        hud->ShowSpecificTopDisplay(group, hudSeconds, true);
    }
}

void CinematicBarsController::HoldSkillsAndVocals(bool hold) {
    // std::exchange returns the old value, so a call that changes nothing ends here, and bars that
    // move in twice take the block only once.
    if (std::exchange(holdsBlocks, hold) == hold) return;
    skills = hold ? engine::Block(*PilotSkill::globalSkillBlocks) : engine::Block();
    if (Ref sounds = SoundFxHandler::Instance()) sounds->SetTriggeredVocalsAllowed(!hold);
}

} // namespace Vask
