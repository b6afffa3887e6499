/*
 * Builds saves in the older binary format as test input, and damages bytes for tests that try many
 * broken inputs. Numbers, texts and enumeration values are written in place, while objects and
 * arrays are appended to one growing string and stand elsewhere as references by id. Nested calls
 * therefore run from the inside out, and what an object holds is numbered before the object
 * itself. The profile is put in front of that string at the very end.
 */
#pragma once

#include "core/types/SkillLabel.h"

#include <cstdint>
#include <map>
#include <random>
#include <string>
#include <vector>

/// Writes saves as the version before this one did: a binary object stream. It begins with the profile, which refers to objects
/// further on.
class OldSave {
public:
    /// Two campaigns, of which the axis one is played; 7 coins, and the allied prologue flown.
    static std::string Sample(const std::string& statisticsClass = "Vask.StatisticsData") {
        OldSave s;
        const auto level = [&](const char* id, int chapter, int difficulty) {
            return s.Object("Vask.UserProfile+LevelSaveData", {{"levelIdentity", s.Text(id)}, {"highScore", Int(1200)}, {"isUnlocked", Bool(true)},
                            {"levelChapter", Int(chapter)}, {"curHighestDifficulty", s.Enum("Vask.GameDifficulty", difficulty)}});
        };
        const auto campaign = [&](int side, Value levels) {
            return s.Object("Vask.UserProfile+CampaignSaveData", {{"campaign", s.Enum("CampaignFaction", side)}, {"collectedMedals", Int(900 + side)},
                            {"playerLevel", Int(5)}, {"lastPlayedLevelID", s.Text("one")}, {"levelSaveData", levels}});
        };
        // Chapter 0 is the prologue. The allied one has difficulty 0 and counts as flown, the axis
        // one has -1 and does not.
        const Value allies = campaign(0, s.List({level("zero", 0, 0), level("one", 1, 1)})), axis = campaign(1, s.List({level("nil", 0, -1)}));
        const Value skill = s.Object("Vask.UserProfile+SkillSaveData", {{"skillLabel", s.Enum("Vask.PilotSystem+SkillLabel", 7)},
                                     {"skillUnlocked", Bool(true)}, {"skillRank", Int(1)}});
        const Value pilot = s.Object("Vask.UserProfile+WingmanSaveData", {{"wingmanAircraftID", s.Text("plane")},
                                     {"wingmanName", s.Enum("WINGMAN_NAME", 2)}, {"wingmanSkillsSaveData", s.List({skill})}});
        // The literal's type decides how many bytes are written: 75.5 gives the eight of a double,
        // and -6.0f below the four of a float. A wrong size would shift what follows.
        const Value statistics = s.Object(statisticsClass, {{"KilledAircraftsCount", Int(321)}, {"KilledAircraftTypes", s.Dictionary(Int(-5), Int(9))},
                                          {"BossKills", s.Dictionary(s.Text("T_BOSS"), Int(2))}, {"TotalPlaytime", {6, Bytes(75.5)}},
                                          {"MissionsAccomplishedByMissionType", s.Dictionary(s.Enum("Vask.Database.MissionData+MissionType", 9), Int(4))}});
        const Value options = s.Object("Vask.OptionsValueContainer", {{"m_MusicVolume", {11, Bytes(-6.0f)}}, {"m_VibrationToggle", Bool(false)},
                                       {"selectedLanguage", s.Enum("Vask.OptionsValueContainer+Languages", 1)}});
        // Calls Record directly, because Object would append the profile behind its parts. The
        // current campaign is the same reference as the second list item, so a reader has to end
        // up with one shared object.
        const std::string root = s.Record(1, "Vask.UserProfile+SaveProfile",
            {{"wingmanSaveData", s.List({pilot})}, {"campaignSaveData", s.List({allies, axis})}, {"upgradeCoins", Int(7)}, {"continueCoins", Int(2)},
             {"currentCampaign", axis}, {"statistics", statistics}, {"achievements", {0, "\x0A"}},
             {"mSelectedGameDifficulty", s.Enum("Vask.GameDifficulty", 1)}, {"optionsValues", options}, {"hardModeUnlocked", Bool(true)}});
        return '\0' + Bytes(1) + Bytes(-1) + Bytes(1) + Bytes(0) + '\x0C' + Bytes(2) + Word("Game") + root + s.later + '\x0B';
    }

    /// A list that holds itself.
    static std::string Endless() { return '\0' + Bytes(1) + Bytes(-1) + Bytes(1) + Bytes(0) + '\x10' + Bytes(1) + Bytes(2) + Named(1).bytes + Named(1).bytes + '\x0B'; }

private:
    struct Value {
        char primitive;         // the type code of a number or bool; 0 for anything else
        // What stands in the member's place: the number itself, a reference, or a whole text or
        // enumeration record.
        std::string bytes;
    };
    using Members = std::vector<std::pair<std::string, Value>>;

