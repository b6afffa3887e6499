#pragma once

#include "core/Singleton.h"

#include <string>

namespace Vask {

/// Stands before every change of scenes.
class LoadingScreen : public Singleton<LoadingScreen> {
public:
    static inline engine::Static<bool> BackToSplashIsActive = false;

    /// Without a storybook it is the level or the menu that the global controller names. Ignored while it is loading.
    void Initialize(std::string storybookScene, bool backToSplash);

    bool IsLoading() const { return m_IsLoading; }
    bool IsLoadingScreenActive() const { return m_IsShown; }

private:
    bool m_IsLoading = false;
    bool m_IsShown = false;
};

} // namespace Vask
