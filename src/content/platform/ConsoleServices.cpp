#include "content/platform/ConsoleServices.h"

#include "engine/object/Fields.h"

#include <stdexcept>

namespace Vask {

FIELDS(PS4Manager, engine::Component)
FIELDS(PS4NPManager, UpdateBaseMono)
FIELDS(PS4SavegameManager, UpdateBaseMono)
FIELDS(SwitchSavegameManager, UpdateBaseMono)
FIELDS(PS4CommonDialog, UpdateBaseMono)
FIELDS(SteamManager, UpdateBaseMono, MouseInputModifierDeadZone)
FIELDS(XboxOnlyComponent, engine::Component)

void XboxOnlyComponent::OnCreate() { engine::Destroy(object); }

namespace XboxSavegameManager {

[[noreturn]] static void Refuse() { throw std::runtime_error("Invalid Target Platform"); }

void Init() { Refuse(); }
bool SavegameExists() { Refuse(); }
void Save(std::string_view) { Refuse(); }
std::string Load() { Refuse(); }

} // namespace XboxSavegameManager

std::string RankingBoards::GetRankingBoard(std::string_view guid) { return engine::ToText("com.norvi.vask2.", guid); }

namespace PS4Language {

namespace {

struct Language {
    const char* code;
    const char* language;       // null makes GetLocale return nothing
    const char* country;
};

constexpr Language languages[] = {      // indexed by PS4Locale
    {"ja", "ja", "JA"},    {"en", "en", "US"},    {"fr", "fr", "FR"},    {"es", "es", "ES"},    {"de", "de", "DE"},
    {"it", "it", "IT"},    {"nl", "nl", "NL"},    {"pt", "pt", "PT"},    {"ru", "ru", "RU"},    {"ko", "ko", "KO"},
    {"zh-TW", "zh", "TW"}, {"zh-CN", "zh", "CN"}, {"fi", nullptr, ""},   {"sv", nullptr, ""},   {"da", nullptr, ""},
    {"no", nullptr, ""},   {"pl", nullptr, ""},   {"pt-BR", "pt", "BR"}, {"en-GB", "en", "US"}, {"tr", "tr", "TR"},
    {"es-MX", "es", "ES"}, {"ar", nullptr, ""},   {"fr-CA", "fr", "FR"},
};

const Language* Find(PS4Locale locale) {
    return std::size_t(locale) < std::size(languages) ? &languages[std::size_t(locale)] : nullptr;
}

} // namespace

std::optional<std::string> GetLanguageCode(PS4Locale locale) {
    const Language* found = Find(locale);
    return found ? std::optional<std::string>(found->code) : std::nullopt;
}

std::optional<Locale> GetLocale(PS4Locale locale) {
    const Language* found = Find(locale);
    return found && found->language ? std::optional(Locale(std::string(found->language), found->country)) : std::nullopt;
}

} // namespace PS4Language

} // namespace Vask
