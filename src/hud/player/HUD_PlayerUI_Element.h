#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/BlockCount.h"
#include "engine/object/Enum.h"
#include "hud/player/SkillButtonChoice.h"

#include <vector>

namespace engine {
class Animator;
class CanvasGroup;
class Image;
class RectTransform;
class Sprite;
struct PointerEvent;
}

namespace Vask {

class ActiveSkillButton;
class DashButton;
class FireTriggerButton;
class HUD_BarHandler;
class HUD_BuffHandler;
class Player;
class SpecialAbilityButton;
enum class GUI_SCALE : std::int32_t;

ENUM(ElementPosition, BOTTOM_LEFT, BOTTOM_RIGHT, TOP_LEFT, TOP_RIGHT)

/// A player's own corner of the screen, with the touch buttons: weapons, turrets and what strengthens them. It is made for
/// the lower left corner with buttons for the right hand, and mirrors itself for everybody else.
class HUD_PlayerUI_Element : public Component {
public:
    static constexpr float DISTANCE_TO_TOP = 190;

    // ---- layout
    Ref<engine::RectTransform> fullRect;                    // all that stands in the corner
    Ref<engine::RectTransform> uiRect;                      // what is mirrored in right corners
    Ref<engine::RectTransform> labelRect;
    Ref<engine::Image> labelImage;
    std::vector<Ref<engine::Sprite>> labelSprites;          // by player
    Ref<engine::Image> playerSignImage;                     // in the player's colour
    Ref<SceneObject> switchSkillsLeft, switchSkillsRight;   // for right corners, for left ones
    Ref<SceneObject> buttonMirrorRect, uiObfuscateMirrorRect;       // mirrored for the left hand
    std::vector<Ref<engine::RectTransform>> unmirroredRects;        // that must never be
    Ref<engine::CanvasGroup> playerUICanvasGroup;
    Ref<engine::CanvasGroup> ownButtons;                    // all but the one that fires

    // ---- weapons
    Ref<engine::Image> weaponImage, turretImage;
    Ref<HUD_BarHandler> weaponTimeBar, turretTimeBar;

    // ---- buttons and buffs
    Ref<Vask::FireTriggerButton> FireTriggerButton;
    Ref<Vask::DashButton> DashButton;
    Ref<Vask::ActiveSkillButton> ActiveSkillButton;
    Ref<SpecialAbilityButton> skillButton;
    Ref<HUD_BuffHandler> buffHandler;

    // ---- the wheel of skills
    Ref<engine::RectTransform> skills;                      // with their button
    Ref<SceneObject> otherSkills;                           // without it
    std::vector<SkillChoice> skillChoice;                   // its places, for all that are not on the button
    Ref<engine::Animator> skillExpandAnimator;              // opens it with "Expand"
    float skillButtonPressedDuration = 1;                   // seconds for which the button is held until then
    std::vector<Ref<engine::Image>> unusedActiveSkillImages;        // the same skills, small, while it is closed
    Ref<SceneObject> skillHelperHorizontal;                 // where a picture goes when they rotate
    Ref<engine::Image> skillLabelButtonImage;               // a prompt at the button; may be missing

    void InitializePlayerUI(int newPlayerIndex, Player& newPlayer);
    const Player* Owner() const { return player.Get(); }
    /// Dead, with no life left to come back with.
    bool IsOut() const;
    /// Those of one player at a time. The skills of the others are in their corners.
    void ShowTouchButtons(bool areShown);
    bool HasTouchButtons() const;
    /// Sizes and places: by the options, and by who has the touch buttons.
    void UpdateUIScale();
    void SetupButtonOrientation(bool right);
    void AdjustButtonOrientation(bool right);

    // Below level 1 a weapon's time does not run, and a turret is not shown. Without an icon the last one stays. Durations are
    // seconds.
    void UpdateWeapon(Ref<engine::Sprite> newWeapon, int weaponLevel, float weaponDuration);
    void UpdateTurret(Ref<engine::Sprite> newTurret, int turretLevel, float turretDuration);
    void ResetWeaponFillBar(float newTimer);
    void ResetTurretFillBar(float newTimer);

