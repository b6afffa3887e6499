#pragma once

#include "audio/SoundInstance.h"
#include "core/types/DatabaseTypes.h"
#include "core/types/StoryTypes.h"
#include "story/text/Language.h"

#include <deque>
#include <string>

namespace engine {
class CanvasGroup;
class Image;
class Outline;
class RectTransform;
class Sprite;
class Template;
class Text;
}

namespace Vask {

class CharacterData;
class DialoguePortraitObject;

/// Shows what characters say during a level. It slides in with the speaker's face and a line of text, shows the lines that wait
/// in its queue one by one, and slides out. The EventDataPreloader makes the texts while the level loads. For a line whose text
/// it has not made, the box shows only the face.
class DialogueBox : public Component, public ILocalized {
public:
    /// How a line is said.
    struct DialogueElement {
        std::string textMakro;                  // the key of its text and its voice
        float duration = 0;                     // seconds
        DialogueBoxDirection entryPosition = DialogueBoxDirection::TOP;
        PortraitExpression portraitExpression = PortraitExpression::DEFAULT;
        PortraitPosition portraitPos = PortraitPosition::LEFT;
        bool isGeneralVocal = false;            // one of the lines that every character has
        bool showSpeakerFx = true;              // the speaker is marked in the battle
        bool playRadioSfx = true;
        bool transmissionFail = false;          // noise in place of the face
        bool crowTransmission = false;          // the voice and colours are those of the character "Crows", not the speaker's
        float vocalDelay = 0;                   // seconds
    };
    /// The text of a line, made by the EventDataPreloader while the level loads.
    struct DialogueTextPoolObject {
        Ref<engine::RectTransform> dialogueRect;
        Ref<engine::Text> dialogueTextField;
        std::string makroID;                    // the key of its text
        /// If the text contains "{NAME}" and this is "NAME", the text says the player's language there, such as "Deutsch".
        std::string textParameter;
        Ref<engine::Outline> outlineComponent;  // this and the next are null if the template has none
        Ref<engine::CanvasGroup> canvasGroup;

        /// Writes the text in the player's language, and lays it out.
        void Write() const;
    };

    Ref<engine::RectTransform> dialogueBoxRect, portraitObjectRect;
    Ref<engine::Image> characterImage, characterImageBG, dialogueBoxBackground;
    Ref<DialoguePortraitObject> portraitObjectHolder;
    Ref<engine::Text> textField;                // the line that is shown; in the template, a text that marks the place for lines
    Ref<SceneObject> portraitHolder, transmissionIssuesHolder;
    Color dialogueBoxDefaultColor{27 / 255.0f, 28 / 255.0f, 10 / 255.0f, 1};
    Color dialogueBoxCrowColor{1, 0, 0.75f, 1};
    Ref<engine::Template> speakerFxObject;

    bool dialogueIsActive = false;              // from the first line until the box has left

    /// Called once per level.
    void Initialize();
    /// Makes the box narrower if it is wider than `width`, the room that the HUD leaves for it at the lower edge of the screen,
    /// in the box's own units. Its lines then break earlier.
    void FitInto(float width);
    void EnqueueDialogue(const CharacterData& speaker, DialogueElement line);
    /// Drops all lines at once, with their sounds.
    void InterruptDialogue();

    void Tick() override;
    void OnTeardown() override { Silence(); }
    void ShowInCurrentLanguage() override;

private:
    enum class State : std::uint8_t { MovingIn, Shown, MovingOut };
    struct QueuedLine : DialogueElement {
        Ref<engine::Sprite> portrait;
        Ref<DialoguePortraitObject> portraitObject;
        CharacterIdentity speakerIdentity;
        Color portraitBgColor;
    };

    const QueuedLine& Line() const { return dialogueElements.front(); }
    void Enter(State state);
    void ShowNextDialogue(bool instant, bool first);
    void EndLine();
    bool MoveDialogueBox();
    void Park();

    void SetupPortrait();
    void SetupText();
    void SetupPos(bool moveIn);
    void SetupSpeakerFX(CharacterIdentity characterIdentity);
    void HideSpeakerFX();
    Routine Speak(QueuedLine line, bool withClick);
    void Silence();

    std::deque<QueuedLine> dialogueElements;    // the first one is shown
    State dialogueTransitionState = State::MovingIn;
    float dialogueTimer = 0;                    // seconds in that state
    Vec2 movingStartPos, movingEndPos;

    // The box's layout in its template.
    Ref<engine::RectTransform> textSlot;
    Vec2 initialRectPos, dialogueRectMinSize, portraitOffset;
    float missingWidth = 0;                     // by which FitInto has narrowed the box

    Ref<SceneObject> speakerFx;
    engine::PlayedSound vocalSound;
};

} // namespace Vask
