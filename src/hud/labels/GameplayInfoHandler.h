#pragma once

#include "core/Singleton.h"
#include "core/types/CoreTypes.h"
#include "core/types/HudTypes.h"

#include <deque>
#include <vector>

namespace engine {
class Sprite;
}

namespace Vask {

class LineDisplayLabel;

struct InfoDisplaySettings {
    GameplayInfoLabelType infoLabelType{};
    TextKey infoLabelMakroString;
    Color infoLabelColor{1, 1, 1, 1}, infoLabelOutlineColor{0, 0, 0, 1};
    Vec3 infoLabelOffset{0};            // canvas units from the anchor's middle, see LineDisplayLabel::Pointer
    float infoLabelDuration = 5;        // seconds
};

struct TutorialBoxSettings {
    TutorialType tutorialType{};
    TextKey headerLabelText, coreLabelText;
    Ref<engine::Sprite> sprite, axisSprite;     // axisSprite is for the Axis campaign; if null, `sprite` is for both
};

/// Explains to the player what is new, each thing once for a profile: with labels that point at it, or with a box for which
/// the game stands still. Not in the prologue, and not with tutorials switched off.
class GameplayInfoHandler : public Singleton<GameplayInfoHandler> {
public:
    static constexpr float TUTORIAL_MIN_SHOWTIME = 1.5f;        // seconds

    std::vector<InfoDisplaySettings> infoDisplaySettings;
    std::vector<TutorialBoxSettings> tutorialSettings;

    bool tutorialBoxActive = false;
    bool qualityDisplayActive = false;      // a card that shows what a crate has given waits for the player's confirmation

    /// Labels wait in groups, which are shown one after the other. `groupIndex` is a group's place in that queue; -1, or a place
    /// that is not there, opens a new group. A label that joins a group already on the screen is not shown. If a group
    /// disappears before half its time is over, its labels count as unseen, and can be enqueued again.
    void EnqueueInfoLabel(GameplayInfoLabelType infoType, SceneObject* infoAnchor, CanvasType fxCanvas, LineDrawDirection lineDirection, int groupIndex);
    /// The game stands still from the first box until the last one is closed.
    void EnqueueTutorialBox(TutorialType tutType);
    bool IsTutorialBoxActive() const { return tutorialBoxActive; }

    // ---- for FlightLessons, which decides by itself how long its labels stay
    /// Whether tutorials are on and the player still has to learn this. Unlike the calls above, this also works in the prologue.
    static bool IsToBeLearnt(GameplayInfoLabelType infoType);
    static void RememberAsShown(GameplayInfoLabelType infoType);
    /// Whether a label may be shown now: not while there is a title, a warning or the card of a crate, not in a cutscene, not
    /// while the only or last player dies, and not on the screens at a level's end.
    static bool HasRoomForLabel();
    /// Whether labels of the queue are on the screen.
    bool IsExplaining() const { return isExplaining; }
    /// Shows a label for `duration` seconds, and returns it. Null if the effects pool lacks such labels.
    static LineDisplayLabel* ShowLabel(const InfoDisplaySettings& settings, SceneObject* anchor, CanvasType canvas, LineDrawDirection direction,
                                       float duration);

    // Null if the template has no settings for this type.
    const InfoDisplaySettings* GetInfoSettings(GameplayInfoLabelType infoType) const;
    const TutorialBoxSettings* GetTutorialSettings(TutorialType tutorialType) const;
    /// Whether EnqueueInfoLabel and EnqueueTutorialBox have an effect in this level: in all but the prologue.
    static bool CheckForAllowedLevel();

private:
    struct InfoLabelElement {
        const InfoDisplaySettings* settings;
        Ref<SceneObject> infoAnchorTransform;
        bool usesAnchor;
        CanvasType canvasType;
        LineDrawDirection lineDirection;
        Ref<LineDisplayLabel> label = nullptr;      // null until it is shown
        std::string text = {};

        /// Whether the anchor is gone. A unit that has died and a display that has slid out count as gone.
        bool HasLostAnchor() const;
    };
    using InfoLabelGroup = std::vector<InfoLabelElement>;

    Routine ShowInfoLabels();
    static void Show(InfoLabelElement& element);
    void DequeueInfoLabels(bool wereRead);
    Routine ShowTutorialBoxes();

    std::deque<InfoLabelGroup> infoQueue;                       // the first one is on the screen, or comes next
    std::deque<const TutorialBoxSettings*> tutorialQueue;       // likewise
    bool isExplaining = false;
};

} // namespace Vask
