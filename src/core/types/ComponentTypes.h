#pragma once

#include "core/types/EngineTypes.h"
#include "engine/object/Component.h"

/// What components of the game need from the engine, under short names.
namespace Vask {

using engine::Component;
using engine::EndOfFrame;
using engine::NextFrame;
using engine::RealSeconds;
using engine::Routine;
using engine::RoutineHandle;
using engine::SceneObject;
using engine::Seconds;
using engine::Until;

} // namespace Vask
