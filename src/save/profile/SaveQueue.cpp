/*
 * Begin puts a save at the back of a queue, and Write, which Advance and Finish share, takes saves
 * off the front and reports the outcome in the object that Begin returned.
 */
#include "save/profile/SaveQueue.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/Loading.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/SaveText.h"

#include <cerrno>

namespace Vask {

std::shared_ptr<const SaveQueue::Save> SaveQueue::Begin(std::string path, const SaveProfile& profile) {
    auto save = std::make_shared<Save>();
    save->path = std::move(path);
    save->text = std::async(std::launch::async, [copy = profile.Copy()] { return SealSaveText(ToSaveText(copy)); });
    saves.push_back(save);
    return save;
}

void SaveQueue::Advance() { Write(!engine::Loading::IsSpread()); }

void SaveQueue::Write(bool wait) {
    while (!saves.empty()) {
        Save& next = *saves.front();
        if (!wait && !next.HasText()) return;
        try {
            const std::string text = next.text.get();
            if (engine::FileExists(next.path)) engine::DuplicateFile(next.path, PathOfLast(next.path));
            if (!engine::WriteFileWhole(next.path, text)) next.error = errno;
        } catch (const std::exception& error) {
            // `get` rethrows what the text's thread threw. The save still counts as done, so those
            // behind it go on.
            engine::LogError("Could not save ", next.path, ": ", error.what());
            next.error = ENOMEM;
        }
        // Set before the removal, which destroys `next` if nobody else holds it.
        next.isDone = true;
        saves.pop_front();
    }
}

} // namespace Vask
