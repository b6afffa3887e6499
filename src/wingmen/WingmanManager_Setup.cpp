/*
 * Builds the computer-flown part of the squad for a level, and the targets of enemies.
 * SetupWingmanData goes through the pilots in the save, gives each accepted one a private copy of
 * an aircraft record, arms that copy and hands it to SetupWingman, which creates the aircraft and
 * then its ghost. The copies stay in `records` and the finished aircraft in allNPCWingmen. The
 * leader must exist before wingmen are made, and the wingmen before SetupTargets, because the
 * target lists are filled from whoever is there at that moment.
 */
#include "wingmen/WingmanManager.h"

#include "content/ResourceUtil.h"
#include "core/constants/Wingmen.h"
#include "core/types/GameConstants.h"
#include "database/Database.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "frontend/hub/MainMenuController.h"
#include "motion/MotionHandler.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/SkillTrial.h"
#include "units/aircraft/PlayerAircraft.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/WingmanBaseMotion.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/camera/ALTITUDE.h"

#include <ranges>

namespace Vask {

// ---- the computer pilots of a level: the campaign's pilots in the player's save, without those that players fly

static const WingmanData::WingmanInfo* FindInfo(WINGMAN_NAME pilot) {
    // Only the first record is searched. Null stands for an empty database, a null first record or
    // an unknown pilot, and SetupWingmanData then leaves the pilot out.
    const auto records = Database::FindItems<WingmanData>();
    return records.empty() || !records.front() ? nullptr : records.front()->GetSpecificWingmanInfo(pilot);
}

// Returns the pilot's aircraft, or the one that a developer has chosen for a level that is opened directly.
static const AircraftData* FindAircraft(const WingmanSaveData& saved, std::size_t place) {
    Ref settings = LevelLoadingHelper::Instance();
    const auto pilot = std::size_t(saved.wingmanName);
    // Two different indexes meet here: `place` counts the records accepted so far and picks the
    // switch in setSpecificAircrafts, while the pilot's enum value picks the ID in
    // selectedAircraftIDs. Each is checked against its own list, so a list that is too short leads
    // to the aircraft in the user's profile.
    const bool isChosen = settings && !MainMenuController::Instance() && place < settings->setSpecificAircrafts.size() &&
                          settings->setSpecificAircrafts[place] && pilot < settings->selectedAircraftIDs.size();
    if (isChosen) return Database::FindItem(settings->selectedAircraftIDs[pilot]);
    return Database::FindItem<AircraftData>(UserProfile::Instance()->GetAircraftOf(saved.wingmanName));
}

// Gives the aircraft the weapons of the computer pilot's upgrade path, and none in slots that the path does not name.
static void ArmForComputer(AircraftData& record, const WingmanData::WingmanInfo& pilot) {
    record.upgradeData = Database::FindItem(pilot.mNpcUpgradePathID);
    // Without an upgrade path the slots stay as they were copied.
    if (!record.upgradeData) return;
    std::vector<WeaponSlotData> armed;
    for (WeaponSlotData& slot : record.weaponSlotDatas) {
        // Searching backwards lets the last entry for a slot win. If the path lists slots 0, 1 and
        // 1 and the aircraft has slots 0, 1 and 2, then slot 1 takes the third entry's weapons and
        // slot 2 is dropped.
        const auto paths = record.upgradeData->virtualSlotDatas | std::views::reverse;
        const auto path = std::ranges::find(paths, slot.slotIndex, &WeaponSlotData::slotIndex);
        if (path == paths.end()) continue;
        slot.weaponUpgradePath = path->weaponUpgradePath;
        armed.push_back(slot);
    }
    record.weaponSlotDatas = std::move(armed);
}

// Warns if a pilot has several records, of which only the first counts.
static void WarnOfDuplicates() {
    // An entry is a duplicate if looking up its name in the same record yields a different
    // address. Repeats across two records are not reported.
    for (const WingmanData* record : Database::FindItems<WingmanData>())
        for (const WingmanData::WingmanInfo& info : record->availableWingmanInfos)
            if (record->GetSpecificWingmanInfo(info.wingmanName) != &info) engine::LogWarning("Duplicate wingman data!");
}

void WingmanManager::SetupWingmanData(const LevelData& level) {
    const SaveProfile* profile = CurrentProfile();
    if (!profile) return;
    WarnOfDuplicates();
    const std::vector<WINGMAN_NAME> campaign = GameConstants::GetCampaignWingmanNames(level.campaignSide, true);
    for (const WingmanSaveData& saved : profile->wingmanSaveData) {
        const WINGMAN_NAME pilot = saved.wingmanName;
        if (!std::ranges::count(campaign, pilot) || IsControllledByPlayer(pilot)) continue;
        const WingmanData::WingmanInfo* info = FindInfo(pilot);
        // The number of records so far is the place of the next wingman, so pilots skipped above
        // use up no place. If a player flies the second of three saved pilots, the third gets
        // place 1.
        const AircraftData* aircraft = FindAircraft(saved, records.size());
        if (!info || !aircraft) {
            engine::LogError(pilot, " stays at home: there is no record of ", info ? "the aircraft" : "the pilot");
            continue;
        }
        // The copy lets ArmForComputer change the slots without touching the database. It is held
        // by pointer, so the reference that SetupWingman receives stays valid while `records`
        // grows.
        auto record = std::make_unique<AircraftData>(*aircraft);
        ArmForComputer(*record, *info);
        SetupWingman(pilot, *records.emplace_back(std::move(record)));
    }
}

// Relies on SetupWingmanData having found a WingmanInfo for the pilot, and on a leader, whose
// altitude and shooting handler are used below.
void WingmanManager::SetupWingman(WINGMAN_NAME pilot, const AircraftData& record) {
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(record.aircraftPrefabPath, DLC::BASE_GAME);
    if (!pattern) {
        engine::LogError(pilot, " stays at home: there is no aircraft at \"", record.aircraftPrefabPath, "\"");
        return;
    }
    SceneObject* made = engine::Instantiate(pattern, object);
    made->name = engine::NameOf(pilot);
    auto* wingman = made->Add<Wingman>();
    // Taken before the wingman is appended below, so the index equals the position in
    // allNPCWingmen.
    wingman->wingmanIndex = int(allNPCWingmen.size());
    wingman->wingmanName = pilot;
    wingman->aircraftQualityLevel = SkillTrial::current->AircraftQuality(UserProfile::Instance()->GetAircraftMaxQualityLevel(record.DBItemID));
    wingman->Initialize({.faction = FACTION::PLAYER,
                         .aircraftData = record,
                         .altitude = ALTITUDE::GetEnumFromAltitude(leader->altitude),
                         .dropScore = 1});
    wingman->motionHandler->RegisterBehaviour(std::make_shared<WingmanBaseMotion>(wingman, false));
    wingman->shootingHandler->RegisterBehaviour(std::make_shared<WingmanBaseShootingBehaviour>(leader->shootingHandler.Get()));
    wingman->AddDodgeAbility(GameConstants::Wingmen::DEFAULT_DODGE_CHANCE, false);
    wingman->hindrance = Hindrance::AddWingmanSpecificHindrance(*wingman, *FindInfo(pilot));
    wingman->outline = wingman->MakeOutline("Wingman_Outline", GameConstants::GetPlayerColor(0));
    if (wingman->outline) wingman->outline->SetEnabled(false);
    made->SetActive(false);
    allNPCWingmen.push_back(wingman);
    GenerateGhostAircraft(record, *wingman);
}

// Gives the players' aircraft the hindrances of their pilots. Pilots without a record get none.
void WingmanManager::SetupPlayerHindrances() const {
    // Aircraft that already have a hindrance keep it, so a second call does not stack another one.
    for (PlayerAircraft* player : GetActivePlayerAircrafts())
        if (const WingmanData::WingmanInfo* info = FindInfo(player->wingmanName); info && !player->hindrance)
            player->hindrance = Hindrance::AddWingmanSpecificHindrance(*player, *info);
}

// ---- targets of enemies

// Returns a target for each candidate of `first`. It prefers that candidate, then the rest of `first`, then `others`.
static std::vector<std::unique_ptr<FormationTarget>> TargetsInTurn(FormationTarget::Candidates first,
                                                                   const FormationTarget::Candidates& others) {
    std::vector<std::unique_ptr<FormationTarget>> targets;
    for (std::size_t i = 0; i < first.size(); ++i) {
        targets.push_back(std::make_unique<FormationTarget>(first, others, false));
        // Moves the front candidate to the back for the next target. With A, B and C the targets
        // get the orders ABC, BCA and CAB. `first` is a copy, so the caller's list keeps its
        // order.
        std::ranges::rotate(first, first.begin() + 1);
    }
    return targets;
}

void WingmanManager::SetupTargets() {
    const std::vector<PlayerAircraft*> playerAircraft = GetActivePlayerAircrafts();
    const FormationTarget::Candidates players(playerAircraft.begin(), playerAircraft.end());
    const FormationTarget::Candidates wingmen(allNPCWingmen.begin(), allNPCWingmen.end());
    FormationTarget::Candidates all = players;
    all.insert(all.end(), wingmen.begin(), wingmen.end());

    playerTargets = TargetsInTurn(players, wingmen);
    npcTargets = TargetsInTurn(wingmen, players);
    formationLeader = std::make_unique<FormationTarget>(leader.Get(), wingmen, leader.Get());
    // These targets follow the order of `all`: first the players, then the wingmen.
    for (const Ref<IHasHealthHandler>& unit : all)
        goodGuyTargets.push_back(std::make_unique<FormationTarget>(unit.Get(), all, leader.Get()));
    randomTarget = std::make_unique<FormationTarget>(wingmen, all, true);

    // Collects plain pointers to targets that the members own. The targets sit behind unique
    // pointers, so their addresses hold while the lists grow. Two players and three wingmen make 2
    // + 3 + 1 + 5 + 1 = 12 entries. This list and goodGuyTargets are only appended to here, so
    // both have to be empty beforehand.
    const auto update = [this](const Targets& targets) {
        for (const auto& target : targets) formationTargetsToUpdate.push_back(target.get());
    };
    update(playerTargets);
    update(npcTargets);
    formationTargetsToUpdate.push_back(formationLeader.get());
    update(goodGuyTargets);
    formationTargetsToUpdate.push_back(randomTarget.get());
}

} // namespace Vask
