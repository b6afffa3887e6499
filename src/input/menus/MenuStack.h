#pragma once

#include "engine/base/BlockCount.h"

namespace Vask {

/// What is open in the menus, one above the other: a screen, a question over it, a notice over everything. Only the top
/// one gets input and Back.
class MenuStack {
public:
    /// Something that is open. Its owner has it as a member. What owners put over their own screen leaves the input to
    /// them, but not to what lies below.
    class Layer {
    public:
        explicit Layer(const void* owner) : owner(owner) {}
        Layer(const Layer&) = delete;
        Layer& operator=(const Layer&) = delete;
        ~Layer() { Close(); }

        /// Above all others. One that is open stays where it is.
        void Open();
        void Close();
        bool IsOpen() const;
        bool IsOnTop() const;

    private:
        friend MenuStack;
        const void* owner;
    };

    /// Keeps input from all of them, for as long as somebody holds one.
    static engine::Block HoldInput();
    static bool IsInputHeld();

    static bool IsEmpty();
    /// One has opened or closed in this frame. The press that did it is for nobody else.
    static bool HasChanged();
    /// Or 0.6 s ago. Who presses once too often still means what was there before: that confirms, buys and switches nothing,
    /// and does not quit.
    static bool HasJustChanged();
    /// Whether this owner has to leave the input to others.
    static bool IsBlocked(const void* owner);
};

} // namespace Vask
