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

/// Where people talk during a level. It slides in with a face and a line, shows what else has queued up in the same place,
/// and slides out. Only lines for which the preloader has made a text can be read.
class DialogueBox : public Component, public ILocalized {
public:
    /// How a line is said.
    struct DialogueElement {
        std::string textMakro;                  // the key of its text and its voice
        float duration = 0;                     // seconds
        DialogueBoxDirection entryPosition = DialogueBoxDirection::TOP;
        PortraitExpression portraitExpression = PortraitExpression::DEFAULT;
        PortraitPosition portraitPos = PortraitPosition::LEFT;
        bool isGeneralVocal = false;            // one of the lines that everybody has
        bool showSpeakerFx = true;              // the speaker is marked in the battle
        bool playRadioSfx = true;
        bool transmissionFail = false;          // noise in place of the face
        bool crowTransmission = false;          // the crows speak, whoever it seems to be
        float vocalDelay = 0;                   // seconds
    };
    /// A line that the level will need.
    struct DialogueTextPoolObject {
        Ref<engine::RectTransform> dialogueRect;
        Ref<engine::Text> dialogueTextField;
        std::string makroID;                    // the key of its text
        std::string textParameter;              // a name in braces, which stands for that of the language
        Ref<engine::Outline> outlineComponent;  // none, like the next one, where the template has none
        Ref<engine::CanvasGroup> canvasGroup;

        /// In the player's language, and all of it to be seen.
        void Write() const;
    };

    Ref<engine::RectTransform> dialogueBoxRect, portraitObjectRect;
    Ref<engine::Image> characterImage, characterImageBG, dialogueBoxBackground;
    Ref<DialoguePortraitObject> portraitObjectHolder;
    Ref<engine::Text> textField;                // where lines will stand; later the line itself
    Ref<SceneObject> portraitHolder, transmissionIssuesHolder;
    Color dialogueBoxDefaultColor{27 / 255.0f, 28 / 255.0f, 10 / 255.0f, 1};
    Color dialogueBoxCrowColor{1, 0, 0.75f, 1};
    Ref<engine::Template> speakerFxObject;

    bool dialogueIsActive = false;              // from the first line until the box has left

    /// Once a level.
    void Initialize();
    /// So many of its own units are free for it at the lower edge. Where that is narrow its lines break earlier.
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

    // As it is made.
    Ref<engine::RectTransform> textSlot;
    Vec2 initialRectPos, dialogueRectMinSize, portraitOffset;
    float missingWidth = 0;

    Ref<SceneObject> speakerFx;
    engine::PlayedSound vocalSound;
};

} // namespace Vask
