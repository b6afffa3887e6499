/*
 * On its first tick the component turns its object's place in the camera's view into a fraction of
 * that view, and opens a fading popup there with the person's name.
 */
#include "story/dialogue/CharacterTitle.h"

#include "database/pilots/CharacterData.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "frontend/popups/PopupManager.h"
#include "level/timeline/EventDataPreloader.h"
#include "story/dialogue/Popup_CharacterIntroduction.h"
#include "story/text/Language.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(CharacterTitle, Component, person, popup)

void CharacterTitle::OnFirstTick() {
    const Ref character = EventDataPreloader::Instance()->GetCharacterData(person);
    const engine::Bounds& view = CameraSystem::Instance()->gameCameraBounds;
    // Runs from (0, 0) at the corner view.Min() to (1, 1) at the opposite one. An object in the
    // middle gives (0.5, 0.5), which InitializeTitlePopup turns into no offset.
    const Vec2 place = Vec2(object->Position() - view.Min()) / Vec2(view.Size());
    Ref popups = GameController::Instance()->popupManager;
    auto* title = engine::Instantiate(popup->Root(), popups->object)->Get<Popup_CharacterIntroduction>();
    title->Initalize();
    title->InitializeTitlePopup(Language::Get(character->characterNameMakroString), place, character->characterFontGradient.Evaluate(0));
    popups->OpenPopup(title, Popup::ShowType::FADE, 0.2f);
}

} // namespace Vask
