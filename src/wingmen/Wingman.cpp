/*
 * Sets up an aircraft of the player's squad and runs its frame. Initialize prepares the base
 * aircraft first and then adds what builds on it: collider, direction tracker, pilot, health bar
 * and effects. UpdateMe is then the entry point for each frame and handles slow freeze, respawn,
 * growth and ghost state in that order. The dodge ability is added separately by AddDodgeAbility,
 * and code that touches it allows for its absence.
 */
#include "wingmen/Wingman.h"

#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "core/update/UpdateManager.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/HUDManager.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "missions/drops/DisplayPowerupOrganizer.h"
#include "motion/MotionHandler.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSystem.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/DirectionTracker.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"
#include "world/layers/OutlineChanger.h"

namespace Vask {

FIELDS(Wingman, Aircraft)

// ---- set-up

void Wingman::Initialize(const AircraftSetup& setup) {
    // The caller's setup is const, so the target information is cleared in a copy before the base
    // class sees it.
    AircraftSetup own = setup;
    own.targetInfo = {};
    Aircraft::Initialize(own);
    deathHandler = nullptr;             // a wingman does not crash when it dies: it explodes
    if (colliderHandler->Colliders.empty())
        colliderHandler->InitializeSimpleCollider(ColliderType::AIRCRAFT, radius(), this, nullptr);
    SetGotActivated(true);
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::PlayerAircraft, true);
    // Reuses a tracker that the object already has, so setting up the wingman again does not add a
    // second one.
    directionTracker = object->GetOrAdd<DirectionTracker>();
    RegisterAsPilot();
    if (!isPlayer) SetupHealthBar();
    SetupOutlineEffect();
    shootingHandler->ToggleOutsideShooting(true);

    // The fixed part of the debuff. ApplyInstaSlowFreeze adds the speed modifier, and SlowFreeze
    // sets the duration anew each time it applies the debuff.
    SlowFreezeSlowDownData.debuffType = DebuffEffectType::FREEZE;
    SlowFreezeSlowDownData.freeze = SlowFreezeSlowDownData.stackable = true;
}

void Wingman::RegisterAsPilot() {
    if (Ref pilots = PilotSystem::Instance(); pilots && !pilotClass) pilotClass = pilots->RegisterPilot(this);
}

void Wingman::SetupHealthBar() {
    Ref game = GameController::Instance();
    Ref hud = game ? game->hudManager : nullptr;
    // Returns early if there is already a bar, so a repeated set-up does not stack a second one on
    // the HUD.
    if (wingmanHealthBar || !hud || !hud->healthBoxTemplate || !hud->activeHUDRect) return;
    wingmanHealthBar = engine::Instantiate(hud->healthBoxTemplate->Root(), hud->activeHUDRect->object)->Get<NPCAircraftInfoHUD>();
    if (wingmanHealthBar) wingmanHealthBar->SetupDisplay(*this, {12, -18}, 0.75f, 3, nullptr);
}

void Wingman::AddDodgeAbility(float chance, bool isFearless) {
    // The detector sits on a child object and so moves with the aircraft. It keeps a pointer to
    // the time information, so timeRef must be set before this call.
    dodgeAbility = SceneObject::Make("Dodge Detector", object)->Add<DodgeAbility>();
    dodgeAbility->Intitialize(*this, *timeRef, chance, isFearless);
    dodgeAbility->ToggleEffect.Add(this, &Wingman::ToggleDodgeEffect);
}

engine::BlockCount* Wingman::HoldersOf(Freedom freedom) const {
    // Hands out the counter that DodgeAbility::MayDodge checks, so a hold on this freedom also
    // makes a dodge in progress level out. Without a dodge ability there is no counter, and the
    // result is null.
    if (freedom == Freedom::DODGE) return dodgeAbility ? &dodgeAbility->dodgingBlocked : nullptr;
    if (freedom == Freedom::USE_SKILLS) return pilotClass ? &pilotClass->skillsBlockCounter : nullptr;
    return Aircraft::HoldersOf(freedom);
}

