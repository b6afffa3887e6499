#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine { class Data; }

namespace Vask {

struct SaveProfile;

/// A profile as YAML, with every field in the order of declaration. A campaign that is also the current one stands there
/// once, with an anchor. The names beside the numbers of enumerations are for people.
std::string ToSaveText(SaveProfile profile);

/// Null, and `reason` says why, for what is no save, or is only a part of one. Fields that a save does not have keep their
/// defaults, and what this game does not know is passed over.
std::shared_ptr<SaveProfile> FromSaveText(std::string_view text, std::string& reason);
/// The same for what has been parsed already, however little of a save it is. Never null.
std::shared_ptr<SaveProfile> FromSaveData(engine::Data data);

// ---- a file begins with a line that tells whether the rest is as it was written. Without that line it may be anything.
std::string SealSaveText(std::string_view text);
bool IsSealBroken(std::string_view file);

} // namespace Vask
