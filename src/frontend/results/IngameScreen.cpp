/*
 * Opens and closes a panel over the level. ShowScreen and HideScreen set the first state and start
 * a routine, Open or Close, that does the rest. Both keep it in `transition`, so that one at a
 * time works on the panel's scale and state. Open waits for the chosen movement, stays
 * FULLY_OPENED for a frame and then calls OnFullyOpened; the cinematic way passes through
 * HALF_OPENED and calls OnHalfOpened before that. InitializeScreen must come first, since it finds
 * the root that the other methods show, hide and scale.
 */
#include "frontend/results/IngameScreen.h"

#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "flow/game/GameController.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "hud/HUDManager.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/text/Language.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

FIELDS(IngameScreen, Component, screenTypeID, canvasGroup)

void IngameScreen::InitializeScreen() {
    // Without a child the root stays null, which ShowRoot and the scaling tolerate.
    rootTransform = object->ChildCount() > 0 ? object->Child(0) : nullptr;
    if (!canvasGroup) canvasGroup = object->Get<engine::CanvasGroup>();
    ShowRoot(false);
    object->SetActive(false);
}

void IngameScreen::ShowRoot(bool show) const {
    if (rootTransform) rootTransform->SetActive(show);
}

void IngameScreen::ShowScreen(ScreenTransitionType transitionType) {
    screenBaseState = ScreenBaseState::OPENING;
    screenHalfVisible = screenFullyVisible = false;
    object->SetActive(true);
    // Otherwise a closing still under way would go on scaling the root and, at its end, hide the
    // screen that has just been opened.
    Stop(transition);
    transition = Start(Open(transitionType));
}

void IngameScreen::HideScreen(ScreenTransitionType transitionType) {
    // Cleared at the start of the closing, so that presses no longer count while the panel is
    // still disappearing.
    screenFullyVisible = false;
    if (screenBaseState == ScreenBaseState::CLOSED || !object->IsActive()) return;
    screenBaseState = ScreenBaseState::CLOSING;
    Stop(transition);
    transition = Start(Close(transitionType));
}

// ---- transitions

Routine IngameScreen::Open(ScreenTransitionType transitionType) {
    if (transitionType == ScreenTransitionType::CINEMATIC) co_await OpenBehindBars();
    else if (transitionType == ScreenTransitionType::INSTANT) ShowRoot(true);
    else co_await Scale(transitionType, true);
    // screenFullyVisible is still false in this state, because OnFullyOpened follows a frame
    // later.
    screenBaseState = ScreenBaseState::FULLY_OPENED;
    co_await NextFrame();
    screenBaseState = ScreenBaseState::INACTIVE;
    OnFullyOpened();
}

Routine IngameScreen::Close(ScreenTransitionType transitionType) {
    // The other two types have no closing movement, so their root is hidden without one.
    if (transitionType == ScreenTransitionType::STAMP || transitionType == ScreenTransitionType::SCALEUP) co_await Scale(transitionType, false);
    ShowRoot(false);
    screenBaseState = ScreenBaseState::CLOSED;
}

Routine IngameScreen::Scale(ScreenTransitionType transitionType, bool opening) {
    struct Phase {
        float from, to, seconds;
    };
    // The first index tells the stamp from the rest, the second opening from closing. SCALEUP
    // opens with [0][1]: from 0 to 1.1 in 0.4 seconds, then back to 1 in 0.2. Each second phase
    // must start at the scale where the first one ends, or the panel would jump.
    static constexpr Phase phases[2][2][2] = {
        {{{1, 1.1f, 0.1f}, {1.1f, 0, 0.2f}}, {{0, 1.1f, 0.4f}, {1.1f, 1, 0.2f}}},           // scaling: closing, opening
        {{{1, 0.9f, 0.1f}, {0.9f, 5, 0.25f}}, {{5, 0.9f, 0.25f}, {0.9f, 1, 0.1f}}}};        // the stamp: closing, opening
    ShowRoot(true);
    for (const Phase& phase : phases[transitionType == ScreenTransitionType::STAMP][opening])
        for (Tween grow(VaskTime::generalUITimeInfo, phase.seconds); grow; co_await grow.Next())
            if (rootTransform) rootTransform->SetLocalScale(std::lerp(phase.from, phase.to, grow.Part()));
}

Routine IngameScreen::OpenBehindBars() {
    ShowRoot(false);
    const Ref bars = CinematicBarsController::OfLevel();
    if (bars) bars->CoverScreen(true, false);
    // Waits at least one frame, even without bars, before it looks at their state.
    do co_await NextFrame();
    while (bars && bars->currentBarState == CinematicBarState::MOVING_IN);

    // An earlier closing may have left the root shrunk or, after a stamp, enlarged.
    if (rootTransform) rootTransform->SetLocalScale(1);
    ShowRoot(true);
    // Clears saveGame while reading it, so a later opening keeps the battle unless it is set
    // again. The bars are no longer moving in at this point, so they cover the change.
    if (std::exchange(saveGame, false)) {
        EndLevelStuff();
        co_await WaitOn(VaskTime::generalUITimeInfo, 0.5f);
        if (Ref effects = ScreenEffects::Instance(); effects && effects->fadeOverlay) effects->fadeOverlay->Fade({1, 1, 1, 1}, {1, 1, 1, 0}, 0);
    }
    // HALF_OPENED lasts one frame; the state is OPENING again when OnHalfOpened runs.
    screenBaseState = ScreenBaseState::HALF_OPENED;
    co_await NextFrame();
    screenBaseState = ScreenBaseState::OPENING;
    OnHalfOpened();
    while (bars && bars->CurrentlyActive()) co_await NextFrame();
}

// ---- for all screens

void IngameScreen::EndLevelStuff() {
    if (Ref effects = ScreenEffects::Instance()) effects->ShowBackgroundSplash(true);
    const Ref game = GameController::Instance();
    const Ref<LevelBackgroundManager> background = game ? game->levelBackgroundManager : nullptr;
    if (!background || background->skyFocusObjects.empty()) return;
    // The exchange empties the manager's list first, so it keeps no references to the destroyed
    // objects.
    for (const Ref<SceneObject>& skyObject : std::exchange(background->activeSkyObjects, {})) engine::Destroy(skyObject.Get());
    background->skyFocusObjects.clear();
}

void IngameScreen::ClearTheView() {
    // The weather manager and the glass may be absent, but the GameController and the
    // ScreenEffects must exist.
    if (Ref weather = GameController::Instance()->weatherManager) weather->ToggleWeather(false, 0, true);
    if (Ref glass = ScreenEffects::Instance()->crackedGlass) glass->EndGlassCrackSystem();
}

void IngameScreen::ShowPrompt(bool show, std::string_view textKey, ButtonType button) {
    const Ref<HUDManager> hud = GameController::Instance()->hudManager;
    if (hud && hud->controlTextsHandler) hud->controlTextsHandler->ShowRightButtons(show, {.buttonStrings = {Language::Get(textKey)}, .buttonTypes = {button}});
}

} // namespace Vask
