#pragma once

#include "core/types/ComponentTypes.h"
#include "database/events/EventData_Camera.h"
#include "database/levels/LevelData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace Vask {

class CameraFreeHand;
class LevelExecutionManager;

/// Records how the user moves the camera during a level's cutscenes, as camera events with their place in the timeline.
///
///     right button, wheel   zoom            Space                         a camera held by hand, on and off
///     middle button         focus window    left button with Control      steer the camera
///
/// A camera held by hand shivers. In the focus window the user chooses what the camera looks at, and for how long.
class CameraToolManager : public Component {
public:
    using CamEventObject = Vask::CamEventObject;

    // ---- the window
    Ref<SceneObject> toolWindowCanvas, freeHandModeMessage;
    Ref<engine::Button> recordButton, camButtonFocus, camButtonAction, camButtonShake, camButtonShakeHeavy, camZoomReset;
    Ref<engine::Image> recordModeImage, camFocusActivity, camActionActivity, camZoomActivity;
    Ref<engine::Slider> camZoomSlider;
    Ref<engine::Text> camZoomValueLabel, currentBlockIndexText;

    // ---- the focus window
    Ref<SceneObject> focusWindowCanvas, focusGroundUnitSpecials;
    Ref<engine::Dropdown> focusTypeDropdown, focusObjectDropdown;
    Ref<engine::InputField> focusDurationInput, focusTransitionInInput, focusTransitionOutInput, focusOffsetXInput, focusOffsetYInput,
        focusGroundUnitNextInput, focusGroundUnitIDInput;
    Ref<engine::Toggle> focusReturnToggle, focusAnchorToggle, focusGroundUnitPermanentToggle;
    Ref<engine::Button> focusConfirmButton, focusCancelButton;

    /// Raised after each recorded event, with all of the level's `camToolEvents`.
    engine::Event<const std::vector<CamEventObject>&> OutputWritten;

    /// Records into `level`. A `startBlock` above 0 means that ToolHost has cut the level down to an opening block and the blocks
    /// from that index on. With `oneBlock`, the block after the opening repeats, or the first block if there is no opening. Each
    /// time, the events recorded so far are played.
    void InitializeCameraTool(LevelData& level, bool autoRecord, bool oneBlock, int startBlock);
    void EndCamTool();

    // RecordMode, ActionCam and FocusCam switch their mode on, or off again.
    void RecordMode();
    void ActionCam();
    void FocusCam();
    void ShakeCam() { Shake(SHAKE_STRENGTH::WEAK); }
    void ShakeCamHeavy() { Shake(SHAKE_STRENGTH::STRONG); }
    void ChangeCamZoom(float value);
    void ResetZoom() { EaseZoomTo(1); }
    void ConfirmFocus();
    void CancelFocus();

    void OnFirstTick() override;
    void Tick() override;

private:
    using Recorded = std::shared_ptr<CamEventObject>;

    // ---- the timeline
    static float Quantized(float seconds);
    static LevelExecutionManager* Timeline();
    int FirstOwnBlock() const { return previewBlockStart > 0 ? 1 : 0; }
    bool IsRecording() const;
    void FollowTimeline();
    Recorded NewEvent(std::shared_ptr<EventData> record);
    void WriteOutput();
    void EndRunningEvents(bool isSceneOver);
    void Replay();
    Routine LoopBlock();
    void ShowState();

    // ---- zoom
    void ReadZoomInput();
    void BeginZoom();
    void SetZoom(float value);
    void EaseZoomTo(float value);
    Routine EaseZoom(float from);
    void WatchZoomDirection();
    void NoteZoom();
    void EndZoom();

    // ---- shakes, and cameras held by hand or steered
    void Shake(SHAKE_STRENGTH strength);
    void AddZoomKey();
    void ReadFreehandInput();
    void FreehandCam();

    // ---- focus
    std::vector<std::string> FocusChoices(FocusObjectType type) const;
    void OnFocusTypeChosen(int);
    void PreviewFocus(int = 0);
    EventData_CamFocus ChosenFocus() const;

    Ref<LevelData> levelData;
    bool recordMode = false;
    bool onlyFirstBlock = false;
    int previewBlockStart = 0;
    std::vector<Recorded> camEvents;
    std::vector<Recorded> currentlyRunningCamEvents;        // events that the repeated block has yet to play in this pass
    RoutineHandle blockLoop;
    bool isBlockEnding = false;                             // the block that is repeated waits for its last events to end

    int currentBlockIndex = 0, currentElementIndex = 0;
    float timeLineTimer = 0;                                // seconds since the block began
    float timeToNextEventTimer = 0;                         // seconds since the block's current element

    bool zoomMode = false;
    float currentCamZoomValue = 1;
    float lastCamZoomValue = 1;                             // the furthest zoom so far in zoomDirection
    int zoomDirection = 0;                                  // 1 closer, -1 away, 0 not known yet
    bool isMovingSlider = false;                            // by the tool, not by the user
    Vec2 lastMousePosition{0};
    RoutineHandle zoomEasing;
    Recorded currentZoomEvent, currentActionCamEvent, currentFreehandEvent;
    std::shared_ptr<CameraFreeHand> actionCamPattern;

    Vec2 initialFreehandMousePos{0}, initialFreehandCamPos{0};
    float freehandTimer = 0, freehandModeTimer = 0;

    bool focusMode = false;
    Vec3 currentCameraPosition{0};                          // before the focus window moved it
};

} // namespace Vask
