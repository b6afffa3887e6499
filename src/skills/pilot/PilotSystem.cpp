/*
 * Keeps one Pilot for each registered aircraft and fits it with skills. Initialize first indexes
 * the skill records by label and only then registers the players, because making a skill looks up
 * its record. GenerateSkills combines what the profile has unlocked, the loans of SkillTrial and
 * the aircraft's own ability, reuses skill objects that still match, makes the others and disables
 * those that dropped out. Tick then drives the turns of the computer pilots and the cooldowns of
 * the dashes.
 */
#include "skills/pilot/PilotSystem.h"

#include "content/ResourceUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "database/Database.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSkill.h"
#include "skills/pilot/SkillTrial.h"
#include "skills/tools/ParkedRing.h"
#include "units/aircraft/PlayerAircraft.h"

namespace Vask {

FIELDS(PilotSystem, UpdateBaseMono)

void PilotSystem::Initialize() {
    ReadSkillTable();
    autoTriggerSystemReady = true;
    SetupPlayers();
}

void PilotSystem::Tick() {
    // While skills are switched off or the game is paused, neither timer is advanced, so turns and
    // cooldowns continue later from where they stopped.
    if (!PilotSkill::globalSkillsToggle() || VaskTime::isPaused) return;
    UpdateAutoTriggerSystem();
    UpdateDash();
}

void PilotSystem::OnTeardown() {
    // Listeners hear of the end first, before the routines are stopped and the base class tears
    // down the singleton.
    onPilotSystemDestroyed();
    StopAll();
    Singleton::OnTeardown();
}

// ---- the records

void PilotSystem::ReadSkillTable() {
    skillData.clear();
    const SaveProfile* profile = CurrentProfile();
    // Without a profile or a campaign the table stays empty, and MakeSkill then refuses each skill
    // with a log entry.
    if (!profile || !profile->currentCampaign) return;
    const std::vector<PilotSkillData*> campaigns = Database::FindItems<PilotSkillData>();
    for (const PilotSkillData* record : campaigns)
        if (record && record->skillFaction == profile->currentCampaign->campaign)
            for (const Skill& skill : record->skills) AddSkillData(skill);
    for (const AircraftSkillData* record : Database::FindItems<AircraftSkillData>())
        if (record)
            for (const Skill& skill : record->skills) AddSkillData(skill);
    if (SkillTrial::current->loans.empty()) return;
    // Runs last and uses emplace directly: a label that is already in the table keeps its record,
    // so this campaign's version wins, and the expected duplicates are not logged as errors.
    for (const PilotSkillData* record : campaigns)      // the option --skills can also lend skills of the other side
        if (record)
            for (const Skill& skill : record->skills) skillData.emplace(skill.skillLabel, &skill);
}

void PilotSystem::AddSkillData(const Skill& skill) {
    // The table stores a pointer into the record, not a copy, so the records must outlive it. At a
    // duplicate label the first record stays and the second is only reported.
    if (!skillData.emplace(skill.skillLabel, &skill).second) engine::LogError("There are two records of the skill ", skill.skillLabel);
}

const PilotSystem::Skill* PilotSystem::GetSpecificSkillData(SkillLabel skillLabel) const {
    const auto found = skillData.find(skillLabel);
    return found == skillData.end() ? nullptr : found->second;
}

SceneObject* PilotSystem::GetNewInstanceOfLifeDrainRing() {
    const SceneObject* ring = ResourceUtil::LoadResourcePrefab("Prefabs/FX/FX_Aircraft/FX_Aircraft_Skill_Active_LifeDrainRing", DLC::AXIS_DLC);
    if (ring) return engine::Instantiate(ring);
    engine::LogError("Could not load LifeDrainRing");
    return nullptr;
}

// ---- pilots

void PilotSystem::SetupPlayers() {
    Ref global = GlobalController::Instance();
    if (!global) return;
    int lastFreeIndex = SkillEffects::slots - 1;        // players count down from the last index, computer pilots up from 0
    for (const auto& player : global->players) {
        // Skipped players do not use up an index, because the count goes down only after this
        // check.
        if (!player || !player->aircraft) continue;
        player->aircraft->wingmanIndex = lastFreeIndex--;
        player->aircraft->pilotClass = RegisterPilot(player->aircraft.Get());
        const SaveProfile* profile = CurrentProfile();
        if (player->playerUi && profile) player->playerUi->SetupButtonOrientation(profile->optionsValues.m_ShootAlignmentRight);
    }
}

Pilot* PilotSystem::RegisterPilot(Wingman* wingman) {
    // Makes repeated calls harmless: an aircraft that is already known gets its existing pilot,
    // without new skills and without a second event.
    for (const Ref<Pilot>& pilot : pilots)
        if (pilot && pilot->wingman == wingman) return pilot.Get();
    auto* pilot = SceneObject::Make(engine::NameOf(wingman->wingmanName), SkillObjectParent())->Add<Pilot>();
    // The skills are made before the pilot enters the list and before the event, so listeners
    // receive a complete pilot. While this call runs, GetPilot does not find the new pilot yet.
    GenerateSkills(*pilot, *wingman, true);
    pilots.push_back(pilot);
    onNewPilotRegistered(pilot);
    return pilot;
}

Pilot* PilotSystem::GetPilot(WINGMAN_NAME name) const {
    for (const Ref<Pilot>& pilot : pilots)
        if (pilot && pilot->wingman && pilot->wingman->wingmanName == name) return pilot.Get();
    return nullptr;
}

void PilotSystem::SignalGhostification(Wingman* ghostifiedWingman) {
    // Loops over a copy of the list, so a pilot registered in response does not disturb the
    // iteration.
    for (const Ref<Pilot>& pilot : GetCurrentPilots())
        if (pilot) pilot->SignalGhostification(ghostifiedWingman);
}

// ---- the pilots' skills

// Returns each unlocked skill once, with its highest unlocked rank. Expects the profile to list lower ranks of a skill first.
static std::vector<LearnedSkill> LearnedInProfile(WINGMAN_NAME name) {
    if (!CurrentProfile()) return {};
    const WingmanSaveData* saved = UserProfile::Instance()->GetWingmanSaveData(name);
    if (!saved) {
        engine::LogError("GenerateSkills - Wingman: ", name, " // int: ", int(name));
        return {};
    }
    std::vector<LearnedSkill> learned;
    const std::vector<SkillSaveData>& entries = saved->wingmanSkillsSaveData;
    for (auto first = entries.begin(); first != entries.end(); ++first) {
        // The label check makes later entries of the same skill pass without effect, because the
        // first unlocked entry has already looked ahead for the higher ranks.
        if (!first->skillUnlocked || std::ranges::count(learned, first->skillLabel, &LearnedSkill::label)) continue;
        int rank = first->skillRank;
        // With ranks 1 and 2 unlocked and 3 locked, the first entry starts at 1, the second raises
        // it to 2, and the third is passed over, so the result is 2.
        for (auto later = first; later != entries.end(); ++later)
            if (later->skillLabel == first->skillLabel && later->skillUnlocked && later->skillRank > first->skillRank) rank = later->skillRank;
        learned.push_back({first->skillLabel, rank});
    }
    return learned;
}

void PilotSystem::GenerateSkills(Pilot& pilot, Wingman& wingman, bool firstInitialize) {
    std::vector<LearnedSkill> learned = LearnedInProfile(wingman.wingmanName);
    SkillTrial::current->Lend(wingman, learned);
    const SkillLabel own = wingman.aircraftAttributes.specialAbilityID;
    // The value -1 means that the aircraft has no ability of its own. Otherwise it is added at
    // rank 1, but only if the list lacks it, so a higher learned rank is not lowered.
    if (own != SkillLabel(-1) && !std::ranges::count(learned, own, &LearnedSkill::label)) learned.push_back({own, 1});

    // This copy shares ownership of the old skills, which keeps them alive until the end of the
    // method, even after the pilot has received the new list.
    const Pilot::Skills former = pilot.GetSkills();
    Pilot::Skills skills;
    for (const auto& [label, rank] : learned) {
        // Learned ranks count from 1, the rank in a skill object from 0. A skill learned at rank 2
        // is kept if its object holds 1; an object that holds 0 is the former rank, so a new one
        // is made.
        const auto kept = std::ranges::find_if(former, [&](const auto& skill) { return skill->skillLabel == label && skill->rank == rank - 1; });
        if (const auto skill = kept != former.end() ? *kept : MakeSkill(label, rank, wingman, pilot)) skills.push_back(skill);
    }
    // Compares objects, not labels, so the lower rank of an upgraded skill is disabled too, before
    // its successor is set up.
    for (const auto& skill : former)
        if (!std::ranges::count(skills, skill)) skill->Disable();

    pilot.Initialize(wingman, skills, firstInitialize);
    // Comes after the pilot has the whole list. New skills get their first setup here, whereas
    // kept ones are only told that the skills around them may have changed.
    for (const auto& skill : skills) std::ranges::count(former, skill) ? skill->OnSkillsRebuilt() : skill->PostInitialization();
    if (pilot.playerReference && pilot.playerReference->playerUi) pilot.playerReference->playerUi->SetupSkillbuttonChoices(pilot.GetActiveSkills());
}

std::shared_ptr<PilotSkill> PilotSystem::MakeSkill(SkillLabel label, int rank, Wingman& wingman, Pilot& pilot) const {
    const Skill* record = GetSpecificSkillData(label);
    // Ranks are valid from 1 to the number of ranks in the record: with three ranks, 0 and 4 are
    // refused. The null result makes GenerateSkills leave the skill out.
    if (!record || rank < 1 || rank > int(record->skillRanks.size())) {
        engine::LogError(wingman.wingmanName, " flies without ", label, ": there is no record of its rank ", rank);
        return nullptr;
    }
    const std::shared_ptr<PilotSkill> skill = SkillTable::Make(label);
    if (skill) skill->Initialize(*record, rank, wingman, pilot);
    return skill;
}

void PilotSystem::RebuildSkills(Pilot& pilot) {
    // The old skills must be switched off and unregistered while the pilot still holds them,
    // because GenerateSkills replaces the list. The pilot's wingman must exist, as it is
    // dereferenced below.
    pilot.DisableSkills();
    pilot.UnregisterActiveSkills();
    GenerateSkills(pilot, *pilot.wingman, false);
    pilot.EnableSkills();
}

} // namespace Vask
