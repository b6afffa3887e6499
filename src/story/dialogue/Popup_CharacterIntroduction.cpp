/*
 * Serves as two popups: a name that shows briefly at a place on the screen, or a character's file
 * with two typed pages. InitializeSpecificPopup has to run before either is filled in, because it
 * finds the typewriters and records the title's look. introductionType then decides what happens
 * on opening: the name waits and closes by itself, while the file unfolds step by step and is led
 * on by GoOn. `sequence` holds the routine in progress, and clickedDown tells whether the current
 * page has been hurried.
 */
#include "story/dialogue/Popup_CharacterIntroduction.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/text/Utf.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuInput.h"
#include "hud/HUDManager.h"
#include "input/InputMaster.h"
#include "story/text/Language.h"
#include "story/text/PlayerLanguage.h"
#include "story/text/Strings.h"
#include "story/text/TextTypewriter.h"

namespace Vask {

FIELDS(Popup_CharacterIntroduction, Popup)

/// Returns a name like "D. Quill". A single word stays as it is. So does every name in Japanese, where the second word is not a
/// surname but a title, such as "General".
static std::string InitialAndSurname(std::string_view name) {
    const std::size_t blank = name.find(' ');
    if (blank == name.npos || PlayerLanguage() == Languages::JAPANESE) return std::string(name);
    std::size_t initial = 0;
    // Steps over one whole character, which may be several bytes long, so an accented initial is
    // not cut apart.
    engine::NextCharacter(name, initial);
    const std::string_view rest = name.substr(blank + 1);
    // The second word ends at the next blank, so "Anna Maria Berg" becomes "A. Maria".
    return engine::ToText(name.substr(0, initial), ". ", rest.substr(0, rest.find(' ')));
}

SceneObject& Popup_CharacterIntroduction::Part(std::string_view name) const {
    // Inactive parts have to be found as well, since several are hidden until their turn. A
    // missing one is an error in the template and throws.
    SceneObject* part = object->FindInChildren(name, engine::WithInactive);
    if (!part) throw std::runtime_error(engine::ToText("The introduction has no ", name));
    return *part;
}

engine::Text& Popup_CharacterIntroduction::Label(std::string_view name) const { return *Part(name).GetOrAdd<engine::Text>(); }

// Works only while the popup hangs somewhere below a PopupManager.
PopupManager& Popup_CharacterIntroduction::Manager() const { return *Ref(object->GetInParents<PopupManager>(engine::WithInactive)); }

void Popup_CharacterIntroduction::InitializeSpecificPopup() {
    static constexpr std::pair<std::string_view, std::string_view> captions[] = {
        {"NameTitle", Strings::T_CHARACTER_LABEL_NAME},         {"NicknameTitle", Strings::T_CHARACTER_LABEL_NICKNAME},
        {"BirthdayTitle", Strings::T_CHARACTER_LABEL_BIRTHDAY}, {"RankTitle", Strings::T_CHARACTER_LABEL_RANK},
        {"ReportHeader", Strings::T_CHARACTER_LABEL_REPORT},    {"BackgroundStoryTitle", Strings::T_CHARACTER_LABEL_STORY}};
    for (const auto& [name, key] : captions) Label(name).text = Language::Get(key);
    textWriteController = object->GetInChildren<TextTypewriteController>(engine::WithInactive);
    textWriteControllerPage2 = Part("Page2").Get<TextTypewriteController>();
    Part("TextboxBG").GetOrAdd<engine::Button>()->onClick.AddUnique(this, &Popup_CharacterIntroduction::SkipText);
    SetUpButtons();

    const engine::Text& title = Label("Title");
    // Recorded while the title is still as in the template. InitializeTitlePopup changes its
    // place, size and colour, and InitializeCharacterPopup needs these values to undo that.
    titleOriginPosition = title.object->LocalPosition();
    titleOriginFontSize = title.fontSize;
    titleOriginalColor = title.color;
    // These scales are where Grow starts: the title swells from nothing, the stamp comes down from
    // four times its size, and the text box unfolds from a flat line.
    title.object->SetLocalScale({0, 0, 1});
    Part("Stamp").SetLocalScale({4, 4, 1});
    Part("Textbox").SetLocalScale({1, 0, 1});
    for (const char* name : {"Stamp", "Textbox", "Page2"}) Part(name).SetActive(false);
    Part("Page1").SetActive(true);
}

void Popup_CharacterIntroduction::InitializeCharacterPopup(const File& file) {
    introductionType = IntroductionType::FILECASE;
    Part("FileCase").SetActive(true);
    engine::Text& title = Label("Title");
    title.text = file.title;
    title.maxSize = titleOriginFontSize;
    title.color = titleOriginalColor;
    // Hidden again, because OpenFile lets it grow.
    title.object->SetLocalScale({0, 0, 1});
    title.object->SetLocalPosition(titleOriginPosition);

    Part("Portrait").GetOrAdd<engine::Image>()->sprite = file.portrait;
    Label("NameLabel").text = InitialAndSurname(file.charName);
    Label("NameValue").text = file.charName;
    Label("NicknameValue").text = file.charNickname;
    Label("BirthdayValue").text = file.birthday;
    Label("RankValue").text = file.rank;
    Label("ReportText").text = file.report;
    Label("BackgroundStoryText").text = file.story;
    textWriteController->InitializeTexts();
    textWriteControllerPage2->InitializeTexts();
}

void Popup_CharacterIntroduction::InitializeTitlePopup(std::string charName, Vec2 screenPos, Color labelColor) {
    introductionType = IntroductionType::TITLE;
    Part("FileCase").SetActive(false);
    engine::Text& title = Label("Title");
    title.text = std::move(charName);
    title.maxSize = 100;
    title.color = labelColor;
    // No routine makes the title grow in this case, so it needs its full size from the start.
    title.object->SetLocalScale(1);
    // Measured from the middle of the HUD: a place of (0.75, 0.5) on one of 1600 by 900 gives
    // (400, 0).
    title.object->SetLocalPosition(Vec3((screenPos - 0.5f) * GameController::Instance()->hudManager->activeHUDRect->Size(), 0));
}

void Popup_CharacterIntroduction::OnBeginOpen() {
    // A name alone takes no input. Its layer stays shut, which also keeps Tick from reading the
    // buttons.
    if (introductionType == IntroductionType::TITLE) return;
    layer.Open();
    held.Swallow();
    // InputTypeChanged reports only later changes, so the present device has to be asked for here.
    ShowButtons(InputMaster::LastInputType());
}

void Popup_CharacterIntroduction::OnBeginClose() {
    layer.Close();
    // The buttons let clicks through from now on, although they can still be seen while the popup
    // closes.
    for (const Ref<ClickButton>& button : buttons) button->object->Get<engine::CanvasGroup>()->blocksRays = false;
}

void Popup_CharacterIntroduction::OnFullyOpened() {
    if (introductionType == IntroductionType::FILECASE) return StartPopupWriting();
    // If the popup opens again, the old wait must not close it early; the two seconds start anew.
    Stop(sequence);
    sequence = Start(ShowTitle());
}

// ---- the character's personal file

// Returns the clock by which the stamp comes down and the text box opens. The clock stops in a pause, unless the file was opened
// during the pause. Typing does not follow this clock, and goes on in every pause.
static const VaskTimeInformation& ClockOfFile() {
    if (VaskTime::isPaused) return VaskTime::generalUITimeInfo;
    return VaskTime::gameUITimeInfo;
}

// Called each time the popup has opened, which it also does after every pause. The character's file begins only the first time.
void Popup_CharacterIntroduction::StartPopupWriting() {
    if (!std::exchange(hasBegun, true)) sequence = Start(OpenFile());
}

Routine Popup_CharacterIntroduction::OpenFile() {
    // The parts grow beside this routine, which does not wait for them: title and stamp after 0.25
    // seconds, the text box after 1.25, the typing after 1.75.
    co_await WaitOn(ClockOfFile(), 0.25f);
    Start(Grow(&Part("Title"), 0.25f));
    Start(Grow(&Part("Stamp"), 0.1f));
    co_await WaitOn(ClockOfFile(), 1);
    Start(Grow(&Part("Textbox"), 0.25f));
    co_await WaitOn(ClockOfFile(), 0.5f);
    textWriteController->StartTypeWriting();
}

Routine Popup_CharacterIntroduction::Grow(Ref<SceneObject> part, float seconds) {
    // Taken from the part as it is, so the same code can enlarge one part and shrink another.
    const Vec3 from = part->LocalScale();
    part->SetActive(true);
    for (Tween grow(ClockOfFile(), seconds); grow; co_await grow.Next()) part->SetLocalScale(engine::Lerp(from, Vec3(1), grow.Part()));
}

void Popup_CharacterIntroduction::StartPage2() {
    // The first page may still be typing, since a second press leaves it before its end.
    textWriteController->StopTypeWriting();
    for (const char* name : {"Page1", "Turn"}) Part(name).SetActive(false);
    Part("Page2").SetActive(true);
    Stop(sequence);
    sequence = Start(TypePage2());
}

Routine Popup_CharacterIntroduction::TypePage2() {
    co_await WaitOn(ClockOfFile(), 0.5f);
    // Lets the second page be hurried in its turn. After a press on the first page, or during the
    // wait above, SkipText would otherwise do nothing.
    clickedDown = false;
    textWriteControllerPage2->speedUpLoopAmount = 1;
    textWriteControllerPage2->StartTypeWriting();
}

void Popup_CharacterIntroduction::SkipText() {
    // Only the first press on a page counts.
    if (std::exchange(clickedDown, true)) return;
    Ref typewriter = Part("Page1").IsActiveSelf() ? textWriteController : textWriteControllerPage2;
    // The rest is not filled in at once: the typewriter goes on, with steps of one frame and a
    // higher loop amount.
    typewriter->typeDuration = VaskTime::gameUITimeInfo.deltaTime;
    typewriter->speedUpLoopAmount = 20;
}

void Popup_CharacterIntroduction::EndPopup(bool instant) {
    Manager().ClosePopup(this, ShowType::ROTATE_BOTTOM, instant ? 0.1f : 0.2f);
    OnPopupFinished();
}

// ---- its buttons

void Popup_CharacterIntroduction::SetUpButtons() {
    using Action = void (Popup_CharacterIntroduction::*)();
    static constexpr std::pair<std::string_view, Action> actions[] = {{"Turn", &Popup_CharacterIntroduction::GoOn},
                                                                      {"Close", &Popup_CharacterIntroduction::SkipPopup},
                                                                      {"Previous", &Popup_CharacterIntroduction::LeafBack},
                                                                      {"Next", &Popup_CharacterIntroduction::LeafOn}};
    for (const auto& [name, action] : actions) {
        buttons.push_back(Part(name).Get<ClickButton>());
        buttons.back()->Initialize({this, action}, Color());
    }
    InputMaster::InputTypeChanged.Add(this, &Popup_CharacterIntroduction::ShowButtons);
}

void Popup_CharacterIntroduction::ShowButtons(InputType input) {
    for (const Ref<ClickButton>& button : buttons) {
        button->EnableClickButton(input == InputType::KEYBOARD);
        button->object->Get<engine::CanvasGroup>()->ignoresParentGroups = false;
    }
    // The arrows appear only if somebody listens to OnLeaf. This is looked up on opening and on a
    // change of device, so a listener should be added before the popup opens.
    for (const char* arrow : {"Previous", "Next"}) Part(arrow).SetActive(!OnLeaf.IsEmpty());
}

void Popup_CharacterIntroduction::ReadInput() {
    const MenuInput::Step step = MenuInput::ReadStep(held);
    // A tab step comes before a sideways one; without a tab, a step of -1 to the right leafs back.
    // If nobody listens to OnLeaf, the step is ignored and the two buttons are still read.
    if (const int side = step.tab != 0 ? step.tab : step.right; side != 0 && !OnLeaf.IsEmpty()) {
        MainMenuSoundHandler::PlayButton();
        OnLeaf(side);
    } else if (MenuInput::ButtonDown(GamePadButton::kButtonA)) {
        MainMenuSoundHandler::PlayButtonConfirm();
        GoOn();
    } else if (MenuInput::ButtonDown(GamePadButton::kButtonB)) {
        MainMenuSoundHandler::PlayButtonBack();
        SkipPopup();
    }
}

// Each call goes one step on: to the rest of the page, to the second page, to the end.
void Popup_CharacterIntroduction::GoOn() {
    const bool isFirstPage = Part("Page1").IsActiveSelf();
    const bool isTyping = (isFirstPage ? textWriteController : textWriteControllerPage2)->IsWriting();
    // While the opening routine runs, a press can only hurry, so a page is not left before its
    // typing has begun. Once a page has been hurried, the next press goes on even if it is still
    // typing.
    if (sequence || (isTyping && !clickedDown)) SkipText();
    else if (isFirstPage) StartPage2();
    else SkipPopup();
}

void Popup_CharacterIntroduction::Tick() {
    Popup::Tick();
    // Reads input only for a file, as a name alone opens no layer, and only while no other menu
    // blocks this one.
    if (IsFullyOpen() && layer.IsOpen() && !MenuStack::IsBlocked(this)) ReadInput();
}

// ---- the name alone

Routine Popup_CharacterIntroduction::ShowTitle() {
    co_await WaitForSecondsUnslowed(2);
    CloseTitle(0.2f);
}

// Shared by the wait that runs out, which fades in 0.2 seconds, and by SkipPopup, which takes half
// as long.
void Popup_CharacterIntroduction::CloseTitle(float seconds) {
    OnPopupFinished();
    Manager().ClosePopup(this, ShowType::FADE, seconds);
}

void Popup_CharacterIntroduction::SkipPopup() {
    if (introductionType == IntroductionType::FILECASE) return EndPopup(false);
    // Otherwise ShowTitle would go on waiting and close the popup a second time.
    Stop(sequence);
    CloseTitle(0.1f);
}

} // namespace Vask
