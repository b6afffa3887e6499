/*
 * Shows a speaker's face as a still sprite or a loop of timed frames, with an overlay that may
 * pulse. PrepareSource works on the template's data and spells out one sprite name as a list of
 * expressions. SetExpression copies one of them into `shown` and restarts the timers, and Tick
 * plays that copy. The nod is not reset, so the head moves on smoothly from one expression to the
 * next.
 */
#include "story/dialogue/DialoguePortraitObject.h"

#include "core/time/VaskTime.h"
#include "engine/content/Data.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

#include <algorithm>

namespace Vask {

using FrameBasedFaceExpression = DialoguePortraitObject::FrameBasedFaceExpression;
FIELDS(FrameBasedFaceExpression, void, frameSprite, frameDuration, nods)
using FaceExpression = DialoguePortraitObject::FaceExpression;
FIELDS(FaceExpression, void, baseFaceSprite, overlayFaceSprite, expressionType, overlayFadeRate, frameBasedSprites, framesPerSecond)
FIELDS(DialoguePortraitObject, Component, portraitImage, overlayImage, characterIdentity, defaultPortraitSprite, faceExpressions)

void DialoguePortraitObject::PrepareSource(engine::Data& source, engine::FieldReader&) {
    using engine::Data;
    // Read before the entry is removed, because every name below is built from it.
    const Data calm = source["faces"];
    if (!source.IsMap() || !source.Remove("faces")) return;
    const auto sprite = [&](const char* ending) {
        Data name = calm.Text() + ending;
        name.file = calm.file;
        name.line = calm.line;
        return name;
    };
    // Two or three seconds of syllables, with a blink among them; then the mouth stays shut, and the eyes go on blinking.
    Data syllables = Data::EmptyList();
    // Shuts the eyes for 0.1 seconds, then shows the calm face for the given time.
    const auto blink = [&](float afterwards) {
        syllables.Add(Data::Map{{"frameSprite", sprite("_blink")}, {"frameDuration", 0.1f}});
        syllables.Add(Data::Map{{"frameSprite", calm}, {"frameDuration", afterwards}});
    };
    // Each syllable is 0.08 seconds shut and then open for the listed time, with a nod if that is
    // longer than 0.1. With the blink after the fifth it comes to about 2.1 seconds. The exact
    // comparison works because both sides are the same literal.
    for (const float open : {0.12f, 0.08f, 0.16f, 0.08f, 0.1f, 0.2f, 0.08f, 0.12f, 0.08f, 0.16f}) {
        syllables.Add(Data::Map{{"frameSprite", calm}, {"frameDuration", 0.08f}});
        syllables.Add(Data::Map{{"frameSprite", sprite("_talk")}, {"frameDuration", open}, {"nods", open > 0.1f}});
        if (open == 0.1f) blink(0.04f);
    }
    // The short 0.2 makes a double blink. After the long last pause the frames start over, and the
    // mouth moves again.
    for (const float pause : {1.7f, 2.6f, 0.2f, 3.1f, 2.2f, 60.0f}) blink(pause);

    Data faces = Data::EmptyList();
    faces.Add(Data::Map{{"expressionType", "ANIMATED"}, {"frameBasedSprites", syllables}});
    for (const auto& [mood, face] : {std::pair(std::string("DEFAULT"), calm), std::pair(std::string("ANGRY"), sprite("_angry"))}) {
        faces.Add(Data::Map{{"expressionType", mood}, {"baseFaceSprite", face}});
        faces.Add(Data::Map{{"expressionType", mood + "_HERO"}, {"baseFaceSprite", face}, {"overlayFaceSprite", sprite("_glow")}, {"overlayFadeRate", 1}});
    }
    source.Set("defaultPortraitSprite", calm);
    source.Set("faceExpressions", std::move(faces));
}

// Returns the first match, or null. The pointer leads into faceExpressions and is void once that
// list is replaced.
const FaceExpression* DialoguePortraitObject::GetExpression(PortraitExpression expressionType) const {
    const auto found = std::ranges::find(faceExpressions, expressionType, &FaceExpression::expressionType);
    return found == faceExpressions.end() ? nullptr : &*found;
}

void DialoguePortraitObject::SetExpression(PortraitExpression expressionType) {
    const FaceExpression* face = GetExpression(expressionType);
    // An unlisted expression becomes an empty one: no frames, no overlay, and the default sprite.
    shown = face ? *face : FaceExpression();
    overlayFadeTimer = animationTimer = 0;
    animationIndex = 0;
    if (!shown.frameBasedSprites.empty()) portraitImage->sprite = shown.frameBasedSprites.front().frameSprite;
    else portraitImage->sprite = shown.baseFaceSprite ? shown.baseFaceSprite : defaultPortraitSprite;
    overlayImage->sprite = shown.overlayFaceSprite;
    overlayImage->SetEnabled(bool(shown.overlayFaceSprite));
    // A pulsing overlay starts invisible and is brought up by Tick; a steady one is there at once.
    overlayImage->color = {1, 1, 1, shown.overlayFadeRate > 0 ? 0.0f : 1.0f};
}

void DialoguePortraitObject::Tick() {
    if (VaskTime::isPaused) return;
    const float step = VaskTime::generalUITimeInfo.deltaTime;
    if (shown.overlayFadeRate > 0) {
        // At a rate of 1 the alpha is 0.25 after 0.25 seconds, and 0.5 again after 1.5 on the way
        // down.
        overlayImage->color.a = engine::PingPong(overlayFadeTimer, shown.overlayFadeRate);
        overlayFadeTimer += step;
    }
    const auto& frames = shown.frameBasedSprites;
    // Called without frames, too, so that a head still lowered by the last expression comes up
    // again.
    Nod(!frames.empty() && frames[animationIndex].nods, step);
    if (frames.empty()) return;
    // With ticks of 0.05 seconds, a frame of 0.08 reaches 0.1 after two ticks and gives way in the
    // third. The surplus is not carried over.
    if (animationTimer < frames[animationIndex].frameDuration) {
        animationTimer += step;
        return;
    }
    animationTimer = 0;
    animationIndex = (animationIndex + 1) % frames.size();
    portraitImage->sprite = frames[animationIndex].frameSprite;
}

void DialoguePortraitObject::Nod(bool isDown, float step) {
    constexpr float depth = 4, speed = 40;      // canvas units, and canvas units a second
    // The full nod takes 0.1 seconds. Only the change is added to the position, so the place given
    // by the layout is kept.
    const float before = std::exchange(nod, engine::MoveTowards(nod, isDown ? depth : 0, speed * step));
    engine::RectTransform& head = portraitImage->Rectangle();
    if (nod != before) head.SetAnchoredPosition(head.AnchoredPosition() + Vec2(0, before - nod));
}

} // namespace Vask
