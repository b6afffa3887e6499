/*
 * Turns weather off and finishes at once, or starts a weather change and stays subscribed to the
 * weather manager until that reports the change.
 */
#include "level/events/world/Event_WeatherModification.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

FIELDS(Event_WeatherModification, LevelEvent)

void Event_WeatherModification::Begin() {
    Ref weather = GameController::Instance()->weatherManager;
    if (weather && !record->turnOff && !record->turnOffType) {
        // Subscribes before the change starts, so that a change reported during ModifyWeather is
        // heard too.
        weather->onWeatherChanged.AddUnique(this, &Event_WeatherModification::OnWeatherChanged);
        if (record->changeWeatherColor)
            weather->ModifyWeather(record->weatherType, record->weatherMod, record->weatherModColor, record->eventDuration, record->absoluteValue);
        else weather->ModifyWeather(record->weatherType, record->weatherMod, record->eventDuration, false, record->absoluteValue);
        // Leaves without finishing: from here on, OnWeatherChanged ends the event.
        return;
    }
    if (weather && record->turnOff) weather->TurnOff();
    else if (weather) weather->TurnOffbyType(record->weatherType);
    OnEventFinished(0);
}

void Event_WeatherModification::OnWeatherChanged() {
    // Unsubscribes first, so that later weather changes cannot finish this event a second time.
    GiveBack();
    OnEventFinished(0);
}

void Event_WeatherModification::GiveBack() {
    if (Ref weather = GameController::Instance()->weatherManager) weather->onWeatherChanged.Remove(this, &Event_WeatherModification::OnWeatherChanged);
}

} // namespace Vask
