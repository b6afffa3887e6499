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

/// Where people talk during a level. It slides in with a face and a line, shows the other lines of its queue one by one, and
/// slides out. Only lines for which the EventDataPreloader has made a text can be read.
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
        bool crowTransmission = false;          // the crows speak in the speaker's place
        float vocalDelay = 0;                   // seconds
    };
    /// The text of a line, made by the EventDataPreloader while the level loads.
    struct DialogueTextPoolObject {
        Ref<engine::RectTransform> dialogueRect;
        Ref<engine::Text> dialogueTextField;
        std::string makroID;                    // the key of its text
        std::string textParameter;              // placeholder in the text for the name of the language; may be empty
        Ref<engine::Outline> outlineComponent;  // this and the next are null if the template has none
        Ref<engine::CanvasGroup> canvasGroup;

        /// Writes the text in the player's language, and lays it out.
        void Write() const;
    };

    Ref<engine::RectTransform> dialogueBoxRect, portraitObjectRect;
    Ref<engine::Image> characterImage, characterImageBG, dialogueBoxBackground;
    Ref<DialoguePortraitObject> portraitObjectHolder;
    Ref<engine::Text> textField;                // at first the place for lines; later the line that is shown
    Ref<SceneObject> portraitHolder, transmissionIssuesHolder;
    Color dialogueBoxDefaultColor{27 / 255.0f, 28 / 255.0f, 10 / 255.0f, 1};
    Color dialogueBoxCrowColor{1, 0, 0.75f, 1};
    Ref<engine::Template> speakerFxObject;

    bool dialogueIsActive = false;              // from the first line until the box has left

    /// Called once per level.
    void Initialize();
    /// Makes the box narrower if only `width` is free at the lower edge, in the box's own units. Its lines then break earlier.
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
