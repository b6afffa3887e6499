/*
 * Shows one setting as a choice from a list of texts and steps through it with two arrows or a
 * held direction. A state is an index that StateTexts, ReadSetting and WriteSetting must all
 * understand in the same way. A step goes from Step through SetCurrentState to WriteSetting, after
 * which SetStateTexts reads the setting back and shows it. Resolution and window mode change only
 * the choice held by ResolutionInfo, while the other types write to the options or the profile.
 */
#include "frontend/options/OptionsStateElement.h"

#include "audio/MainMenuSoundHandler.h"
#include "engine/object/Fields.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/MenuMotions.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/SaveProfile.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(OptionsStateElement, OptionsElement, m_Type, m_StateText, m_LeftArrow, m_RightArrow, dependenciesElement)

static constexpr engine::WindowMode m_ScreenModeValues[] = {engine::WindowMode::FULLSCREEN, engine::WindowMode::BORDERLESS, engine::WindowMode::WINDOWED};

void OptionsStateElement::SetUp() {
    m_LeftArrow->object->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &OptionsStateElement::OnLeftArrow);
    m_RightArrow->object->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &OptionsStateElement::OnRightArrow);
    // The triggers exist by now, since the two lines above have added them, so Get is enough here.
    for (const Ref<engine::Image>& arrow : {m_LeftArrow, m_RightArrow})
        for (const auto kind : {engine::PointerEventKind::Enter, engine::PointerEventKind::Exit})
            arrow->object->Get<engine::EventTrigger>()->Add(kind, this, &OptionsStateElement::OnArrowPointer);
}

// ---- the settings

std::vector<std::string> OptionsStateElement::StateTexts() const {
    // Joins the common start with each end to form a key, such as T_DIFFICULTY_EASY, and looks up
    // its text. The order of the ends gives the states their numbers.
    const auto translated = [](std::string_view start, std::initializer_list<std::string_view> ends) {
        std::vector<std::string> texts;
        for (const std::string_view end : ends) texts.push_back(Language::Get(engine::ToText(start, end)));
        return texts;
    };
    switch (m_Type) {
    case StateType::DIFFICULTY: return translated("T_DIFFICULTY_", {"EASY", "NORMAL", "HARD"});
    case StateType::GUI_SCALE: return translated("T_OPTIONS_UI_SCALE_", {"1", "2", "3"});
    case StateType::LANGUAGES: return translated("T_LANGUAGE_", {"ENGLISH", "GERMAN", "FRENCH", "SPANISH", "ITALIAN", "JAPANESE"});
    // The order must match m_ScreenModeValues, because the same index picks both the text and the
    // mode.
    case StateType::WINDOW_MODE: return translated("T_OPTIONS_", {"FULLSCREEN", "BORDERLESS", "WINDOWED"});
    case StateType::MOBILE_SHOOT_ALIGNMENT: return translated("T_SHOOT_ALIGNMENT_", {"RIGHT", "LEFT"});
    case StateType::MOVEMENT_TYPE: return translated("T_MOVEMENT_", {"DRAG", "JOYSTICK", "JOYSTICK_BIG", "RELATIVE"});
    case StateType::RESOLUTION: break;
    }
    // Only the resolution gets here. Its list is empty until ResetOptions has filled it, and
    // SetStateTexts then shows nothing.
    std::vector<std::string> texts;
    for (const ResolutionInfo::Resolution resolution : m_PossibleResolutions) texts.push_back(ResolutionInfo::TextOf(resolution));
    return texts;
}

int OptionsStateElement::ReadSetting() const {
    // A value that isn't in the list gives the list's length, one past the last index.
    // SetStateTexts clamps that to the last state.
    const auto indexIn = [](const auto& list, auto value) { return int(std::ranges::find(list, value) - std::begin(list)); };
    const OptionsValueContainer& options = *CurrentOptions();
    switch (m_Type) {
    case StateType::DIFFICULTY: {
        const GameDifficulty difficulty = CurrentProfile()->mSelectedGameDifficulty();
        // With no difficulty chosen the row shows NORMAL, but the profile keeps NONE.
        return int(difficulty == GameDifficulty::NONE ? GameDifficulty::NORMAL : difficulty);
    }
    case StateType::GUI_SCALE: return int(options.m_GuiScale);
    case StateType::LANGUAGES: return int(options.internalLanguae);
    case StateType::RESOLUTION: return indexIn(m_PossibleResolutions, ResolutionInfo::Chosen().resolution);
    case StateType::WINDOW_MODE: return indexIn(m_ScreenModeValues, ResolutionInfo::Chosen().mode);
    case StateType::MOBILE_SHOOT_ALIGNMENT: return options.m_ShootAlignmentRight ? 0 : 1;
    case StateType::MOVEMENT_TYPE: return int(options.m_SelectedInputStyle);
    }
    return 0;
}

