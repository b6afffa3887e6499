#include "packer/Translations.h"

#include "engine/base/Files.h"
#include "packer/Item.h"

namespace packer {

namespace {

/// Returns the key of a line `"KEY" = "text"`, and an empty text for any other line.
std::string_view KeyOf(std::string_view line) {
    std::size_t start = line.find('"');
    std::size_t end = line.find('"', start + 1);
    if (line.find('=') == line.npos || start == line.npos || end == line.npos) return {};
    return line.substr(start + 1, end - start - 1);
}

} // namespace

Translations::Translations(Items& items) {
    for (const Item& item : items.All()) {
        if (item.path.find("/Localize/") == std::string::npos) continue;
        // "de" and "de_DE" are one language
        auto& known = keys[std::string(engine::PathName(item.path).substr(0, 2))];
        for (std::string_view text = item.bytes; !text.empty();) {
            std::string_view line = text.substr(0, text.find('\n'));
            if (std::string_view key = KeyOf(line); !key.empty()) known.emplace(key);
            text.remove_prefix(std::min(line.size() + 1, text.size()));
        }
    }
}

std::string Translations::Missing(std::string_view key) const {
    std::string missing;
    for (const auto& [language, known] : keys)
        if (!known.contains(key)) missing += (missing.empty() ? "" : ", ") + language;
    return missing;
}

} // namespace packer
