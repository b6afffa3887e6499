#pragma once

#include <string>

namespace packer {

/// The value of an animated attribute at a moment from 0 to 1. `values` are texts separated by semicolons; the numbers
/// in them are blended and what stands between the numbers stays, so sizes, colours, transforms and paths all work.
/// `keyTimes` may be empty: then the values are evenly spread.
std::string ValueAt(float moment, const std::string& values, const std::string& keyTimes, bool isDiscrete);

}  // namespace packer
