#pragma once

#include "core/types/HudTypes.h"
#include "core/update/InitializableBehaviour.h"
#include "engine/object/Enum.h"

#include <string>
#include <vector>

namespace engine {
class Button;
class CanvasGroup;
class RectTransform;
class Sprite;
class Template;
struct PointerEvent;
}

namespace Vask {

class ControlTextsHandler;
class DialogueBox;
class HUD_LevelProgress;
class HUD_PlayerUI_Element;
class HUD_ScoreIndicator;
class VersionDependentUIAdjuster;
class WingmanRespawnDisplay;

/// The edge of the screen from which a display of the HUD, such as the score, comes in. NONE: it comes from its
/// `offscreenPosition`.
ENUM(MoveInDirection, TOP, LEFT, RIGHT, BOTTOM, NONE)

/// A movement onto the screen or off it.
struct HudMovement {
    float movingTimer = 0, movingDuration = 0;          // seconds
    int movingState = 0;                                // 1: moving in, -1: moving out, 0: at rest

    /// Returns how much of the movement is done, from 0 to 1. Without a duration it is always 1.
    float Progress() const { return movingTimer < movingDuration ? movingTimer / movingDuration : 1; }
};

/// A touch button. It stands inside `anchorRect`, which moves.
struct ButtonData : HudMovement {
    std::string Name = "Button";
    ButtonID buttonIdentity = ButtonID::BUTTON_PAUSE;
    ButtonGroup buttonGroup = ButtonGroup::GAMEPLAY;
    Ref<engine::RectTransform> anchorRect;
    bool canUseAlternativePosition = false;             // stands further from the edge once its group has been shown or hidden

    Ref<engine::Button> touchButton;
    Ref<engine::Sprite> defaultTouchSprite, pressedTouchSprite;
    Vec3 buttonDefaultPos, buttonDefaultPosAlt, buttonOffscreenPos;
    Vec3 movingStartPosition;
    bool useAlternatePos = false;
    bool buttonIsActive = false;                        // the button has arrived on the screen
    bool buttonWillBeActive = false;                    // the button has arrived, or is on its way in
};

/// A display of the HUD, such as the score, that comes in from an edge of the screen.
struct TopDisplayData : HudMovement {
    std::string Name = "TopDisplay";
    TopDisplayGroup displayGroup = TopDisplayGroup::NONE;
    TopDisplayGroup sharedGroup = TopDisplayGroup::NONE;        // a second group with which it comes and goes
    Ref<engine::RectTransform> rectTransform;
    MoveInDirection moveInDirection = MoveInDirection::TOP;
    Vec3 offscreenPosition;

    Vec3 defaultPosition;
    bool isInTransition = false;
    bool isCurrentlyVisible = false;                    // from the display's arrival until it has left the screen
    bool usingTimeScale = true;                         // its movement stops in a pause
};

/// What lies over a level: touch buttons, displays along the edges, and a panel for each player. A button that is shown or
/// hidden begins to move in the next `Tick`, a display in the one after that.
class HUDManager : public InitializableBehaviour<> {
public:
    // ---- set by the template
    std::vector<ButtonData> availableButtons;
    std::vector<TopDisplayData> availableTopDisplays;
    Ref<engine::RectTransform> menuBackgroundBar;       // comes and goes with ButtonGroup::MENU, but not with ALL
    Ref<engine::CanvasGroup> topDisplayContainerActive, topDisplayContainerPassive;
    Ref<HUD_ScoreIndicator> scoreCounter;
    Ref<HUD_LevelProgress> levelProgressHUD;            // this and the next are found among the displays if they are not set
    Ref<WingmanRespawnDisplay> respawnDisplay;
    Ref<DialogueBox> dialogueBox;
    Ref<ControlTextsHandler> controlTextsHandler;
    Ref<HUD_PlayerUI_Element> hudPlayerElementTemplate;         // the first player's; the others get copies
    Ref<SceneObject> upperPlayerPanels;                         // parent of the panels in the upper corners, moves off upwards

    // Parents and templates for what other classes put on the screen.
    Ref<engine::RectTransform> activeHUDRect;
    Ref<SceneObject> labelHUDCanvasTransform, labelHUDCamCanvasTransform;
    Ref<engine::RectTransform> labelHUDCanvasRect;
    Ref<engine::Template> dialogueTextTemplate, healthBoxTemplate;

    std::vector<Ref<HUD_PlayerUI_Element>> hudPlayerElements;           // in the order of players
    std::vector<ButtonGroup> currentlyActiveButtonGroups;               // shown and not hidden since
    std::vector<TopDisplayGroup> currentlyActiveDisplayGroups;

