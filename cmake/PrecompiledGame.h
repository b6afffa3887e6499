#pragma once

// As Precompiled.h, with what nearly every class of the game includes from the engine.

#include "Precompiled.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/Event.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"
