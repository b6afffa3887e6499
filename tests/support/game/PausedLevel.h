/*
 * Gives tests short ways to pause a level and to work the popups above it. Everything starts from
 * the level's game controller, so a level has to be running, and each input is followed by a fixed
 * rest because Settle does not wait for popups while the state is not MAIN_MENU.
 */
#pragma once

#include "engine/input/InputFeed.h"
#include "flow/game/GameController.h"
#include "frontend/options/Popup_Options.h"
#include "frontend/popups/BackToMenuPopup.h"
#include "frontend/popups/PauseManager.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/widgets/MenuTag.h"
#include "support/game/MenuTest.h"

/// For tests of the menus over a paused level.
class PausedLevel : public MenuTest {
protected:
    Vask::PopupManager& Popups() const { return *Game()->popupManager; }
    Vask::Popup_PauseMenu& Menu() const { return *Popups().popup_PauseMenu; }
    Vask::PauseManager& Column() const { return *Menu().m_PauseManager; }

    /// Steps for longer than any popup or screen moves.
    void Rest() { Step(50); }
    void Pause() {
        Press(engine::Key::Escape);
        Rest();
    }
    void Use(Device device, Control control) {
        Push(device, control);
        Rest();
    }
    void Use(Device device, const engine::SceneObject& widget) {
        Click(widget, device);
        Rest();
    }
    static bool Points(Device device) { return device == Device::Finger || device == Device::Mouse; }

    /// Returns the tag of this type in the pause menu's column, or null.
    Vask::MenuTag* Tag(Vask::PauseTagType type) const {
        for (const engine::Ref<Vask::MenuTag>& tag : Column().m_PauseStates)
            if (tag->m_PauseTagType == type) return tag.Get();
        return nullptr;
    }
    // A finger or the mouse clicks the tag itself; keys and pad walk down the column to it and
    // confirm. A missing tag ends this method, not the test that called it.
    void Choose(Vask::PauseTagType type, Device device = Device::Finger) {
        ASSERT_TRUE(Tag(type)) << engine::NameOf(type);
        if (Points(device)) return Use(device, *Tag(type)->object);
        // The limit of six presses keeps a tag that never gets selected from hanging the test.
        for (int presses = 0; presses < 6 && !Tag(type)->IsSelected(); ++presses) Push(device, Control::Down);
        Use(device, Control::Confirm);
    }
};