    // ---- touch buttons. Durations are seconds.
    void ShowHud(ButtonGroup buttonGroup, float duration);
    void HideHud(ButtonGroup buttonGroup, float duration);
    void ShowSpecificButton(ButtonID buttonIdentity, float duration) { RequestButton(buttonIdentity, 1, duration); }
    void HideSpecificButton(ButtonID buttonIdentity, float duration) { RequestButton(buttonIdentity, -1, duration); }
    /// Returns a player's touch button at this pixel, even if a cutscene has moved it off the screen. Null if there is none.
    static const SceneObject* ButtonAt(Vec2 pixel);
    /// Returns true if this finger went down at the place of a touch button that a cutscene has hidden. The caller must not steer
    /// with such a finger, because it is to press the button when the button comes back. If the finger has left that place, the
    /// call still returns true, but first makes the finger press the widget that is below it now.
    static bool WaitsForButton(const engine::PointerEvent& event);
    /// Lets a finger steer if the box or menu that it had pressed is gone. Called when the finger enters the area for steering.
    static void TakeFingerOfBox(const engine::PointerEvent& event);
    /// Null when there is none.
    engine::Button* GetSpecificTouchButton(ButtonID buttonID);
    void SetupTouchButtonSprite(ButtonID buttonId, engine::Sprite* buttonSprite, engine::Sprite* pressedSprite, engine::Sprite* highlightSprite);

    // ---- displays
    void ShowTopDisplays() { SetTopDisplayAlpha(1); }
    void HideTopDisplays() { SetTopDisplayAlpha(0); }
    /// Without `useTimeScale` the displays move in a pause, too.
    void ShowSpecificTopDisplay(TopDisplayGroup displayGroup, float duration, bool useTimeScale) {
        ShowSpecificTopDisplay(displayGroup, {}, duration, useTimeScale);
    }
    void HideSpecificTopDisplay(TopDisplayGroup displayGroup, float duration, bool useTimeScale) {
        HideSpecificTopDisplay(displayGroup, {}, duration, useTimeScale);
    }
    void ShowSpecificTopDisplay(TopDisplayGroup displayGroup, const std::vector<TopDisplayGroup>& groupExceptions, float duration, bool useTimeScale) {
        RequestTopDisplays(displayGroup, groupExceptions, 1, duration, useTimeScale);
    }
    void HideSpecificTopDisplay(TopDisplayGroup displayGroup, const std::vector<TopDisplayGroup>& groupExceptions, float duration, bool useTimeScale) {
        RequestTopDisplays(displayGroup, groupExceptions, -1, duration, useTimeScale);
    }
    /// Returns the group's last display in `availableTopDisplays`, or null if there is none.
    TopDisplayData* GetSpecificTopDisplay(TopDisplayGroup displayGroup);
    /// Whether a top display is off the screen or still coming in. False for any other object.
    bool HasLeft(const SceneObject& topDisplay) const;

    /// The size for which the HUD was made, in canvas units.
    Vec2 GetHUDCanvasSize() const;
    /// Explains the displays to players who see them for the first time.
    void ShowTutorialLabels() { Start(TutorialLabels()); }

    void Tick() override;

protected:
    Routine InitializeInternalAsync() override;

private:
    struct ButtonRequest {
        std::vector<ButtonData*> buttons;
        int direction;                                  // 1 in, -1 out
        float duration;
        bool isForAll;
    };
    struct DisplayRequest {
        enum State : std::uint8_t { Scheduled, InProgress, Done } state;
        std::vector<TopDisplayData*> displays;
        int direction;
        float duration;
        bool useTimeScale;
    };

    // ---- set-up
    void SetupCampaignSkins() const;
    void SetupButtons();
    void SetupMenuBar();
    void CleanupDisallowedDisplays();
    void SetupPlayerDisplays();
    void SetupTopDisplay(TopDisplayData& display);
    Routine TutorialLabels();

    // ---- movement
    void RequestGroup(ButtonGroup buttonGroup, int direction, float duration);
    void RequestButton(ButtonID buttonIdentity, int direction, float duration);
    void RequestTopDisplays(TopDisplayGroup displayGroup, const std::vector<TopDisplayGroup>& groupExceptions, int direction, float duration,
                            bool useTimeScale);
    ButtonData* FindButton(ButtonID buttonID);
    void StartMenuBar(int direction);
    void SetTopDisplayAlpha(float alpha);

    void MoveButtons();
    void MoveButton(ButtonData& button);
    void MoveMenuBar();
    void MoveTopDisplays();
    bool Advance(DisplayRequest& request);
    static bool MoveTopDisplay(TopDisplayData& display);
    void MakeRoomForRadio() const;

    Ref<VersionDependentUIAdjuster> uiAdjuster;
    std::vector<ButtonRequest> requestedMovementButtons;
    std::vector<DisplayRequest> requestedMovementTopDisplays;
    bool isHidingAll = false;                           // all buttons are on their way out
    HudMovement menuBar;
    Vec3 menuBarOffPos, menuBarOnPos;
};

} // namespace Vask
