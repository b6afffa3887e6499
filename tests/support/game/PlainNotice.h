#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "frontend/popups/NoticePopup.h"
#include "frontend/widgets/ClickButton.h"

/// Makes the popup for notices about saves, without its looks, for tests that open no scene.
inline Vask::NoticePopup* MakePlainNotice() {
    using engine::SceneObject;
    SceneObject* object = SceneObject::Make("Notice");
    object->Add<engine::CanvasGroup>();
    auto* notice = object->Add<Vask::NoticePopup>();
    notice->message = SceneObject::Make("Message", object)->Add<engine::Text>();
    notice->place = SceneObject::Make("Place", object)->Add<engine::Text>();
    notice->confirmButton = SceneObject::Make("Confirm", object)->Add<Vask::ClickButton>();
    return notice;
}
