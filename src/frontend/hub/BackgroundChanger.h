#pragma once

#include "core/Singleton.h"
#include "frontend/widgets/MenuElement.h"
#include "frontend/widgets/MenuTypes.h"

namespace engine {
class CameraEffect;
class RawImage;
class RenderTexture;
}

namespace Vask {

/// The background of the main menu: the map with the squad, or a sky. While neither is shown, players see the splash's sea.
class BackgroundChanger : public Singleton<BackgroundChanger> {
public:
    using BackgroundState = Vask::BackgroundState;

    Ref<engine::CameraEffect> m_CameraBlur;
    Ref<MenuElement> m_MapRenderElement;
    Ref<engine::RawImage> m_MapPicture;
    Ref<engine::RenderTexture> m_ClearMap, m_BlurryMap;     // the blurry one has few pixels, because blurring is expensive
    Ref<MenuElement> m_SplashBackground;
    std::vector<Ref<SceneObject>> m_MapViews;       // cameras that work only while the map is seen

    BackgroundState m_CurState = BackgroundState::CLEAR;

    void ChangeBackgroundBlurryState(BackgroundState newState);
    /// Fades the map in or out. A map that is still fading in finishes that first.
    void ShowMap(bool show);
    bool IsMapOpaque() const;
    /// Fades the sky in or out.
    void ShowStaticSplashBackground(bool show);
    /// Calls ShowStaticSplashBackground if there is a background changer.
    static void ShowSky(bool show);

    void OnCreate() override;
    void LateTick() override;

private:
    void MapFadeIn();
    void RestoreMapTransition();

    MenuTransitionType m_RestoreTransition = MenuTransitionType::FADE;
    bool wantsMap = false;
    bool wantsSky = false;
};

} // namespace Vask
