/*
 * Fills the frame on the loading screen with a hint's picture and texts. SetupHint clears the old
 * hint, instantiates the resource below the image holder, and reads text keys, offsets and
 * switches from the HintScreen on the new object.
 */
#include "flow/loading/HintScreen.h"

#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "engine/object/Fields.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/loading/ClipInPause.h"
#include "story/text/Language.h"

namespace Vask {

FIELDS(HintScreen, Component, hintScreenHeadlineMakro, hintScreenSubTitleMakro, hintScreenDescriptionMakro,
       hintHeadlineOffset, hintSubTitleOffset, hintDescOffset, hasHeadline, hasSubTitle, hasDescription)
FIELDS(HintScreenHandler, Component, hintScreenHeader, hintScreenSubTitle, hintScreenDesc, defaultHeaderPosition,
       defaultSubTitlePosition, defaultDescPosition, hintScreenImageHolder)

static void ShowText(engine::Text& text, Vec3 position, bool isShown, const TextKey& key) {
    text.Rectangle().SetAnchoredPosition3D(position);
    // A text that is not shown is emptied, which also removes what the previous hint wrote there.
    text.text = isShown ? Language::Get(key) : std::string();
}

bool HintScreenHandler::SetupHint(std::string_view hintObjectPath) {
    CleanUp();
    // The resource is loaded by its path without the ending: "hints/a.prefab" becomes "hints/a". A
    // bare ".prefab" becomes empty and counts as no hint.
    if (hintObjectPath.ends_with(".prefab")) hintObjectPath.remove_suffix(7);
    if (hintObjectPath.empty()) return false;
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(hintObjectPath);
    if (!pattern) return false;

    SceneObject* shown = engine::Instantiate(pattern, hintScreenImageHolder.Get());
    shown->SetLocalPosition(Vec3(0));
    shown->Add<ClipInPause>();
    // The HintScreen must be on the root of the resource, since it is used without a test for
    // null.
    currentHintScreen = shown->Get<HintScreen>();
    const HintScreen& hint = *currentHintScreen;
    // Offsets are added to the default places, not to the current ones, so they do not pile up
    // from hint to hint.
    ShowText(*hintScreenHeader, defaultHeaderPosition + hint.hintHeadlineOffset, hint.hasHeadline, hint.hintScreenHeadlineMakro);
    ShowText(*hintScreenSubTitle, defaultSubTitlePosition + hint.hintSubTitleOffset, hint.hasSubTitle, hint.hintScreenSubTitleMakro);
    ShowText(*hintScreenDesc, defaultDescPosition + hint.hintDescOffset, hint.hasDescription, hint.hintScreenDescriptionMakro);
    return true;
}

void HintScreenHandler::CleanUp() {
    currentHintScreen = nullptr;
    if (hintScreenImageHolder) VaskUtil::DestroyChildren(*hintScreenImageHolder);
}

} // namespace Vask
