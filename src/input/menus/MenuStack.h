#pragma once

#include "engine/base/BlockCount.h"

namespace Vask {

/// What is open in the menus, one above the other: a screen, a question over it, a notice over everything. Only the top
/// layer gets input, the Back button included.
class MenuStack {
public:
    /// A screen, question or notice that can be open. Its owner has it as a member. An owner with several layers gets
    /// the input as long as the top one is among them.
    class Layer {
    public:
        explicit Layer(const void* owner) : owner(owner) {}
        Layer(const Layer&) = delete;
        Layer& operator=(const Layer&) = delete;
        ~Layer() { Close(); }

        /// Puts the layer on top of all others. If it is open already, it stays where it is.
        void Open();
        void Close();
        bool IsOpen() const;
        bool IsOnTop() const;

    private:
        friend MenuStack;
        const void* owner;
    };

    /// Keeps input from all layers until the returned block is released or destroyed.
    static engine::Block HoldInput();
    static bool IsInputHeld();

    static bool IsEmpty();
    /// Whether a layer has opened or closed in this frame. The press that did it must do nothing else.
    static bool HasChanged();
    /// Whether a layer has opened or closed in the last 0.6 s. A press so soon after was meant for what was there
    /// before, so it must not confirm, buy or switch anything, nor quit.
    static bool HasJustChanged();
    /// Whether this owner has to leave the input to others.
    static bool IsBlocked(const void* owner);
};

} // namespace Vask
