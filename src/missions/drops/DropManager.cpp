/*
 * Turns kills and direct requests into drops that fly. Each kill adds to a score; once that passes
 * a threshold, a kill inside the battle area releases a power-up crate, and otherwise its bag may
 * yield medals or a quality crate. Both ways take drops from the pool, place them at their source
 * and then call Emit, which reads its start from that place. InitializeInternalAsync has to run
 * before kills count, since it subscribes to them.
 */
#include "missions/drops/DropManager.h"

#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/constants/Drops.h"
#include "core/types/SkillLabel.h"
#include "core/types/SoundFxLabel.h"
#include "database/levels/LevelData.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "missions/drops/DropKinds.h"
#include "missions/drops/DropQualityCrate.h"
#include "missions/drops/PoolDict.h"
#include "save/profile/CurrentProfile.h"
#include "save/statistics/RunStatisticsManager.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(DropManager, InitializableBehaviourBase, dropRateModifier, rareDropChanceModifier, medalDropChanceModifier, qualityGradients,
       qualityColors, qualityParticleColors, collectionGlints)

namespace DropRules = GameConstants::Drops;

Routine DropManager::InitializeInternalAsync() {
    Ref game = GameController::Instance();
    game->OnEnemyAircraftDeath.Add(this, &DropManager::EnemyUnitDeath);
    // Copied once at the start; the score of later kills is multiplied by this copy.
    multiplayerDropScoreMod = game->currentDropScoreMod();
    co_await NextFrame();
}

static const PoolDict::DropsDictionary& DropKeys() { return PoolDict::Instance()->DropsDict; }

static Drop* TakeDrop(int nameHash) {
    const DropPool::DropPoolItem* item = DropPool::Instance()->Get(nameHash);
    return item ? item->drop.Get() : nullptr;
}

static void SortOverLeader(Drop& drop) {
    LayerManager::SortRelative(&drop, WingmanManager::Instance()->leader.Get(), RelativeHeight::OVER, RelativeHeight::SAME, false);
}

static Vec3 WithinReach(Vec3 place, float partOfBattleArea) {
    const engine::Bounds& area = BattleArea::Instance()->battleAreaBounds;
    Vec2 low = area.Min(), high = area.Max();
    // The battle area is wider than a tablet's screen, and a drop beside the screen would be lost unseen.
    if (GlobalController::Instance()->isTabletVersion) {
        const engine::Bounds& view = CameraSystem::Instance()->gameCameraBounds;
        low.x = std::max(low.x, view.Min().x);
        high.x = std::min(high.x, view.Max().x);
    }
    // The part scales the coordinates of the corners: for an area from -10 to 10, a part of 0.9
    // allows -9 to 9. The depth stays as it was.
    return Vec3(glm::clamp(Vec2(place), partOfBattleArea * low, partOfBattleArea * high), place.z);
}

static Vec3 Scatter(float fromAngle, float toAngle, float maxRadius) {
    engine::Random& random = engine::Random::Play();
    const float angle = random.Float(fromAngle, toAngle);
    // This is an offset from the source, not a place. The minimum radius keeps drops from landing
    // on the source itself.
    return Vec3(std::cos(angle), std::sin(angle), 0) * random.Float(DropRules::EMISSION_RADIUS_MIN, maxRadius);
}

// ---- kills

void DropManager::EnemyUnitDeath(Aircraft* deadAircraft) {
    if (!deadAircraft) return;
    // Counts before the test of the area, so a kill outside it brings the next power-up closer
    // though it leaves nothing itself. Halves go to the even number: 3 points at a modifier of 1.5
    // make 4.5, which counts as 4.
    powerupLevel += int(engine::RoundHalfEven(dropRateModifier * float(deadAircraft->dropScorePoints) * multiplayerDropScoreMod));
    if (!BattleArea::Instance()->IsInsideBattleArea(deadAircraft->object->Position())) return;
    const Vec3 position = WithinReach(deadAircraft->object->Position(), 1);

    const DropConfiguration& config = deadAircraft->medalDropConfig;
    // A bag that is certain to drop goes before a power-up. The score is kept in that case, so a
    // later kill can still release the crate.
    const bool dropsForSure = config.dropBagData && config.dropBagDropChance >= 1;
    if (powerupLevel <= DropRules::DROP_SCORE_THRESHOLD || dropsForSure) return RollMedals(config, position);
    // Starts again from zero instead of subtracting the threshold, so points above it are lost,
    // even if the pool has no crate to give.
    powerupLevel = 0;
    if (ReleaseCrate(DropKeys().LOOT_PARACHUTE, position, 1)) Sounds::Play(SoundFxLabel::ParachuteDrop);
}

