#include "hud/labels/CountdownMessage.h"

#include "core/time/Waits.h"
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

Routine CountdownMessage::ShowAll(std::vector<std::string> messages, float displayDuration, float pauseDuration) {
    for (const std::string& message : messages) {
        countdownText->text = message;
        countdownText->SetEnabled(true);
        co_await WaitOn(VaskTime::gameUITimeInfo, displayDuration);
        countdownText->SetEnabled(false);
        co_await WaitOn(VaskTime::gameUITimeInfo, pauseDuration);
    }
}

} // namespace Vask
