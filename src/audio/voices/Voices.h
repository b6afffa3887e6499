#pragma once

#include "audio/voices/Speech.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Asset.h"

#include <string>

namespace Vask {

/// The voices of all speakers. With them any text can be a spoken line, without a recording.
class Voices : public engine::Asset {
public:
    engine::OrderedMap<std::string, Timbre> speakers;       // by name, with which the speaker's CharacterIdentity ends
    engine::OrderedMap<std::string, Timbre> narrators;      // by the beginning of the text keys that they read out
    /// Words for shouts whose key is missing in the game's texts, by the number in the key.
    engine::OrderedMap<int, std::string> shouts;

    /// Returns the text with this key as speech, or null if there is none. Without `speaker`, the key itself tells who speaks, by
    /// its end or its beginning. An unknown speaker gets the voice of the speaker "RADIO".
    std::shared_ptr<Speech> Say(std::string_view key, std::string_view speaker = {}) const;

private:
    std::string WordsOf(std::string_view key) const;
    Timbre TimbreOf(std::string_view key, std::string_view speaker) const;
};

} // namespace Vask