engine::SpriteRenderer* Wingman::MakeOutline(const char* name, Color color) {
    if (!aircraftOutline) return nullptr;
    SceneObject* shape = SceneObject::Make(name, object);
    shape->SetLocalPosition({0, 0, aircraftOutlineZ});
    shape->SetLayer(object->Layer());
    auto* renderer = shape->Add<engine::SpriteRenderer>();
    renderer->sprite = aircraftOutline;
    renderer->sortingOrder = airraftOutlineSorting;
    renderer->color = color;
    return renderer;
}

void Wingman::ResizeColliders(float factor) {
    Aircraft::ResizeColliders(factor);
    // The sensor has a collider handler of its own, which the base class call does not reach. Its
    // size was derived from the aircraft's collider, so both must change by the same factor.
    if (dodgeAbility) dodgeAbility->colliderHandler->ResizeAllColliders(factor, false);
}

std::string Wingman::GetWingmanName() const {
    // Depends on whether the hindrance is active at the moment, so the result can differ between
    // two calls and should not be stored as a fixed key.
    const bool isHisOtherSelf = wingmanName == WINGMAN_NAME::CEDRIC_WENDEL && hindrance && hindrance->GetIsActive();
    return isHisOtherSelf ? "GEROLD_WENDEL" : engine::NameOf(wingmanName);
}

// ---- every frame

void Wingman::UpdateMe() {
    if (!object->IsActive()) return;
    enteredBattleArea = EnteredBattleAreaCheck(true);
    // Comes before the respawn check, so the slow freeze keeps running in frames that end there.
    if (slowFreezeActive) SlowFreeze();
    // UpdateRespawn is only called during a respawn and not for a ghost. While it returns false,
    // growth, ghost state and the update listeners wait.
    if (respawnState != RespawnState::None && !isGhostified && !UpdateRespawn()) return;
    CheckGrowth();
    GhostlyUpdate();
    DoOnUpdate(this);
}

void Wingman::UpgradeWeapons() { SpawnCollectEffect(PowerupType::WEAPON, weaponHandler->UpgradeWeapons()); }
void Wingman::UpgradeSpecials() { SpawnCollectEffect(PowerupType::TURRET, weaponHandler->UpgradeTurrets()); }

void Wingman::SpawnCollectEffect(PowerupType powerupType, Ref<engine::Sprite> powerupSprite) const {
    // A null sprite, as the result of an upgrade, shows nothing and takes no item from the pool.
    if (DisplayPowerupOrganizer* display = powerupSprite ? ShowDisplayPowerup() : nullptr)
        display->SetDisplayPowerupSprite(powerupType, powerupSprite, *weaponHandler);
}

void Wingman::SpawnWingmanPowerUpDisplay(WINGMAN_NAME name) const {
    if (DisplayPowerupOrganizer* display = ShowDisplayPowerup()) display->SetDisplayWingmanSprite(name);
}

DisplayPowerupOrganizer* Wingman::ShowDisplayPowerup() const {
    Ref pool = EffectsPool::Instance();
    Ref hud = GameController::Instance()->hudManager;
    const EffectPoolItemRef item = pool && hud ? pool->Get(FXPoolDict::DisplayPowerup, hud->activeHUDRect->object, false) : nullptr;
    if (!item) return nullptr;
    item->effectObject->SetAsFirstSibling();
    // Converts a point one unit above the aircraft to the screen, and sets z to 0 because the item
    // lives on the HUD.
    item->effectObject->SetPosition(Vec3(Vec2(VaskUtil::WorldToScreenPoint(object->Position() + Vec3(0, 1, 0))), 0));
    return item->effectComponent.As<DisplayPowerupOrganizer>().Get();
}

// ---- effects

