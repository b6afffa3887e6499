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

/// The files of a side's pilots, and of all others whom the player has met there. One lies open over a screen, and leads
/// to the next.
class CharacterFiles : public PopupManager {
public:
    struct Acquaintance {
        engine::Guid<CharacterData> person;
        engine::Guid<LevelData> level;      // where they are met first
    };

    std::vector<Acquaintance> m_Acquaintances;
    Ref<engine::Template> m_File;

    /// The pilots first, in the order of the menus.
    std::vector<Ref<CharacterData>> Known() const;
    /// By its place among them; round at the ends.
    void OpenFile(int index);
    /// Whatever is open, as the screen below closes.
    void Dismiss();

private:
    void Leaf(int side);
    void Remove();

    Ref<Popup_CharacterIntroduction> open;
    int openIndex = 0;
};

} // namespace Vask
