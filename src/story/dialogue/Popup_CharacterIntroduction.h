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

/// Presents somebody with their file, which is stamped and typed out over two pages, or only with their name. It finds
/// its parts by their names, and plays its file once. It lies below the manager that opens it.
class Popup_CharacterIntroduction : public Popup {
public:
    /// All in the player's language.
    struct File {
        Ref<engine::Sprite> portrait;
        std::string title, charName, charNickname, birthday, rank, report, story;
    };

    engine::Event<> OnPopupFinished;        // also when it is skipped
    engine::Event<int> OnLeaf;              // to the file before (-1) or after this one (1); with nobody here it is the only one

    void InitializeCharacterPopup(const File& file);
    /// The place is 0..1 of the HUD.
    void InitializeTitlePopup(std::string charName, Vec2 screenPos, Color labelColor);

    // For its own buttons.
    void StartPopupWriting();
    void StartPage2();
    /// The rest of the page comes almost at once.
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
    bool clickedDown = false;               // on this page
    std::vector<Ref<ClickButton>> buttons;
    HeldInput held;
    MenuStack::Layer layer{this};

    // The title as it is made.
    Vec3 titleOriginPosition;
    float titleOriginFontSize = 0;
    Color titleOriginalColor;
};

} // namespace Vask
