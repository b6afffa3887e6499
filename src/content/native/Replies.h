#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace native {

/// Tells the game what came of its requests, in their order, from a thread of its own.
class Replies {
public:
    using Callback = void (*)(int receiver, int method, const char* module, int moduleSize, const char* arguments,
                              int argumentSize, int argumentCount, const char* data, int dataSize);

    static Replies& Get();

    void SetCallback(Callback newCallback);
    /// Work that may take a while. What it uses is its own.
    void Post(std::function<void()> work);
    /// Sends one reply; within posted work, or by itself.
    void Send(int receiver, int method, const std::vector<std::string>& arguments, const std::string& data = {});
    void Answer(int receiver, int method, std::vector<std::string> arguments) {
        Post([=, this] { Send(receiver, method, arguments); });
    }
    /// Returns when all that was asked for has been answered.
    void Finish();

private:
    Replies();
    ~Replies();
    void Run();

    std::mutex lock;
    std::condition_variable change;
    std::deque<std::function<void()>> posted;       // the first one is being done
    Callback callback = nullptr;
    bool isEnding = false;
    std::thread thread;
};

} // namespace native
