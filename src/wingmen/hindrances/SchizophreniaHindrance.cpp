/*
 * Confuses a pilot in one of two ways: a player's input is inverted on one axis after the other,
 * while a computer pilot's formation anchor is moved against the leader. StartSchizophrenia
 * applies everything that lasts until death and registers how to undo it in `untilDeath`, so a
 * respawn has to call it again. Tick then drives the timer for SchizoSwitch, the mirrored movement
 * and the arrows. `wingmanAnchor` decides whether there is anything to mirror: it is set by
 * TakeAnchor alone, and never for a player.
 */
#include "wingmen/hindrances/SchizophreniaHindrance.h"

#include "content/ResourceUtil.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Fields.h"
#include "input/Player.h"
#include "motion/MotionHandler.h"
#include "motion/motions/PlayerMotion.h"
#include "save/statistics/ScoreCalculator.h"
#include "story/text/Language.h"
#include "units/aircraft/PlayerAircraft.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanBaseMotion.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(SchizophreniaHindrance, Hindrance)

void SchizophreniaHindrance::HindranceSpecificSetup(const Info& hindranceInfo) {
    settings = Take(hindranceInfo.hindranceSchizo);
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/FX/FX_Wingman/UI_Shizo_Arrows", DLC::BASE_GAME);
    // If the prefab can't be loaded, an empty object takes its place, so the code below and
    // ShowArrows need no test for null.
    schizoArrowObject = pattern ? engine::Instantiate(pattern, object) : SceneObject::Make("Arrows", object);
    schizoArrowObject->SetLocalPosition({0, affectedWingman->radius(), 0});
    schizoArrowObject->SetActive(false);
    // The arrows have just been switched off, so the search must include inactive objects.
    const std::vector<engine::Renderer*> renderers = schizoArrowObject->GetAllInChildren<engine::Renderer>(engine::WithInactive);
    LayerManager::SetSortingLayer(renderers, SortingLayers::BATTLEAREA_TOP, RelativeSorting::TOP);
}

// ---- the hindrance begins

void SchizophreniaHindrance::NegativeEffect() {
    Hindrance::NegativeEffect();
    // Only a new hindrance resets these; StartSchizophrenia leaves them alone, because it also
    // runs after a respawn.
    schizoTimer = turnLeft = 0;
    schizoHorizontalSwitch = true;
    StartSchizophrenia();
}

void SchizophreniaHindrance::StartSchizophrenia() {
    Wingman& wingman = *affectedWingman;
    if (!wingman.isPlayer) TakeAnchor();
    Invert(schizoHorizontalSwitch, false);
    ShowArrows();
    untilDeath.OnUndo(Ref(this), [](SchizophreniaHindrance& self) { self.Invert(false, false); });
    untilDeath.OnUndo(schizoArrowObject, [](SceneObject& arrows) { arrows.SetActive(false); });

    untilDeath.Listen(wingman.shootingHandler, &ShootingHandler::projectileModifications, {this, &SchizophreniaHindrance::FactionChange});
    untilDeath.FireRate(wingman, 0.5f);
    untilDeath.CollideAs(wingman, ColliderType::GROUND);
    wingman.m_Immunities.m_FactionImmunity = true;
    wingman.m_Immunities.m_FactionImmunityFaction = FACTION::PLAYER;
    untilDeath.OnUndo(affectedWingman, [](Wingman& same) { same.m_Immunities.m_FactionImmunity = false; });
    Warn(untilDeath, Language::Get("T_WARNING_SCHIZOPHRENIA"), duration, 0.5f);
}

void SchizophreniaHindrance::TakeAnchor() {
    Ref wingmen = WingmanManager::Instance();
    // A pilot without an anchor keeps `wingmanAnchor` null, so Tick doesn't call MirrorLeader for
    // it.
    if (!affectedWingman->anchor) return;
    untilDeath.Set(Ref(this), &SchizophreniaHindrance::wingmanAnchor, affectedWingman->anchor);
    localAnchorPosition = wingmanAnchor->LocalPosition();
    // Forgetting the leader makes the next MirrorLeader take a new starting position, so movement
    // from before the hindrance isn't mirrored.
    leader = nullptr;
    wingmen->ToggleAnchor(wingmanAnchor.Get(), false);
    // The place is captured by value and the manager as a Ref, which is tested because the manager
    // may be gone when this is undone.
    untilDeath.OnUndo(wingmanAnchor, [wingmen, place = localAnchorPosition](SceneObject& anchor) {
        anchor.SetLocalPosition(place);
        if (wingmen) wingmen->ToggleAnchor(&anchor, true);
    });
    for (WingmanBaseMotion* motion : affectedWingman->motionHandler->GetAllSpecifiedBaseMotion<WingmanBaseMotion>())
        untilDeath.Set(Ref(motion), &WingmanBaseMotion::ClampToBattleArea, true);
}

void SchizophreniaHindrance::Invert(bool horizontal, bool vertical) {
    const auto flown = affectedWingman.As<PlayerAircraft>();
    // Does nothing for a computer pilot, or for an aircraft whose player has no motion yet;
    // `inversion` then keeps its value. Otherwise the motion and `inversion` change together:
    // Invert(true, false) gives {-1, 1}.
    if (!flown || !flown->player || !flown->player->playerMotion) return;
    flown->player->playerMotion->HorizontalInput(horizontal);
    flown->player->playerMotion->VerticalInput(vertical);
    inversion = {horizontal ? -1 : 1, vertical ? -1 : 1};
}

