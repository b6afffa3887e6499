#pragma once

#include <deque>
#include <future>
#include <memory>
#include <string>

namespace Vask {

struct SaveProfile;

/// Turns profiles into files. Each becomes text on a thread of its own, so that no frame waits for it; the files are
/// written in the order in which the saves began, whichever text is ready first. The save before stays beside the file,
/// for when that gets damaged.
class SaveQueue {
public:
    struct Save {
        bool isDone = false;
        int error = 0;              // why there is no file, as `errno` has it
        /// Its file may still have to wait for earlier ones.
        bool HasText() const { return !text.valid() || text.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }

    private:
        friend class SaveQueue;
        std::string path;
        std::future<std::string> text;
    };

    ~SaveQueue() { Finish(); }

    static std::string PathOfLast(const std::string& path) { return path + ".last"; }

    /// The profile is copied now.
    std::shared_ptr<const Save> Begin(std::string path, const SaveProfile& profile);
    /// Writes what is ready, as far as its turn has come. In runs that must be equal it waits for all.
    void Advance();
    /// Waits for all saves and writes them.
    void Finish() { Write(true); }

private:
    void Write(bool wait);

    std::deque<std::shared_ptr<Save>> saves;
};

} // namespace Vask
