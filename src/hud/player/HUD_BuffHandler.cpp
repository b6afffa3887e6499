/*
 * Keeps a player's buffs in a fixed list of places, sorted and packed to the front, and draws them
 * as icons. SetupUITransforms builds the icons once, and until then the other methods change
 * nothing. ShowBuff and ChangeImage alter the list on request, while Tick counts the seconds down
 * and drops buffs that have ended. Buffs move from place to place but the images stay where they
 * are, so a change ends with ShowAll, which copies the list into the images.
 */
#include "hud/player/HUD_BuffHandler.h"

#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

#include <cmath>
#include <string>

namespace Vask {

using engine::Image;
using engine::RectTransform;

FIELDS(HUD_BuffHandler, Component, buffTemplate, buffRect, buffBarCanvasGroup)

namespace {

constexpr float warningSeconds = 4;         // for which an icon blinks before its buff ends
// A blinking icon is visible while its seconds left, times a factor, round to an even number. The factor rises from the first of
// these values to the second, so that the icon blinks faster and faster.
constexpr float slowestBlinking = 5, quickestBlinking = 8;

Image& CopyOf(SceneObject& source, SceneObject* parent, Vec2 place, const std::string& name) {
    SceneObject* copy = engine::Instantiate(&source, parent);
    copy->name = name;
    RectTransform::Of(*copy).SetAnchoredPosition(place);
    return *copy->GetInChildren<Image>(engine::WithInactive);
}

} // namespace

void HUD_BuffHandler::SetupUITransforms(int playerIndex) {
    if (!buffTemplate || !buffRect || !places.empty()) return;
    const Vec2 size = RectTransform::Of(*buffTemplate).Size();
    const float right = playerIndex % 2 ? 1 : -1, up = playerIndex < 2 ? -1 : 1;
    for (int row = 0; row < rows; ++row) {
        const Vec2 start = buffRect->AnchoredPosition() + Vec2(0, up * float(row) * size.y);
        Image& bar = CopyOf(*buffRect->object, buffRect->object->Parent(), start, "BuffBar_" + std::to_string(row));
        bar.color = {1, 1, 1, 0};
        // Places are stored row by row: with five icons in a row, place 7 is the third icon of the
        // second row.
        for (int i = 0; i < iconsInRow; ++i)
            places.push_back({&CopyOf(*buffTemplate, bar.object, {right * float(i) * size.x, 0}, "Buff"), {}});
    }
    buffTemplate->SetActive(false);
    ShowAll();
}

// Stops at the first free place or the first buff that sorts later, so a shown buff is surely
// found only if the caller passes a sorting type no lower than its own. In a full list without a
// later buff the answer is the last place, whose buff a new one then replaces.
HUD_BuffHandler::Found HUD_BuffHandler::Find(const engine::Sprite* sprite, BuffBarSorting sortingType) const {
    for (std::size_t i = 0; i < places.size(); ++i) {
        const Buff& buff = places[i].buff;
        if (buff.sprite == sprite) return {i, true};
        if (!buff.sprite || buff.sortingType > sortingType) return {i, false};
    }
    return {places.size() - 1, false};
}

void HUD_BuffHandler::ShowBuff(engine::Sprite* buffSprite, bool show, BuffBarSorting sortingType, float ttl) {
    if (!buffSprite || places.empty()) return;
    const Found found = Find(buffSprite, sortingType);
    if (found.isThere == show) return;
    if (show) {
        // Runs from the back, so that each buff is copied before its place is overwritten. In a
        // full list the last buff drops out.
        for (std::size_t i = places.size() - 1; i > found.index; --i) places[i].buff = places[i - 1].buff;
        places[found.index].buff = {buffSprite, sortingType, ttl};
    } else {
        for (std::size_t i = found.index; i + 1 < places.size(); ++i) places[i].buff = places[i + 1].buff;
        places.back().buff = {};
    }
    ShowAll();
}

void HUD_BuffHandler::ChangeImage(engine::Sprite* currentBuffSprite, engine::Sprite* newBuffSprite, BuffBarSorting type) {
    if (!currentBuffSprite || !newBuffSprite || places.empty()) return;
    const Found found = Find(currentBuffSprite, type);
    if (!found.isThere) return;
    // Sorting type and seconds left stay, so the buff keeps its place.
    places[found.index].buff.sprite = newBuffSprite;
    ShowAll();
}

void HUD_BuffHandler::Tick() {
    if (places.empty() || !places.front().buff.sprite) return;
    const float seconds = VaskTime::gameplayAndFX.deltaTime;
    std::size_t kept = 0;
    for (std::size_t i = 0; i < places.size(); ++i) {
        Buff buff = places[i].buff;
        // HasEnded counts down in the copy, which is then stored. As `kept` is at most `i`, no
        // unread place is overwritten.
        if (buff.sprite && !HasEnded(buff, seconds)) places[kept++].buff = buff;
    }
    for (; kept < places.size(); ++kept) places[kept].buff = {};
    ShowAll();
}

bool HUD_BuffHandler::HasEnded(Buff& buff, float seconds) {
    if (buff.ttl <= 0) return false;
    buff.ttl -= seconds;
    if (buff.ttl > warningSeconds) return false;
    // With 2 seconds left the factor is 6.5, and the product 13 is odd, so the icon is hidden.
    const float changes = engine::Lerp(quickestBlinking, slowestBlinking, buff.ttl / warningSeconds);
    buff.isVisible = std::fmod(engine::RoundHalfEven(buff.ttl * changes), 2.0f) == 0;
    return buff.ttl <= 0;
}

void HUD_BuffHandler::ShowAll() {
    for (const Place& place : places) {
        if (!place.image) continue;
        place.image->sprite = place.buff.sprite;
        place.image->color.a = place.buff.sprite && place.buff.isVisible ? 1 : 0;
    }
}

} // namespace Vask
