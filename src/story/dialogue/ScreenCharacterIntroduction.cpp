/*
 * Plays a short introduction of a character over a running level. InitializeScreen stores the
 * template's layout and prepares a spotlight under the camera, so it has to run first.
 * SetupCharacterIntroduction then fills in pictures, name and staging, and Show starts the Play
 * routine, which slides the parts in, holds the battle, settles the portrait and slides everything
 * out again. HoldBattle and LetBattleGoOn are a pair tied together by isGrey: whether Play runs to
 * its end, a skip closes the screen or Show starts anew, the second one undoes what the first one
 * changed.
 */
#include "story/dialogue/ScreenCharacterIntroduction.h"

#include "audio/Sounds.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "database/events/EventData_Story.h"
#include "database/pilots/CharacterData.h"
#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/text/Utf.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "hud/labels/GradientMesh.h"
#include "input/vibration/VibrationManager.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/text/Language.h"
#include "story/text/PlayerLanguage.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(ScreenCharacterIntroduction, IngameScreen, screenRect, labelRect, portraitRect, bannerImage, portraitBox, portraitImage,
       firstLabel, secondLabel, spotlightFxPrefab, fontScaleMod, zoomHolder, zoomImage, portraitZoomStartPos, zoomScaleStart)

namespace {

constexpr float TRANSITION_TIME = 0.25f, TRANSITION_ZOOMED_IN_DURATION = 0.75f;     // seconds
constexpr float DEFAULT_GREY_VALUE = -0.2f;
// HoldBattle slows the battle to this scale, and Play speeds the spotlight's particles up by its
// reciprocal, so the two have to share one value.
constexpr float heldTimeScale = 0.01f;

// Sets the sign from the absolute value, so repeated calls for one side change nothing: for the
// left side, both 1.5 and -1.5 become -1.5.
void TurnTo(SceneObject& widget, bool rightSide) {
    const Vec3 scale = widget.LocalScale();
    widget.SetLocalScale({rightSide ? std::abs(scale.x) : -std::abs(scale.x), scale.y, 1});
}

} // namespace

void ScreenCharacterIntroduction::InitializeScreen() {
    screenTypeID = IngameScreenType::CHARACTER;
    // These places are read before anything moves. Later steps compute from them and not from the
    // current positions, so each introduction starts from the same layout.
    screenRectPosDefault = screenRect->AnchoredPosition();
    bannerDefaultPos = bannerImage->Rectangle().AnchoredPosition();
    labelDefaultPos = labelRect->AnchoredPosition();
    labelsDefaultPos = {firstLabel->Rectangle().AnchoredPosition(), secondLabel->Rectangle().AnchoredPosition()};
    portraitDefaultPos = portraitRect->AnchoredPosition();
    portraitDefaultScale = portraitRect->object->LocalScale();

    // The spotlight hangs on the camera and not on this screen, which is why Close has to switch
    // it off separately.
    spotlightFxObject = engine::Instantiate(spotlightFxPrefab->Root(), CameraSystem::Instance()->gameCamera->object);
    spotlightFxObject->SetActive(false);
    // The object has just been deactivated, hence WithInactive. The speeds are stored because
    // SetSpotlightSpeed overwrites them.
    for (auto* particles : spotlightFxObject->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive))
        spotlightFxSystems.emplace_back(particles, particles->simulationSpeed);
    IngameScreen::InitializeScreen();
}

// ---- set-up

std::array<std::string, 2> ScreenCharacterIntroduction::SplitName(std::string name, int splitIndex, int extraSpaces) {
    constexpr std::string_view dot = "・";      // stands between the words of foreign names in Japanese
    // The dot takes three bytes in UTF-8. Two are erased and the remaining one is overwritten with
    // a blank, so the code below has a single separator to look for.
    for (std::size_t at; (at = name.find(dot)) != name.npos;) name.erase(at + 1, dot.size() - 1)[at] = ' ';
    std::size_t split = name.npos;
    int words = 0;
    // Stops advancing at blank number splitIndex, or takes the last blank if there are fewer or
    // splitIndex is not positive. "A B C" becomes "A" and "B C" for 1, but "A B" and "C" for 0.
    for (std::size_t blank = name.find(' '); blank != name.npos; blank = name.find(' ', blank + 1))
        if (splitIndex <= 0 || ++words <= splitIndex) split = blank;
    // A single word goes to the second line and leaves the first one empty.
    if (split == name.npos) return {"", name};
    // With splitIndex 0 and two extra spaces, each blank in the first line becomes three. Negative
    // extra spaces count as none.
    const int gap = 1 + (splitIndex == 0 ? std::max(extraSpaces, 0) : 0);
    std::string first;
    for (const char letter : name.substr(0, split)) first.append(std::size_t(letter == ' ' ? gap : 1), letter);
    return {first, name.substr(split + 1)};
}

