#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

#include <vector>

namespace engine {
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

    // ---- weapons
    Ref<engine::Image> weaponImage, turretImage;
    Ref<HUD_BarHandler> weaponTimeBar, turretTimeBar;

    // ---- buttons and buffs
    Ref<Vask::FireTriggerButton> FireTriggerButton;
    Ref<Vask::DashButton> DashButton;
    Ref<Vask::ActiveSkillButton> ActiveSkillButton;
    Ref<SpecialAbilityButton> skillButton;
    Ref<HUD_BuffHandler> buffHandler;

    void InitializePlayerUI(int newPlayerIndex, Player& newPlayer);
    /// As the options say.
    void UpdateUIScale();
    void SetupButtonOrientation(bool right);
    void AdjustButtonOrientation(bool right);

    // Below level 1 a weapon's time does not run, and a turret is not shown. Without an icon the last one stays. Durations are
    // seconds.
    void UpdateWeapon(Ref<engine::Sprite> newWeapon, int weaponLevel, float weaponDuration);
    void UpdateTurret(Ref<engine::Sprite> newTurret, int turretLevel, float turretDuration);
    void ResetWeaponFillBar(float newTimer);
    void ResetTurretFillBar(float newTimer);

    /// To this alpha. A new fade goes on from where the last one is.
    void Fade(float fadeValue, float duration);
    void ShowTutorialLabels();

    // ---- a finger on the skill button: letting it go there triggers the skill
    void SkillButtonPointerDown(const engine::PointerEvent&) {}
    void SkillButtonPointerUp(const engine::PointerEvent& event);
    void OnDragOngoing(const engine::PointerEvent&) {}
    void OnSkillButtonExit() {}

private:
    void PlaceInCorner(ElementPosition corner);
    void SetLeftSide();
    void SetRightSide();
    void SetBuffBarAnchor(ElementPosition corner);
    void HideTouchButtons();
    void FollowOptions();
    void OnGuiScaleChanged(GUI_SCALE) { UpdateUIScale(); }
    void OnShowBuffbarChanged(bool isShown);

    Routine ScaleNewIcon(Ref<SceneObject> toScale, Vec3 restScale);
    Routine FadeRoutine(float startFadeValue, float targetFadeValue, float fadingDuration);

    int playerIndex = 0;
    Ref<Player> player;
    bool currentLayoutIsRight = true;
    Vec3 defaultIconScaleWeapon{1}, defaultIconScaleTurret{1};
    RoutineHandle fading;
};

} // namespace Vask
