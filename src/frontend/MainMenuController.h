#pragma once

#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace Vask {

/// The hub of the main menu, there while its scene is open.
class MainMenuController : public Singleton<MainMenuController> {
public:
    bool m_BlockInput = false;
    bool m_OverwriteBackHandling = false;       // the back button belongs to what lies over the menu

    /// The aircraft that the menu shows, by the GUIDs of their records, and the object they are parked below.
    static inline engine::Static<engine::OrderedMap<std::string, engine::Ref<engine::SceneObject>>> AircraftInstances;
    static inline engine::Static<engine::Ref<engine::SceneObject>> AircraftHolder;
};

} // namespace Vask