    /// The panel is pale while somebody holds a block on one of these: its pilot is hindered, or the squad hides. Hiding makes the
    /// touch buttons pale too, which are everybody's.
    engine::BlockCount hindered, hiding;
    /// To this alpha, until the next such reason comes or goes. A new fade goes on from where the last one is.
    void Fade(float fadeValue, float duration);
    void ShowTutorialLabels();

    // ---- the pilot's active skills
    using ActiveSkills = std::vector<Ref<PilotActiveSkill>>;

    /// The last one is on the button, unless another was chosen in an earlier level. Again for a new list.
    void SetupSkillbuttonChoices(const ActiveSkills& activeSkills);
    void ToggleActiveSkillSwitchButtons(int count);
    void ShowSpecialAbilityButton(bool show);
    void SetupUnusedSkillImages(const ActiveSkills& setupSkillOrder);
    void UpdateActiveSkillImages(const ActiveSkills& skills, const PilotActiveSkill* defaultActiveSkill);
    /// A shoulder button has turned the pilot's list. Skills are chosen on the wheel alone, so the pictures stay.
    void MoveSkills(const ActiveSkills& /*newSkillOrder*/, bool /*clockwise*/) {}
    // The pictures turn, and the first of the new order is selected.
    void MoveSkillsClockwise(const ActiveSkills& newSkillOrder) { Start(RotateSkillImages(newSkillOrder, true)); }
    void MoveSkillsCounterClockwise(const ActiveSkills& newSkillOrder) { Start(RotateSkillImages(newSkillOrder, false)); }

    // ---- a finger on the skill button. Held, it opens the wheel; let go, it fires, or chooses the skill that it is on.
    void SkillButtonPointerDown(const engine::PointerEvent& event);
    void SkillButtonPointerUp(const engine::PointerEvent& event);
    void OnDragOngoing(const engine::PointerEvent& event);
    void OnSkillButtonExit();
    void CancelSkillSelection();
    void ResetSkillPressedFlag();
    bool IsWheelOpen() const { return expandSkills; }

    void Tick() override;
    void LateTick() override;
    void OnTeardown() override;

private:
    void PlaceInCorner(ElementPosition corner);
    void SetLeftSide();
    void SetRightSide();
    void ShowSwitch(const Ref<SceneObject>& shown, const Ref<SceneObject>& other);
    void SetBuffBarAnchor(ElementPosition corner);
    void PlaceSkills() const;
    void FollowOptions();
    void OnGuiScaleChanged(GUI_SCALE) { UpdateUIScale(); }
    void OnShowBuffbarChanged(bool isShown);

    Routine ScaleNewIcon(Ref<SceneObject> toScale, Vec3 restScale);
    void StartFade(RoutineHandle& fade, engine::CanvasGroup* group, float alpha, float seconds);
    Routine FadeRoutine(Ref<engine::CanvasGroup> group, float alpha, float seconds);

    void SelectStoredSkill();
    void SwapSelectedSkill(SkillButtonChoice& choice);
    void StoreKind() const;
    void SkillChoicesBwToggle(bool showInBw);
    void SetExpanded(bool isOpen);
    SkillButtonChoice* ChoiceAt(const SceneObject* hit) const;
    void UpdateSkillHoverScaling(SkillButtonChoice* target);
    Routine RotateSkillImages(ActiveSkills newSkillOrder, bool clockwise);

    int playerIndex = 0;
    Ref<Player> player;
    bool currentLayoutIsRight = true;
    Vec3 defaultIconScaleWeapon{1}, defaultIconScaleTurret{1};
    bool isOut = false;
    float panelAlpha = 1, buttonAlpha = 1;                  // by the reasons that hold
    RoutineHandle panelFade, buttonFade;

    Ref<engine::CanvasGroup> switchSkillCanvasGroup;        // of the side that is shown
    std::vector<std::shared_ptr<SkillButtonChoice>> skillButtonChoices;
    std::shared_ptr<SkillButtonChoice> currentlySelectedSkillChoice;
    Ref<SkillButtonChoice> ScaleUpButtonChoice;             // under the finger
    bool expandSkills = false;
    bool skillPressed = false;
    float skillButtonPressedTimer = 0;
    bool swapInProgress = false;
};

} // namespace Vask
