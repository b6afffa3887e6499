#include "content/native/Replies.h"

namespace native {

Replies& Replies::Get() {
    static Replies replies;
    return replies;
}

Replies::Replies() : thread([this] { Run(); }) {}

Replies::~Replies() {
    {
        std::lock_guard guard(lock);
        isEnding = true;
    }
    change.notify_all();
    thread.join();
}

void Replies::SetCallback(Callback newCallback) {
    std::lock_guard guard(lock);
    callback = newCallback;
}

void Replies::Post(std::function<void()> work) {
    {
        std::lock_guard guard(lock);
        posted.push_back(std::move(work));
    }
    change.notify_all();
}

void Replies::Send(int receiver, int method, const std::vector<std::string>& arguments, const std::string& data) {
    Callback send;
    {
        std::lock_guard guard(lock);
        send = callback;
    }
    if (!send) return;
    std::string block;
    for (const std::string& argument : arguments) block.append(argument).push_back('\0');
    send(receiver, method, nullptr, 0, block.data(), int(block.size()), int(arguments.size()), data.data(),
         int(data.size()));
}

void Replies::Finish() {
    std::unique_lock guard(lock);
    change.wait(guard, [this] { return posted.empty(); });
}

void Replies::Run() {
    std::unique_lock guard(lock);
    while (true) {
        change.wait(guard, [this] { return isEnding || !posted.empty(); });
        if (isEnding) return;
        const std::function<void()> work = posted.front();
        guard.unlock();
        work();
        guard.lock();
        posted.pop_front();
        change.notify_all();
    }
}

} // namespace native
