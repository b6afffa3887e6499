/*
 * Holds the queue behind LoadResourceAsync. Enqueue adds a load and starts one routine that works
 * the queue off over the frames, oldest first, within the limit of a TimeLimiter. Each load hands
 * its asset to the `finish` function that came with it.
 */
#include "content/ResourceUtil.h"

#include "content/TimeLimiter.h"
#include "engine/draw/Material.h"
#include "engine/object/Callback.h"

#include <deque>

namespace Vask::ResourceUtil {

namespace {

// The shared pointer keeps the operation alive while it waits. `finish` knows the asset's real
// type, so the queue itself needs no template.
struct Operation {
    std::shared_ptr<AsyncOpBase> operation;
    std::string resourcePath;
    std::string extension;
    void (*finish)(AsyncOpBase& operation, engine::Asset* asset);
};

engine::Static<std::deque<Operation>> pendingOperations;
engine::Static<engine::RoutineHandle> management;

void LoadNext() {
    Operation next = std::move(pendingOperations->front());
    pendingOperations->pop_front();
    engine::Asset* asset = nullptr;
    try {
        asset = LoadResource<engine::Asset>(next.resourcePath, next.extension);
    } catch (...) {
        engine::LogCaught(nullptr, "a queued load");
    }
    // Also called after a failed load, with null, so that nobody waits forever.
    next.finish(*next.operation, asset);
}

engine::Routine WorkOffQueue() {
    TimeLimiter limiter(AsyncLoadTimeLimit);
    while (true) {
        // The limit is passed anew in each frame, so a change to AsyncLoadTimeLimit takes effect
        // in the next one.
        limiter.StartTimer(AsyncLoadTimeLimit);
        while (!pendingOperations->empty() && !limiter.LimitReached()) LoadNext();
        co_await engine::NextFrame();
    }
}

} // namespace

engine::Material* LoadResourceMaterial(std::string_view resourcePath, Contents dlc) {
    return LoadResource<engine::Material>(resourcePath, ".mat", dlc);
}

// The texts are copied, because the caller's may be gone when the load's turn comes.
void Enqueue(std::shared_ptr<AsyncOpBase> operation, std::string_view resourcePath, std::string_view extension,
             void (*finish)(AsyncOpBase& operation, engine::Asset* asset)) {
    // The routine runs on the bundle manager, because that outlives scenes.
    if (!*management) management = AssetBundleManager::Instance()->Start(WorkOffQueue());
    pendingOperations->push_back({std::move(operation), std::string(resourcePath), std::string(extension), finish});
}

} // namespace Vask::ResourceUtil
