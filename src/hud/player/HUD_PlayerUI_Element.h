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

/// A player's panel in a corner of the screen, with weapon, turret and buffs, and the touch buttons. It is made for the lower
/// left corner and for buttons on the right, and mirrors itself for other corners and for buttons on the left.
class HUD_PlayerUI_Element : public Component {
public:
    static constexpr float DISTANCE_TO_TOP = 190;           // canvas units from the upper edge to panels in upper corners

    // ---- layout
    Ref<engine::RectTransform> fullRect;                    // all that stands in the corner
    Ref<engine::RectTransform> uiRect;                      // what is mirrored in right corners
    Ref<engine::RectTransform> labelRect;
    Ref<engine::Image> labelImage;
    std::vector<Ref<engine::Sprite>> labelSprites;          // by player
    Ref<engine::Image> playerSignImage;                     // in the player's colour
    // Hints that the player can switch skills: the first for panels in right corners, the second for those in left ones.
    Ref<SceneObject> switchSkillsLeft, switchSkillsRight;
    // The touch buttons, and an object that is scaled and mirrored like them, or null. Both are mirrored for buttons on the left.
    Ref<SceneObject> buttonMirrorRect, uiObfuscateMirrorRect;
    std::vector<Ref<engine::RectTransform>> unmirroredRects;        // icons that stay as they are when all around is mirrored
    Ref<engine::CanvasGroup> playerUICanvasGroup;
    Ref<engine::CanvasGroup> ownButtons;                    // all touch buttons but the one that fires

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
    Ref<engine::RectTransform> skills;                      // the skill button and all around it
    Ref<SceneObject> otherSkills;                           // all of `skills` but the button
    std::vector<SkillChoice> skillChoice;                   // places on the wheel, for the skills that are not on the button
    Ref<engine::Animator> skillExpandAnimator;              // its bool "Expand" opens the wheel
    float skillButtonPressedDuration = 1;                   // seconds for which the button is held until the wheel opens
    std::vector<Ref<engine::Image>> unusedActiveSkillImages;        // small pictures of the skills that are not on the button
    // When the skills' pictures rotate, the one that leaves the row slides to this object and fades out. Then all show the new
    // order.
    Ref<SceneObject> skillHelperHorizontal;
    Ref<engine::Image> skillLabelButtonImage;               // shows which button uses the skill; may be null

    void InitializePlayerUI(int newPlayerIndex, Player& newPlayer);
    const Player* Owner() const { return player.Get(); }
    /// Whether the player is dead, with no life left to come back with.
    bool IsOut() const;
    /// Shows or hides this player's touch buttons, and leaves those of other players as they are. HUDManager calls this for every
    /// player, so that only one has touch buttons. The skills of the others are in their corners.
    void ShowTouchButtons(bool areShown);
    bool HasTouchButtons() const;
    /// Sets sizes and places by the options, and by which player has the touch buttons.
    void UpdateUIScale();
    void SetupButtonOrientation(bool right);
    void AdjustButtonOrientation(bool right);

    // Below level 1 the weapon's time bar does not run, and the turret is hidden. Without a new icon the old one stays. Durations
    // are seconds.
    void UpdateWeapon(Ref<engine::Sprite> newWeapon, int weaponLevel, float weaponDuration);
    void UpdateTurret(Ref<engine::Sprite> newTurret, int turretLevel, float turretDuration);
    void ResetWeaponFillBar(float newTimer);
    void ResetTurretFillBar(float newTimer);

    /// Requests for a pale panel: its pilot hallucinates or is afraid of heights, or the squad hides from the enemy and must not
    /// fire. `hiding` also makes the touch buttons pale.
    engine::BlockCount hindered, hiding;
    /// Fades the panel from its present alpha to this one, which stays until `hindered`, `hiding` or IsOut ask for another.
    void Fade(float fadeValue, float duration);
    void ShowTutorialLabels();

    // ---- the pilot's active skills
    using ActiveSkills = std::vector<Ref<PilotActiveSkill>>;

    /// Puts the skill that was chosen last on the button, and the others on the wheel. Call it again for a new list.
    void SetupSkillbuttonChoices(const ActiveSkills& activeSkills);
    void ToggleActiveSkillSwitchButtons(int count);
    void ShowSpecialAbilityButton(bool show);
    void SetupUnusedSkillImages(const ActiveSkills& setupSkillOrder);
    void UpdateActiveSkillImages(const ActiveSkills& skills, const PilotActiveSkill* defaultActiveSkill);
    /// Called when a shoulder button has rotated the pilot's list of skills. Does nothing, because only the wheel changes the
    /// skill on the button.
    void MoveSkills(const ActiveSkills& /*newSkillOrder*/, bool /*clockwise*/) {}
    // Rotate the pictures, and put the first skill of the new order on the button. Nothing calls them, see MoveSkills.
    void MoveSkillsClockwise(const ActiveSkills& newSkillOrder) { Start(RotateSkillImages(newSkillOrder, true)); }
    void MoveSkillsCounterClockwise(const ActiveSkills& newSkillOrder) { Start(RotateSkillImages(newSkillOrder, false)); }

    // ---- a finger on the skill button: holding opens the wheel; letting go on the button uses its skill, on the wheel picks one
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
    float panelAlpha = 1, buttonAlpha = 1;                  // what `hindered`, `hiding` and IsOut ask for
    RoutineHandle panelFade, buttonFade;

    Ref<engine::CanvasGroup> switchSkillCanvasGroup;        // of switchSkillsLeft or switchSkillsRight, whichever is shown
    std::vector<std::shared_ptr<SkillButtonChoice>> skillButtonChoices;
    std::shared_ptr<SkillButtonChoice> currentlySelectedSkillChoice;
    Ref<SkillButtonChoice> ScaleUpButtonChoice;             // under the finger
    bool expandSkills = false;
    bool skillPressed = false;
    float skillButtonPressedTimer = 0;
    bool swapInProgress = false;
};

} // namespace Vask
