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

/// A character's faces. In a character's template it only lists them; in the dialogue box it takes over the speaker's and shows them.
class DialoguePortraitObject : public Component {
public:
    struct FrameBasedFaceExpression {
        Ref<engine::Sprite> frameSprite;
        float frameDuration = 1;            // seconds
        bool nods = false;                  // the head is lowered while this frame is shown
    };
    struct FaceExpression {
        Ref<engine::Sprite> baseFaceSprite, overlayFaceSprite;
        PortraitExpression expressionType = PortraitExpression::DEFAULT;
        /// Above 0 the overlay pulses. The value is both its highest alpha and the seconds that it takes to get there.
        float overlayFadeRate = 0;
        std::vector<FrameBasedFaceExpression> frameBasedSprites;
        float framesPerSecond = 1;          // not used: each frame has its own duration
    };

    Ref<engine::Image> portraitImage, overlayImage;
    CharacterIdentity characterIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
    Ref<engine::Sprite> defaultPortraitSprite;      // for expressions that are not listed
    std::vector<FaceExpression> faceExpressions{1};

    void SetExpression(PortraitExpression expressionType);
    const FaceExpression* GetExpression(PortraitExpression expressionType) const;

    void Tick() override;

    /// Replaces `faces: portraits/dorran` in a template by all expressions. They are made of that sprite and of those with _talk,
    /// _blink, _angry and _glow behind its name.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);

private:
    void Nod(bool isDown, float step);

    FaceExpression shown;
    float nod = 0;                          // canvas units by which the head is down
    float overlayFadeTimer = 0, animationTimer = 0;
    std::size_t animationIndex = 0;
};

} // namespace Vask
