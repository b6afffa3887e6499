#pragma once

#include "core/Singleton.h"

namespace Vask {

/// The playfield. What moves with it hangs below its object.
class BattleArea : public Singleton<BattleArea> {};

} // namespace Vask
