/*
 * Carries replies from the library's threads over to the main thread. ReceiveNativeMessage copies
 * the raw bytes into strings, and FireNativeCallback puts them in a queue under a lock.
 * ProcessMessages takes the whole queue once a frame and hands each message to the receiver
 * registered under its number. Receivers must be registered before their replies are handed out,
 * as a message for an unknown number vanishes without a log entry.
 */
#include "content/platform/NativeMessageHandler.h"

#include "content/platform/NativeLibrary.h"
#include "core/types/EngineTypes.h"
#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Callback.h"

#include <exception>
#include <mutex>

namespace Vask::NativeMessageHandler {

namespace {

// A message is dropped if a part of it has more bytes, if it has more arguments, or if that many messages are waiting already.
constexpr int mostBytes = 64 << 20;
constexpr int mostArguments = 1 << 16;
constexpr std::size_t mostMessages = 10'000;

struct NativeMessage {
    int callbackObject;
    int callbackMethod;
    std::string moduleIdentifier;
    NativeArguments messageArguments;
    std::string messageData;
};

std::mutex messageLock;                         // guards bufferedMessages
std::vector<NativeMessage> bufferedMessages;

// The lock does not cover this table, so receivers must be registered and removed on the thread
// that runs ProcessMessages.
engine::OrderedMap<int, Ref<INativeMessageReceiver>> registeredReceivers;
int lastReceiverIdentifier = 0;

using NativeCallback = void (*)(int, int, const char*, int, const char*, int, int, const char*, int);
NativeFunction<void(NativeCallback, int, int)> registerCallbackObject("NativeMessageHandler_RegisterCallbackObject");
constexpr int messageBufferSize = 32768;

std::string Bytes(const char* data, int size) {
    return data && size > 0 ? std::string(data, std::size_t(size)) : std::string();
}

/// Always returns `count` arguments. Those that did not arrive whole are empty.
NativeArguments Split(std::string_view block, int count) {
    // The list gets its full length first, so a block that was cut off still gives `count`
    // entries. With a count of 3, the block "a\0b\0c" becomes "a", "b" and "", because no zero
    // ends the "c".
    NativeArguments arguments(std::size_t(std::max(count, 0)));
    for (std::string& argument : arguments) {
        const std::size_t end = block.find('\0');
        if (end == block.npos) break;
        argument = block.substr(0, end);
        block.remove_prefix(end + 1);
    }
    return arguments;
}

// The receiver gets views into `message`, which is gone once ProcessMessages returns. It must copy
// what it wants to keep.
void Deliver(const NativeMessage& message) {
    Ref<INativeMessageReceiver>* receiver = registeredReceivers.Find(message.callbackObject);
    if (!receiver || !*receiver) return;
    auto fail = [&](const char* reason) {
        engine::LogError("Failed to process message (", message.callbackObject, "/", message.callbackMethod, "): ", reason);
    };
    // Exceptions end here, so that one failing receiver does not keep the rest of the frame's
    // messages from being delivered.
    try {
        (*receiver)->OnNativeMessageReceived(message.callbackMethod, message.moduleIdentifier, message.messageArguments,
                                             message.messageData);
    } catch (const std::exception& error) {
        fail(error.what());
    } catch (...) {
        fail("unknown");
    }
}

} // namespace

void Initialize() {
    static bool isInitialized = false;
    if (!std::exchange(isInitialized, true)) registerCallbackObject(&ReceiveNativeMessage, messageBufferSize, true);
}

int RegisterMessageReceiver(INativeMessageReceiver* receiver) {
    registeredReceivers[++lastReceiverIdentifier] = receiver;
    return lastReceiverIdentifier;
}

void UnregisterMessageReceiver(int receiverIdentifier) { registeredReceivers.Erase(receiverIdentifier); }

void FireNativeCallback(int callbackObject, int callbackMethod, std::string moduleIdentifier,
                        NativeArguments messageArguments, std::string messageData) {
    if (callbackObject == 0) return;
    std::unique_lock lock(messageLock);
    if (bufferedMessages.size() < mostMessages) {
        bufferedMessages.push_back({callbackObject, callbackMethod, std::move(moduleIdentifier),
                                    std::move(messageArguments), std::move(messageData)});
        return;
    }
    // The log entry is written after unlocking, so other threads can use the queue meanwhile.
    lock.unlock();
    engine::LogError("Too many platform messages at once; one for ", callbackObject, "/", callbackMethod, " is lost");
}

void ProcessMessages() {
    std::vector<NativeMessage> currentMessages;
    {
        std::lock_guard lock(messageLock);
        // The lock is held only for the swap. A receiver may therefore queue a new message while
        // it handles one; with the lock still held, that would block on a mutex its own thread
        // owns. The new message lands in the emptied queue and waits for the next call.
        currentMessages.swap(bufferedMessages);
    }
    for (const NativeMessage& message : currentMessages) Deliver(message);
}

void ReceiveNativeMessage(int callbackObject, int callbackMethod, const char* moduleIdentifier, int moduleIdentifierSize,
                          const char* messageArguments, int argumentSize, int argumentCount, const char* binaryData,
                          int binaryDataSize) noexcept {
    // The function is noexcept and is called from the library, so an exception that left it would
    // end the program. Even running out of memory while copying has to be caught here.
    try {
        // Only sizes above the limits are refused. A negative size passes, and counts as empty
        // further down.
        if (std::max({moduleIdentifierSize, argumentSize, binaryDataSize}) > mostBytes || argumentCount > mostArguments)
            return engine::LogError("A platform message for ", callbackObject, "/", callbackMethod,
                                    " is too large and is dropped");
        NativeArguments arguments;
        // Without an argument block the list stays empty, whatever `argumentCount` says; only a
        // block that did arrive is filled up to the count.
        if (messageArguments && argumentSize > 0)
            arguments = Split({messageArguments, std::size_t(argumentSize)}, argumentCount);
        FireNativeCallback(callbackObject, callbackMethod, Bytes(moduleIdentifier, moduleIdentifierSize),
                           std::move(arguments), Bytes(binaryData, binaryDataSize));
    } catch (...) {
        engine::LogCaught(nullptr, "a platform message");
    }
}

} // namespace Vask::NativeMessageHandler
