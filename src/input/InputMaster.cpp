/*
 * Creates the pad controller once and refreshes it in every frame, with vibration updated before
 * the pads and its graph cleaned up after them. The stored last input type serves only to notice
 * changes and tell listeners; what LastInputType returns comes from ShownInputType instead.
 */
#include "input/InputMaster.h"

#include "engine/object/Fields.h"
#include "input/pads/GamePadControllerMapped.h"
#include "input/vibration/VibrationManager.h"

#include <algorithm>

namespace Vask {

FIELDS(InputMaster, UpdateBaseMono)

InputType InputMaster::LastInputType() {
    Ref master = Instance();
    return master ? master->ShownInputType() : InputType::KEYBOARD;
}

void InputMaster::SetLastInputType(InputType newType) {
    // The new value is stored before the event goes out, so a listener that sets the same type
    // again causes no second event.
    if (std::exchange(*lastInputType, newType) != newType) InputTypeChanged(newType);
}

bool InputMaster::WentDown(std::initializer_list<engine::PadControl> buttons) {
    return std::ranges::any_of(engine::Pad::All(), [&](const engine::Pad* pad) {
        return std::ranges::any_of(buttons, [&](engine::PadControl button) { return pad->WentDown(button); });
    });
}

void InputMaster::OnCreate() {
    Singleton::OnCreate();
    if (Instance() != this) return;
    engine::KeepAcrossScenes(object);
    gamePadController = std::make_shared<GamePadControllerMapped>();
    gamePadController->Update();        // so that pads that are plugged in have their slots before the first frame
}

void InputMaster::Tick() {
    VibrationManager::Update();
    gamePadController->Update();
    VibrationManager::CleanupGraph();
}

} // namespace Vask
