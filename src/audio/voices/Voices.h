#pragma once

#include "audio/voices/Speech.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Asset.h"

#include <string>

namespace Vask {

/// The voices of all speakers. With them any text can be a spoken line, without a recording.
class Voices : public engine::Asset {
public:
    engine::OrderedMap<std::string, Timbre> speakers;       // by the end of their CharacterIdentity
    engine::OrderedMap<std::string, Timbre> narrators;      // by the beginning of the keys that they read
    engine::OrderedMap<int, std::string> shouts;            // words of shouts that have no text, by the number in their key

    /// Returns the text with this key as speech, or null if there is none. Without a speaker, the end of the key names
    /// one. Unknown speakers sound like RADIO.
    std::shared_ptr<Speech> Say(std::string_view key, std::string_view speaker = {}) const;

private:
    std::string WordsOf(std::string_view key) const;
    Timbre TimbreOf(std::string_view key, std::string_view speaker) const;
};

} // namespace Vask
