#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace native {

/// Sends the game the results of its requests, in order, from a separate thread.
class Replies {
public:
    using Callback = void (*)(int receiver, int method, const char* module, int moduleSize, const char* arguments,
                              int argumentSize, int argumentCount, const char* data, int dataSize);

    static Replies& Get();

    void SetCallback(Callback newCallback);
    /// Queues work for the thread. The work must own all the data that it uses.
    void Post(std::function<void()> work);
    /// Sends a reply at once. Only for work that runs on the thread; all others call Answer.
    void Send(int receiver, int method, const std::vector<std::string>& arguments, const std::string& data = {});
    /// Queues a reply.
    void Answer(int receiver, int method, std::vector<std::string> arguments) {
        Post([=, this] { Send(receiver, method, arguments); });
    }
    /// Waits until all queued work is done.
    void Finish();

private:
    Replies();
    ~Replies();
    void Run();

    std::mutex lock;
    std::condition_variable change;
    std::deque<std::function<void()>> posted;       // the first is running
    Callback callback = nullptr;
    bool isEnding = false;
    std::thread thread;
};

} // namespace native