void ScreenCharacterIntroduction::SetupCharacterIntroduction(const CharacterData& character, const EventData_CharacterIntroduction& staging) {
    // This is only the wait after the portrait has settled, not the whole running time. An
    // eventDuration of 3 gives 2.5 seconds, and anything below 1 gives 0.5.
    totalShowTime = std::max(0.5f, staging.eventDuration - 0.5f);
    greyValue = staging.greyValue;
    asBoss = staging.asBoss;
    asZoom = staging.asZoomIntro;

    SetupLabels(character);
    SetupSpotlight(staging);
    TurnTo(*screenRect->object, staging.rightSide);
    TurnTo(*labelRect->object, staging.rightSide);      // mirrors the name back, so that it can be read
    bannerImage->color = character.bannerColor;
    portraitBox->color = character.characterPortraitBoxColor;
    portraitImage->sprite = character.portraitImageDialogue;
    // For the close-up this picture is only made transparent, because Play still uses its scale as
    // the goal for zoomImage.
    portraitImage->color = {1, 1, 1, asZoom ? 0.0f : 1.0f};

    zoomHolder->SetActive(asZoom);
    zoomImage->sprite = character.portraitImageZoom ? character.portraitImageZoom : character.portraitImageDialogue;
    // Has to follow the choice of the sprite, since the native size comes from it.
    zoomImage->SetNativeSize();
    zoomImage->object->SetLocalScale(zoomScaleStart);
}

void ScreenCharacterIntroduction::SetupLabels(const CharacterData& character) {
    const auto& all = character.characterLabelData;
    // Without label data there is nothing to index, so a default style is used.
    const auto style = all.empty() ? CharacterData::CharacterLabelData()
                                   : all[std::size_t(character.GetLabelDataIndex(PlayerLanguage().value_or(Languages::ENGLISH)))];
    const auto lines = SplitName(Language::Get(character.characterNameMakroString), style.splitIndex, style.characterFontExtraSpaces);
    for (std::size_t i = 0; i < lines.size(); ++i) {
        engine::Text& label = i == 0 ? *firstLabel : *secondLabel;
        label.text = engine::ToUpper(lines[i]);
        label.fontSize = label.maxSize = float(style.characterFontSizes[i]);
        if (!style.characterFont.empty()) label.font = style.characterFont;
        label.color = character.useGradient ? Color() : character.characterFontColor;
        // The offset is added to the stored place, so offsets of successive characters don't add
        // up.
        label.Rectangle().SetAnchoredPosition(labelsDefaultPos[i] + style.characterFontOffsets[i]);
        if (auto* gradient = label.object->Get<GradientMesh>()) {
            gradient->SetEnabled(character.useGradient);
            gradient->effectGradient = character.characterFontGradient;
        }
        // Outlines are found as shadows too, and the cast decides which half of the style applies.
        // An outline strength of 4 with a fontScaleMod of 2 gives a distance of 2.
        for (engine::Shadow* effect : label.object->GetAll<engine::Shadow>()) {
            const bool isOutline = dynamic_cast<engine::Outline*>(effect);
            effect->SetEnabled(isOutline ? style.useOutline : style.useShadow);
            effect->effectColor = isOutline ? style.characterFontOutlineColor : style.characterFontShadowColor;
            effect->effectDistance = (isOutline ? Vec2(float(style.characterFontOutlineStrength)) : style.characterFontShadowPosition) / fontScaleMod;
        }
    }
}

void ScreenCharacterIntroduction::SetupSpotlight(const EventData_CharacterIntroduction& staging) {
    showSpotlight = staging.spotLight;
    spotlightFxObject->SetActive(false);
    spotlightFxObject->SetLocalPosition(Vec3(staging.spotLightOffset, 9));
    spotlightFxObject->SetLocalScale(float(CameraSystem::Instance()->currentAltitude->scaleFactor));
    const SortingLayers layer = LayerManager::GetSortingLayerForALtitude(ALTITUDE::GetAltitudeFromEnum(staging.characterAltitude));
    for (const auto& [particles, speed] : spotlightFxSystems) particles->sortingLayer = LayerManager::GetSortingLayerID(layer, RelativeSorting::BOTTOM);
}

// ---- the introduction

void ScreenCharacterIntroduction::Show() {
    // A routine stopped halfway can't release the battle any more, so LetBattleGoOn does it here
    // before the new one starts.
    StopAll();
    LetBattleGoOn();
    Ref bars = CinematicBarsController::OfLevel();
    const bool isFramed = bars && bars->GetCurrentBarState() != CinematicBarState::INACTIVE;
    screenRect->SetAnchoredPosition(screenRectPosDefault + Vec2(0, isFramed ? bars->GetBarHeight() : 0));
    ShowScreen(ScreenTransitionType::INSTANT);
    Start(Play());
}