void SchizophreniaHindrance::FactionChange(Projectile* projectile) { projectile->faction = FACTION::ATTACK_ALL; }

// ---- every frame

void SchizophreniaHindrance::Tick() {
    Hindrance::Tick();
    if (!active || !IsGameplay() || affectedWingman->alreadyDeadOrGone) return;
    // The timer stands still while the pilot is dead or the game isn't in play, so those seconds
    // don't bring the switch nearer.
    if ((schizoTimer += DeltaTime()) >= settings.schizoSwitchDuration) SchizoSwitch();
    if (wingmanAnchor) MirrorLeader();
    UpdateArrows();
}

void SchizophreniaHindrance::SchizoSwitch() {
    schizoTimer = 0;
    if (affectedWingman->isPlayer) {
        schizoHorizontalSwitch = !schizoHorizontalSwitch;
        // Exactly one axis is inverted after each switch.
        Invert(schizoHorizontalSwitch, !schizoHorizontalSwitch);
        // Added rather than set, so that a turn still under way is finished, too.
        turnLeft += 90;
    } else if (wingmanAnchor) {
        // Keeps the mirrored x but takes y and z back to the formation, since the clamping in
        // MirrorLeader may have shifted y.
        wingmanAnchor->SetLocalPosition({wingmanAnchor->LocalPosition().x, localAnchorPosition.y, localAnchorPosition.z});
    }
    ShowArrows();
}

// Moves `wingmanAnchor`, a computer pilot's place in the formation, sideways: against the leader's movement, and farther. The
// place is relative to the leader, so each step has to make up for the leader's movement, too.
void SchizophreniaHindrance::MirrorLeader() {
    constexpr float farther = 1.5f;         // times as far as the leader
    Ref battleArea = BattleArea::Instance();
    const Ref<Wingman> current = WingmanManager::Instance()->leader;
    const Vec3 center = current->motionHandler->realPosition;
    // Measured from the battle area, so that the area's own movement isn't taken for the leader's.
    const float x = center.x - battleArea->object->Position().x;
    // A new leader starts with a movement of 0. Otherwise the distance between the old and the new
    // leader would be mirrored as one jump.
    if (std::exchange(leader, current) != current) previousLeaderPosition = x;
    // `previousLeaderPosition` stays as it is here, so the way flown outside is mirrored in the
    // first frame back inside.
    if (!battleArea->IsInsideBattleArea(center)) return;

    Vec3 place = center + wingmanAnchor->LocalPosition();
    // If the leader moves from 10 to 11, the relative place changes by -1 × 2.5 = -2.5. Together
    // with the leader's own +1, the anchor moves by -1.5.
    place.x += (std::exchange(previousLeaderPosition, x) - x) * (1 + farther);
    const engine::Bounds& area = battleArea->battleAreaBounds;
    // Clamps in world coordinates, a radius away from each edge, so that the whole aircraft stays
    // inside. The depth isn't touched.
    for (int axis : {0, 1})
        place[axis] = VaskMath::Clamp(place[axis], area.Min()[axis] + affectedWingman->radius(), area.Max()[axis] - affectedWingman->radius());
    wingmanAnchor->SetLocalPosition(place - center);
}

void SchizophreniaHindrance::ShowArrows() {
    // Upright for a sideways inversion, turned by 90 degrees for a vertical one. A computer
    // pilot's switch is never flipped, so its arrows stay at 0.
    schizoArrowObject->SetLocalAngles({0, 0, schizoHorizontalSwitch ? 0 : 90});
    schizoArrowObject->SetActive(false);        // so that the arrows' clip begins anew
    schizoArrowObject->SetActive(true);
    arrowTime = 2;
}

// Turns the hindrance's particles by `turnLeft` after SchizoSwitch has inverted the other axis. Then hides the arrows when
// `arrowTime` is over.
void SchizophreniaHindrance::UpdateArrows() {
    constexpr float turning = 180;              // degrees a second
    const float step = VaskTime::gameplayAndFX.deltaTime;
    if (turnLeft > 0) {
        // Never turns past the goal: with 90 degrees left, a frame of 0.4 seconds turns 72 and the
        // next one the remaining 18. The arrows' time runs only after the turn, so a player sees
        // them for about 2.5 seconds after a switch.
        const float turn = std::min(turning * step, turnLeft);
        turnLeft -= turn;
        effectObject->SetLocalAngles(effectObject->LocalAngles() + Vec3(0, 0, turn));
    } else if (arrowTime > 0 && (arrowTime -= step) <= 0) {
        schizoArrowObject->SetActive(false);
    }
}

// ---- death, and the end

void SchizophreniaHindrance::OnKilledWhileActive() {
    Hindrance::OnKilledWhileActive();
    hasBeenKilled = true;
}

void SchizophreniaHindrance::NegativeEffectCleanUp() {
    constexpr float rewardedTime = 60;          // seconds; the earlier the end, the higher the reward
    // An end after 20 seconds earns 40 of 60, and one after more than 60 seconds earns 0. This
    // reads `active` and the timer before the base class cleans up.
    if (active && !hasBeenKilled) Reward(BonusScoreConditionType::TIME, std::max(rewardedTime - hindranceTimer, 0.0f), rewardedTime);
    // Takes back the quarter turns that the switches have added up.
    effectObject->SetLocalAngles(Vec3(0));
    Hindrance::NegativeEffectCleanUp();
}

} // namespace Vask
