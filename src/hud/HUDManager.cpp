/*
 * Prepares the HUD: works out where buttons and top displays rest and where they wait off the
 * screen, sets up the players' panels and then hides everything. The setup steps depend on their
 * order, because later ones use entries without checking what earlier ones have sorted out, and
 * places at rest are read before anything moves. Afterwards other classes find buttons and top
 * displays by ID or group in the two lists that hold this state. A separate group of functions
 * decides whether a finger is meant for a button on a player's panel, even while that panel is
 * moved away.
 */
#include "hud/HUDManager.h"

#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/skins/CampaignMenuSwapManager.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "hud/AntiObfuscator.h"
#include "hud/buttons/ActiveSkillButton.h"
#include "hud/buttons/DashButton.h"
#include "hud/buttons/HUDButtonHandler.h"
#include "hud/devices/HardwareProfile.h"
#include "hud/devices/UIAdjuster.h"
#include "hud/devices/VersionDependentUIAdjuster.h"
#include "hud/indicators/HUD_LevelProgress.h"
#include "hud/indicators/HUD_MedalCounter.h"
#include "hud/indicators/HUD_ScoreIndicator.h"
#include "hud/labels/BitmapFontLabel.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "hud/player/WingmanRespawnDisplay.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "save/profile/CurrentProfile.h"
#include "story/dialogue/DialogueBox.h"
#include "story/text/FontManager.h"
#include "story/text/TextAdjustmentManager.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

using engine::RectTransform;
using engine::WithInactive;

// The buttons' positions and touchButton are not listed, because SetupButtons works them out. A
// top display's offscreenPosition is listed, because a display with MoveInDirection::NONE keeps
// the value given there.
FIELDS(ButtonData, void, Name, buttonIdentity, buttonGroup, anchorRect, canUseAlternativePosition, defaultTouchSprite, pressedTouchSprite)
FIELDS(TopDisplayData, void, Name, displayGroup, sharedGroup, rectTransform, moveInDirection, offscreenPosition)
FIELDS(HUDManager, InitializableBehaviourBase, availableButtons, availableTopDisplays, menuBackgroundBar, topDisplayContainerActive,
       topDisplayContainerPassive, scoreCounter, levelProgressHUD, respawnDisplay, dialogueBox, controlTextsHandler,
       hudPlayerElementTemplate, upperPlayerPanels, activeHUDRect, labelHUDCanvasTransform, labelHUDCamCanvasTransform,
       labelHUDCanvasRect, dialogueTextTemplate, healthBoxTemplate)

namespace {

constexpr float outside = 500;          // canvas units by which a widget moves to leave the screen

// The corner to which a rectangle is anchored: -1 is left or bottom, 1 is right or top.
Vec2 SideOf(const RectTransform& rectangle) { return {rectangle.AnchorMax().x < 0.5f ? -1 : 1, rectangle.AnchorMax().y < 0.5f ? -1 : 1}; }

// Has to be called while the display is at rest, because the result starts from its current
// position. At scale 1, a display 100 high, anchored to the top at y -50, leaves to 100 + 500 - 50
// = 550. One of the same height, anchored to the bottom at y 50, leaves to -100 - 500 - 50 = -650.
// Sideways, x changes by 500 plus the width, and y stays.
Vec3 OffscreenPosition(const TopDisplayData& display) {
    const RectTransform& rectangle = *display.rectTransform;
    const Vec2 at = rectangle.AnchoredPosition();
    const float height = SideOf(rectangle).y * rectangle.Height() * rectangle.object->LocalScale().y;
    switch (display.moveInDirection) {
    case MoveInDirection::TOP: return {at.x, height + outside - std::abs(at.y), 0};
    case MoveInDirection::BOTTOM: return {at.x, height - outside - std::abs(at.y), 0};
    case MoveInDirection::LEFT: return {at.x - outside - rectangle.Width(), at.y, 0};
    case MoveInDirection::RIGHT: return {at.x + outside + rectangle.Width(), at.y, 0};
    case MoveInDirection::NONE: break;
    }
    return display.offscreenPosition;
}

// A part that is already set is kept. Otherwise the first display that contains one provides it,
// even if it is inactive.
template<class T>
void TakeFrom(const SceneObject& display, Ref<T>& part) {
    if (!part) part = display.GetInChildren<T>(WithInactive);
}

} // namespace

