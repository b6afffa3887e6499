/*
 * Lets the players win over enemies, which then join the army. Initialize builds the strings of
 * light and one formation for each fitting spawn event, and SpawnTarget later wakes the formation
 * that belongs to its event. While a player touches a recruit, SignalCollisionDetected claims a
 * string and DoUpdate draws it. A finished refuelling leads to OnAirplaneOvertaken, which counts
 * the aircraft and has Convert enlist it or a replacement. `recruitFormations` links these steps,
 * as it ties each recruit to the record it came from.
 */
#include "missions/kinds/Mission_TakeOver.h"

#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "core/constants/Missions.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "database/events/EventData_Missions.h"
#include "database/levels/LevelData.h"
#include "engine/draw/LineRenderer.h"
#include "flow/game/GameController.h"
#include "hud/widgets/ProgressBarController.h"
#include "missions/MissionManager.h"
#include "missions/kinds/RefuelComponent.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/drones/ArmyMemberController.h"
#include "units/health/HealthHandler.h"
#include "units/pools/AircraftPool.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/Wingman.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Mission_TakeOver, Mission)

static bool PassesThroughRecruit(const Collider&, const Collider& other) {
    // Shots and wingmen that no player steers pass through a recruit. A player's aircraft does
    // not, so it can still make contact.
    const Ref<IHasColliderHandler> owner = other.colliderHandler->colliderObject;
    const Ref wingman = owner.As<Wingman>();
    return owner.As<Projectile>() || (other.colliderType == ColliderType::AIRCRAFT && wingman && !wingman->isPlayer);
}

static void AdornRecruit(Aircraft& aircraft, FXPoolDict effect, bool passes) {
    EffectsPool::Instance()->Get(effect, &aircraft, RelativeHeight::OVER, aircraft.object, passes, RelativeHeight::SAME);
}

// ---- set-up

void Mission_TakeOver::Initialize(const MissionData& record) {
    Mission::Initialize(record);
    missionData = &dynamic_cast<const MissionData_TakeOver&>(record);
    required = ByDifficulty(missionData->requiredAircraftCountEasy, missionData->requiredAircraftCount, missionData->requiredAircraftCountHard);
    GenerateLightStrings();
    SetMissionState(State::Active);

    auto* bar = engine::Instantiate(ResourceUtil::LoadResourcePrefab("Prefabs/Missions/ProgressBar"), nullptr)->Get<ProgressBarController>();
    bar->Initialize(missionManager->missionIconTakeOver, GameConstants::Missions::ICON_OFFSET, missionManager->progressBarPurple);
    missionManager->SetMissionProgress(0, required);
    missionManager->SetupCollectFxPool(MissionType::TakeOver);
    // Moves the lines out of `missionDialogues`, which stays empty. From here on,
    // CheckForDialogueTrigger decides when they are spoken.
    dialogueObjects = std::exchange(missionDialogues, {});
    MissionManager::PrepareDialogues(dialogueObjects);
    // Needs `missionData`, from which each recruit takes its limit to the first player.
    GenerateFormations(*bar);
}

void Mission_TakeOver::RegisterCallbacks(bool listens) {
    if (!missionManager) return;
    Listen(listens, missionManager->onLevelFinish, &Mission_TakeOver::OnLevelFinish);
    Listen(listens, missionManager->onRefuelPlaneFueled, &Mission_TakeOver::OnAirplaneOvertaken);
    Listen(listens, missionManager->onSpecialTrigger, &Mission_TakeOver::TriggerOvertakeBolt);
    // Frees all strings when the mission stops listening, so that no light stays on.
    if (!listens) std::ranges::for_each(conversionLightning, Release);
}

void Mission_TakeOver::GenerateFormations(const ProgressBarController& missionBar) {
    for (const LevelBlockData& block : GameController::Instance()->currentLevelData->blocks) {
        // Blocks for other difficulties get no formation, so SpawnTarget would find none for their
        // events.
        if (!FormationPreloader::BlockHasCorrectDifficulty(block, CurrentDifficulty())) continue;
        for (const LevelBlockElement& element : block.elements) {
            // The cast gives null for events of other kinds. The shared pointer keeps the record
            // alive, which matters because SpawnTarget compares its address.
            const auto record = element.event ? std::dynamic_pointer_cast<EventData_SpawnTakeOverEnemy>(element.event->eventData) : nullptr;
            if (record && record->BringsRecruits()) AddRecruitFormation(record, missionBar);
        }
    }
}

