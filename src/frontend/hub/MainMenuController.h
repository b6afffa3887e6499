#pragma once

#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace engine {
class AudioListener;
class CanvasGroup;
}

namespace Vask {

/// The hub of the main menu, there while its scene is open.
class MainMenuController : public Singleton<MainMenuController> {
public:
    Ref<engine::CanvasGroup> m_GlobalFadeGroup;     // all of the menu
    Ref<engine::AudioListener> m_AudioListener;

    bool m_BlockInput = false;
    bool m_CanvasIsInTransition = false;
    bool m_OverwriteBackHandling = false;       // the back button belongs to what lies over the menu

    /// The aircraft that the menu shows, by the GUIDs of their records, and the object they are parked below.
    static inline engine::Static<engine::OrderedMap<std::string, Ref<SceneObject>>> AircraftInstances;
    static inline engine::Static<Ref<SceneObject>> AircraftHolder;

    /// After the splash. Until then the menu waits unseen.
    void StartMainMenu();
    void StartLevel(const std::string& levelGuid);

    void OnCreate() override;
    void Tick() override;

private:
    bool isShown = false;
};

} // namespace Vask
