/*
 * Reads a short text into a wish for lent skills and later applies that wish to pilots. Read fills
 * `squad` and `loans`, and the other methods only consult these two, so it has to run before them.
 * Lend merges its sources through Learn, which keeps one entry for each skill with the highest
 * rank, so their order does not matter and a loan never lowers what a pilot already has. ByLevel
 * also needs the current level from GameController.
 */
#include "skills/pilot/SkillTrial.h"

#include "core/types/SkillLabel.h"
#include "database/Database.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/base/Log.h"
#include "engine/text/Utf.h"
#include "flow/game/GameController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "input/Player.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/PilotSystem.h"
#include "units/aircraft/PlayerAircraft.h"

#include <charconv>
#include <ranges>

namespace Vask {

engine::Static<SkillTrial> SkillTrial::current;

// ---- from the command line

// Finds a pilot by the beginning of the name.
static std::optional<WINGMAN_NAME> PilotCalled(const std::string& name) {
    // The first match in the order of the enum wins, so a beginning that several names share finds
    // the lowest value. An empty name matches nothing, although every string starts with it.
    for (int i = 0; i < int(WINGMAN_NAME::_MAX); ++i)
        if (!name.empty() && std::string_view(engine::NameOf(WINGMAN_NAME(i))).starts_with(name)) return WINGMAN_NAME(i);
    return {};
}

// Takes an entry apart from the left: "IVRA=DASH:1" gives the pilot before the equals sign, then
// rank 1 after the colon, and the remaining "DASH" is looked up as a skill.
static bool ReadLoan(std::string text, SkillTrial::Loan& loan) {
    if (const std::size_t equals = text.find('='); equals != text.npos) {
        if (!(loan.pilot = PilotCalled(text.substr(0, equals)))) return false;
        text.erase(0, equals + 1);
    }
    if (const std::size_t colon = text.find(':'); colon != text.npos) {
        // A colon with no number behind it, or with one too large for an int, makes the entry
        // fail.
        if (std::from_chars(text.data() + colon + 1, text.data() + text.size(), loan.rank).ec != std::errc()) return false;
        text.erase(colon);
    }
    // For ALL the label stays empty, because `emplace` is not reached. Lend takes that as the
    // whole tree.
    return text == "ALL" || engine::FromName(text, loan.label.emplace());
}

// Starts from a blank state, so a second call replaces the first instead of adding to it.
bool SkillTrial::Read(std::string_view text) {
    *this = {};
    if (text == "level") squad = Squad::ByLevel;
    else if (text == "all") squad = Squad::WholeTrees;
    else if (text != "none")
        for (const auto word : std::views::split(text, ','))
            if (!ReadLoan(engine::ToUpper(std::string_view(word.begin(), word.end())), loans.emplace_back())) return false;
    return true;
}

// ---- for a pilot

static void Learn(std::vector<LearnedSkill>& learned, SkillLabel label, int rank) {
    const auto known = std::ranges::find(learned, label, &LearnedSkill::label);
    if (known == learned.end()) learned.push_back({label, rank});
    else known->rank = std::max(known->rank, rank);
}

// Adds the skills that a player would have bought by this level. Trees list their nodes column by column, so whatever a node
// needs stands before it. Players spend most on the pilot whom they fly.
static void LearnUpTo(std::vector<LearnedSkill>& learned, const PilotClassData::PilotInfo& tree, const LevelData& level, bool isFirstPlayer) {
    constexpr float firstCoins = 3, coinsForALevel = 1.7f, shareOfFirst = 0.55f, shareOfOthers = 0.15f;
    constexpr int levelsUntilCrate = 2;
    const int levelsDone = std::max((level.chapterNumber - 1) * UserProfile::CURRENT_MAX_EPISODES_PER_CHAPTER + level.levelNumber - 1, 0);
    // In chapter 1, level 5, four levels are done, worth 3 + 1.7 * 4 = 9.8 coins. The first
    // player's share is 5.39, cut to 5, and another pilot's is 1.47, cut to 1.
    int coins = int((firstCoins + coinsForALevel * float(levelsDone)) * (isFirstPlayer ? shareOfFirst : shareOfOthers));
    for (const PilotClassData::SkillInfo& node : tree.skillInfos) {
        const bool isGiven = node.isStartSkill || (node.skillCosts == 0 && levelsDone >= levelsUntilCrate);
        // A node that needs chapter 2 is still closed during chapter 2 and opens in chapter 3.
        const auto isToCome = [&](const PilotClassData::DependencyInfo& need) { return need.chapter && need.rankOrChapter >= level.chapterNumber; };
        // The price is subtracted even when it cannot be paid. With 5 coins and prices 2, 2, 3, 1
        // the balance runs 3, 1, -2, -3, so the third node ends all buying. Closed nodes cost
        // nothing, because the condition stops before the subtraction.
        const bool isBought = node.skillCosts > 0 && std::ranges::none_of(node.dependencyLabel, isToCome) && (coins -= node.skillCosts) >= 0;
        if (isGiven || isBought) Learn(learned, node.skillLabel, node.skillRank);
    }
}

// After the fourth level of each chapter, aircraft are one quality better, as far as the difficulty allows.
int SkillTrial::AircraftQuality(int inProfile) const {
    constexpr int levelWithCrates = 4;
    if (squad != Squad::ByLevel) return inProfile;
    const LevelData& level = *GameController::Instance()->currentLevelData;
    const GameDifficulty difficulty = CurrentDifficulty();
    const int best = difficulty == GameDifficulty::HARD ? 3 : difficulty == GameDifficulty::NORMAL ? 2 : 1;
    // Chapter 2 counts as 1 up to level 4 and as 2 from level 5. On NORMAL, chapter 4 still gives
    // 2.
    return std::max(inProfile, std::min(level.chapterNumber - (level.levelNumber <= levelWithCrates), best));
}

// Returns the aircraft that `--aircraft` names, otherwise that of the last boss beaten before this level, or null. The hangar
// lists the four pilots' own aircraft first, then those of the bosses in the order of the fights.
AircraftData* SkillTrial::NewestAircraft() const {
    constexpr int ownAircraft = 4, lastChapter = 5, levelOfExtraBoss = 3;
    if (const std::string& wish = LevelLoadingHelper::wishes->aircraft; !wish.empty()) {
        for (AircraftData* aircraft : Database::FindItems<AircraftData>())
            if (aircraft && aircraft->aircraftName == wish && !aircraft->selectableAsPlayerCampaignList.empty()) return aircraft;
        engine::LogError("Players have no aircraft called ", wish);
    }
    if (squad != Squad::ByLevel) return nullptr;
    const LevelData& level = *GameController::Instance()->currentLevelData;
    // Chapter 3 gives 2 bosses and menu place 4 + 2 - 1 = 5; chapter 5, level 4 gives 5 bosses and
    // place 8. Chapter 1 gives none, and without the check for `bosses > 0` it would pick place 3,
    // a pilot's own aircraft.
    const int bosses = level.chapterNumber - 1 + (level.chapterNumber == lastChapter && level.levelNumber > levelOfExtraBoss);
    for (AircraftData* aircraft : Database::FindItems<AircraftData>())
        if (aircraft && bosses > 0 && aircraft->menuOrderInSelection == ownAircraft + bosses - 1 &&
            std::ranges::count(aircraft->selectableAsPlayerCampaignList, level.campaignSide))
            return aircraft;
    return nullptr;
}

void SkillTrial::Lend(const Wingman& wingman, std::vector<LearnedSkill>& learned) const {
    if (squad == Squad::Nothing && loans.empty()) return;
    // Without a tree, only loans of single skills add anything.
    const PilotClassData::PilotInfo* tree = UserProfile::Instance()->FindSkillTree(wingman.wingmanName);
    const auto learnTree = [&] {
        for (std::size_t i = 0; tree && i < tree->skillInfos.size(); ++i) Learn(learned, tree->skillInfos[i].skillLabel, tree->skillInfos[i].skillRank);
    };
    if (squad == Squad::WholeTrees) learnTree();

    const auto* aircraft = dynamic_cast<const PlayerAircraft*>(&wingman);
    const bool isFirstPlayer = aircraft && aircraft->player && aircraft->player->multiPlayerID == 1;
    if (squad == Squad::ByLevel && tree) LearnUpTo(learned, *tree, *GameController::Instance()->currentLevelData, isFirstPlayer);
    for (const Loan& loan : loans) {
        if (loan.pilot ? *loan.pilot != wingman.wingmanName : !isFirstPlayer) continue;
        // A single skill need not be in the pilot's tree. Rank 0 becomes the number of ranks in
        // the record.
        if (!loan.label) learnTree();
        else if (const auto* record = PilotSystem::Instance()->GetSpecificSkillData(*loan.label))
            Learn(learned, *loan.label, loan.rank > 0 ? loan.rank : int(record->skillRanks.size()));
    }
}

} // namespace Vask
