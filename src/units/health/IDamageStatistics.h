#pragma once

#include <string>

namespace Vask {

/// Something that hurts others, or can be hurt, but has no record in the database. The statistics know it by its name.
class IDamageStatistics {
public:
    virtual ~IDamageStatistics() = default;
    virtual int hashID() const = 0;
    virtual std::string GetName() const = 0;
};

} // namespace Vask
