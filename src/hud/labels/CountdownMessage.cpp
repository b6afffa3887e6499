#include "hud/labels/CountdownMessage.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Text.h"

namespace Vask {

FIELDS(CountdownMessage, Component, countdownText)

void CountdownMessage::OnCreate() {
    if (countdownText && countdownText->text.empty()) countdownText->SetEnabled(false);
}

void CountdownMessage::StartCountdown(std::vector<std::string> stringsToShow, float displayDuration, float pauseDuration) {
    HideCountdown();
    if (countdownText) Start(ShowAll(std::move(stringsToShow), displayDuration, pauseDuration));
}

void CountdownMessage::HideCountdown() {
    StopAll();
    if (countdownText) countdownText->SetEnabled(false);
}

// They stand still in a pause.
static Routine Wait(float seconds) {
    for (; seconds > 0; seconds -= VaskTime::gameUITimeInfo.deltaTime) co_await NextFrame();
}

Routine CountdownMessage::ShowAll(std::vector<std::string> messages, float displayDuration, float pauseDuration) {
    for (const std::string& message : messages) {
        countdownText->text = message;
        countdownText->SetEnabled(true);
        co_await Wait(displayDuration);
        countdownText->SetEnabled(false);
        co_await Wait(pauseDuration);
    }
}

} // namespace Vask
