/*
 * Places the level's boss on the screen or triggers its next phase. A spawn ends the event at
 * once, while a phase keeps it open until the boss calls OnPhaseFinished. Skipping spans two
 * events: the spawn starts it and puts holds on the squad into a static list, and the phase event
 * stops it and releases them.
 */
#include "level/events/units/Event_Boss.h"

#include "bosses/common/Boss.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_Boss, LevelEvent)

void Event_Boss::Begin() {
    boss = BossPreloader::Instance()->bossReference;
    if (!boss || boss->IsKilled()) return OnEventFinished(0);
    if (record->bossEventType == BossEventType::Spawn) Spawn();
    else NextPhase();
    Ref settings = LevelLoadingHelper::Instance();
    if (settings && settings->isPreviewLevelWithBoss && settings->triggerBossDeath) engine::LogInfo("Boss Death");
}

void Event_Boss::Spawn() {
    const engine::Bounds view = CameraSystem::Instance()->gameCameraBounds;
    // The position is a share of the view, measured from its centre: in a view 20 units wide, 0.5
    // lies 10 units to the right, on the edge. The boss is placed before it is activated, so it
    // does not show up elsewhere first.
    boss->object->SetPosition(Vec3(Vec2(view.center) + Vec2(view.Size()) * record->spawnPosition, 0));
    boss->object->SetActive(true);
    boss->Spawn(ALTITUDE::GetAltitudeFromEnum(record->spawnAltitude));
    if (record->skipFlag) BeginSkippedStretch();
    OnEventFinished(0);
}

// Begins the boss's next phase. BossPreloader runs the routines that are started here, because they can outlast this event.
void Event_Boss::NextPhase() {
    boss->SetTriggerForNextPhase();
    // The end is reported by this callback and not here. GiveBack removes it, so the boss does not
    // call an event that is over.
    boss->onPhaseFinished.Add(this, &Event_Boss::OnPhaseFinished);
    if (record->skipFlag) EndSkippedStretch();
    if (record->immediatePhaseSkip) BossPreloader::Instance()->Start(SkipPhase(boss));
}

void Event_Boss::OnPhaseFinished(int) {
    GiveBack();
    OnEventFinished(0);
}

void Event_Boss::GiveBack() {
    if (boss) boss->onPhaseFinished.Remove(this, &Event_Boss::OnPhaseFinished);
}

Routine Event_Boss::SkipPhase(Ref<Boss> boss) {
    co_await Seconds(0.5);
    // The boss can disappear during the wait, so it is checked only now.
    if (boss) boss->EndCurrentPhase();
    engine::LogInfo("BossPhaseTransition");
}

// ---- skipping from the boss's arrival to a phase

void Event_Boss::BeginSkippedStretch() {
    Ref skip = SkipHandler::Instance();
    skip->levelPreviewSkipBool = skip->m_skippingAllowed = true;
    skip->StartSkipping(false);
    // The list is static because the holds are released by another event object than the one that
    // took them.
    for (Wingman* wingman : WingmanManager::Instance()->GetLevelWingmen()) stretchSafety->push_back(wingman->Hold(Freedom::BE_HURT));
}

void Event_Boss::EndSkippedStretch() {
    Ref skip = SkipHandler::Instance();
    skip->m_skippingAllowed = true;
    // The squad stays protected for one more second after the skip has ended.
    BossPreloader::Instance()->Start(EndSafety());
    skip->levelPreviewSkipBool = false;
    skip->EndSkipping();
    skip->ResetSkipping();
}

Routine Event_Boss::EndSafety() {
    co_await Seconds(1);
    stretchSafety->clear();
}

} // namespace Vask
