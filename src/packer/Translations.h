#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>

namespace packer {

class Items;

/// Which texts there are in which languages: the keys of all tables below a folder "Localize".
class Translations {
public:
    explicit Translations(Items& items);

    /// Returns the languages that lack this key, such as "de, fr". Empty if none does.
    std::string Missing(std::string_view key) const;

private:
    std::map<std::string, std::set<std::string, std::less<>>, std::less<>> keys;    // by language
};

} // namespace packer
