/*
 * Draws two upright bars for each pad slot and refills them every frame from the last vibration
 * that the pad was given. OnCreate stores the bars pad by pad, left before right, and LateTick
 * counts on that order to get the pad and the motor back from a bar's index.
 */
#include "tools/debug/MotorMeter.h"

#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "input/InputMaster.h"
#include "input/pads/GamePadController.h"
#include "input/pads/GamePadDevice.h"

namespace Vask {

FIELDS(MotorMeter, Component)

static engine::Image* AddMeterBar(SceneObject* parent, Vec2 place, Color color) {
    SceneObject* bar = SceneObject::Make("Motor", parent);
    engine::RectTransform& rectangle = engine::RectTransform::Of(*bar);
    rectangle.SetAnchors(engine::Anchors::LowerCenter);
    rectangle.SetSizeDelta({10, 48});
    rectangle.SetAnchoredPosition(place);
    auto* image = bar->Add<engine::Image>();
    image->color = color;
    image->isRayTarget = false;
    return image;
}

void MotorMeter::OnCreate() {
    object->Add<engine::Canvas>()->sortingOrder = 2000;
    for (int motor = 0; motor < 2 * GamePadController::MAX_GAMEPADS; ++motor) {
        // The quotient is the pad and the remainder the motor, so pads stand 36 apart and the bars
        // of one pad 12: motor 3 gets x = 36 + 12 - 60 = -12.
        const Vec2 place(motor / 2 * 36 + motor % 2 * 12 - 60, 10);
        AddMeterBar(object, place, {0, 0, 0, 0.6f});
        engine::Image* bar = AddMeterBar(object, place, {1, 0.77f, 0.28f, 1});
        bar->type = engine::ImageType::Filled;
        bar->fillMethod = engine::FillMethod::Vertical;
        bars.push_back(bar);
    }
}

void MotorMeter::LateTick() {
    Ref input = InputMaster::Instance();
    for (std::size_t motor = 0; motor < bars.size(); ++motor) {
        const auto pad = input ? input->gamePadController->GetGamePad(int(motor / 2)) : nullptr;
        // A default key stands in for a missing pad, so its bars do not keep their last value.
        const VibrationKey key = pad ? pad->LastVibration() : VibrationKey{};
        bars[motor]->fillAmount = (motor % 2 ? key.RightValue : key.LeftValue).LowAmplitude;
    }
}

} // namespace Vask
