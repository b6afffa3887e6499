#pragma once

#include "core/Singleton.h"

namespace Vask {

class GlobalData;
class LevelData;

/// What the events of a level need, loaded before it starts.
class EventDataPreloader : public Singleton<EventDataPreloader> {
public:
    Ref<GlobalData> globalData;

    void Initialize(Ref<LevelData> levelData);
};

} // namespace Vask