void Mission_TakeOver::AddRecruitFormation(std::shared_ptr<const EventData_SpawnTakeOverEnemy> record, const ProgressBarController& missionBar) {
    RecruitFormation made{record, FormationPreloader::Instance()->GenerateFormation(record->virtualSpawnData), {}};
    for (Aircraft* aircraft : made.formation->GetAircrafts()) {
        made.recruits.push_back(RefuelComponent::AttachTo(*aircraft, "ConversionComponent", missionBar));
        made.recruits.back()->LimitInteractionToPlayerOne = missionData->limitInteractionToPlayerOne;
        // The rule lasts only while the aircraft is a recruit, and Convert removes it.
        aircraft->collisionAbortRules.push_back(PassesThroughRecruit);
    }
    recruitFormations.push_back(std::move(made));
}

void Mission_TakeOver::SpawnTarget(const EventData_SpawnTakeOverEnemy& eventData) {
    // Compares addresses, not contents, so two events with equal data still have their own
    // formations. The caller must pass the very record that the level's block holds.
    const auto found = std::ranges::find(recruitFormations, &eventData, [](const RecruitFormation& prepared) { return prepared.record.get(); });
    if (found == recruitFormations.end()) return engine::LogError("Missing RecruitFormation");
    FormationPreloader::Instance()->ActivateFormation(found->formation.Get(), false);
    for (const Ref<RefuelComponent>& recruit : found->recruits) {
        recruit->Initialize(false, true);
        recruit->colliderHandler->ResizeAllColliders(GameConstants::Missions::TAKE_OVER_FACTOR * recruit->altitude->scaleFactor, true);
        if (eventData.useStartFx) AdornRecruit(*recruit->Target(), eventData.spawnStartFx, true);
    }
}

// ---- strings of light between players and the enemies that they win over

void Mission_TakeOver::GenerateLightStrings() {
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/PilotSystem/PuppetString");
    // Without the prefab the loop does not run, and the mission goes on without strings.
    for (int i = 0; pattern && i < LIGHTNING_POOL_COUNT; ++i) {
        auto* line = engine::Instantiate(pattern, BattleArea::Instance()->MissionRelated.Get())->Get<engine::LineRenderer>();
        line->sortingLayer = LayerManager::GetSortingLayerID(SortingLayers::BATTLEAREA_TOP, RelativeSorting::BOTTOM);
        conversionLightning.push_back({std::make_unique<LightningBranch>(line, Vec2(0), Vec2(0), 1.0f)});
        // A new string starts out free and dark.
        Release(conversionLightning.back());
    }
}

void Mission_TakeOver::SignalCollisionDetected(SceneObject* refuelComponent, SceneObject* playerTransform) {
    if (VaskTime::isPaused || !IsActive()) return;
    // Looks first for the string that already joins this pair, so that a lasting contact keeps one
    // string, and only then for a free one. If all are in use, the contact simply gets no light.
    auto string = std::ranges::find_if(conversionLightning, [&](const LightString& one) { return one.target == refuelComponent && one.player == playerTransform; });
    if (string == conversionLightning.end()) string = std::ranges::find_if(conversionLightning, [](const LightString& one) { return !one.target; });
    if (string == conversionLightning.end()) return;
    string->player = playerTransform;
    string->target = refuelComponent;
    string->isTouched = true;
}

void Mission_TakeOver::DoUpdate() {
    constexpr float longest = 10, width = 0.333f;
    const float scale = CameraSystem::Instance()->currentAltitude->scaleFactor;
    for (LightString& string : conversionLightning) {
        // The mark lasts for one update, so a contact must be signalled again before each one or
        // its string is released. It is cleared first, even if the other tests fail. Distances are
        // compared as squares: 8 apart gives 64, below 100, and holds, while exactly 10 does not.
        const bool holds = std::exchange(string.isTouched, false) && string.player && string.target &&
                           VaskMath::SqrDistanceTo2D(string.player->Position(), string.target->Position()) < longest * longest;
        if (!holds) {
            Release(string);
            continue;
        }
        string.lightning->line->SetEnabled(true);
        string.lightning->UpdateSimpleLightningLine(*string.player, *string.target, scale, 1, width);
    }
}

void Mission_TakeOver::Release(LightString& string) {
    // An empty target is what marks a string as free for SignalCollisionDetected.
    string.player = string.target = nullptr;
    if (string.lightning->line) string.lightning->line->SetEnabled(false);
}

// ---- winning an enemy over

bool Mission_TakeOver::ShowsOvertakeBolt() const { return overTakeFx && !overTakeFx->itemInPool; }

void Mission_TakeOver::TriggerOvertakeBolt(SceneObject* target, PlayerAircraft* playerAircraft) {
    // Only one bolt shows at a time, and further triggers are ignored meanwhile. A bolt that has
    // returned to the pool no longer counts, even if `overTakeFx` still points to it.
    if (ShowsOvertakeBolt()) return;
    overTakeFx = EffectsPool::Instance()->Get(FXPoolDict::FxTakeOver, target, true);
    LayerManager::SortRelative(overTakeFx.Get(), playerAircraft, RelativeHeight::OVER, RelativeHeight::SAME, false);
}

