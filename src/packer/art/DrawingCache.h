#pragma once

#include "packer/art/Drawing.h"

#include <optional>

namespace packer {

/// Keeps finished drawings as files named by what they were drawn from.
class DrawingCache {
public:
    explicit DrawingCache(std::filesystem::path folder);  // an empty path keeps nothing

    /// None when it is not there, cut or altered.
    std::optional<Drawing> Find(const DrawingOrder& order) const;
    void Keep(const DrawingOrder& order, const Drawing& drawing) const;
    void ForgetOld() const;  // what no build has asked for in a week

private:
    std::filesystem::path FileOf(const DrawingOrder& order) const;

    std::filesystem::path folder;
};

}  // namespace packer
