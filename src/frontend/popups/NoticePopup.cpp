/*
 * Queues messages for the player and shows them one by one when the game is in a state that leaves
 * time to read. Tell only adds to a static queue, so it needs no instance; Tick opens the first
 * entry, waits for the confirmation, and then removes it.
 */
#include "frontend/popups/NoticePopup.h"

#include "audio/MainMenuSoundHandler.h"
#include "content/DlcChangeManager.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuInput.h"
#include "story/text/Language.h"

#include <algorithm>
#include <deque>

namespace Vask {

FIELDS(NoticePopup, UpdateBaseMono, message, place, confirmButton, buttonHighlightColor)

namespace {

struct Notice {
    std::string makro, place;
    bool operator==(const Notice&) const = default;
};
engine::Static<std::deque<Notice>> waiting;     // the first is shown now, or will be next

bool HasTimeToRead() {
    const Ref global = GlobalController::Instance();
    // Without a GlobalController the state counts as between levels, so notices go on waiting.
    const GameState state = global ? global->InternalCurrentGameState : GameState::INBETWEEN_LEVEL;
    if (DlcChangeManager::IsAsking()) return false;
    if (state == GameState::RESULTS_SCREEN || state == GameState::GAME_OVER_SCREEN) return true;
    const Ref hub = MainMenuController::Instance();
    return state == GameState::MAIN_MENU && (!hub || hub->IsAtRest());
}

} // namespace

void NoticePopup::Tell(std::string makro, std::string place) {
    Notice notice{std::move(makro), std::move(place)};
    // The notice on display is still in the queue, so it is not added twice either. Once
    // confirmed, the same text can be told again.
    if (std::ranges::count(*waiting, notice) == 0) waiting->push_back(std::move(notice));
}

void NoticePopup::OnFirstTick() {
    canvasGroup = object->Get<engine::CanvasGroup>();
    confirmButton->Initialize({this, &NoticePopup::Confirm}, buttonHighlightColor);
    Show(false);
}

void NoticePopup::Show(bool show) {
    show ? layer.Open() : layer.Close();
    isConfirmed = false;
    // The object stays active and is only made invisible, because its Tick must go on watching the
    // queue.
    canvasGroup->alpha = show ? 1 : 0;
    canvasGroup->blocksRays = show;
    if (show) confirmButton->EnableClickButton(true);
    else confirmButton->Hide();
}

void NoticePopup::Tick() {
    using enum GamePadButton;
    if (IsOpen() && isConfirmed) {
        // The entry leaves the queue only now, and the next one opens in a later Tick at the
        // earliest.
        waiting->pop_front();
        Show(false);
    } else if (IsOpen()) {
        // The menu at a level's end opens later than the notice, but must stay below it.
        if (!layer.IsOnTop()) {
            layer.Close();
            layer.Open();
        }
        // A press right after a change of menus may have been meant for the menu before, so it
        // does not count.
        if (!MenuStack::HasJustChanged() && (MenuInput::ButtonDown(kButtonA) || MenuInput::ButtonDown(kButtonB))) Confirm();
    } else if (!waiting->empty() && HasTimeToRead()) {
        const Notice& notice = waiting->front();
        message->text = Language::Get(notice.makro);
        place->text = notice.place;
        Show(true);
        MainMenuSoundHandler::PlayMenuPopup();
    }
}

} // namespace Vask
