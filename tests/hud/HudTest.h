/*
 * Sets up what HUD tests share: a running game, a user with a fresh profile and a canvas, along
 * with helpers that put widgets on it and let time pass. A helper makes a rectangle first and then
 * adds the component to its object. The members with initializers are made in the order of their
 * declaration, before the constructor sets the state of play and makes the game.
 */
#pragma once

#include "core/time/VaskTime.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "save/profile/UserProfile.h"
#include "support/SceneTest.h"

/// A level in play, with a canvas of 1280 x 720 units.
class HudTest : public SceneTest {
protected:
    HudTest() {
        global->InternalCurrentGameState = Vask::GameState::GAMEPLAY;
        game = Make<Vask::GameController>();
        game->ToggleGameAction(true);
        user->selectedProfile = std::make_shared<Vask::SaveProfile>();
    }

    engine::RectTransform* Put(const char* name, engine::SceneObject* parent = nullptr, engine::Anchors anchors = engine::Anchors::MiddleCenter,
                               engine::Vec2 place = {0, 0}, engine::Vec2 size = {100, 100}) {
        engine::RectTransform& rectangle = engine::RectTransform::Of(*Make(name, parent ? parent : canvas->object));
        rectangle.SetAnchors(anchors);
        // The pivot follows the anchors, so it has to be set after them. With UpperRight both are
        // at the corner, and a place of {-20, -20} leaves 20 units to each edge.
        rectangle.SetPivot((rectangle.AnchorMin() + rectangle.AnchorMax()) * 0.5f);
        rectangle.SetAnchoredPosition(place);
        rectangle.SetSizeDelta(size);
        return &rectangle;
    }
    engine::Image* PutImage(const char* name, engine::SceneObject* parent = nullptr) { return Put(name, parent)->object->Add<engine::Image>(); }
    template<class T>
    T* PutWidget(const char* name, engine::SceneObject* parent = nullptr) { return Put(name, parent)->object->Add<T>(); }

    // Rounds instead of cutting off, so a product just below a whole number does not lose a step:
    // 0.35 seconds are 21 steps.
    void StepSeconds(float seconds) { Step(int(engine::RoundHalfEven(seconds * 60))); }

    Vask::GlobalController* global = Make<Vask::GlobalController>();
    Vask::UserProfile* user = Make<Vask::UserProfile>();
    Vask::GameController* game;
    engine::Canvas* canvas = Make<engine::Canvas>();
};
