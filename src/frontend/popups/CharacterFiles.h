#pragma once

#include "engine/object/Guid.h"
#include "frontend/popups/PopupManager.h"

namespace engine {
class Template;
}

namespace Vask {

class CharacterData;
class LevelData;
class Popup_CharacterIntroduction;

/// Shows a file about each pilot of the campaign, and each other person whom the player has met.
class CharacterFiles : public PopupManager {
public:
    struct Acquaintance {
        engine::Guid<CharacterData> person;
        engine::Guid<LevelData> level;      // in which the player first meets this person
    };

    std::vector<Acquaintance> m_Acquaintances;
    Ref<engine::Template> m_File;

    /// Returns the people whose files can be opened: the pilots first, in the order of the menus.
    std::vector<Ref<CharacterData>> Known() const;
    /// Opens the file of a person in Known. `index` wraps around at both ends. If a file is open, call Dismiss first.
    void OpenFile(int index);
    /// Closes the open file, if there is one.
    void Dismiss();

private:
    void Leaf(int side);
    void Remove();

    Ref<Popup_CharacterIntroduction> open;
    int openIndex = 0;
};

} // namespace Vask