void Mission_TakeOver::OnAirplaneOvertaken(Aircraft* aircraft) {
    if (!IsActive()) return;
    // With 3 required, the third aircraft brings the success but is still converted and shown as 3
    // of 3. The check above keeps aircraft from counting once the mission is no longer active.
    if (++succeded >= required) Succeed();
    Convert(*aircraft);
    missionManager->SetMissionProgress(succeded, required);
}

void Mission_TakeOver::Convert(Aircraft& aircraftToConvert) {
    const RecruitFormation* formation = FormationOf(aircraftToConvert);
    // An aircraft from none of the prepared formations is left as it is.
    if (!formation) return;
    const EventData_SpawnTakeOverEnemy& record = *formation->record;
    // The bolt goes back before a swap can move and kill the old aircraft.
    if (ShowsOvertakeBolt()) EffectsPool::Instance()->BackToPool(overTakeFx, false);
    overTakeFx = nullptr;

    const bool isExchanged = record.spawnConditionType == SpawnCondition::SWAP;
    // From here on only `recruit` may be used, because after a swap the old aircraft has been
    // killed.
    Aircraft* recruit = isExchanged ? SwapAircraft(aircraftToConvert, record.spawnID) : &aircraftToConvert;
    recruit->collisionAbortRules.clear();       // so that it can be hit if it ever turns on the players again
    ArmyMemberController::Instance()->EnlistToArmy(recruit, false);
    missionManager->PlayCollectFX(recruit->object, recruit);
    if (isExchanged) Sounds::Play(SoundFxLabel::Mission_TakeOver_Success, {.source = recruit->object});
    // After a swap this is the kind of the new aircraft, so the lines belong to what the players
    // gain.
    CheckForDialogueTrigger(recruit->dbID);
    if (record.useStartFx) AdornRecruit(*recruit, record.spawnStartFx, false);
    if (record.useConversionFx) AdornRecruit(*recruit, record.spawnConversionFx, false);
}

const Mission_TakeOver::RecruitFormation* Mission_TakeOver::FormationOf(const Aircraft& aircraft) const {
    // Recruits that no longer exist are skipped. The result points into `recruitFormations` and is
    // valid only while that list does not change.
    for (const RecruitFormation& formation : recruitFormations)
        for (const Ref<RefuelComponent>& recruit : formation.recruits)
            if (recruit && recruit->Target() == &aircraft) return &formation;
    return nullptr;
}

// Replaces the aircraft by one of another kind, and returns the new one. If the pool has none of that kind left, the old aircraft
// stays and is returned.
Aircraft* Mission_TakeOver::SwapAircraft(Aircraft& oldAircraft, std::string_view swapId) const {
    Ref pool = AircraftPool::Instance();
    Aircraft* fresh = pool->GetArmyRecruit(swapId);
    if (!fresh) return &oldAircraft;
    fresh->Initialize({.faction = oldAircraft.faction, .aircraftData = *pool->TranslateAircraftID(fresh->dbID),
                       .altitude = ALTITUDE::GetEnumFromAltitude(oldAircraft.altitude), .dropScore = 1});
    // Place and heading are read from the old aircraft, so this must come before it is moved away.
    fresh->BeginLife({.part = NewLife::Part::Bystander, .place = oldAircraft.object->Position(), .heading = oldAircraft.object->Angles().z});
    // Moved first, so that the old aircraft does not die on the spot where the new one has just
    // appeared.
    oldAircraft.object->SetPosition(VaskUtil::FarAway);
    oldAircraft.healthHandler->KillIt(nullptr, true);
    return fresh;
}

// Speaks the lines for this kind of aircraft. A line's `progressTrigger` is the index of the kind in the mission record's
// `dialogueTriggeringAircraft`.
void Mission_TakeOver::CheckForDialogueTrigger(std::string_view dbItemId) {
    const auto& kinds = missionData->dialogueTriggeringAircraft;
    const auto kind = std::ranges::find_if(kinds, [dbItemId](std::string_view id) { return id == dbItemId; });
    if (kind == kinds.end()) return;
    // The index is compared as a float, which is exact for such small whole numbers. The third
    // kind in the list has index 2 and matches lines whose trigger is 2.
    const auto isDue = [place = float(kind - kinds.begin())](const MissionData::DialogueObject& line) { return line.progressTrigger == place; };
    for (const MissionData::DialogueObject& line : dialogueObjects)
        if (isDue(line)) MissionManager::Speak(line);
    // Spoken lines are removed, so a second aircraft of the same kind does not repeat them.
    std::erase_if(dialogueObjects, isDue);
}

} // namespace Vask
