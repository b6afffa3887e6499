#pragma once

#include "audio/voices/Speech.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Asset.h"

#include <string>

namespace Vask {

/// Who sounds how. With it any text is a spoken line, and none needs a recording.
class Voices : public engine::Asset {
public:
    engine::OrderedMap<std::string, Timbre> speakers;       // by the end of their CharacterIdentity
    engine::OrderedMap<std::string, Timbre> narrators;      // by the beginning of the keys that they read
    engine::OrderedMap<int, std::string> shouts;            // the words of general lines that have no text, by their number

    /// The line with this key. The speaker's name may end the key, as with general lines. Who is not known sounds like
    /// RADIO. Null when there is nothing to say.
    std::shared_ptr<Speech> Say(std::string_view key, std::string_view speaker = {}) const;

private:
    std::string WordsOf(std::string_view key) const;
    Timbre TimbreOf(std::string_view key, std::string_view speaker) const;
};

} // namespace Vask
