#pragma once

#include "engine/base/Math.h"
#include "engine/object/Guid.h"
#include "engine/object/Ref.h"

/// Small things of the engine that the whole game uses under their short names.
namespace Vask {

using engine::Color;
using engine::Guid;
using engine::Quat;
using engine::Rect;
using engine::Ref;
using engine::TextKey;
using engine::Vec2;
using engine::Vec3;
using engine::Vec4;

} // namespace Vask
