/*
 * Holds the shared looks of overlay text as compile-time constants. A style names only the fields
 * in which it differs from the defaults of OverlayStyle. A tool that needs a variant changes its
 * own copy, as DetectUnknownControllerMappings does to add a box and a colour.
 */
#pragma once

#include "engine/ui/Overlay.h"

/// Text styles of the tools' overlay.
namespace Vask::CustomGUIStyles {

using Style = engine::OverlayStyle;
using enum engine::TextAlignment;

inline constexpr engine::Color grey{0.5f, 0.5f, 0.5f, 1};

inline constexpr Style centeredText{.alignment = MiddleCenter, .isBoxed = true};
inline constexpr Style centeredTextLabel{.alignment = MiddleCenter};
// The named fields must keep the order in which OverlayStyle declares them: size, colour,
// alignment, bold, boxed. Another order does not compile.
inline constexpr Style bigFontStyle{.fontSize = 35, .color = grey, .alignment = MiddleCenter, .isBoxed = true};
// Like bigFontStyle, but with the default font size.
inline constexpr Style bigFontStyle2{.color = grey, .alignment = MiddleCenter, .isBoxed = true};
inline constexpr Style smallFontStyle{.fontSize = 10};
inline constexpr Style smallFontStyleCentered{.fontSize = 10, .alignment = LowerCenter};
inline constexpr Style smallestFontStyle{.fontSize = 9, .alignment = MiddleCenter};
inline constexpr Style miniFontStyle{.fontSize = 7, .alignment = MiddleCenter};
inline constexpr Style objectNameStyle{.fontSize = 8, .alignment = LowerCenter};
// Four more names for one look: a change to centeredText reaches them all, so a name that should
// differ needs its own initializer.
inline constexpr Style buttonTextStyle = centeredText, tooltipStyle = centeredText, centeredTextDark = centeredText, centeredPopup = centeredText;
inline constexpr Style smallFontStyleButton{.fontSize = 8, .alignment = LowerCenter, .isBoxed = true};
inline constexpr Style miniFontStyleButton{.fontSize = 6, .alignment = MiddleCenter, .isBoxed = true};
inline constexpr Style boldStyle{.fontSize = 10, .isBold = true};
inline constexpr Style boldCenteredStyle{.fontSize = 10, .alignment = UpperCenter, .isBold = true};
inline constexpr Style boldStyleRight{.fontSize = 10, .alignment = UpperRight, .isBold = true};
inline constexpr Style labelStyleSorting{.fontSize = 12, .isBold = true};
inline constexpr Style labelStyleSortingCentered{.fontSize = 12, .alignment = UpperCenter, .isBold = true};
inline constexpr Style labelStyleSortingField{.fontSize = 12, .alignment = UpperCenter, .isBold = true, .isBoxed = true};
inline constexpr Style centeredTextDarkSmall{.fontSize = 8, .alignment = MiddleCenter, .isBoxed = true};
inline constexpr Style centeredTextDarkBig{.fontSize = 25, .alignment = MiddleCenter, .isBoxed = true};
inline constexpr Style popupSmall{.fontSize = 10, .alignment = MiddleLeft, .isBoxed = true};

// The view points to a literal, which lives as long as the program.
inline constexpr std::string_view ButtonRepeat = "↺";

} // namespace Vask::CustomGUIStyles
