/*
 * Presents one DLC with its logo, feature lines, a gallery of pictures and films, and a way to the
 * store. InitializeScreen copies the DLC's metadata from the database into meta, and the gallery,
 * the player and the store call all work from that copy. SelectMediaAsset is where currentMedia
 * changes, and it refreshes the thumbnails, frames, arrows, picture and hints to match. A film's
 * image replaces the still only when the player reports through StateChanged that it is playing.
 * The mouse comes in through the handlers that ConnectControls sets up and the pad through Tick,
 * and both lead to the same actions.
 */
#include "frontend/screens/campaign/DlcPromoScreenManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "content/DLCUtil.h"
#include "content/platform/StoreManager.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/GlobalData.h"
#include "engine/content/Template.h"
#include "engine/draw/Texture.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioMixer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuElement.h"
#include "frontend/widgets/MenuInput.h"
#include "input/ButtonSwapper.h"
#include "input/InputMaster.h"
#include "save/profile/SaveProfile.h"
#include "story/text/NorviLocalize.h"

namespace Vask {

using FeatureElement = DlcPromoScreenManager::FeatureElement;
using SmallImageCanvas = DlcPromoScreenManager::SmallImageCanvas;
using LargeImageCanvas = DlcPromoScreenManager::LargeImageCanvas;
using FullImageCanvas = DlcPromoScreenManager::FullImageCanvas;

FIELDS(ClickArrow, Component, arrow, buttonSwapper)
FIELDS(FeatureElement, void, label, background)
FIELDS(SmallImageCanvas, void, Content, Frame, VideoHint)
FIELDS(LargeImageCanvas, void, Content, VideoHint, FrameLeft, FrameRight, FrameTop, FrameBottom)
FIELDS(FullImageCanvas, void, Parent, Content, VideoHint)
FIELDS(DlcPromoScreenManager, CanvasManager, backgroundImage, logoAnchor, featureElements, smallImages, largeImage, fullImage, videoPlayer,
       frameColorSelected, frameColorDeselected, highlightColor, leftClickArrow, rightClickArrow, fullScreenLeftClickArrow,
       fullScreenRightClickArrow, backClickButton, playClickButton, maximizeClickButton, storeClickButton, minimizeClickButton, storeNotice)

// ---- an arrow

void ClickArrow::Initialize(Color newHighlightColor) {
    using enum engine::PointerEventKind;
    if (!arrow) arrow = object->Get<engine::Image>();
    // The resting colour is taken from the image as it is now, so this has to run before anything
    // tints the arrow.
    defaultColor = arrow->color;
    highlightColor = newHighlightColor;
    for (engine::PointerEventKind kind : {Enter, Exit, Click}) object->GetOrAdd<engine::EventTrigger>()->Add(kind, this, &ClickArrow::OnPointer);
}

void ClickArrow::OnPointer(const engine::PointerEvent& event) {
    if (event.kind == engine::PointerEventKind::Click) {
        MainMenuSoundHandler::PlayButton();
        // A click leaves the colour alone, since the pointer is still over the arrow.
        return clickEvent();
    }
    arrow->color = event.kind == engine::PointerEventKind::Enter ? highlightColor : defaultColor;
}

void ClickArrow::Enable(bool enable) {
    auto* group = object->GetOrAdd<engine::CanvasGroup>();
    // The arrow is hidden by its alpha while its object stays active, so it must also stop
    // blocking rays, or it would catch clicks unseen. `enabled` has to be set before
    // ShowGamepadButton reads it.
    enabled = group->interactable = group->blocksRays = enable;
    group->alpha = enable ? 1 : 0;
    ShowGamepadButton(enable);
}

void ClickArrow::ShowGamepadButton(bool show) {
    if (!buttonSwapper) return;
    // A request to show is granted only for an enabled arrow and only if the last input was not
    // the keyboard. In any other case the button is hidden.
    if (show && enabled && InputMaster::LastInputType() != InputType::KEYBOARD) buttonSwapper->ShowButton();
    else buttonSwapper->HideButton();
}

// ---- setting the screen up

static void PaintWith(const Ref<engine::Image>& image, const Ref<engine::Sprite>& sprite) {
    // Without a sprite, the image keeps the look it already has.
    if (!image || !sprite) return;
    image->sprite = sprite;
    image->color = Color();
}

void DlcPromoScreenManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    // Read before the base call, which can change m_IsInitialized. The set-up below must run only
    // once, since it adds handlers and instantiates the logo.
    const bool isFirst = !m_IsInitialized;
    CanvasManager::Initialize(forceReinitialize, tagReference);
    if (!isFirst) return;
    ConnectControls();
    InitializeScreen(PromotedContent());
}

