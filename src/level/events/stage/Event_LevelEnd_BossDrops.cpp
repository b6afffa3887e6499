/*
 * Plays the scene in which the squad flies through the items a boss has dropped. CollectBossDrops
 * is the script: EmitBossDrops uncovers the picture, scatters the items and has the squad placed
 * below the battle area, then a single flight upward carries the leader past them while they are
 * handed over. Moves and visibility are not set directly, but go through level events added to
 * this event's own object. At the end the picture is black once more and the cinematic bars are
 * back.
 */
#include "bosses/common/Boss.h"
#include "audio/Sounds.h"
#include "core/types/SoundFxLabel.h"
#include "engine/ui/CanvasGroup.h"
#include "flow/game/GameController.h"
#include "frontend/results/IngameScreenManager.h"
#include "level/events/stage/Event_LevelEnd.h"
#include "level/events/units/Event_Move.h"
#include "level/events/units/SupportEvents.h"
#include "level/events/world/Event_Visibility.h"
#include "missions/drops/DropManager.h"
#include "missions/drops/DropQualityCrate.h"
#include "skills/debuffs/DebuffHandler.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/ComicStripArea.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

#include <algorithm>

namespace Vask {

Routine Event_LevelEnd::CollectBossDrops() {
    // Stays empty if the boss has dropped nothing. The flight still takes place then, but no item
    // is handed over one by one and the wait for crates is skipped.
    std::vector<Ref<Drop>> drops;
    if (!BossPreloader::Instance()->droppedBossItems.empty()) {
        CameraSystem::Instance()->FocusBattleArea(0);
        // Waits for the clouds, which follow the camera a frame later. Only then does EmitBossDrops uncover the picture.
        co_await NextFrame();
        drops = EmitBossDrops();
    }
    co_await Wait(1);
    ShowFlight(true);
    Ref leader = WingmanManager::Instance()->leader;
    // The squad was placed at height -1, so this covers two heights of the battle area in 5
    // seconds. At an even pace the leader is at -1 + 2 * 2.25 / 5 = -0.1 when the next wait ends,
    // just below the middle, around which the items lie. Whoever changes the duration must change
    // that wait too.
    FlyThrough(nullptr, 1, 5);          // the leader, whom all others follow
    Sounds::PlayEngine(EngineType::PROPELLER_LIGHT, EngineSound::START, {.source = leader->object, .alwaysHearable = true});
    co_await Wait(2.25f);
    // The items' colliders are off, so they are given to the leader here instead of being picked
    // up by contact.
    for (const Ref<Drop>& drop : drops) Event_MedalSpawn::HandOver(drop.Get(), *leader);
    BossPreloader::Instance()->CollectBossDrops();
    co_await Wait(1.75f);
    Ref dropManager = GameController::Instance()->dropManager;
    // With a crate among the items, the scene does not go on until the drop manager reports that
    // the crates' contents are collected. The flag is polled once per frame.
    if (std::ranges::any_of(drops, [](const Ref<Drop>& drop) { return bool(drop.As<DropQualityCrate>()); })) {
        while (!dropManager->crateDropsCollected) co_await NextFrame();
        co_await Wait(1);
    }
    // The battle turns black within one second, which the wait below covers. The bars return after
    // it, so that they do not appear over a picture that can still be seen.
    if (Ref effects = ScreenEffects::Instance(); effects && effects->backgroundFx)
        effects->backgroundFx->ColorizeFxOverlay(FxColorOverlayID::EVENT_FX, FadeOverlay::BLACK, 1, false);
    if (Ref screens = IngameScreenManager::Instance()) screens->ShowScreenBG(FadeOverlay::BLACK, 0.25f);
    co_await Wait(1);
    ShowBars(true);
}

// Changes the opacity of the bars, not whether they are active. Does nothing where there are no
// screen effects or no bars.
void Event_LevelEnd::ShowBars(bool visible) {
    Ref effects = ScreenEffects::Instance();
    if (effects && effects->cinematicBars && effects->cinematicBars->canvasGroup) effects->cinematicBars->canvasGroup->alpha = visible ? 1 : 0;
}

// Removes the cinematic bars and the fade from the picture, hides the squad, and scatters the boss's drops around the middle of
// the battle area.
std::vector<Ref<Drop>> Event_LevelEnd::EmitBossDrops() {
    constexpr float emissionRadius = 10;
    Ref game = GameController::Instance();
    Ref bosses = BossPreloader::Instance();
    Ref area = BattleArea::Instance();
    game->dropManager->currentQualityDrops = 0;
    ShowBars(false);
    // A duration of 0 removes the cover at once. Starts from the current colour, since the cover
    // need not be black.
    if (Ref effects = ScreenEffects::Instance(); effects && effects->fadeOverlay && effects->fadeOverlay->GetIsCovering())
        effects->fadeOverlay->Fade(effects->fadeOverlay->GetCurrentColor(), FadeOverlay::CLEAR, 0);
    if (Ref comic = ComicStripArea::Instance()) comic->ShowHole(true, 1);

    std::vector<Ref<Drop>> drops;
    for (Drop* drop : game->dropManager->DropSpecificItems(bosses->droppedBossItems, area->object->Position(), bosses->bossReference.As<IHaveRenderer>().Get(), true, emissionRadius)) {
        // Keeps the items from being collected by contact before CollectBossDrops hands them over.
        drop->colliderHandler->DisableAllColliders(true);
        drops.push_back(drop);
    }
    Sounds::Play(SoundFxLabel::BossMedalSpawn, {.source = area->object, .alwaysHearable = true});
    PlaceFlight();
    return drops;
}

// Readies the squad while it is out of the picture: debuffs go, health is reset and colliders are
// enabled. The leader is left out of the loop's moves and follows after the change of altitude,
// addressed as leader and not by name.
void Event_LevelEnd::PlaceFlight() {
    Ref wingmen = WingmanManager::Instance();
    for (Wingman* wingman : wingmen->GetGoodGuys(true, false)) {
        if (wingman->debuffHandler) wingman->debuffHandler->CleanUpDebuffs(false);
        wingman->healthHandler->ResetHealth(-1);
        wingman->colliderHandler->EnableAllColliders(false);
        if (wingmen->leader != wingman) FlyThrough(wingman, -1, 0);
    }
    wingmen->ChangeAltitude(CameraSystem::Instance()->currentAltitude, 0, true, false);
    FlyThrough(nullptr, -1, 0);
    ShowFlight(false);
}

// Builds the data of a move in code and runs it as an Event_Move of its own, so several pilots can
// be moved in the same frame. With a duration of 0 the move is a placement: PlaceFlight uses -1
// and 0 to put the squad below the area.
void Event_LevelEnd::FlyThrough(const Wingman* wingman, float height, float duration) {
    auto move = std::make_shared<EventData_Move>();
    move->movedObjType = wingman ? MovedObjectType::WINGMAN : MovedObjectType::LEADER;
    if (wingman) move->wingman_Name = wingman->wingmanName;
    move->eventDuration = duration;
    move->targetPosition = {0, height};
    move->useAbsoluteCoordinatesX = move->useAbsoluteCoordinatesY = true;
    move->moveCenterX = move->moveCenterY = MoveCenter::BATTLE_AREA;
    object->Add<Event_Move>()->Initialize(move);
}

// Shows or hides the squad. The outlines and rings that mark the players' aircraft stay hidden, because the fight is over.
void Event_LevelEnd::ShowFlight(bool visible) {
    auto show = std::make_shared<EventData_Visibility>();
    for (const Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(true, false)) show->wingmanName.push_back(wingman->wingmanName);
    show->wingmanCount = int(show->wingmanName.size());
    show->visible = visible;
    // Hiding takes the outlines along, showing leaves them out. So after ShowFlight(false) and
    // ShowFlight(true) the aircraft are back, but their outlines are not.
    show->includeOutlines = !visible;
    object->Add<Event_Visibility>()->Initialize(show);
}

} // namespace Vask
