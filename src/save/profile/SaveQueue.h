#pragma once

#include <deque>
#include <future>
#include <memory>
#include <string>

namespace Vask {

struct SaveProfile;

/// Turns profiles into files. Each becomes text on a thread of its own, so that no frame waits for it; the files are
/// written in the order in which the saves began, whichever text is ready first. The previous save is kept beside the
/// file, in case that gets damaged.
class SaveQueue {
public:
    struct Save {
        bool isDone = false;
        int error = 0;              // an `errno` if the file could not be written, otherwise 0
        /// Whether the text is ready. The file may still have to wait for earlier ones.
        bool HasText() const { return !text.valid() || text.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }

    private:
        friend class SaveQueue;
        std::string path;
        std::future<std::string> text;
    };

    ~SaveQueue() { Finish(); }

    static std::string PathOfLast(const std::string& path) { return path + ".last"; }

    /// Starts a save. The profile is copied now, so that later changes are not in the file.
    std::shared_ptr<const Save> Begin(std::string path, const SaveProfile& profile);
    /// Writes the saves that are ready, up to the first that is not. In runs that must be repeatable, it waits for all.
    void Advance();
    /// Waits for all saves and writes them.
    void Finish() { Write(true); }

private:
    void Write(bool wait);

    std::deque<std::shared_ptr<Save>> saves;
};

} // namespace Vask
