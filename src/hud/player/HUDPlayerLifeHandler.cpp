/*
 * Writes the number of extra lives into a label and rewrites it when an aircraft reports a lost
 * life. Initialize finds the label, clears the other children and subscribes to the aircraft, so
 * it must run before the other methods have anything to show.
 */
#include "hud/player/HUDPlayerLifeHandler.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/labels/BitmapFontLabel.h"
#include "input/Player.h"
#include "units/aircraft/PlayerAircraft.h"

namespace Vask {

FIELDS(HUDPlayerLifeHandler, Component)

void HUDPlayerLifeHandler::Initialize() {
    lifeCountLabel = object->GetInChildren<BitmapFontLabel>(engine::WithInactive);
    // Must be set before SetupLifeDisplays, whose cleanup spares only this child.
    lifeDisplayTemplate = object->Children().First();
    SetupLifeDisplays(false);
    for (const std::shared_ptr<Player>& player : GlobalController::Instance()->players)
        if (player && player->aircraft) player->aircraft->onSubtractLife.AddUnique(this, &HUDPlayerLifeHandler::UpdateDisplay);
}

void HUDPlayerLifeHandler::SetupLifeDisplays(bool externalPreparation) {
    if (!externalPreparation) PrepareForSetup();
    UpdateDisplay(true);
}

void HUDPlayerLifeHandler::PrepareForSetup() {
    for (SceneObject& child : object->Children())
        if (&child != lifeDisplayTemplate.Get()) engine::Destroy(&child);
}

void HUDPlayerLifeHandler::UpdateDisplay(bool subtractLife) {
    // False leaves the old text.
    if (!subtractLife || !lifeCountLabel) return;
    const int lives = GameController::Instance()->availablePlayerExtraLives;
    // Three lives read "3 x", unlimited ones "~ x".
    lifeCountLabel->SetLabel((GlobalController::Instance()->UnlimitedLives ? "~" : std::to_string(lives)) + " x");
}

} // namespace Vask
