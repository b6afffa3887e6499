#include "engine/ui/Pointer.h"

#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/Callback.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasWalk.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

// A finger that is put on a button in a list, and then moves farther than this, drags the list instead of pressing the button.
// As a fraction of the screen's height.
constexpr float dragDistance = 0.015f;

// Finds the objects of a canvas that a finger or the mouse would hit at this point, in the order in which they are drawn.
class Hits final : public CanvasWalk {
public:
    explicit Hits(Vec2 point) : point(point) {}
    std::vector<SceneObject*> objects;

private:
    void See(Graphic& graphic, const RectTransform& rectangle, const CanvasGroup::State& state, const Rect& view) override {
        if (!graphic.isRayTarget || !state.blocksRays || !view.Contains(point)) return;
        const std::optional<Vec2> local = rectangle.WorldToLocal(point);
        if (local && rectangle.Area().Contains(*local)) objects.push_back(rectangle.object);
    }

    const Vec2 point;
};

std::vector<PointerHandler*> HandlersOf(const SceneObject& object, PointerEventKind kind) {
    std::vector<PointerHandler*> handlers = object.GetAll<PointerHandler>();
    std::erase_if(handlers, [=](PointerHandler* handler) {
        return !dynamic_cast<Component&>(*handler).IsOn() || !handler->Handles(kind);
    });
    return handlers;
}

SceneObject* FindHandler(SceneObject* from, PointerEventKind kind) {
    while (from && HandlersOf(*from, kind).empty()) from = from->Parent();
    return from;
}

void Deliver(SceneObject* object, PointerEvent event, PointerEventKind kind) {
    if (!object) return;
    event.kind = kind;
    for (PointerHandler* handler : HandlersOf(*object, kind)) {
        const auto& component = dynamic_cast<const Component&>(*handler);
        if (!component.IsOn()) continue;        // an earlier handler has switched this one off
        try {
            handler->OnPointer(event);
        } catch (...) {
            LogCaught(&component, "a pointer event");
        }
    }
}

// One finger, or the mouse.
class Finger {
public:
    explicit Finger(int id) { event.pointerId = id; }

    int Id() const { return event.pointerId; }
    bool IsDown() const { return isDown; }
    SceneObject* Hit() const { return event.hit.Get(); }

    void Move(Vec2 position) {
        event.movement = position - event.position;
        event.position = position;
        SetHit(Pointer::ObjectAt(position));
    }

    void Press() {
        isDown = true;
        event.movement = Vec2(0);
        event.pressPosition = event.position;
        event.isDragging = false;
        SceneObject* hit = Hit();
        SceneObject* down = FindHandler(hit, PointerEventKind::Down);
        clicked = FindHandler(hit, PointerEventKind::Click);
        dragged = FindHandler(hit, PointerEventKind::Drag);
        event.pressed = down ? down : FindHandler(hit, PointerEventKind::Up);
        Deliver(down, event, PointerEventKind::Down);
    }

    void Drag() {
        if (!dragged || event.movement == Vec2(0)) return;
        // If the finger is on a button in a list, it waits until the finger has moved by `dragDistance`: this may be a click.
        const bool isShared = (event.pressed && event.pressed != dragged) || (clicked && clicked != dragged);
        const float distance = glm::length(event.position - event.pressPosition);
        if (!event.isDragging && isShared && distance < dragDistance * float(Screen::height)) return;
        event.isDragging = true;
        if (clicked != dragged) clicked = nullptr;
        Deliver(dragged.Get(), event, PointerEventKind::Drag);
    }

    void Release() {
        isDown = false;
        const Ref<SceneObject> wasClicked = clicked;
        SceneObject* underneath = FindHandler(Hit(), PointerEventKind::Click);
        Deliver(event.pressed.Get(), event, PointerEventKind::Up);
        if (wasClicked && wasClicked == underneath) Deliver(underneath, event, PointerEventKind::Click);
        event.pressed = clicked = dragged = nullptr;
        event.isDragging = false;
    }

    void Scroll(float notches) {
        event.wheel = notches;
        Deliver(FindHandler(Hit(), PointerEventKind::Scroll), event, PointerEventKind::Scroll);
        event.wheel = 0;
    }

