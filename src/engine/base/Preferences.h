#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Small settings of this device, in a file in the data folder. It is read at first use and written by `Save` alone.
/// `GetInt` and `GetString` return `otherwise` if the key is absent or has a value of another type.
class Preferences {
public:
    static int GetInt(std::string_view key, int otherwise = 0);
    static std::string GetString(std::string_view key, std::string_view otherwise = "");

    static void SetInt(std::string_view key, int value);
    static void SetString(std::string_view key, std::string_view value);

    static bool Has(std::string_view key);
    static void Remove(std::string_view key);
    static bool Save();
};

}  // namespace engine
