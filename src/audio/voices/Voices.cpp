#include "audio/voices/Voices.h"

#include "engine/object/Fields.h"
#include "story/text/Language.h"

#include <charconv>

namespace Vask {

FIELDS(Timbre, void, pitch, throat, speed, melody, breath, rasp, quaver, radio, echo)
FIELDS(Voices, engine::Asset, speakers, narrators, shouts)

std::shared_ptr<Speech> Voices::Say(std::string_view key, std::string_view speaker) const {
    auto speech = std::make_shared<Speech>(WordsOf(key), TimbreOf(key, speaker));
    return speech->IsEmpty() ? nullptr : speech;
}

// Returns the text of a spoken line. Lines with "_GENERAL_TEXT_" in their keys are the same for every pilot, so the speaker's
// name after the number is always cut off: "T_CAMPAIGN_AXIS_GENERAL_TEXT_06_AXIS_VARRO_KETTEL" has the text
// "T_CAMPAIGN_AXIS_GENERAL_TEXT_06". If the game has no such text, the line is number 6 in `shouts`.
std::string Voices::WordsOf(std::string_view key) const {
    constexpr std::string_view general = "_GENERAL_TEXT_";
    int number = 0;
    if (const std::size_t at = key.find(general); at != key.npos)
        key = {key.data(), std::from_chars(key.data() + at + general.size(), key.data() + key.size(), number).ptr};
    if (std::string text = Language::Get(key); text != key) return text;
    const std::string* shout = shouts.Find(number);
    return shout ? *shout : std::string();
}

Timbre Voices::TimbreOf(std::string_view key, std::string_view speaker) const {
    for (const auto& [name, timbre] : speakers)
        if ((speaker.empty() ? key : speaker).ends_with(name)) return timbre;
    for (const auto& [start, timbre] : narrators)
        if (key.starts_with(start)) return timbre;
    const Timbre* anybody = speakers.Find("RADIO");
    return anybody ? *anybody : Timbre{};
}

} // namespace Vask
