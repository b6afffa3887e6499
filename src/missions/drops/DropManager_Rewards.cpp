/*
 * Pays out medals and power-ups, runs the queue of what crates have given, and looks up the
 * colours of a quality. A power-up either revives a fellow player or raises weapons or turrets,
 * and the returned value tells the caller which. EnqueueDisplayFx shows an element at once if no
 * other is in the queue; DequeueDisplayFx shows the rest one by one until ClearDisplayFx ends the
 * round. Along the way saveProfile notes that a save is owed, which SaveIfOwed settles.
 */
#include "missions/drops/DropManager.h"

#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "input/vibration/VibrationManager.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

// Raises the run, level and campaign totals together, so that they stay in step. Does not save the
// profile.
void DropManager::AwardMedals(int amount) {
    Ref game = GameController::Instance();
    game->runStatisticsManager->IncreaseValue(RunStatisticsValues::CollectedMedals, amount);
    game->collectedLevelMedals += amount;
    CurrentProfile()->currentCampaign->collectedMedals += amount;
}

void DropManager::ShowGlints(Vec3 position, float scale, int count) const {
    if (!collectionGlints) return;
    // One particle system serves all calls, so it has to be moved and scaled before it emits.
    collectionGlints->object->SetPosition(position);
    collectionGlints->object->SetLocalScale(scale);
    collectionGlints->Emit(count);
}

// ---- power-ups

void DropManager::UpgradePlayerWeapons(PlayerAircraft& player) { player.UpgradeWeapons(); }
void DropManager::UpgradePlayerSpecials(PlayerAircraft& player) { player.UpgradeSpecials(); }
void DropManager::ReviveRandomWingman(PlayerAircraft& player) { WingmanManager::Instance()->RespawnWingman(&player, true); }

static bool ReviveFellowPlayer(PlayerAircraft& collector) {
    Ref game = GameController::Instance();
    if (GlobalController::Instance()->RegisteredPlayerCount < 2 || game->GetDyingPlayerCount() > 0) return false;
    const std::vector<PlayerAircraft*> dead = WingmanManager::Instance()->GetDeadPlayers();
    if (dead.empty() || engine::Random::Play().Value() < game->currentExtraLiveDropChance()) return false;
    PlayerAircraft* revived = VaskUtil::ChooseRandomly(dead);
    revived->OnReviveAircraft();
    collector.ShowRespawnPicture(revived->wingmanName);
    return true;
}

// Returns whether a power-up goes to the turrets instead of the weapons. It goes to those with the lower level. If both have the
// highest level, it goes to those that would lose it sooner, because each level lasts only for a while.
static bool IsTurretsTurn(const WeaponHandler& guns) {
    const int weapons = guns.GetCurrentWeaponLevel(), turrets = guns.GetCurrentTurretLevel();
    // With a maxUpgradeStateWeapon of 5, the highest level is 4. Weapons 3 and turrets 2 favour
    // the turrets; 2 and 2 favour the weapons, because a tie is not greater. At 4 and 4 the timers
    // decide, and there a tie goes to the turrets.
    if (std::min(weapons, turrets) < guns.maxUpgradeStateWeapon - 1) return weapons > turrets;
    return guns.GetWeaponTimer() >= guns.GetTurretTimer();
}

PowerupBehaviourType DropManager::PerformRandomPowerupBehaviour(Wingman* collectedBy, bool onlyWeaponAllowed) {
    auto* player = dynamic_cast<PlayerAircraft*>(collectedBy);
    // The cast gives null for a null collector as well as for a wingman that is not a player, and
    // both cancel the power-up.
    if (!player || player->IsDead) return PowerupBehaviourType::CANCELED;
    // A revival returns before the sound and vibration below, so these go with upgrades only.
    if (!onlyWeaponAllowed && ReviveFellowPlayer(*player)) return PowerupBehaviourType::EXTRA_LIVE;

    Sounds::Play(SoundFxLabel::WeaponUpgrade, {.source = player->object});
    VibrationManager::PlayVibration(VibrationType::Powerup, VibrationManager::Curves().specialSkillData.skillPowerupPickup, PadSlots::Of(player->player.Get()));
    if (IsTurretsTurn(*player->weaponHandler)) {
        UpgradePlayerSpecials(*player);
        return PowerupBehaviourType::UPGRADE_SPECIAL;
    }
    UpgradePlayerWeapons(*player);
    return PowerupBehaviourType::UPGRADE_BASE;
}

// ---- showing what crates have given, one thing after the other

void DropManager::EnqueueDisplayFx(std::shared_ptr<QualityDisplayElement> element, DisplayQualityCrateOrganizer& display) {
    displayCrateElements.push_back(element);
    crateDropsCollected = false;
    // The |= never clears the note, so medals that follow a card do not cancel its save.
    saveProfile |= element->IsCard();
    if (displayCrateElements.size() > 1) return;
    currentDisplay = &display;
    display.ShowDisplayItem(std::move(element));
}

void DropManager::DequeueDisplayFx(const std::shared_ptr<QualityDisplayElement>& element, DisplayQualityCrateOrganizer& display) {
    std::erase(displayCrateElements, element);
    display.LetGameGoOn();
    // The rest is shown from the back of the list. If B and C arrive while A is on display, the
    // order is A, C, B.
    if (displayCrateElements.empty()) ClearDisplayFx(display);
    else display.ShowDisplayItem(displayCrateElements.back());
}

void DropManager::ClearDisplayFx(DisplayQualityCrateOrganizer& display) {
    display.LetGameGoOn();
    displayCrateElements.clear();
    currentDisplay = nullptr;
    crateDropsCollected = true;
    SaveIfOwed();
}

// Saves the profile if crates have given something that is not saved yet. Also called when players leave the level before all
// of it has been shown.
void DropManager::SaveIfOwed() {
    // The exchange clears the note before saving, so a second call does not save again.
    if (Ref user = std::exchange(saveProfile, false) ? UserProfile::Instance() : nullptr) user->SaveProfileData(0);
}

template<class Look>
static Look OfQuality(std::vector<Look> DropManager::*looks, DropQuality quality, Look otherwise) {
    Ref game = GameController::Instance();
    const DropManager* drops = game ? game->dropManager.Get() : nullptr;
    // The cast turns a negative quality into a huge number, so one comparison covers both ends of
    // the list. Without a game or a drop manager, or with too short a list, the caller gets
    // `otherwise`.
    return drops && std::size_t(quality) < (drops->*looks).size() ? (drops->*looks)[std::size_t(quality)] : otherwise;
}

engine::Gradient DropManager::GetDropQualityGradient(DropQuality dropQuality) { return OfQuality(&DropManager::qualityGradients, dropQuality, {}); }
Color DropManager::GetDropQualityColor(DropQuality dropQuality) { return OfQuality(&DropManager::qualityColors, dropQuality, {0, 1, 0, 1}); }
Color DropManager::GetDropQualityFXColor(DropQuality dropQuality) { return OfQuality(&DropManager::qualityParticleColors, dropQuality, {1, 1, 1, 1}); }

} // namespace Vask