void DlcPromoScreenManager::ConnectControls() {
    using Screen = DlcPromoScreenManager;
    // The arrows of the normal and the full-screen view share their callbacks: both left ones go
    // back, both right ones go on.
    for (const Ref<ClickArrow>& arrow : {leftClickArrow, fullScreenLeftClickArrow, rightClickArrow, fullScreenRightClickArrow}) {
        arrow->Initialize(highlightColor);
        arrow->RegisterClickEvent({this, arrow == leftClickArrow.Get() || arrow == fullScreenLeftClickArrow.Get() ? &Screen::SelectPreviousMedia : &Screen::SelectNextMedia});
    }
    for (const Ref<engine::RawImage>& picture : {largeImage.Content, fullImage.Content})
        picture->object->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &Screen::OnPictureClick);
    backClickButton->Initialize({this, &Screen::OnBackButtonClick}, highlightColor);
    maximizeClickButton->Initialize({this, &Screen::ToggleFullScreen}, highlightColor);
    minimizeClickButton->Initialize({this, &Screen::ToggleFullScreen}, highlightColor);
    playClickButton->Initialize({this, &Screen::PlayPauseIfVideo}, highlightColor);
    storeClickButton->Initialize({this, &Screen::OpenStore}, highlightColor);
    for (const Ref<ClickButton>& button : Buttons()) button->ConnectClickButtons(Buttons());
    videoPlayer->StateChanged.Add(this, &Screen::OnVideoStateChanged);
}

void DlcPromoScreenManager::InitializeScreen(DLC dlc) {
    const GlobalData* global = DatabaseLoadingHelper::Instance()->GetGlobalData();
    if (global)
        if (const auto found = std::ranges::find(global->promoMetaData, dlc, &DlcPromoMetaData::Dlc); found != global->promoMetaData.end()) meta = *found;
    // Has to come before the screen is filled: SelectMediaAsset(0) below reads the first media
    // asset without checking that there is one.
    if (!IsUsable()) throw std::invalid_argument("No meta found for dlc " + DLCUtil::DLCName(dlc));

    PaintWith(backgroundImage, meta.BackgroundImage);
    if (meta.LogoPrefab) engine::Instantiate(meta.LogoPrefab->Root(), logoAnchor.Get());
    std::size_t slot = 0;
    for (std::size_t line = 0; line < meta.FeatureLineMacros.size() && slot < featureElements.size(); ++line) {
        if (meta.FeatureLineMacros[line].empty()) continue;
        const FeatureElement& feature = featureElements[slot++];
        feature.label->makroName = meta.FeatureLineMacros[line];
        feature.label->SetMakro();
        PaintWith(feature.background, line % 2 ? meta.FeatureBackground2 : meta.FeatureBackground1);
    }
    PaintWith(largeImage.FrameLeft, meta.LargeFrameLeft);
    PaintWith(largeImage.FrameRight, meta.LargeFrameRight);
    PaintWith(largeImage.FrameTop, meta.LargeFrameTop);
    PaintWith(largeImage.FrameBottom, meta.LargeFrameBottom);
    UpdateSmallImages(0);
    SelectMediaAsset(0);
}

// ---- the gallery

void DlcPromoScreenManager::UpdateSmallImages(int offset) {
    currentMediaOffset = offset;
    // Stops at whichever runs out first, the slots or the assets. Slots left over are not touched.
    for (std::size_t slot = 0, index = std::size_t(offset); slot < smallImages.size() && index < meta.MediaAssets.size(); ++slot, ++index) {
        smallImages[slot].VideoHint->SetActive(IsVideo(int(index)));
        PaintWith(smallImages[slot].Content, meta.MediaAssets[index].SmallImage);
    }
}

// A film goes on playing while the player looks at pictures.
void DlcPromoScreenManager::SelectMediaAsset(int index) {
    // Choosing a film stops the one that is running, even if it is the same, because there is a
    // single player for all of them.
    if (IsVideo(index)) StopVideo();
    currentMedia = index;
    const int slots = int(smallImages.size());
    // Moves the row of thumbnails only as far as needed to keep the selection in it. With 4 slots
    // and offset 0, index 5 gives clamp(0, 2, 5) = 2, so the row shows 2 to 5; going back to 3
    // gives clamp(2, 0, 3) = 2 and nothing moves. There must be at least one slot, or the lower
    // bound would exceed the upper.
    UpdateSmallImages(std::clamp(currentMediaOffset, index - slots + 1, index));
    for (int slot = 0; slot < slots; ++slot)
        smallImages[std::size_t(slot)].Frame->color = slot == index - currentMediaOffset ? frameColorSelected : frameColorDeselected;
    ShowArrows();
    ShowStill();
    for (SceneObject* hint : {largeImage.VideoHint.Get(), fullImage.VideoHint.Get()}) hint->SetActive(IsVideo(index));
}

