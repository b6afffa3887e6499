#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine { class Data; }

namespace Vask {

struct SaveProfile;

/// Returns a profile as YAML, with all fields that the classes list in their `FIELDS`, in the same order. The current campaign
/// refers to its entry in the list of campaigns by an anchor. Enumerations are numbers, with their names in comments for people;
/// as keys of a map, they are names.
std::string ToSaveText(SaveProfile profile);

/// Returns null, and the reason, if the text is no save or only the beginning of one. Missing fields keep their
/// defaults, and unknown ones are ignored.
std::shared_ptr<SaveProfile> FromSaveText(std::string_view text, std::string& reason);
/// Does the same with parsed data, even if it is only part of a save. Never returns null.
std::shared_ptr<SaveProfile> FromSaveData(engine::Data data);

// ---- the seal: a first line with a checksum of the rest. A file without one never counts as broken.
std::string SealSaveText(std::string_view text);
bool IsSealBroken(std::string_view file);

} // namespace Vask
