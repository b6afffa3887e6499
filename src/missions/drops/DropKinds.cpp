#include "missions/drops/DropKinds.h"

#include "audio/SoundFxHandler.h"
#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/constants/Drops.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "level/events/units/ControlEvents.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "missions/drops/DropManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(DropMedal, Drop, look, shimmer)
FIELDS(DropCrate, Drop)
FIELDS(SkillCrate, Drop, glow)

static void Teach(TutorialType lesson) {
    if (Ref info = GameplayInfoHandler::Instance()) info->EnqueueTutorialBox(lesson);
}

// ---- medals

void DropMedal::OnActivated() {
    Drop::OnActivated();
    shimmerFrame = engine::Random::Looks().Float(0, float(shimmer.size()));
}

void DropMedal::Tick() {
    constexpr float framesASecond = 14;
    if (look && !shimmer.empty()) {
        shimmerFrame += framesASecond * timeRef->deltaTime;
        look->sprite = shimmer[std::size_t(shimmerFrame) % shimmer.size()];
    }
    Drop::Tick();
}

void DropMedal::Explain() { PointOut(IsBig() ? GameplayInfoLabelType::BIG_MEDAL_DROP : GameplayInfoLabelType::MEDAL_DROP); }

void DropMedal::PlayArrival() const { Sounds::PlayAt(IsBig() ? SoundFxLabel::MedalBig : SoundFxLabel::Medal, object->Position()); }

void DropMedal::Collect(Wingman*) {
    constexpr int worthALesson = 50;
    Ref game = GameController::Instance();
    const int amount = IsBig() ? GameConstants::Drops::BIG_MEDAL_COLLECT_VALUE : 1;
    DropManager::AwardMedals(amount);
    ReturnToPool();
    if (game->collectedLevelMedals >= worthALesson) Teach(TutorialType::STELMAR_LEVEL);
}

// ---- power-ups

static engine::LevelStatic<std::vector<Ref<Wingman>>> served;        // aircraft that have had a power-up in this level

// Returns the aircraft that gets a power-up. On a touch screen, one finger steers all players, so the same aircraft meets most
// crates. If its weapon levels are far ahead, the crate goes to one of the players with the lowest levels. Players who have had
// no crate yet count as one level lower, so that they come before players who have had one and lost the level again.
static Wingman* WhoNeedsIt(Wingman& finder) {
    constexpr int plenty = 2;       // levels above the lowest
    const auto levels = [](Wingman* one) {
        const WeaponHandler& guns = *one->weaponHandler;
        return guns.GetCurrentWeaponLevel() + guns.GetCurrentTurretLevel() - !std::ranges::count(*served, Ref(one));
    };
    std::vector<PlayerAircraft*> players = WingmanManager::Instance()->GetLivingPlayers();
    std::erase_if(players, [](const PlayerAircraft* player) { return !BattleArea::Instance()->IsInsideBattleArea(player->object->Position()); });
    if (players.empty()) return &finder;
    const int fewest = levels(*std::ranges::min_element(players, {}, levels));
    if (fewest + plenty > levels(&finder)) return &finder;
    std::erase_if(players, [&](PlayerAircraft* player) { return levels(player) > fewest; });
    return VaskUtil::ChooseRandomly(players);
}

void DropCrate::CollectPreparation(Wingman* finder) { Drop::CollectPreparation(finder ? WhoNeedsIt(*finder) : nullptr); }

void DropCrate::Collect(Wingman* collectedBy) {
    if (collectedBy) {
        VaskUtil::AddUnique(*served, Ref(collectedBy));
        GameController::Instance()->dropManager->SetLastDropSpot(object->Position());
        DropManager::PerformRandomPowerupBehaviour(collectedBy, onlyWeaponAllowed);
        if (Ref sounds = SoundFxHandler::Instance()) sounds->VocalsPowerUpCollected(collectedBy, false);
    }
    ReturnToPool();
    Sounds::Play(SoundFxLabel::DropCrateSmall);
    Teach(TutorialType::POWER_UP);
}

// Resets `onlyWeaponAllowed`, because kills and the supply freighter do not set it.
void DropCrate::ReturnToPool() {
    onlyWeaponAllowed = false;
    Drop::ReturnToPool();
}

// ---- skills

void SkillCrate::ActivateForSpawn(WINGMAN_NAME pilot, SkillLabel skill, int rank, int displayId, bool isSaved) {
    if (glow) glow->Play();
    wingmanName = pilot;
    skillLabel = skill;
    skillRank = rank;
    skillDisplayId = displayId;
    manipulateSaveGame = isSaved;
    colliderHandler->ResetScalingOfAllColliders();
}

void SkillCrate::Tick() {
    Drop::Tick();
    if (IsReadyToBeCollected()) colliderHandler->ResizeAllColliders(1 + timeRef->deltaTime, false);
}

void SkillCrate::Collect(Wingman* collectedBy) {
    GameController::Instance()->dropManager->SetLastDropSpot(object->Position());
    Sounds::Play(SoundFxLabel::DropCrateBig);
    if (DisplayQualityCrateOrganizer* display = DisplayQualityCrateOrganizer::Take())
        display->SetDisplayForSkillDropItem(VaskUtil::WorldToScreenPoint(collectedBy ? collectedBy->object->Position() : Vec3(0)), skillLabel, skillRank);
    Event_SkillUnlock::UnlockSkill(wingmanName, skillLabel, skillRank, true, manipulateSaveGame);
    if (glow) glow->Stop();
    Drop::Collect(collectedBy);
}

} // namespace Vask
