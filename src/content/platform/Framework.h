#pragma once

#include "engine/object/Component.h"
#include "story/text/Locale.h"

namespace Vask {

/// Starts the platform library, and keeps it going in every frame from then on.
namespace Framework {

/// Only the first call does anything.
void Init();
/// None before Init.
engine::SceneObject* GetGameObject();

} // namespace Framework

/// On the framework's object, which outlasts scenes.
class FrameworkObject : public engine::Component {
public:
    void Tick() override;
};

namespace Platform {

/// Of the device.
Locale GetSystemLocale();

} // namespace Platform

} // namespace Vask