// Runs on the game UI clock, while HoldBattle slows the clocks of gameplay and player. Up to the
// long wait it takes about 0.25 + 0.1 + 0.25 = 0.6 seconds, and a close-up puts 0.25 + 0.75 = 1
// second before that.
Routine ScreenCharacterIntroduction::Play() {
    const VaskTimeInformation& clock = VaskTime::gameUITimeInfo;
    const auto& curves = VibrationManager::Curves().eventData;
    const Vec2 startPos = asZoom ? Vec2(portraitZoomStartPos) : portraitDefaultPos;
    // A close-up starts at twice the normal scale. Otherwise the scale is 0, so the portrait stays
    // invisible until the settle loop.
    const Vec3 startScale = portraitDefaultScale * (asZoom ? 2.0f : 0.0f);
    SceneObject& portrait = *portraitRect->object;

    Slide(-1);
    portraitRect->SetAnchoredPosition(startPos);
    portrait.SetLocalScale(0);
    Sounds::PlayInterface(asBoss ? SoundFxLabel::Introduction_Boss_Start : SoundFxLabel::Introduction_Character_Start);
    VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, curves.layerChangeAscending, curves.layerChangeDescending);
    if (asZoom) {
        for (Tween grow(clock, TRANSITION_TIME); grow; co_await grow.Next()) portrait.SetLocalScale(startScale * grow.Part());
        co_await WaitOn(clock, TRANSITION_ZOOMED_IN_DURATION);
    }

    for (Tween slide(clock, TRANSITION_TIME); slide; co_await slide.Next()) Slide(slide.Part() - 1);
    HoldBattle();
    co_await WaitOn(clock, 0.1f);
    // 1 / 0.01 = 100 cancels the time scale of the held battle, so the spotlight moves at its
    // normal speed. LetBattleGoOn sets the factor back to 1.
    SetSpotlightSpeed(1 / heldTimeScale);
    spotlightFxObject->SetActive(showSpotlight);
    for (Tween settle(clock, TRANSITION_TIME); settle; co_await settle.Next()) {
        portrait.SetLocalScale(engine::Lerp(startScale, portraitDefaultScale, settle.Part()));
        portraitRect->SetAnchoredPosition(engine::Lerp(startPos, portraitDefaultPos, settle.Part()));
        zoomImage->object->SetLocalScale(engine::Lerp(zoomScaleStart, portraitImage->object->LocalScale(), settle.Part()));
    }
    co_await WaitOn(clock, totalShowTime);

    Sounds::PlayInterface(asBoss ? SoundFxLabel::Introduction_Boss_End : SoundFxLabel::Introduction_Character_End);
    VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, asBoss ? curves.characterIntroBossB : curves.characterIntroB, VibrationManager::ALL_PLAYERS);
    LetBattleGoOn();
    for (Tween slide(clock, TRANSITION_TIME); slide; co_await slide.Next()) {
        Slide(slide.Part());
        portrait.SetLocalScale(portraitDefaultScale * (1 - slide.Part()));
    }
    Close();
}

/// Moves banner and name in opposite directions. With an `offset` of 0 they are in their places, with -1 or 1 off the screen.
void ScreenCharacterIntroduction::Slide(float offset) {
    // With a width of 800 and an offset of -1, the banner stands 1600 to the left of its place and
    // the name 1600 to the right.
    const Vec2 way{2 * screenRect->Width() * offset, 0};
    bannerImage->Rectangle().SetAnchoredPosition(bannerDefaultPos + way);
    labelRect->SetAnchoredPosition(labelDefaultPos - way);
}

void ScreenCharacterIntroduction::Tick() {
    if (SkipHandler::IsSkippingActive(true)) Close();
}

void ScreenCharacterIntroduction::Close() {
    if (spotlightFxObject) spotlightFxObject->SetActive(false);
    HideScreen(ScreenTransitionType::INSTANT);
    // Deactivation leads to OnDeactivated, which releases the battle if it is still held.
    object->SetActive(false);
}

void ScreenCharacterIntroduction::HoldBattle() {
    isGrey = true;
    CameraSystem::Instance()->SetBlackAndWhite(true, greyValue);
    // During a skip only the grey is applied. The time changes stay empty, and LetBattleGoOn
    // recognises this case by them.
    if (SkipHandler::IsSkippingActive()) return;
    gameplayTimeChange = VaskTime::gameplayAndFX.ChangeTimeScale(heldTimeScale, -1, -1);
    playerTimeChange = VaskTime::player.ChangeTimeScale(heldTimeScale, -1, -1);
    VibrationManager::TogglePaused(true);
}

void ScreenCharacterIntroduction::LetBattleGoOn() {
    // Clearing the flag while testing it makes further calls harmless, which matters because Play,
    // Show and OnDeactivated all call this.
    if (!std::exchange(isGrey, false)) return;
    if (Ref camera = CameraSystem::Instance()) camera->SetBlackAndWhite(false, DEFAULT_GREY_VALUE);
    SetSpotlightSpeed(1);
    // Vibrations were paused only together with the time change, so without one there is nothing
    // to resume.
    if (!gameplayTimeChange) return;
    VaskTime::gameplayAndFX.EndModification(std::exchange(gameplayTimeChange, nullptr));
    VaskTime::player.EndModification(std::exchange(playerTimeChange, nullptr));
    VibrationManager::TogglePaused(false);
}

void ScreenCharacterIntroduction::SetSpotlightSpeed(float factor) {
    // Multiplies the stored speed and not the current one, so a factor of 1 restores the
    // template's speed exactly.
    for (const auto& [particles, speed] : spotlightFxSystems)
        if (particles) particles->simulationSpeed = speed * factor;
}

} // namespace Vask