// The first picture always has an arrow to the next, even if there is no other picture.
void DlcPromoScreenManager::ShowArrows() {
    const bool hasPrevious = currentMedia > 0, hasNext = !hasPrevious || currentMedia + 1 < int(meta.MediaAssets.size());
    leftClickArrow->Enable(hasPrevious);
    rightClickArrow->Enable(hasNext);
    // These depend on the view as well as on the position, so ToggleFullScreen has to call this
    // method too.
    fullScreenLeftClickArrow->Enable(IsInFullScreen() && hasPrevious);
    fullScreenRightClickArrow->Enable(IsInFullScreen() && hasNext);
}

void DlcPromoScreenManager::ShowStill() {
    // The sprite may cover just a part of its texture, so its rectangle goes along. An asset
    // without a large image leaves the previous picture in place.
    if (const Ref<engine::Sprite> still = meta.MediaAssets[std::size_t(currentMedia)].LargeImage) ShowPicture(still->texture.Get(), still->TextureRect());
}

void DlcPromoScreenManager::ShowPicture(engine::Texture* texture, Rect part) {
    // Both views get the same picture at once, so switching to full screen needs no refresh.
    for (const Ref<engine::RawImage>& view : {largeImage.Content, fullImage.Content}) {
        view->texture = texture;
        view->uvRect = part;
        view->color = Color();
    }
}

void DlcPromoScreenManager::SelectNextMedia() {
    // Does nothing on the last asset, which also covers the arrow shown beside a single picture.
    if (currentMedia + 1 < int(meta.MediaAssets.size())) SelectMediaAsset(currentMedia + 1);
}

void DlcPromoScreenManager::SelectPreviousMedia() {
    if (currentMedia > 0) SelectMediaAsset(currentMedia - 1);
}

void DlcPromoScreenManager::ToggleFullScreen() {
    // Switches the state first; all the lines below read the new one.
    IsInFullScreen() ? fullScreen.Close() : fullScreen.Open();
    fullImage.Parent->alpha = IsInFullScreen() ? 1 : 0;
    // At zero alpha the full-screen view is still there, so it has to let clicks through to the
    // controls behind it.
    fullImage.Parent->blocksRays = IsInFullScreen();
    if (IsInFullScreen()) minimizeClickButton->EnableClickButton(InputMaster::LastInputType() == InputType::KEYBOARD);
    else minimizeClickButton->Hide();
    ShowArrows();
}

// ---- the film

void DlcPromoScreenManager::PlayPauseIfVideo() {
    if (!IsUp() || !IsVideo(currentMedia)) return;
    // A film that is still loading starts by itself.
    if (videoIsPlaying && videoPlayer->CurrentState != VideoState::PLAYING) return;
    if (videoPlayer->CurrentState == VideoState::PLAYING) return PauseVideo();
    SetVideoIsPlaying(true);
    // A paused film goes on where it stopped. In the other states, the path and the sound are set
    // and the film is loaded from the start.
    if (videoPlayer->CurrentState == VideoState::PAUSED) return videoPlayer->ResumePlayback();
    const DlcPromoMetaData::MediaMetaData& film = meta.MediaAssets[std::size_t(currentMedia)];
    videoPlayer->videoStreamingPath = film.VideoPath;
    videoPlayer->audioClip = film.AudioClip;
    videoPlayer->useSeparateAudio = bool(film.AudioClip);
    videoPlayer->PreloadAndStartPlayback();
}

void DlcPromoScreenManager::PauseVideo() {
    if (!IsVideo(currentMedia) || videoPlayer->CurrentState != VideoState::PLAYING) return;
    SetVideoIsPlaying(false);
    videoPlayer->PausePlayback();
}

void DlcPromoScreenManager::SetVideoIsPlaying(bool isPlaying) {
    // Holds what is wanted, not what the player has reached: it is already true while the film
    // loads, when CurrentState is not yet PLAYING.
    videoIsPlaying = isPlaying;
    for (SceneObject* hint : {largeImage.VideoHint.Get(), fullImage.VideoHint.Get()}) hint->SetActive(!isPlaying && IsVideo(currentMedia));
    Ref mixer = GlobalController::Instance()->realAudioMixer;
    // Both music volumes drop to -80 while a film is wanted, and return to the value from the
    // player's options when it pauses or stops.
    for (const char* volume : {"OptionsMusic_0", "OptionsMusic_1"})
        if (mixer) mixer->Set(volume, isPlaying ? -80 : MainMenuController::Profile()->optionsValues.m_MusicVolume);
}

