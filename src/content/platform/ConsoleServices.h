#pragma once

#include "core/Singleton.h"
#include "story/text/Locale.h"

#include <optional>

namespace Vask {

// Components for consoles and desktop stores. Scenes may contain them on every platform, but here they do nothing.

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

/// Marks an object that is for one console alone. On this platform it destroys the object.
class XboxOnlyComponent : public engine::Component {
public:
    void OnCreate() override;
};

/// Saves are kept elsewhere on this platform, so all of these throw.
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
/// Returns nothing for a number outside the enumeration.
std::optional<std::string> GetLanguageCode(PS4Locale locale);
/// Returns nothing for some languages, such as Polish, and for a number outside the enumeration.
std::optional<Locale> GetLocale(PS4Locale locale = GetSystemLocale());

} // namespace PS4Language

} // namespace Vask
