#pragma once

#include "content/platform/IPlatform.h"
#include "engine/object/Event.h"

namespace Vask {

namespace RuntimeSettings {

/// The system that this build is made for.
const IPlatform& Platform();

} // namespace RuntimeSettings

namespace RuntimeSettingsAndroid {

inline constexpr bool UseGooglePlayServices = true;
inline constexpr int MainObbFileVersion = 20425;        // version of the data file that is delivered beside the game
inline constexpr int PatchObbFileVersion = -1;          // there is no patch file

} // namespace RuntimeSettingsAndroid

/// What can differ from one build to the next. `Variants` has the values of each.
enum class VariantOptions : std::int32_t { TargetRegionSwitch = 3, TargetRegionPS4 = 4, Demo = 5, AndroidPlatform = 7 };

namespace Variants {

enum class TargetRegionSwitch : std::int32_t { NOT_SET, Default, Japan };
enum class TargetRegionPS4 : std::int32_t { NOT_SET, EU, US };
enum class Demo : std::int32_t { NoDemo = 1, Demo };
enum class AndroidPlatform : std::int32_t { NOT_SET, GooglePlay, GenericNoObb, GenericWithObb };

} // namespace Variants

/// The variant of this build.
namespace BuildVariant {

inline constexpr auto TargetRegionSwitch = Variants::TargetRegionSwitch::NOT_SET;
inline constexpr auto TargetRegionPS4 = Variants::TargetRegionPS4::NOT_SET;
inline constexpr auto Demo = Variants::Demo::NoDemo;
inline constexpr auto AndroidPlatform = Variants::AndroidPlatform::GooglePlay;

} // namespace BuildVariant

namespace RuntimeUtil {

/// Raised when the program is closed.
engine::Event<>& Quitting();

} // namespace RuntimeUtil

} // namespace Vask
