#pragma once

#include "engine/object/Component.h"
#include "story/text/Locale.h"

namespace Vask {

/// Starts the platform library, and keeps it going in every frame from then on. This library gives the game the system's store,
/// users and achievements.
namespace Framework {

/// Only the first call does anything.
void Init();
/// Returns the object that updates the library, or null before Init.
engine::SceneObject* GetGameObject();

} // namespace Framework

/// Updates the platform library in every frame. Its object outlives scenes.
class FrameworkObject : public engine::Component {
public:
    void Tick() override;
};

namespace Platform {

/// Returns the device's language and country.
Locale GetSystemLocale();

} // namespace Platform

} // namespace Vask