    // Copies the value as it lies in memory, so the byte order is that of the machine running the
    // test.
    template<class T>
    static std::string Bytes(T value) { return {reinterpret_cast<const char*>(&value), sizeof value}; }
    // The length takes one byte, so the text has to be short; from 256 bytes on, the cast would
    // lose part of the length.
    static std::string Word(const std::string& text) { return char(text.size()) + text; }
    static Value Int(int value) { return {8, Bytes(value)}; }
    static Value Bool(bool value) { return {1, Bytes(value)}; }
    static Value Named(int id) { return {0, '\x09' + Bytes(id)}; }

    // Writes names, kinds, type codes and values as separate runs in the order of the members.
    // Type codes exist just for numbers and bools, so a reader must walk the kinds to match them
    // up.
    std::string Record(int id, const std::string& type, const Members& members) {
        const bool isSystem = type.starts_with("System.");
        std::string names, kinds, details, values;
        for (const auto& [name, value] : members) {
            names += Word(name);
            kinds += value.primitive ? '\0' : '\2';
            if (value.primitive) details += value.primitive;
            values += value.bytes;
        }
        // The first object of a class also describes its members. Later ones refer to that object instead, except for
        // values of enumerations.
        if (id > 1)
            if (const auto [first, isNew] = layouts.try_emplace(type + names + kinds + details, id); !isNew) return '\1' + Bytes(id) + Bytes(first->second) + values;
        return (isSystem ? '\4' : '\5') + Bytes(id) + Word(type) + Bytes(int(members.size())) + names + kinds + details + (isSystem ? "" : Bytes(2)) + values;
    }

    Value Text(const std::string& text) { return {0, '\6' + Bytes(++last) + Word(text)}; }
    // The negative id keeps Record from using the layouts, so an enumeration value carries its
    // full description wherever it stands.
    Value Enum(const std::string& type, int value) { return {0, Record(-++last, type, {{"value__", Int(value)}})}; }
    // The members were made by the caller and Record takes no new id, so last still names this
    // object when the reference is returned.
    Value Object(const std::string& type, const Members& members) {
        later += Record(++last, type, members);
        return Named(last);
    }
    /// Adds an array that has room for three more items.
    Value Array(const std::vector<Value>& items) {
        later += '\7' + Bytes(++last) + '\0' + Bytes(1) + Bytes(int(items.size()) + 3) + '\2';
        for (const Value& item : items) later += item.bytes;
        later += "\x0D\x03";
        return Named(last);
    }
    // The array is longer than its content: two levels give 5 places and a _size of 2. A reader
    // has to go by _size.
    Value List(const std::vector<Value>& items) {
        return Object("System.Collections.Generic.List`1[[Any]]", {{"_items", Array(items)}, {"_size", Int(int(items.size()))}, {"_version", Int(1)}});
    }
    Value Dictionary(const Value& key, const Value& value) {
        const Value pair = Object("System.Collections.Generic.KeyValuePair`2[[Any],[Any]]", {{"key", key}, {"value", value}});
        const int id = ++last;
        later += '\x10' + Bytes(id) + Bytes(1) + pair.bytes;
        return Object("System.Collections.Generic.Dictionary`2[[Any],[Any]]", {{"Version", Int(1)}, {"KeyValuePairs", Named(id)}});
    }

    // The profile has id 1 and the "Game" entry id 2, so the first object made gets 3.
    int last = 2;
    std::string later;
    // Maps a class together with its members' names and kinds to the id of its first object. In
    // the sample, the pair with a number as key and the one with a text key are described
    // separately, while the pair with an enumeration key refers to the text one.
    std::map<std::string, int> layouts;
};

/// Returns the bytes cut short, or with some of them altered.
inline std::string Damaged(std::string bytes, std::mt19937& random) {
    // One time in four the end is cut off, by at least one byte. The input must not be empty, as
    // the remainder by its size would be undefined.
    if (random() % 4 == 0) return bytes.substr(0, random() % bytes.size());
    // Alters one to four bytes. Two thirds of the new values lie between 0 and 17, which covers
    // the leading bytes of the records above. A byte can also get its old value, so the result may
    // equal the input.
    for (auto count = 1 + random() % 4; count > 0; --count) bytes[random() % bytes.size()] = char(random() % 3 ? random() % 18 : random());
    return bytes;
}

/// Returns how many damaged saves a test tries. For a long run, set the environment variable FUZZ to 50000.
inline int FuzzRounds() { return std::getenv("FUZZ") ? std::atoi(std::getenv("FUZZ")) : 1000; }
