#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/DatabaseTypes.h"
#include "core/types/StoryTypes.h"

#include <vector>

namespace engine {
class Data;
class FieldReader;
class Image;
class Sprite;
}

namespace Vask {

/// Somebody's faces. A character's template only lists them; the one in the dialogue box takes them over and shows them.
class DialoguePortraitObject : public Component {
public:
    struct FrameBasedFaceExpression {
        Ref<engine::Sprite> frameSprite;
        float frameDuration = 1;            // seconds
        bool nods = false;                  // the head goes down with it
    };
    struct FaceExpression {
        Ref<engine::Sprite> baseFaceSprite, overlayFaceSprite;
        PortraitExpression expressionType = PortraitExpression::DEFAULT;
        float overlayFadeRate = 0;          // above 0 the overlay pulses: so many seconds up, to as much alpha
        std::vector<FrameBasedFaceExpression> frameBasedSprites;
        float framesPerSecond = 1;          // for those who edit content
    };

    Ref<engine::Image> portraitImage, overlayImage;
    CharacterIdentity characterIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
    Ref<engine::Sprite> defaultPortraitSprite;      // for an expression that somebody does not have
    std::vector<FaceExpression> faceExpressions{1};

    void SetExpression(PortraitExpression expressionType);
    const FaceExpression* GetExpression(PortraitExpression expressionType) const;

    void Tick() override;

    /// Authors write `faces: portraits/dorran` for all expressions, from that sprite with its _talk, _blink, _angry and _glow.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);

private:
    void Nod(bool isDown, float step);

    FaceExpression shown;
    float nod = 0;                          // how far the head is down
    float overlayFadeTimer = 0, animationTimer = 0;
    std::size_t animationIndex = 0;
};

} // namespace Vask