// The positions found during the setup count as places at rest, so the adjuster has to finish
// before they are read. CleanupDisallowedDisplays has to run before the loop over the top
// displays, because SetupTopDisplay uses rectTransform without checking it.
Routine HUDManager::InitializeInternalAsync() {
    requestedMovementButtons.clear();
    requestedMovementTopDisplays.clear();
    uiAdjuster = object->Get<VersionDependentUIAdjuster>();
    if (uiAdjuster) co_await uiAdjuster->InitializeAsync();
    SetupCampaignSkins();
    SetupButtons();
    SetupMenuBar();
    CleanupDisallowedDisplays();
    SetupPlayerDisplays();
    for (TopDisplayData& display : availableTopDisplays) SetupTopDisplay(display);
    if (auto* buttons = object->Get<HUDButtonHandler>()) buttons->SetupDefaultButtonCalls(*this);
    if (controlTextsHandler) controlTextsHandler->InitializeControlTexts();
    // Comes after the setup, because the places off the screen are known only then.
    HideHud(ButtonGroup::ALL, 0);

    if (const Ref<ScreenEffects> effects = ScreenEffects::Instance()) effects->Initialize();
    if (const Ref<GlobalController> global = GlobalController::Instance()) {
        if (global->fontManager) global->fontManager->SwitchFonts();
        if (global->textAdjustmentManager) global->textAdjustmentManager->AdjustTexts();
    }
    co_await NextFrame();
}

void HUDManager::SetupCampaignSkins() const { CampaignMenuSwapManager::Dress(*object, CurrentCampaign()); }

// Entries without an anchorRect are dropped first, because the loop relies on it.
void HUDManager::SetupButtons() {
    const float margin = HardwareProfile::CurrentAspect() == AspectType::LANDSCAPE ? 150 : 25;
    std::erase_if(availableButtons, [](const ButtonData& button) { return !button.anchorRect; });
    for (ButtonData& button : availableButtons) {
        const RectTransform& rectangle = *button.anchorRect;
        const SceneObject& top = *rectangle.object;
        // Prefers an active button. TakeFrom looks among the inactive ones only if there is none.
        button.touchButton = top.GetInChildren<engine::Button>(engine::ActiveOnly);
        TakeFrom(top, button.touchButton);
        const Vec2 side = SideOf(rectangle), scale = Vec2(top.LocalScale());
        button.buttonDefaultPos = rectangle.AnchoredPosition3D();
        // Moves outwards on both axes, towards the corner of the anchor: at scale 1, a button at
        // the bottom right goes 500 to the right and 500 down.
        button.buttonOffscreenPos = button.buttonDefaultPos + Vec3(side * scale * outside, 0);
        // The alternative place is further inwards, by the button's width and the margin: at scale
        // 1 in landscape, a button 200 wide at the right edge moves 150 + 200 = 350 to the left.
        // Its z is lower by 1.
        button.buttonDefaultPosAlt = button.buttonDefaultPos - Vec3(side.x * scale.x * (margin + rectangle.SizeDelta().x), 0, 1);
    }
}

// The place at rest is read before the bar is moved out. The bar hides by its scaled height: 120
// high at scale 0.5 gives y -60.
void HUDManager::SetupMenuBar() {
    if (!menuBackgroundBar) return;
    menuBarOnPos = menuBackgroundBar->AnchoredPosition3D();
    menuBarOffPos = {0, -menuBackgroundBar->Height() * menuBackgroundBar->object->LocalScale().y, 0};
    menuBackgroundBar->SetAnchoredPosition3D(menuBarOffPos);
}

// Removes displays without a rectangle, and those with at least one UIAdjuster that is not
// allowed. A display without any UIAdjuster stays, and so does every display with a rectangle if
// the HUD has no adjuster of its own.
void HUDManager::CleanupDisallowedDisplays() {
    std::erase_if(availableTopDisplays, [this](const TopDisplayData& display) {
        if (!display.rectTransform) return true;
        if (!uiAdjuster) return false;
        const auto adjusters = display.rectTransform->object->GetAllInChildren<UIAdjuster>(WithInactive);
        return !std::ranges::all_of(adjusters, [](const UIAdjuster* adjuster) { return VersionDependentUIAdjuster::CheckAllowance(*adjuster); });
    });
}

