#pragma once

#include "engine/content/Data.h"

namespace engine {

/// For readers and writers of file formats.
struct DataAccess {
    static const auto& Value(const Data& data) { return data.value; }

    // Text from outside can nest and repeat without end.
    static constexpr int mostDepth = 100;
    static constexpr std::size_t mostNodes = 2'000'000;
};

/// As short as it can be read back.
void AppendNumber(std::string& out, const Data& number);

/// A plain word of a text file as the number it spells; none when it is no number.
Data NumberFromText(std::string_view text);

} // namespace engine