void OptionsStateElement::WriteSetting(int state) const {
    OptionsValueContainer& options = *CurrentOptions();
    switch (m_Type) {
    case StateType::DIFFICULTY:
        // NONE is never overwritten here, so this row can change a difficulty but not choose the
        // first one.
        if (GameDifficulty& difficulty = CurrentProfile()->mSelectedGameDifficulty(); difficulty != GameDifficulty::NONE) difficulty = GameDifficulty(state);
        break;
    case StateType::GUI_SCALE: options.SetGuiScale(GUI_SCALE(state)); break;
    case StateType::LANGUAGES:
        options.internalLanguae = Languages(state);
        GlobalController::Instance()->ChangeLanguage(Languages(state), false);
        break;
    // Only notes the choice. The display changes when OptionsManager::Apply is called.
    case StateType::RESOLUTION: ResolutionInfo::Chosen().resolution = m_PossibleResolutions[std::size_t(state)]; break;
    case StateType::WINDOW_MODE: ResolutionInfo::Chosen().mode = m_ScreenModeValues[state]; break;
    case StateType::MOBILE_SHOOT_ALIGNMENT: options.SetShootAlignmentRight(state == 0); break;
    case StateType::MOVEMENT_TYPE: options.SetSelectedInputStyle(InputStyles(state)); break;
    }
}

void OptionsStateElement::ResetOptions() {
    if (!CurrentOptions()) return;
    // The difficulty can be changed only in the main menu, and only once one has been chosen.
    if (m_Type == StateType::DIFFICULTY) OnToggle(MainMenuController::Instance() && CurrentProfile()->mSelectedGameDifficulty() != GameDifficulty::NONE);
    if (m_Type == StateType::RESOLUTION) {
        // If the player has resized the window by hand, its size is one more choice.
        const ResolutionInfo::Resolution chosen = ResolutionInfo::Chosen().resolution;
        // The reference is bound to the member, so the insertion below changes
        // m_PossibleResolutions itself.
        std::vector<ResolutionInfo::Resolution>& sizes = m_PossibleResolutions = ResolutionInfo::AvailableResolutions();
        // Relies on a list sorted by rising width. Among widths of 1280, 1920 and 2560, a window
        // 1600 wide goes between the first two. An equal width goes behind those already there.
        if (std::ranges::count(sizes, chosen) == 0) sizes.insert(std::ranges::upper_bound(sizes, chosen.width, {}, &ResolutionInfo::Resolution::width), chosen);
    }
    SetStateTexts();
}

void OptionsStateElement::SetStateTexts() {
    m_States = StateTexts();
    // A language change can also lead here, so the options may not be there yet.
    if (m_States.empty() || !CurrentOptions()) return;
    // ReadSetting may return an index outside the list, and the access below needs a valid one.
    m_InternalState = std::clamp(ReadSetting(), 0, int(m_States.size()) - 1);
    TextAdjustmentManager::Write(*m_StateText, m_States[std::size_t(m_InternalState)]);
}

// ---- stepping

void OptionsStateElement::SetCurrentState(int state) {
    const int count = int(m_States.size());
    if (count == 0 || state == m_InternalState || !Changeable()) return;
    // Wraps around at both ends: with three states, -1 becomes 2 and 3 becomes 0. WriteSetting
    // uses the state as an index without checking it, so it must be in range here.
    WriteSetting(state < 0 ? count - 1 : state < count ? state : 0);
    // Reads the setting back instead of trusting the requested state, so the row shows what was
    // really stored.
    SetStateTexts();
    // Comes after the write, because the other row reads the new setting. A new movement type, for
    // instance, decides what the slider for touch controls adjusts.
    if (dependenciesElement) dependenciesElement->ResetOptions();
    if (!IsOfDisplay()) SomethingChanged = true;        // display settings are kept by ResolutionInfo, not in the profile
}

void OptionsStateElement::Step(int direction) {
    if (!IsEnabled() || !TakesInput()) return;
    MainMenuSoundHandler::PlayButton();
    // While the handle is still set no second pop starts, so quick steps don't enlarge an arrow
    // twice.
    if (!pop) pop = Start(Pop((direction < 0 ? m_LeftArrow : m_RightArrow)->object, 1.5f, 0.15f));
    SetCurrentState(m_InternalState + direction);
}

// Follows ResolutionInfo, which changes the choice if the display or the player refuses it.
void OptionsStateElement::Tick() {
    OptionsElement::Tick();
    // A full reset rather than just new texts, because the resolution now chosen may be missing
    // from the list and has to be inserted first.
    if (IsOfDisplay() && CurrentOptions() && ReadSetting() != m_InternalState) ResetOptions();
}

void OptionsStateElement::OnLean(int direction) {
    // Steps is also called with false when nothing is held, so that it learns of the release.
    if (held.Steps(direction != 0)) Step(direction);
}

void OptionsStateElement::OnArrowPointer(const engine::PointerEvent& event) {
    pointedAt = event.kind == engine::PointerEventKind::Enter ? event.hit : nullptr;
    ShowState();
}

void OptionsStateElement::ShowState() {
    OptionsElement::ShowState();
    m_StateText->color = IsEnabled() ? m_TextColor : m_DisabledColor;
    // The pointer may hit a part inside the arrow, so the test is for a child and not for the same
    // object.
    for (const Ref<engine::Image>& arrow : {m_LeftArrow, m_RightArrow})
        arrow->color = IsEnabled() && pointedAt && pointedAt->IsChildOf(*arrow->object) ? m_TextHighlightColor : WhiteIf(IsEnabled());
}

} // namespace Vask
