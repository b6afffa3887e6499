#pragma once

#include "engine/content/Data.h"

namespace engine {

/// Gives readers and writers of file formats the value inside a Data, and limits for reading.
struct DataAccess {
    static const auto& Value(const Data& data) { return data.value; }

    // Limits for reading, because text from outside could nest without end, or repeat large parts by YAML aliases.
    static constexpr int mostDepth = 100;
    static constexpr std::size_t mostNodes = 2'000'000;
};

/// Appends the shortest text that reads back as the same number.
void AppendNumber(std::string& out, const Data& number);

/// Returns the number that a word of a text file spells; none if it is no number.
Data NumberFromText(std::string_view text);

} // namespace engine
