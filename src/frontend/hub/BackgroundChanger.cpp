#include "frontend/hub/BackgroundChanger.h"

#include "engine/draw/Camera.h"
#include "engine/draw/CameraEffects.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/hub/MenuAircraftFormationElement.h"

namespace Vask {

FIELDS(BackgroundChanger, UpdateBaseMono, m_CameraBlur, m_MapRenderElement, m_MapPicture, m_ClearMap, m_BlurryMap, m_SplashBackground, m_MapViews)

void BackgroundChanger::OnCreate() {
    Singleton::OnCreate();
    m_MapRenderElement->Initialize();
    m_SplashBackground->Initialize();
}

void BackgroundChanger::ChangeBackgroundBlurryState(BackgroundState newState) {
    if (std::exchange(m_CurState, newState) == newState) return;
    const bool isBlurry = newState == BackgroundState::BLURRY;
    m_CameraBlur->SetEnabled(isBlurry);
    m_MapPicture->texture = m_CameraBlur->object->Get<engine::Camera>()->target = isBlurry ? m_BlurryMap : m_ClearMap;
}

void BackgroundChanger::ShowMap(bool show) {
    wantsMap = show;
    if (Ref hub = MainMenuController::Instance(); hub && hub->m_FormationPanel)
        m_MapRenderElement->m_AdditionalFadingGroup = hub->m_FormationPanel->m_CanvasGroup;
    if (!show) m_MapRenderElement->FadeOut();
    else if (m_MapRenderElement->IsInitialized()) m_MapRenderElement->FadeIn();
    else m_MapRenderElement->OnInitializeFinish.AddUnique(this, &BackgroundChanger::MapFadeIn);
}

bool BackgroundChanger::IsMapOpaque() const {
    return m_MapRenderElement->IsShown() && engine::CanvasGroup::StateOf(*m_MapPicture->object).alpha >= 1;
}

// Called as soon as m_MapRenderElement is initialized, if ShowMap was called before that. Despite its name, shows the map at
// once instead of fading it in.
void BackgroundChanger::MapFadeIn() {
    m_MapRenderElement->OnInitializeFinish.Remove(this, &BackgroundChanger::MapFadeIn);
    m_RestoreTransition = std::exchange(m_MapRenderElement->m_TransitionIn, MenuTransitionType::INSTANT);
    m_MapRenderElement->OnTransitionInEnd.Add(this, &BackgroundChanger::RestoreMapTransition);
    m_MapRenderElement->FadeIn();
}

void BackgroundChanger::RestoreMapTransition() {
    m_MapRenderElement->OnTransitionInEnd.Remove(this, &BackgroundChanger::RestoreMapTransition);
    m_MapRenderElement->m_TransitionIn = m_RestoreTransition;
}

void BackgroundChanger::ShowStaticSplashBackground(bool show) {
    wantsSky = show;
    if (show) m_SplashBackground->FadeIn();
}

void BackgroundChanger::ShowSky(bool show) {
    if (Ref background = Instance()) background->ShowStaticSplashBackground(show);
}

// Begins to fade the sky out only at the end of a frame, because the next screen may ask for the sky in the same frame.
void BackgroundChanger::LateTick() {
    // A small screen shows fewer pixels than the map's picture has, so only that many are drawn.
    auto* camera = m_CameraBlur->object->Get<engine::Camera>();
    const float part = std::min(1.0f, std::max(float(engine::Screen::width) / float(camera->target->Width()),
                                               float(engine::Screen::height) / float(camera->target->Height())));
    camera->viewport = m_MapPicture->uvRect = {0, 0, part, part};
    if (!wantsMap) m_MapRenderElement->FadeOut();
    if (!wantsSky) m_SplashBackground->FadeOut();
    for (const Ref<SceneObject>& view : m_MapViews) view->SetActive(m_MapRenderElement->IsShown() || m_MapRenderElement->m_TransitionActive);
}

} // namespace Vask
