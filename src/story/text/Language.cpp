/*
 * Reads a language file into one shared map and answers lookups from it. Load empties the map,
 * picks a file and hands it to Read, which passes the lines with an equals sign to ReadLine, and
 * that resolves the escapes. Both helpers report a malformed line by throwing
 * std::invalid_argument, which Read catches and logs, so a bad line costs only itself. Before the
 * first Load, and after one that finds no file, Get returns the keys.
 */
#include "story/text/Language.h"

#include "engine/base/Application.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"
#include "engine/content/Assets.h"
#include "engine/text/Utf.h"

#include <charconv>

namespace Vask {

namespace {

struct Texts {
    std::optional<Locale> locale;
    // The transparent std::less<> lets find take a string_view without building a string first.
    std::map<std::string, std::string, std::less<>> byKey;
};
engine::Static<Texts> texts;

// Resolves escapes: a backslash before another one, n, t, or u with the four hexadecimal digits of a UTF-16 unit.
std::string ResolveEscapes(std::string_view value) {
    std::string text;
    for (std::size_t i = 0; i < value.size(); ++i) {
        if (value[i] != '\\' || i + 1 == value.size()) {
            text += value[i];
            continue;
        }
        switch (value[++i]) {
        case '\\': text += '\\'; break;
        case 'n': text += '\n'; break;
        case 't': text += '\t'; break;
        case 'u': {
            unsigned unit = 0;
            const std::string_view digits = value.substr(i + 1, 4);
            const char* end = digits.data() + digits.size();
            if (digits.size() < 4 || std::from_chars(digits.data(), end, unit, 16).ptr != end)
                throw std::invalid_argument("no four digits after \\u");
            engine::AppendCharacter(text, char32_t(unit));
            // Ends on the last digit; the loop's own step then passes it.
            i += 4;
            break;
        }
        }
    }
    return text;
}

// Adds the text of a line "KEY" = "Text", whatever stands around the quotes. The text ends at the line's last quote,
// and may contain others.
void ReadLine(std::string_view line) {
    std::size_t quotes[4];
    std::size_t at = 0;
    // After a miss, npos + 1 wraps to 0 and the search starts over. A line with a single quote
    // thus finds it again as the third and the last, and fails the check below, as do lines with
    // none, two or three.
    for (int i = 0; i < 3; ++i) at = (quotes[i] = line.find('"', at)) + 1;
    quotes[3] = line.rfind('"');
    if (quotes[2] == line.npos || quotes[3] <= quotes[2]) throw std::invalid_argument("not \"KEY\" = \"Text\"");
    std::string key(line.substr(quotes[0] + 1, quotes[1] - quotes[0] - 1));
    std::string text = ResolveEscapes(line.substr(quotes[2] + 1, quotes[3] - quotes[2] - 1));
    // The first text of a key stays; a second one is only reported.
    if (!texts->byKey.emplace(std::move(key), std::move(text)).second) throw std::invalid_argument("the file has this key already");
}

void Read(const engine::TextAsset& file) {
    std::string_view rest = file.text;
    for (int number = 1; !rest.empty(); ++number) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        // The last line may have no line feed, so no more is removed than is left.
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        if (line.find('=') == line.npos) continue;
        try {
            ReadLine(line);
        } catch (const std::invalid_argument& error) {
            engine::LogError(file.path, ":", number, ": ", error.what());
        }
    }
}

const engine::TextAsset* FindFile(std::string_view languagePath, const Locale& locale) {
    for (const std::string& name : {locale.LanguageCode + "_" + locale.CountryCode, locale.LanguageCode, std::string("en")})
        if (auto* file = engine::Assets::Load<engine::TextAsset>(engine::ToText("Assets/Resource/", languagePath, "/", name, ".txt")))
            return file;
    return nullptr;
}

} // namespace

void Language::Load(std::string_view languagePath, std::optional<Locale> locale) {
    if (!locale) locale = Locale(engine::Application::Locale());
    texts->byKey.clear();
    // This is the requested locale, even when the file found is the one for "de" or "en".
    texts->locale = locale;
    if (const engine::TextAsset* file = FindFile(languagePath, *locale)) Read(*file);
    else engine::LogInfo("no languages found");
}

const std::optional<Locale>& Language::GetCurrentLocale() { return texts->locale; }

std::string Language::Get(std::string_view key) {
    const auto found = texts->byKey.find(key);
    return found == texts->byKey.end() ? std::string(key) : found->second;
}

std::string Language::GetStringWithParams(std::string_view key,
                                          std::initializer_list<std::pair<std::string_view, std::string_view>> params) {
    std::string text = Get(key);
    for (const auto& [name, value] : params) {
        const std::string place = engine::ToText("{", name, "}");
        // Going on behind the inserted value keeps a value that contains its own place, such as
        // "{COUNT}" for COUNT, from being replaced forever.
        for (std::size_t at = text.find(place); at != text.npos; at = text.find(place, at + value.size()))
            text.replace(at, place.size(), value);
    }
    return text;
}

} // namespace Vask