void DlcPromoScreenManager::StopVideo() {
    // Relies on the order of the enum: in the states up to UNINITIALIZED there is nothing to stop,
    // and the music volume is left alone.
    if (videoPlayer->CurrentState <= VideoState::UNINITIALIZED) return;
    videoPlayer->StopAll();
    videoPlayer->StopPlayback();
    SetVideoIsPlaying(false);
    // The views may still show the player's render texture, so the still is put back.
    ShowStill();
}

void DlcPromoScreenManager::OnVideoStateChanged(VideoState, VideoState to) {
    // Until the film is playing, the still stays in view. If a picture is selected by then, the
    // film must not replace it. The rectangle covers the whole render texture.
    if (to == VideoState::PLAYING && IsVideo(currentMedia)) ShowPicture(videoPlayer->defaultRenderTexture.Get(), {0, 0, 1, 1});
}

// ---- the store

void DlcPromoScreenManager::OpenStore() {
    if (IsInFullScreen()) return;
    // Stands in when there is no default user, because the store call takes a profile in any case.
    const UserManager::Profile nobody("", "", 0);
    const UserManager::Profile* user = UserManager::Instance().DefaultUser();
    StoreManager::Instance().OpenStoreDlc(meta.Dlc, user ? *user : nobody);
    // While a notice is running, another press opens the store again but starts no second notice.
    if (storeNotice && !notice) notice = Start(ShowStoreNotice());
}

Routine DlcPromoScreenManager::ShowStoreNotice() {
    storeNotice->FadeIn();
    // Counted from the start of the fade-in, which is not awaited.
    co_await Seconds(2.5);
    storeNotice->FadeOut();
}

// ---- opening and closing

void DlcPromoScreenManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    InputMaster::InputTypeChanged.AddUnique(this, &DlcPromoScreenManager::OnLastInputChanged);
    // Each opening starts at the first asset. This also enables the arrows that TransitionOut
    // disabled, which must happen before the next line, since a disabled arrow refuses to show its
    // pad button.
    SelectMediaAsset(0);
    OnLastInputChanged(InputMaster::LastInputType());
}

void DlcPromoScreenManager::OnLastInputChanged(InputType newInput) {
    for (const Ref<ClickButton>& button : Buttons()) button->EnableClickButton(newInput != InputType::GAMEPAD);
    for (const Ref<ClickArrow>& arrow : {leftClickArrow, rightClickArrow}) arrow->ShowGamepadButton(newInput == InputType::GAMEPAD);
}

void DlcPromoScreenManager::TransitionOut(const Elements& ignoreElements) {
    InputMaster::InputTypeChanged.Remove(this, &DlcPromoScreenManager::OnLastInputChanged);
    // Needed for more than the picture: stopping a film also gives the music its volume back.
    StopVideo();
    for (const Ref<ClickButton>& button : Buttons()) button->Hide();
    minimizeClickButton->Hide();
    leftClickArrow->Enable(false);
    rightClickArrow->Enable(false);
    CanvasManager::TransitionOut(ignoreElements);
}

void DlcPromoScreenManager::OnBackButtonClick() {
    // In full screen, the B button leads back to the normal view instead, which Tick handles.
    if (!IsInFullScreen() && !IsInTransition()) Leave();
}

void DlcPromoScreenManager::Leave() { MainMenuController::Instance()->ClosePromoScreen(); }

void DlcPromoScreenManager::Tick() {
    using enum GamePadButton;
    CanvasManager::Tick();
    if (!IsUp() || IsInTransition()) return;
    // Comes before the check for blocked input, so the end of a film is noticed even while the
    // player cannot act.
    if (videoPlayer->CurrentState == VideoState::PLAYING && !videoPlayer->IsPlaying()) StopVideo();     // the film has ended
    if (InputBlocked()) return;

    // Plays the button sound along with the test, so a condition that can rule a button out has to
    // stand before the call, as IsInFullScreen does for B. The last branch reads B directly and
    // leaves without this sound.
    const auto isPressed = [](GamePadButton button) {
        const bool isIt = MenuInput::ButtonDown(button);
        if (isIt) MainMenuSoundHandler::PlayButton();
        return isIt;
    };
    if (isPressed(kButtonRightShoulderUpper)) OnShoulder(rightClickArrow);
    else if (isPressed(kButtonLeftShoulderUpper)) OnShoulder(leftClickArrow);
    else if (isPressed(kButtonX)) ToggleFullScreen();
    else if (isPressed(kButtonA)) PlayPauseIfVideo();
    else if (isPressed(kButtonY)) OpenStore();
    else if (IsInFullScreen() && isPressed(kButtonB)) ToggleFullScreen();
    else if (MenuInput::ButtonDown(kButtonB)) OnBackButtonClick();
}

} // namespace Vask
