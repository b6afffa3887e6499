#pragma once

#include "core/Singleton.h"
#include "story/text/Locale.h"

#include <optional>

namespace Vask {

// What consoles and desktop stores need. Scenes may name it on every platform; on this one it does nothing.

class PS4Manager : public engine::Component {};
class PS4NPManager : public Singleton<PS4NPManager> {};
class PS4SavegameManager : public Singleton<PS4SavegameManager> {};
class SwitchSavegameManager : public Singleton<SwitchSavegameManager> {};

class PS4CommonDialog : public Singleton<PS4CommonDialog> {
public:
    void ShowAgeRestrictionMessage() {}
    void ShowOkMessage(bool /*infoBar*/, const std::string& /*message*/) {}
};

class SteamManager : public Singleton<SteamManager> {
public:
    float MouseInputModifierDeadZone = 2;
};

/// What carries it is for one console alone, and removes itself here.
class XboxOnlyComponent : public engine::Component {
public:
    void OnCreate() override;
};

/// Saves are kept elsewhere: all of these throw.
namespace XboxSavegameManager {

inline constexpr char CONTAINER_NAME[] = "SAVEGAME_CONTAINER";
inline constexpr char BUFFER_NAME[] = "SAVEGAME";

void Init();
bool SavegameExists();
void Save(std::string_view bytes);
std::string Load();

} // namespace XboxSavegameManager

namespace RankingBoards {

/// The platform's name of a leaderboard.
std::string GetRankingBoard(std::string_view guid);

} // namespace RankingBoards

ENUM(PS4Locale,
     JAPANESE, ENGLISH_US, FRENCH, SPANISH, GERMAN, ITALIAN, DUTCH, PORTUGUESE_PT, RUSSIAN, KOREAN, CHINESE_T, CHINESE_S,
     FINNISH, SWEDISH, DANISH, NORWEGIAN, POLISH, PORTUGUESE_BR, ENGLISH_GB, TURKISH, SPANISH_LA, ARABIC, FRENCH_CA)

namespace PS4Language {

inline PS4Locale GetSystemLocale() { return PS4Locale::ENGLISH_US; }
/// None for a number without a language.
std::optional<std::string> GetLanguageCode(PS4Locale locale);
/// None where the game has no texts.
std::optional<Locale> GetLocale(PS4Locale locale = GetSystemLocale());

} // namespace PS4Language

} // namespace Vask
