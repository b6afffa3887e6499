/*
 * Shows a list of items one after the other as bitmap digits, text or a picture, and may end with
 * a sprite that zooms in. Both StartCountdown overloads reduce their input to a list of strings
 * and hand it to the routine ShowAll, which does the timing. HideCountdown is the common way to
 * stop, used before each new start and by Tick when the game state no longer fits.
 */
#include "hud/labels/CountdownMessage.h"

#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "hud/labels/BitmapFontLabel.h"
#include "story/cutscenes/SkipHandler.h"

namespace Vask {

FIELDS(CountdownMessage, Component, countdownBitmapFont, countdownText, countdownImage)

void CountdownMessage::OnCreate() {
    // A countdown that is already active when this runs is left alone.
    if (!countdownIsActive) HideCountdown();
}

void CountdownMessage::StartCountdown(int startNumber, int endNumber, float displayDuration, float pauseDuration, const CountdownLook& look,
                                      CountdownType forcedType) {
    // Both ends are included and either direction works: 3 to 1 gives "3", "2", "1", and equal
    // numbers give one item.
    std::vector<std::string> numbers{std::to_string(startNumber)};
    while (startNumber != endNumber) numbers.push_back(std::to_string(startNumber += startNumber < endNumber ? 1 : -1));
    HideCountdown();
    Start(ShowAll(std::move(numbers), displayDuration, pauseDuration, look, forcedType));
}

void CountdownMessage::StartCountdown(std::vector<std::string> stringsToShow, float displayDuration, float pauseDuration, const CountdownLook& look) {
    // This must come before Start, as StopAll would otherwise end the new routine too. An empty
    // list therefore still stops the running countdown.
    HideCountdown();
    if (!stringsToShow.empty()) Start(ShowAll(std::move(stringsToShow), displayDuration, pauseDuration, look, CountdownType::TEXT));
}

void CountdownMessage::HideCountdown() {
    // A stopped routine does not reach its own last lines, so the flag and the three elements are
    // reset here.
    StopAll();
    countdownIsActive = false;
    for (SceneObject* element : {countdownBitmapFont->object, countdownText->object, countdownImage->object}) element->SetActive(false);
}

void CountdownMessage::Tick() {
    if (!countdownIsActive) return;
    const GameState state = GameController::Instance()->currentGameState();
    if ((state != GameState::GAMEPLAY && state != GameState::CUTSCENE) || SkipHandler::IsSkippingActive(true)) HideCountdown();
}

SceneObject* CountdownMessage::Write(const std::string& item, CountdownType type) const {
    switch (type) {
        case CountdownType::BITMAPFONT: countdownBitmapFont->SetLabel(item); return countdownBitmapFont->object;
        case CountdownType::TEXT: countdownText->text = item; return countdownText->object;
        // A picture has no use for the item's text; ShowAll has already set its sprite.
        default: return countdownImage->object;
    }
}

// The list and the look are taken by value because the routine outlives the call that starts it;
// references would dangle after the first wait.
Routine CountdownMessage::ShowAll(std::vector<std::string> items, float displayDuration, float pauseDuration, CountdownLook look, CountdownType type) {
    constexpr float overshoot = 1.1f;
    const VaskTimeInformation& clock = VaskTime::gameUITimeInfo;
    countdownIsActive = true;
    countdownImage->sprite = look.finalSprite;
    // The zoom of an earlier countdown may have left the picture faded.
    countdownImage->color.a = 1;
    if (look.finalSprite) countdownImage->SetNativeSize();
    const float size = type == CountdownType::IMAGE ? look.spriteSizeMod : look.sizeMod;
    for (const std::string& item : items) {
        Ref element = Write(item, type);
        element->SetActive(type != CountdownType::IMAGE || look.finalSprite);
        // Each item grows to 110 % in 0.25 s and settles to 100 % in 0.2 s. With a display time of
        // 0.5 and a pause of 0.05, a new item comes about every second.
        for (Tween pop(clock, 0.25f); pop; co_await pop.Next()) element->SetLocalScale(size * overshoot * pop.Part());
        for (Tween settle(clock, 0.2f); settle; co_await settle.Next()) element->SetLocalScale(size * std::lerp(overshoot, 1.0f, settle.Part()));
        co_await WaitOn(clock, displayDuration);
        // A picture stays visible during the pause, whereas digits and text vanish.
        if (type != CountdownType::IMAGE) element->SetActive(false);
        co_await WaitOn(clock, pauseDuration);
    }
    countdownImage->object->SetActive(bool(look.finalSprite));
    for (Tween zoom(clock, 1); zoom && look.finalSprite; co_await zoom.Next()) {
        countdownImage->object->SetLocalScale(look.spriteSizeMod * zoom.Part());
        // Opaque for the first half of the zoom, then fading evenly: at 0.75 the factor is 2 *
        // 0.25 = 0.5, times spriteAlphaMod.
        countdownImage->color.a = look.spriteAlphaMod * std::min(2 * (1 - zoom.Part()), 1.0f);
    }
    countdownImage->object->SetActive(false);
    countdownIsActive = false;
}

} // namespace Vask
