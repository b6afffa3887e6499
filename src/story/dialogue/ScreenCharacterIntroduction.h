#pragma once

#include "core/time/VaskTime.h"
#include "frontend/results/IngameScreenManager.h"

#include <array>
#include <string>

namespace engine {
class Image;
class ParticleSystem;
class RectTransform;
class Template;
class Text;
}

namespace Vask {

class CharacterData;
struct EventData_CharacterIntroduction;

/// Introduces somebody in the middle of a level: a banner and the name slide in, the battle turns grey and almost stands
/// still, and a framed portrait grows to its full size. It is made for the right side, and mirrors itself for the left.
class ScreenCharacterIntroduction : public IngameScreen {
public:
    Ref<engine::RectTransform> screenRect, labelRect, portraitRect;
    Ref<engine::Image> bannerImage, portraitBox, portraitImage;
    Ref<engine::Text> firstLabel, secondLabel;
    Ref<engine::Template> spotlightFxPrefab;
    float fontScaleMod = 1;                 // the widths of the name's outlines and the offsets of its shadows are divided by it
    // The close-up. If the event asks for it, it replaces `portraitImage`: it begins large, and shrinks to that picture's scale.
    Ref<SceneObject> zoomHolder;
    Ref<engine::Image> zoomImage;
    Vec3 portraitZoomStartPos{-690, 400, 0};
    Vec3 zoomScaleStart{0.3f, 0.3f, 1};

    void InitializeScreen() override;
    /// Fills in the character's picture and colours, and the name in the player's language.
    void SetupCharacterIntroduction(const CharacterData& character, const EventData_CharacterIntroduction& staging);
    void Show();
    /// Ends the introduction at once, and with it the slow motion and the grey.
    void Close();

    /// Splits a name into two lines. The first line gets the first `splitIndex` words. If `splitIndex` is 0, it gets all words
    /// but the last, with `extraSpaces` additional spaces between them.
    static std::array<std::string, 2> SplitName(std::string name, int splitIndex, int extraSpaces);

    void Tick() override;
    void OnDeactivated() override { LetBattleGoOn(); }

private:
    void SetupLabels(const CharacterData& character);
    void SetupSpotlight(const EventData_CharacterIntroduction& staging);
    Routine Play();
    void Slide(float offset);
    void HoldBattle();
    void LetBattleGoOn();
    void SetSpotlightSpeed(float factor);

    float totalShowTime = 1;                // seconds
    float greyValue = 0;
    bool asBoss = false, asZoom = false, showSpotlight = false;

    bool isGrey = false;
    TimeScaleChangeTask gameplayTimeChange, playerTimeChange;
    Ref<SceneObject> spotlightFxObject;
    std::vector<std::pair<Ref<engine::ParticleSystem>, float>> spotlightFxSystems;      // with the speeds from their template

    // The screen's layout in its template.
    Vec2 screenRectPosDefault, bannerDefaultPos, labelDefaultPos, portraitDefaultPos;
    std::array<Vec2, 2> labelsDefaultPos;
    Vec3 portraitDefaultScale;
};

} // namespace Vask
