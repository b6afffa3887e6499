/*
 * Writes the values for one aspect into a widget's rectangle, scale, rotation and text. A part
 * whose useAdjuster is off leaves the widget as it is. The values replace the old ones and are not
 * added to them, so Adjust can be called again, also with another aspect. It does not touch the
 * widget's visibility.
 */
#include "hud/devices/UIAdjuster.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

namespace Vask {

FIELDS(UIAdjustPosition, void, useAdjuster, portrait, landscape, overwriteIpad, ipad, overwriteTv, tv)
FIELDS(UIAdjustRotation, void, useAdjuster, portrait, landscape, overwriteIpad, ipad, overwriteTv, tv)
FIELDS(UIAdjustScaling, void, useAdjuster, portrait, landscape, overwriteIpad, ipad, overwriteTv, tv)
FIELDS(UIAdjustAnchor, void, useAdjuster, portrait, landscape, overwriteIpad, ipad, overwriteTv, tv)
FIELDS(UIAdjustTextSize, void, useAdjuster, portrait, landscape, overwriteIpad, ipad, overwriteTv, tv, originalFontSize, originalMinSize,
       originalMaxSize)
FIELDS(UIAdjustDependency, void, useAdjuster, versionTypes)
FIELDS(UIAdjustGameplayDependency, void, useAdjuster, gamePlayVersion)
FIELDS(UIAdjuster, Component, uiAdjustPosition, uiAdjustRotation, uiAdjustScaling, uiAdjustText, uiAdjustDependency,
       uiAdjustGameplayDependency, uiAdjustAnchor)

void UIAdjuster::Adjust(AspectType aspect) const {
    engine::RectTransform& rectangle = engine::RectTransform::Of(*object);
    // Comes before the position, because an anchored position is measured from the anchor to the
    // pivot. The same numbers would mean another place if these moved afterwards.
    if (uiAdjustAnchor.useAdjuster) {
        const Vec2 point = uiAdjustAnchor.For(aspect);
        rectangle.SetAnchorMax(point);
        rectangle.SetAnchorMin(point);
        rectangle.SetPivot(point);
    }
    if (uiAdjustPosition.useAdjuster) rectangle.SetAnchoredPosition(uiAdjustPosition.For(aspect));
    if (uiAdjustScaling.useAdjuster) object->SetLocalScale(uiAdjustScaling.For(aspect));
    if (uiAdjustRotation.useAdjuster) object->SetLocalAngles(uiAdjustRotation.For(aspect));
    if (uiAdjustText.useAdjuster) AdjustText(aspect);
}

void UIAdjuster::AdjustText(AspectType aspect) const {
    auto* text = object->Get<engine::Text>();
    if (!text) return;
    // Starts from the stored original sizes, not from the text's present ones, so that repeated
    // calls do not multiply the factor. Fractions are dropped: a factor of 0.75 and a size of 30
    // give 22, not 22.5.
    const auto sized = [factor = uiAdjustText.For(aspect)](int size) { return float(engine::Truncate(factor * float(size))); };
    text->fontSize = sized(uiAdjustText.originalFontSize);
    text->minSize = sized(uiAdjustText.originalMinSize);
    text->maxSize = sized(uiAdjustText.originalMaxSize);
}

} // namespace Vask