    void Leave() { SetHit(nullptr); }

private:
    // Sends Exit to all objects that the pointer has left, the innermost first, then Enter to those that it has entered.
    void SetHit(SceneObject* hit) {
        if (event.hit == Ref<SceneObject>(hit)) return;
        std::vector<Ref<SceneObject>> now, before = entered;
        for (SceneObject* at = hit; at; at = at->Parent()) now.insert(now.begin(), at);
        event.hit = hit;
        entered = now;
        const auto isIn = [](const std::vector<Ref<SceneObject>>& list, const Ref<SceneObject>& object) {
            return std::find(list.begin(), list.end(), object) != list.end();
        };
        for (auto left = before.rbegin(); left != before.rend(); ++left)
            if (!isIn(now, *left)) Deliver(left->Get(), event, PointerEventKind::Exit);
        for (const Ref<SceneObject>& object : now)
            if (!isIn(before, object)) Deliver(object.Get(), event, PointerEventKind::Enter);
    }

    PointerEvent event;
    std::vector<Ref<SceneObject>> entered;      // all parents of the object under the pointer, then that object
    Ref<SceneObject> clicked, dragged;          // the objects that would get a click or drag of this press
    bool isDown = false;
};

std::vector<Finger> fingers;
// Where the mouse was when a finger was last lifted. Until the mouse moves away from there or is clicked, no widget gets Enter
// from it, because the player is using fingers.
std::optional<Vec2> abandoned;

Finger* Find(int id) {
    for (Finger& finger : fingers)
        if (finger.Id() == id) return &finger;
    return nullptr;
}

void Follow(const Touch& touch) {
    if (!Find(touch.id)) fingers.emplace_back(touch.id);
    Finger& finger = *Find(touch.id);
    finger.Move(touch.position);
    if (touch.phase == TouchPhase::BEGAN) return finger.Press();
    finger.Drag();
    if (touch.phase != TouchPhase::ENDED) return;
    finger.Release();
    if (touch.id == Touch::mouse) return;
    finger.Leave();
    std::erase_if(fingers, [&](const Finger& one) { return one.Id() == touch.id; });
    abandoned = Input::MousePosition();
}

// Follows the mouse while its button is up.
void Hover() {
    if (abandoned == Input::MousePosition()) return;
    abandoned.reset();
    if (!Find(Touch::mouse)) fingers.emplace_back(Touch::mouse);
    Find(Touch::mouse)->Move(Input::MousePosition());
}

} // namespace

void Pointer::Dispatch() {
    Canvas::FitAll();
    const std::vector<Touch> touches = Input::Touches();
    for (const Touch& touch : touches) Follow(touch);
    if (touches.empty()) Hover();
    Finger* mouse = Find(Touch::mouse);
    if (!mouse) return;
    if (!touches.empty() && !mouse->IsDown() && touches.front().id != Touch::mouse) mouse->Leave();
    if (Input::MouseWheel() != 0) mouse->Scroll(Input::MouseWheel());
}

void Pointer::Reset() {
    fingers.clear();
    abandoned = Vec2(0);
}

std::vector<SceneObject*> Pointer::Raycast(Vec2 pixel) {
    std::vector<SceneObject*> found;
    for (const Canvas* canvas : Canvas::InOrder()) {
        Hits hits(canvas->ScreenToWorld(pixel));
        hits.Over(*canvas);
        found.insert(found.end(), hits.objects.begin(), hits.objects.end());
    }
    std::reverse(found.begin(), found.end());
    return found;
}

SceneObject* Pointer::ObjectAt(Vec2 pixel) {
    const std::vector<SceneObject*> found = Raycast(pixel);
    return found.empty() ? nullptr : found.front();
}

bool Pointer::IsPressing(int pointerId) {
    const Finger* finger = Find(pointerId);
    return finger && finger->IsDown();
}

bool Pointer::IsOver(const SceneObject& object) {
    return std::any_of(fingers.begin(), fingers.end(), [&](const Finger& finger) {
        return finger.Hit() && finger.Hit()->IsChildOf(object);
    });
}

void Pointer::PressAnew(int pointerId) {
    if (!IsPressing(pointerId)) return;
    Find(pointerId)->Release();
    Find(pointerId)->Press();
}

bool Pointer::Send(SceneObject* target, const PointerEvent& event) {
    SceneObject* handler = FindHandler(target, event.kind);
    Deliver(handler, event, event.kind);
    return handler;
}

} // namespace engine
