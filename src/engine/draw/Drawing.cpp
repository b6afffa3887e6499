/*
 * Runs the drawing of each frame: `Update` settles what is visible, `Gather` sorts and paints it
 * into the shared `list`, and `Show` hands that to the device and the window. `Draw` does this at
 * once. `Keep` gathers with named pieces and passes them to `between`, from which `DrawBetween`
 * later fills the same `list` with pictures in between. Because there is just one `list`, what
 * `Gather` returns holds only until the next gathering or picture.
 */
#include "engine/draw/Drawing.h"

#include "engine/draw/Between.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/GraphicsContext.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SortedRenderers.h"
#include "engine/draw/TextureStore.h"
#include "engine/draw/Visibility.h"
#include "engine/object/Callback.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"

namespace engine {

namespace {

DrawList list;
Between between;
// This and the size describe the moment of the last `Keep`, and `DrawBetween` compares them with
// the present.
int lossesWhenKept = 0;
glm::ivec2 sizeWhenKept;
Drawing::Counts counts;
std::int64_t picturesShown = 0;

// Remembers the ranks of sorting layers, so that each is looked up only once while a camera draws.
class Ranks {
public:
    std::uint64_t Of(SortingLayer layer) {
        // Layers 64 apart share an entry and replace each other, which costs only another lookup.
        // `isKnown` tells an empty entry from layer 0.
        Entry& entry = entries[std::uint32_t(layer) % std::size(entries)];
        if (entry.layer != layer || !entry.isKnown)
            entry = {layer, true, std::uint32_t(SortingLayerNames::Rank(layer))};
        return entry.rank;
    }

private:
    struct Entry {
        SortingLayer layer{};
        bool isKnown = false;
        std::uint32_t rank = 0;
    };
    Entry entries[64];
};

DrawnView& StartView(const Camera& camera) {
    DrawnView& view = list.AddView();
    view.camera = &camera;
    const Quat rotation = camera.object->Rotation();
    const Vec3 right = rotation * Vec3(1, 0, 0) / (camera.size * camera.Aspect());
    const Vec3 up = rotation * Vec3(0, 1, 0) / camera.size;
    view.target = camera.target.Get();
    view.area = camera.PixelRect();
    view.clears = camera.clear == CameraClear::COLOR;
    view.background = camera.background;
    view.middle = Vec2(camera.object->Position());
    // The vectors above are the camera's axes in the world; this regroups them by world axis. With
    // size 5 and no rotation, `up` is (0, 0.2), so a point 5 units above the middle lands on the
    // upper edge at 1.
    view.right = {right.x, up.x};
    view.up = {right.y, up.y};
    return view;
}

DrawnView& StartOverlays() {
    DrawnView& view = list.AddView();
    const Vec2 size(std::max(1, Screen::width), std::max(1, Screen::height));
    // Overlays use pixels as their units: in a screen 1280 wide, x = 1280 becomes (1280 - 640) * 2
    // / 1280 = 1.
    view.area = {0, 0, size.x, size.y};
    view.middle = size * 0.5f;
    view.right = {2 / size.x, 0};
    view.up = {0, 2 / size.y};
    return view;
}

void Show(const DrawList& picture) {
    GraphicsDevice::Render(picture);
    GraphicsContext::Current()->Show();
    ++picturesShown;
}

} // namespace

void Drawing::PaintAll(const std::vector<Renderer*>& renderers, const Camera* camera, float pixelsPerUnit) {
    // Static to keep its memory from one camera to the next.
    static std::vector<SortedRenderer> sorted;
    Ranks ranks;
    const Vec3 forward = camera ? camera->object->Forward() : Vec3(0, 0, 1);
    sorted.clear();
    for (const Renderer* renderer : renderers) {
        // Flipping the sign bit makes unsigned comparison follow the signed order: -1 becomes
        // 0x7fffffff, and 0 becomes 0x80000000.
        const std::uint32_t order = std::uint32_t(renderer->sortingOrder) ^ 0x80000000u;
        const std::uint32_t nearness = ~OrderedBits(glm::dot(renderer->object->Position(), forward));
        // The first key holds layer and order, the second depth and serial. The complement above
        // lets farther renderers come first, provided `OrderedBits` keeps the order of floats. The
        // serial settles ties, so that equal renderers do not swap places between pictures.
        sorted.push_back({ranks.Of(renderer->sortingLayer) << 32 | order,
                          std::uint64_t(nearness) << 32 | renderer->serial, renderer});
    }
    SortRenderers(sorted);

    Painter painter(list);
    painter.pixelsPerUnit = pixelsPerUnit;
    for (const SortedRenderer& item : sorted) {
        const Renderer& renderer = *item.renderer;
        list.SetThing(&renderer);
        painter.SetMaterial(renderer.material.Get(), &renderer.parameters);
        // A clip rectangle left by the renderer before, even one that threw, must not cut this
        // one.
        painter.SetClip(nullptr);
        try {
            renderer.Paint(painter);
        } catch (...) {
            // One failing renderer does not stop the others; what it had added before stays in the
            // picture.
            LogCaught(&renderer, "Paint");
        }
    }
    counts.renderers += int(sorted.size());
}

const DrawList& Drawing::Gather() {
    list.Clear();
    counts = {};
    for (const Visibility::Seen& seen : Visibility::Views()) {
        if (seen.isOverlays) {
            if (seen.renderers.empty()) continue;
            StartOverlays();
            PaintAll(seen.renderers, nullptr, 1);
        } else if (const Camera* camera = seen.camera.Get(); camera && camera->size > 0) {
            DrawnView& view = StartView(*camera);
            for (const CameraEffect* effect : camera->object->GetAll<CameraEffect>())
                if (effect->IsOn()) effect->AddSteps(view.steps);
            // The camera's size is half its height in units: 720 pixels at size 5 make 72 pixels
            // per unit.
            PaintAll(seen.renderers, camera, view.area.height / (2 * camera->size));
        }
    }
    // Each batch and each effect step is one draw call.
    for (const DrawnView& view : list.views) counts.drawCalls += int(view.batches.size() + view.steps.size());
    counts.triangles = int(list.indexCount / 3);
    return list;
}

void Drawing::Draw() {
    Visibility::seesBeyond = false;
    if (GraphicsContext::Current()) Show(Gather());
}

void Drawing::Keep() {
    Visibility::seesBeyond = true;
    list.keepsPieces = true;
    between.Follow(Gather());
    // Switched off again so that the pictures of `Draw` do not spend time on pieces. `Gather` then
    // leaves `pieces` empty, by which `DrawBetween` knows that it must call `Keep` first.
    list.keepsPieces = false;
    lossesWhenKept = TextureStore::Losses();
    sizeWhenKept = {Screen::width, Screen::height};
}

void Drawing::DrawBetween(float part) {
    if (!GraphicsContext::Current()) return;
    // Nothing is kept yet if the window was on a 60 Hz display until now, and what is kept is of no use once its textures are
    // destroyed.
    if (list.pieces.empty() || TextureStore::Losses() != lossesWhenKept) Keep();
    // After the window has changed its size, wait for the next step, which lays everything out anew.
    if (sizeWhenKept != glm::ivec2(Screen::width, Screen::height)) return;
    between.Put(list, part);
    Show(list);
}

std::int64_t Drawing::PicturesShown() { return picturesShown; }

Picture Drawing::Screenshot() { return GraphicsDevice::ReadTarget(nullptr); }

const Drawing::Counts& Drawing::LastCounts() { return counts; }

void Drawing::Update() {
    // Trails advance first, so that visibility is found with their state of this frame.
    for (Component* component : ClassInfo::Of<TrailRenderer>().instances)
        if (component->IsOn()) static_cast<TrailRenderer*>(component)->Advance(Time::deltaTime);
    Visibility::Update();
}

} // namespace engine
