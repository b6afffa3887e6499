/*
 * Keeps the enabled renderers in one list and sorts them into views, one for each camera and a
 * last one for overlays. Update makes a View of each camera and hands every renderer to Look,
 * which adds it to the lists of the cameras that see it. Add and Remove may be called between
 * updates; after a Remove, Views updates again before it returns its lists.
 */
#include "engine/draw/Visibility.h"

#include "engine/draw/Screen.h"
#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"

namespace engine {

namespace {

std::vector<Renderer*> renderers;       // all that are enabled, in no order
std::vector<Visibility::Seen> views;
Bounds screen;
// Raising this number outdates all earlier `seenIn` stamps at once, without a pass over the
// renderers.
std::uint32_t updates = 1;
bool isStale = false;                   // `views` may hold a renderer that is now disabled

} // namespace

// The view of a camera, computed once, because thousands of renderers are compared with it.
struct Visibility::View {
    Vec2 min, max;
    Vec3 position, forward;
    float nearClip = 0, farClip = 0;
    float margin;                           // units that it sees beyond its edge; see `seesBeyond`
    std::uint64_t layers = ~std::uint64_t(0);
    std::vector<Renderer*>* seen = nullptr;

    explicit View(const Camera& camera) {
        const Bounds view = camera.View();
        min = Vec2(view.Min());
        max = Vec2(view.Max());
        position = camera.object->Position();
        forward = camera.object->Forward();
        nearClip = camera.nearClip;
        farClip = camera.farClip;
        margin = seesBeyond ? camera.size * 0.02f : 0;
        // A camera that lists no layers keeps all 64 bits and sees every layer. With layers 3 and
        // 5 the mask becomes 8 + 32 = 40.
        if (!camera.layers.empty()) layers = 0;
        for (Layer layer : camera.layers) layers |= std::uint64_t(1) << (int(layer) & 63);
    }

    bool Sees(const Bounds& bounds, int layer, float around = 0) const {
        if (!(layers >> (layer & 63) & 1)) return false;
        const float x = bounds.extents.x + around, y = bounds.extents.y + around;
        // Touching the edge counts as seen. With min.x 0, a center at -1 and an extent of 0.5 is
        // out, but an `around` of 0.6 brings it in.
        if (bounds.center.x + x < min.x || bounds.center.x - x > max.x ||
            bounds.center.y + y < min.y || bounds.center.y - y > max.y) return false;
        // Depth is judged by the center alone; the extents play no part.
        const float distance = glm::dot(bounds.center - position, forward);
        return distance >= nearClip && distance <= farClip;
    }
};

bool Visibility::seesBeyond = false;

void Visibility::Add(Renderer& renderer) {
    if (renderer.index >= 0) return;
    renderer.index = std::int32_t(renderers.size());
    renderers.push_back(&renderer);
}

void Visibility::Remove(Renderer& renderer) {
    if (renderer.index < 0) return;
    // The last renderer moves into the free place, so nothing is searched or shifted.
    // `renderer.index` is cleared last, so this also works when the renderer is itself the last
    // one.
    renderers.back()->index = renderer.index;
    renderers[std::size_t(renderer.index)] = renderers.back();
    renderers.pop_back();
    renderer.index = -1;
    isStale = true;
}

bool Visibility::WasSeen(const Renderer& renderer) { return renderer.seenIn == updates; }

void Visibility::Look(Renderer& renderer, std::span<const View> cameras) {
    if (!renderer.HasPicture()) return;
    const Bounds bounds = renderer.GetBounds();
    // Overlays are compared with the screen in pixels; layers and clip distances do not matter to
    // them.
    if (renderer.IsOverlay()) {
        if (!screen.Overlaps2D(bounds)) return;
        views.back().renderers.push_back(&renderer);
        renderer.seenIn = updates;
        return;
    }
    const int layer = renderer.object->Layer();
    for (const View& camera : cameras) {
        if (!camera.Sees(bounds, layer, camera.margin)) continue;
        camera.seen->push_back(&renderer);
        // The list follows the widened view, but the stamp needs the exact one, so `WasSeen` does
        // not depend on `seesBeyond`.
        if (camera.Sees(bounds, layer)) renderer.seenIn = updates;
    }
}

void Visibility::Update() {
    updates++;
    // Cleared before the loop, so that a Remove during the loop still makes the next Views update
    // again.
    isStale = false;
    const Vec3 size(Screen::width, Screen::height, 0);
    screen = Bounds(size * 0.5f, size);
    const std::vector<Camera*>& cameras = Camera::All();
    // Must come before `eyes` is filled, because each View keeps a pointer into an element of
    // `views`, and a later resize could move them.
    views.resize(cameras.size() + 1);
    static std::vector<View> eyes;          // static, so that its memory is used again
    eyes.clear();
    for (std::size_t i = 0; i < cameras.size(); i++) {
        views[i].camera = cameras[i];
        eyes.emplace_back(*cameras[i]).seen = &views[i].renderers;
    }
    for (Seen& view : views) {
        view.isOverlays = &view == &views.back();
        view.renderers.clear();
    }

    for (std::size_t i = 0; i < renderers.size(); i++) {       // by index, because `GetBounds` may activate more renderers
        Renderer* renderer = renderers[i];
        // One renderer that throws is logged and left behind; the others are still looked at.
        try {
            Look(*renderer, eyes);
        } catch (...) {
            LogCaught(renderer, "GetBounds");
        }
    }
}

const std::vector<Visibility::Seen>& Visibility::Views() {
    if (isStale) Update();
    return views;
}

} // namespace engine
