/*
 * Turns pointer events into the highlight and the action of a button. Initialize registers the
 * handlers and hides the button, and Show makes it visible and clickable. Highlight,
 * ShowAsPossible and Hide colour it through ShowHighlight, which combines isHighlighted with
 * isPossible. A click runs clickAction if there is one, otherwise RunTypedAction, which turns to
 * the hub or to the canvas given to Initialize.
 */
#include "frontend/widgets/MenuClickButton.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/VaskUtil.h"
#include "engine/base/Application.h"
#include "engine/object/Fields.h"
#include "engine/text/Utf.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/cloud/CloudSaveScreenManager.h"
#include "frontend/screens/info/AchievementScreenManager.h"
#include "frontend/screens/levels/LevelScreenManager.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/MenuMotions.h"

namespace Vask {

FIELDS(MenuClickButton, Component, m_ClickType, m_HighlightedFrame, m_UnHighlightedFrame, m_HighlightElements, m_Shadow, m_Outline, m_Text,
       AutoInitializeAndShow)

void MenuClickButton::OnCreate() {
    if (!AutoInitializeAndShow) return;
    Initialize(object->GetInParents<CanvasManager>(engine::WithInactive));
    Show();
}

void MenuClickButton::Initialize(CanvasManager* relatedCanvas) {
    // A second pass would register the handlers again, so that one click acted twice.
    if (std::exchange(m_IsInitialized, true)) return;
    auto* trigger = object->GetOrAdd<engine::EventTrigger>();
    trigger->Add(engine::PointerEventKind::Enter, this, &MenuClickButton::OnBeginHighlight);
    trigger->Add(engine::PointerEventKind::Exit, this, &MenuClickButton::OnEndHighlight);
    trigger->Add(engine::PointerEventKind::Click, this, &MenuClickButton::OnPointerClick);
    // Has to be read before Hide, which turns the text white.
    if (m_Text) m_HighlightTextColor = m_Text->color;
    m_RelatedCanvas = relatedCanvas;
    Hide();
}

void MenuClickButton::Initialize(const Action& customAction) {
    clickAction = customAction;
    Initialize(static_cast<CanvasManager*>(nullptr));
}

engine::CanvasGroup* MenuClickButton::canvasGroup() const { return object->GetOrAdd<engine::CanvasGroup>(); }

void MenuClickButton::SetVisible(bool visible) {
    engine::CanvasGroup& group = *canvasGroup();
    IsVisible = group.interactable = group.ignoresParentGroups = group.blocksRays = visible;
    group.alpha = visible ? 1 : 0;
    // Drops the highlight, so the button does not come back lit. Before Initialize this is left
    // out, because the text would turn white before its own colour is recorded.
    if (!visible && m_IsInitialized) ShowHighlight(false);
}

bool MenuClickButton::IsBlockedBack() const {
    Ref hub = MainMenuController::Instance();
    // The hub can only block a Back button without a custom action.
    return m_ClickType == MenuClickButtonType::BACK && !clickAction && hub && hub->BlockBackButton();
}

void MenuClickButton::Highlight(bool highlight) {
    if (highlight) {
        // Only the start of a highlight can be refused. Its end passes, so a button that is
        // blocked while lit still goes dark.
        if (IsBlockedBack()) return;
        if (Ref hub = MainMenuController::Instance(); hub && m_ClickType == MenuClickButtonType::BACK) hub->DeselectTags();
        MainMenuSoundHandler::PlayButton();
    }
    ShowHighlight(highlight);
}

void MenuClickButton::ShowAsPossible(bool newIsPossible) {
    isPossible = newIsPossible;
    // Repeats the present state: if the pointer already rests on the button when it becomes
    // possible, it lights up at once.
    ShowHighlight(isHighlighted);
}

void MenuClickButton::ShowHighlight(bool highlight) {
    // Stored before isPossible is applied, so a grey button still remembers that the pointer is on
    // it.
    isHighlighted = highlight;
    highlight &= isPossible;
    if (m_HighlightedFrame) m_HighlightedFrame->color = WhiteIf(highlight);
    if (m_UnHighlightedFrame) m_UnHighlightedFrame->color = isPossible ? WhiteIf(!highlight) : Color{0.45f, 0.47f, 0.5f, 1};
    for (const Ref<engine::Graphic>& element : m_HighlightElements) element->color = WhiteIf(highlight);
    if (m_Text) m_Text->color = highlight ? m_HighlightTextColor : isPossible ? VaskUtil::Color_White : Color{0.62f, 0.64f, 0.67f, 1};
    if (m_Shadow) m_Shadow->SetEnabled(highlight);
    if (m_Outline) m_Outline->SetEnabled(highlight);
}

void MenuClickButton::ChangeTextMakro(std::string_view key) {
    // The key is kept so that the text can be looked up again in another language.
    textKey = key;
    ShowInCurrentLanguage();
}

void MenuClickButton::ShowInCurrentLanguage() {
    if (m_Text && !textKey.empty()) m_Text->text = engine::ToUpper(Language::Get(textKey));
}

void MenuClickButton::OnPointerClick(const engine::PointerEvent&) {
    if (!IsVisible || IsBlockedBack()) return;
    // A click while the handle holds a running Pop starts no second one, but its action still
    // runs.
    if (!m_ClickAnimation) m_ClickAnimation = Start(Pop(object, 0.8f, 0.15f));
    if (clickAction) clickAction();
    else RunTypedAction();
}

void MenuClickButton::RunTypedAction() {
    using enum MenuClickButtonType;
    Ref hub = MainMenuController::Instance();
    // Where a case casts m_RelatedCanvas, the canvas given to Initialize has to be of that type,
    // because the result is used at once. Buttons with a custom action pass no canvas and do not
    // come here.
    switch (m_ClickType) {
    case BACK:
        MainMenuSoundHandler::PlayButtonConfirm();
        if (!hub) return;
        hub->PressBack();
        return hub->DelaySecondClick();
    // The sound tells whether the reset took place. Besides this case, BACK and PRIVACY_POLICY
    // play a sound here; the others leave it to the method they call.
    case SKILL_RESET: return m_RelatedCanvas.As<SkillScreenManager>()->TryResetSkills() ? MainMenuSoundHandler::PlayButtonConfirm() : MainMenuSoundHandler::PlaySelectDeny();
    case START_LEVEL: return m_RelatedCanvas.As<LevelScreenManager>()->StartSelectedLevel();
    case SKILL_UPGRADE: return m_RelatedCanvas.As<SkillScreenManager>()->ClickSelectedSkill();
    case MOBILE_ACHIEVEMENTS: return m_RelatedCanvas.As<AchievementScreenManager>()->OpenSystemAchievementScreen();
    case DOWNLOAD_CLOUD: return m_RelatedCanvas.As<CloudSaveScreenManager>()->Download();
    case UPLOAD_CLOUD: return m_RelatedCanvas.As<CloudSaveScreenManager>()->Upload();
    case SPLASH_BACK: return hub->CloseCurrentCanvas(true);
    case PRIVACY_POLICY:
        engine::Application::OpenOwnPage("Privacy.html");
        return MainMenuSoundHandler::PlayButtonConfirm();
    default: engine::LogError("New Unknown MenuClickButtonType: ", m_ClickType);
    }
}

} // namespace Vask