// Copies the first player's panel for the others before any of them is set up.
void HUDManager::SetupPlayerDisplays() {
    const Ref<GlobalController> global = GlobalController::Instance();
    // Returns before the old list is cleared, so without a template the players' playerUi stays as
    // it was.
    if (!global || !hudPlayerElementTemplate) return;
    const SceneObject& source = *hudPlayerElementTemplate->object;
    // Grows in step with hudPlayerElements, so that the same index means the same player in both.
    // The last loop relies on this.
    std::vector<Player*> present;
    hudPlayerElements.clear();
    for (std::size_t slot = 0; slot < global->players.size(); ++slot) {
        if (!global->players[slot]) continue;
        present.push_back(global->players[slot].get());
        if (slot == 0) {
            hudPlayerElements.push_back(hudPlayerElementTemplate);
            continue;
        }
        // Counts the panels made so far, not the slots: the third and fourth panels go to the
        // upper row, if there is one. With players in slots 0 and 2 only, the second copy is not
        // needed, and the player of slot 2 gets the second panel, in the template's row, with a
        // name that ends in "_3".
        const bool isAbove = upperPlayerPanels && hudPlayerElements.size() >= 2;
        SceneObject* copy = engine::Instantiate(&source, isAbove ? upperPlayerPanels.Get() : source.Parent());
        copy->name = std::string(source.name.Text()) + "_" + std::to_string(slot + 1);
        hudPlayerElements.push_back(copy->Get<HUD_PlayerUI_Element>());
        if (auto* fading = object->Get<AntiObfuscator>()) {
            const HUD_PlayerUI_Element& panel = *hudPlayerElements.back();
            fading->Add(*panel.fullRect->object);
            // The whole panel also fades if something that players have to see is behind the skill button's touch area.
            const SceneObject* skills = panel.ActiveSkillButton->object->Find("Finger");
            // The last element is the one that Add has just appended for the whole panel, so this
            // has to come before the next Add.
            fading->obfuscatingElements.back().obfuscatingImages.push_back(skills->Get<engine::Image>());
            fading->Add(*panel.ActiveSkillButton->object, panel.otherSkills.Get());
            fading->Add(*panel.DashButton->object);
            // The wheel of skills has no child "Reach", the area that is checked for things behind it. So it fades only while a
            // card shows what a crate has given, because all parts of the HUD fade then.
            fading->Add(*panel.skillExpandAnimator->object);
        }
    }
    // Runs only when all panels exist. With three players, each input gets the other two in
    // sharingButtons, never itself.
    for (std::size_t i = 0; i < present.size(); ++i) {
        hudPlayerElements[i]->InitializePlayerUI(int(i), *present[i]);
        present[i]->playerUi = hudPlayerElements[i];
        present[i]->input->sharingButtons.clear();
        for (const Player* other : present)
            if (other != present[i]) present[i]->input->sharingButtons.push_back(other->input.get());
    }
}

// Stores the place at rest and works out the other one from it before the display moves out. In
// another order, the place off the screen would be taken for the place at rest.
void HUDManager::SetupTopDisplay(TopDisplayData& display) {
    const SceneObject& top = *display.rectTransform->object;
    display.defaultPosition = display.rectTransform->AnchoredPosition3D();
    display.offscreenPosition = OffscreenPosition(display);
    display.rectTransform->SetAnchoredPosition3D(display.offscreenPosition);

    // Inactive labels are included, so that they are ready if they are shown later.
    for (auto* label : top.GetAllInChildren<BitmapFontLabel>(WithInactive)) label->Initialize();
    if (auto* medals = top.GetInChildren<HUD_MedalCounter>(WithInactive)) medals->Initialize();
    if (scoreCounter) scoreCounter->Initialize();
    TakeFrom(top, levelProgressHUD);
    TakeFrom(top, respawnDisplay);
}

// Waits a second, then queues labels only for displays that are visible at that moment. A mission
// display scaled to 0 counts as not visible. The label for the progress points at
// levelProgressHUD, not at the display around it.
Routine HUDManager::TutorialLabels() {
    co_await Seconds(1);
    const Ref<GameplayInfoHandler> hints = GameplayInfoHandler::Instance();
    if (!hints) co_return;
    for (const TopDisplayData& display : availableTopDisplays) {
        if (!display.isCurrentlyVisible) continue;
        if (display.displayGroup == TopDisplayGroup::LEVELPROGRESS && levelProgressHUD)
            hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_PROGRESS, levelProgressHUD->object, CanvasType::OVERLAY, LineDrawDirection::RIGHT_BOTTOM, -1);
        if (display.displayGroup == TopDisplayGroup::MISSION && display.rectTransform->object->LocalScale().x > 0)
            hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_MISSION, display.rectTransform->object, CanvasType::OVERLAY, LineDrawDirection::RIGHT_BOTTOM, -1);
    }
}

// ---- for other classes

