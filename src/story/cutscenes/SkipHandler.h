#pragma once

#include "core/Singleton.h"
#include "core/types/StoryTypes.h"
#include "engine/base/BlockCount.h"
#include "engine/object/Event.h"

#include <vector>

namespace Vask {

class PlayerAircraft;
class Wingman;

/// Lets the first player skip a cutscene: one press shows the prompt, a second one skips. The bars close, nothing can hurt the
/// squad, and the level races on unseen until the cutscene's own end calls EndSkipping.
class SkipHandler : public Singleton<SkipHandler> {
public:
    SkippingState currentSkippingState = SkippingState::OFF;
    bool m_SkippingStarted = false;         // a skip has begun: the timeline and the dialogues do not wait
    bool m_skippingAllowed = false;         // the cutscene may be skipped now
    bool m_ShowSkippingText = false;        // the player is asked: the next press skips
    bool levelPreviewSkipBool = false;      // the level skips ahead to a phase of its boss, and EndSkipping must not end that
    engine::Event<> OnResetSkipping;        // a skip has ended, and time runs as before

    /// Called once per level, when the HUD is there.
    void Initialize() { hasBeenInitialized = true; }

    /// Returns whether a skip is running; with `andScreenCovered`, whether the bars also cover the whole screen.
    static bool IsSkippingActive(bool andScreenCovered = false);

    /// Without bars the level races on at once. Does nothing while a skip is running.
    void StartSkipping(bool useCinematicBars);
    /// Ends a running skip. Two frames later the game runs as before.
    void EndSkipping();
    void ResetSkipping();

    void UpdateMe() override;
    void OnTeardown() override;

private:
    enum class Prompt : std::uint8_t { Hidden, Requested, MovingIn, Open, Skipping };

    // ---- the prompt to skip
    bool MayAsk() const;
    void UpdatePrompt();
    void ClosePrompt();
    void ShowPrompt(bool show);

    // ---- skipping
    void SpeedUpWhenCovered();
    void HoldTimeline(bool hold);
    Routine ResetGlobalTimeScale();
    void RestoreSound() const;

    bool hasBeenInitialized = false;
    Prompt m_SkipButtonVisibilityState = Prompt::Hidden;
    float m_skipButtonVisiblityTimer = 0;   // seconds left in this state
    bool m_SkipFadeActive = false;          // the timeline is held while the bars close, and at the skip's end
    bool forcedSkip = false;
    bool fadesSound = false;
    std::vector<Ref<PlayerAircraft>> playerAircrafts;       // those that are safe during the skip
    std::vector<Ref<Wingman>> allWingmen;
    engine::Blocks safety;                      // keeps all of them from being hurt or touched
};

} // namespace Vask