void Wingman::SetupOutlineEffect() {
    Ref pool = EffectsPool::Instance();
    if (!pool) return;
    const auto make = [this](const Ref<engine::ParticleSystem>& pattern) -> engine::ParticleSystem* {
        return pattern ? engine::Instantiate(pattern->object, object)->Get<engine::ParticleSystem>() : nullptr;
    };
    // Each effect is checked by itself, so calling this again only makes those that are still
    // missing.
    if (!outlineEffect) {
        outlineEffect = make(pool->wingmanOutlineEffect);
        auto* changer = outlineEffect ? outlineEffect->object->GetInChildren<OutlineChanger>(engine::WithInactive) : nullptr;
        if (changer) changer->SetupOutlineSprites(this);
    }
    if (!dodgeEffect) dodgeEffect = make(pool->wingmanDodgeEffect);
}

static void Show(const Ref<engine::ParticleSystem>& effect, const IHaveRenderer& aircraft, bool show) {
    // Leaves an effect alone that is already in the wanted state, so a repeated show does not
    // restart it.
    if (!effect || effect->IsEmitting() == show) return;
    if (!show) return effect->Stop();
    effect->Play();
    const std::vector<engine::Renderer*> renderers = effect->object->GetAllInChildren<engine::Renderer>(engine::WithInactive);
    LayerManager::SortRelative(renderers, &aircraft, RelativeHeight::STAY, RelativeHeight::SAME);
}

void Wingman::ToggleOutlineEffect(bool show) {
    if (show && isGhostified) return;
    // Several sources can ask for the outline, and it goes out with the last of them: two shows
    // and one hide leave 1, still lit. The limit at 0 is needed because a ghost's show is ignored
    // while its hide still counts, which would otherwise give -1 and swallow the next show.
    showOutlineEffectCounter = std::max(showOutlineEffectCounter + (show ? 1 : -1), 0);
    Show(outlineEffect, *this, showOutlineEffectCounter > 0);
}

void Wingman::ToggleDodgeEffect(bool show) {
    Show(dodgeEffect, *this, show);
    // The dodge holds one count of the outline for as long as it lasts, so each show must be
    // followed by one hide.
    ToggleOutlineEffect(show);
}

// ---- slow freeze: freezes a pilot who stands still

void Wingman::ApplyInstaSlowFreeze(float duration, float speedModifier) {
    // The position is taken only when the effect starts. A renewal while it runs replaces the
    // duration and the modifier, but still compares with the position of the last tick.
    if (!std::exchange(slowFreezeActive, true)) previousPosition = Vec2(motionHandler->realPosition);
    slowFreezeDuration = duration;
    SlowFreezeSlowDownData.speedModifier = speedModifier;
}

void Wingman::RemoveSlowFreeze() {
    slowFreezeActive = false;
    // Lets the next slow freeze begin with a full tick.
    slowFreezeTickTimer = 0;
}

void Wingman::SlowFreeze() {
    constexpr float tick = 0.1f, standingStill = 0.1f;      // seconds, units
    Ref global = GlobalController::Instance();
    // Outside of gameplay and while a scene is being skipped, neither timer advances, so the
    // remaining duration is kept.
    if (!global || global->InternalCurrentGameState != GameState::GAMEPLAY || SkipHandler::IsSkippingActive()) return;
    slowFreezeDuration -= timeRef->deltaTime;
    slowFreezeTickTimer += timeRef->deltaTime;
    if (slowFreezeTickTimer < tick) return;
    slowFreezeTickTimer = 0;
    const Vec2 position = motionHandler->realPosition;
    // Compares squares to avoid a root. A way of 0.05 units since the last tick gives 0.0025,
    // below 0.01, and counts as standing still; so does any speed up to about one unit a second.
    if (VaskMath::SqrDistance(position, previousPosition) <= standingStill * standingStill) {
        // Passes on only the time that is left: after 1 of 3 seconds, the debuff is applied for 2.
        SlowFreezeSlowDownData.duration = slowFreezeDuration;
        debuffHandler->ApplyDebuff(SlowFreezeSlowDownData, Vec2(0), nullptr, Vec3(0), false);
    }
    // Updated in every tick, frozen or not, so that the next check measures the way of one tick
    // and not the whole way since the start.
    previousPosition = position;
}

} // namespace Vask