void DropManager::RollMedals(const DropConfiguration& config, Vec3 position) {
    if (!config.dropBagData) return;
    Ref game = GameController::Instance();
    const bool hasEnough = game->runStatisticsManager->GetValue(RunStatisticsValues::CollectedMedals) > game->currentLevelData->levelMaxMedals;
    const float chance = config.dropBagDropChance * (hasEnough ? DropRules::DROP_CHANCE_REDUCTION : 1);
    // The modifier stretches the draw, so a higher one makes drops rarer: with a chance of 0.3 and
    // a modifier of 2, the draw must not exceed 0.15. The test for zero is needed because a draw
    // of exactly 0 would pass a chance of 0.
    if (engine::Random::Play().Value() * medalDropChanceModifier > chance || VaskMath::ApproximatelyZero(chance)) return;
    DropSpecificItems(GetRandomDropItems(config.dropBagData, 0), position, nullptr, false, {});
}

// ---- medals and quality crates

const std::vector<Drop*>& DropManager::DropSpecificItems(const DropItems& items, Vec3 dropPosition, IHaveRenderer* rendererObject,
                                                         bool manualEnableCollectability, std::optional<float> emissionRadius) {
    dropSpecificItemsList.clear();
    for (const auto& [item, amount] : items)
        for (int i = 0; i < amount; ++i) {
            const DropType type = item->dropType;
            Drop* drop = type == DropType::MEDAL || type == DropType::BIG_MEDAL ? TakeMedal(type == DropType::BIG_MEDAL)
                         : type == DropType::QUALITY_CRATE                      ? TakeQualityCrate(*item) : nullptr;
            // Items that yield no drop are left out here, so SpawnDropItems divides the circle
            // among real drops and never meets a null.
            if (drop) dropSpecificItemsList.push_back(drop);
        }
    // Has to wait until the list is complete, because the ring widens with the number of drops. A
    // radius from the caller replaces this one altogether.
    const float byNumber = DropRules::EMISSION_RADIUS_MAX + DropRules::EMISSION_RADIUS_INCREASE * float(dropSpecificItemsList.size());
    SpawnDropItems(dropPosition, emissionRadius.value_or(byNumber), rendererObject != nullptr, manualEnableCollectability);
    return dropSpecificItemsList;
}

Drop* DropManager::TakeMedal(bool isBig) const {
    const PoolDict::DropsDictionary& keys = DropKeys();
    switch (CurrentCampaign()) {
        case CampaignFaction::ALLIES: return TakeDrop(isBig ? keys.LOOT_MEDAL_ALLIES_BIG : keys.LOOT_MEDAL_ALLIES);
        case CampaignFaction::AXIS: return TakeDrop(isBig ? keys.LOOT_MEDAL_AXIS_BIG : keys.LOOT_MEDAL_AXIS);
        default: return nullptr;
    }
}

Drop* DropManager::TakeQualityCrate(const DropItem& item) {
    const DropBag* bag = GetSpecificDropBag(item.itemID);
    if (!bag) return nullptr;
    // At the limit, the contents go into the crate that was taken last, and null tells the caller
    // that there is no new drop to throw.
    if (currentQualityDrops >= DropRules::MAX_QUALITY_DROP_CRATES_AT_ONCE) {
        if (crateInTheSky) crateInTheSky->PutIn(bag->dropQuality, GetRandomCrateItem(bag));
        return nullptr;
    }
    Drop* drop = TakeDrop(DropKeys().LOOT_QUALITY_CRATE);
    crateInTheSky = dynamic_cast<DropQualityCrate*>(drop);
    if (crateInTheSky) {
        ++currentQualityDrops;
        crateInTheSky->SetupCrate(bag->dropQuality, GetRandomCrateItem(bag));
    }
    return drop;
}

