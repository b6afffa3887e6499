#pragma once

#include "core/types/InputTypes.h"
#include "engine/object/Event.h"
#include "frontend/popups/Popup.h"
#include "input/HeldInput.h"
#include "input/menus/MenuStack.h"

#include <string>

namespace engine {
class Sprite;
class Text;
}

namespace Vask {

class ClickButton;
class PopupManager;
class TextTypewriteController;

ENUM(IntroductionType, FILECASE, TITLE)

/// Presents a character: either with a personal file, which is stamped and typed out over two pages, or only with the name. Each
/// popup can type out only one file. It finds its labels, pictures and buttons by the names of their objects, and has to be a
/// descendant of the PopupManager that opens it.
class Popup_CharacterIntroduction : public Popup {
public:
    /// What the file says about the character, in the player's language.
    struct File {
        Ref<engine::Sprite> portrait;
        std::string title, charName, charNickname, birthday, rank, report, story;
    };

    engine::Event<> OnPopupFinished;        // also when it is skipped
    /// The player wants to see the previous character's file (-1) or the next one's (1). The arrows for this are hidden while the
    /// event has no listener.
    engine::Event<int> OnLeaf;

    void InitializeCharacterPopup(const File& file);
    /// `screenPos` is the place of the name on the screen, from (0, 0) at the lower left to (1, 1) at the upper right.
    void InitializeTitlePopup(std::string charName, Vec2 screenPos, Color labelColor);

    // Other classes call only EndPopup. The popup and its buttons call the rest.
    void StartPopupWriting();
    void StartPage2();
    /// Types the rest of the page almost at once.
    void SkipText();
    void SkipPopup();
    void EndPopup(bool instant);

    void Tick() override;

protected:
    void InitializeSpecificPopup() override;
    void OnBeginOpen() override;
    void OnFullyOpened() override;
    void OnBeginClose() override;

private:
    SceneObject& Part(std::string_view name) const;
    engine::Text& Label(std::string_view name) const;
    PopupManager& Manager() const;
    void SetUpButtons();
    void ShowButtons(InputType input);
    void ReadInput();
    void GoOn();
    void LeafBack() { OnLeaf(-1); }
    void LeafOn() { OnLeaf(1); }
    Routine OpenFile();
    Routine TypePage2();
    Routine Grow(Ref<SceneObject> part, float seconds);
    Routine ShowTitle();
    void CloseTitle(float seconds);

    IntroductionType introductionType = IntroductionType::FILECASE;
    Ref<TextTypewriteController> textWriteController, textWriteControllerPage2;
    RoutineHandle sequence;
    bool hasBegun = false;
    bool clickedDown = false;               // SkipText was called for this page
    std::vector<Ref<ClickButton>> buttons;
    HeldInput held;
    MenuStack::Layer layer{this};

    // The title's look in its template.
    Vec3 titleOriginPosition;
    float titleOriginFontSize = 0;
    Color titleOriginalColor;
};

} // namespace Vask