ButtonData* HUDManager::FindButton(ButtonID buttonID) {
    // Returns null for an unknown ID. The pointer leads into the vector, so it must not be kept
    // while entries are added or removed.
    const auto found = std::ranges::find(availableButtons, buttonID, &ButtonData::buttonIdentity);
    return found == availableButtons.end() ? nullptr : &*found;
}

// Looks for the button with all players' panels in their usual place, because a cutscene may have moved them away.
const SceneObject* HUDManager::ButtonAt(Vec2 pixel) {
    Ref game = GameController::Instance();
    if (!game || !game->hudManager) return nullptr;
    for (const TopDisplayData& panels : game->hudManager->availableTopDisplays) {
        if (panels.displayGroup != TopDisplayGroup::PLAYER_HUD) continue;
        RectTransform& rectangle = *panels.rectTransform;
        // The panel is back in its current place before anything is returned, so the move serves
        // only this one test. A hit outside the panel does not count, and the search goes on with
        // the next one.
        const Vec3 place = rectangle.AnchoredPosition3D();
        rectangle.SetAnchoredPosition3D(panels.defaultPosition);
        const SceneObject* hit = engine::Pointer::ObjectAt(pixel);
        rectangle.SetAnchoredPosition3D(place);
        if (hit && hit->IsChildOf(*rectangle.object)) return hit;
    }
    return nullptr;
}

// The place where the finger went down decides: the result stays true even if the finger has since
// moved off the button. In that case, if it is still over the object that it pressed, it also
// presses anew where it is now.
bool HUDManager::WaitsForButton(const engine::PointerEvent& event) {
    if (!ButtonAt(event.pressPosition)) return false;
    const bool isOnSky = event.hit && event.pressed && event.hit->IsChildOf(*event.pressed);
    if (isOnSky && !ButtonAt(event.position)) engine::Pointer::PressAnew(event.pointerId);
    return true;
}

// A pointer that already presses an object keeps it.
void HUDManager::TakeFingerOfBox(const engine::PointerEvent& event) {
    if (!event.pressed) engine::Pointer::PressAnew(event.pointerId);
}

// Null means either that the ID is unknown or that its entry has no touch button.
engine::Button* HUDManager::GetSpecificTouchButton(ButtonID buttonID) {
    const ButtonData* button = FindButton(buttonID);
    return button ? button->touchButton.Get() : nullptr;
}

// The normal and pressed sprites are stored in the entry even if it has no touch button. The
// highlighted one goes only to the button itself.
void HUDManager::SetupTouchButtonSprite(ButtonID buttonId, engine::Sprite* buttonSprite, engine::Sprite* pressedSprite,
                                        engine::Sprite* highlightSprite) {
    ButtonData* button = FindButton(buttonId);
    if (!button) return;
    button->defaultTouchSprite = buttonSprite;
    button->pressedTouchSprite = pressedSprite;
    if (!button->touchButton) return;
    if (auto* image = button->touchButton->object->Get<engine::Image>()) image->sprite = buttonSprite;
    button->touchButton->sprites.highlighted = highlightSprite;
    button->touchButton->sprites.pressed = pressedSprite;
}

// Searches from the end, so that the last display of a group wins. The index is unsigned, so it is
// compared before it is lowered: three entries give 2, 1, 0, and an empty list gives none.
TopDisplayData* HUDManager::GetSpecificTopDisplay(TopDisplayGroup displayGroup) {
    for (std::size_t i = availableTopDisplays.size(); i-- > 0;)
        if (availableTopDisplays[i].displayGroup == displayGroup) return &availableTopDisplays[i];
    return nullptr;
}

// False also for an object that is not in the list of top displays.
bool HUDManager::HasLeft(const SceneObject& topDisplay) const {
    return std::ranges::any_of(availableTopDisplays, [&](const TopDisplayData& display) {
        return display.rectTransform && display.rectTransform->object == &topDisplay && !display.isCurrentlyVisible;
    });
}

// In units of the root canvas's reference resolution, not in pixels of the screen. Zero if there
// is no canvas.
Vec2 HUDManager::GetHUDCanvasSize() const {
    const engine::Canvas* canvas = RectTransform::Of(*object).Canvas();
    return canvas ? canvas->Root().referenceResolution : Vec2(0);
}

// Either container may be missing. Sets only the containers' alpha, so each display keeps its own
// position and visibility state.
void HUDManager::SetTopDisplayAlpha(float alpha) {
    for (const Ref<engine::CanvasGroup>& container : {topDisplayContainerActive, topDisplayContainerPassive})
        if (container) container->alpha = alpha;
}

} // namespace Vask