// Throws all drops of the list out of their source, each into a sector of its own.
void DropManager::SpawnDropItems(Vec3 source, float maxRadius, bool isOverLeader, bool manualEnableCollectability) const {
    Ref leader = WingmanManager::Instance()->leader;
    const float scale = leader && leader->altitude ? float(leader->altitude->scaleFactor) : 1;
    for (std::size_t i = 0; i < dropSpecificItemsList.size(); ++i) {
        // With four drops, each gets a quarter of the circle: the second lands between 90 and 180
        // degrees. So they spread out, however the random angles fall.
        const float sector = 2 * engine::Pi / float(dropSpecificItemsList.size());
        Drop& drop = *dropSpecificItemsList[i];
        drop.object->SetPosition(source);
        if (isOverLeader) SortOverLeader(drop);
        const Vec3 target = source + Scatter(sector * float(i), sector * float(i + 1), maxRadius) * scale;
        // Drops that the caller collects by hand may land outside the area, since they do not fade
        // when lost. The others are held inside, where players can reach them.
        drop.Emit(manualEnableCollectability ? target : WithinReach(target, 0.975f), 0.2f, 0.1f, {0.4f, 0.4f, 4}, 1.5f, 0.3f, manualEnableCollectability);
    }
}

// ---- crates on parachutes

Drop* DropManager::ReleaseCrate(int nameHash, Vec3 position, float emissionModifier) {
    Drop* crate = TakeDrop(nameHash);
    if (!crate) return nullptr;
    SortOverLeader(*crate);
    crate->object->SetPosition(position);
    // Angles from 0 to pi give the upper half of the circle, so the crate is thrown upwards or
    // sideways, never down, before WithinReach limits it.
    const Vec3 target = position + Scatter(0, engine::Pi, DropRules::EMISSION_RADIUS_MAX) * emissionModifier;
    crate->Emit(WithinReach(target, 0.9f), 0.3f, 0.2f, {0.1f, 0.1f, 1}, 1.75f, 0, false);
    return crate;
}

void DropManager::SpawnPowerUp(Vec2 position, const ALTITUDE*, float emissionModifier, bool onlyWeaponAllowed) {
    Drop* drop = DisableDrops ? nullptr : ReleaseCrate(DropKeys().LOOT_PARACHUTE, Vec3(position, 0), emissionModifier);
    // Setting this after Emit is early enough, because the crate reads it when it is collected.
    // The cast of a null drop gives null, so disabled drops need no test of their own.
    if (auto* crate = dynamic_cast<DropCrate*>(drop)) crate->onlyWeaponAllowed = onlyWeaponAllowed;
    if (drop) Sounds::Play(SoundFxLabel::ParachuteDrop, {.source = drop->object, .follow = false, .alwaysHearable = true});
}

void DropManager::SpawnPowerUp(Vec2 position, WINGMAN_NAME wingmanName, SkillLabel skillLabel, int skillRank, int skillDisplayId,
                               bool manipulateSaveGame, const ALTITUDE*, float emissionModifier) {
    Drop* drop = DisableDrops ? nullptr : ReleaseCrate(DropKeys().SKILL_CRATE, Vec3(position, 0), emissionModifier);
    // The crate is already in flight here, but it needs its pilot and skill no sooner than in
    // Collect.
    if (auto* crate = dynamic_cast<SkillCrate*>(drop)) crate->ActivateForSpawn(wingmanName, skillLabel, skillRank, skillDisplayId, manipulateSaveGame);
    if (drop) Sounds::Play(SoundFxLabel::ParachuteDrop, {.source = drop->object, .follow = false, .alwaysHearable = true});
}

} // namespace Vask
