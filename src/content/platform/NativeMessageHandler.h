#pragma once

#include "content/platform/INativeMessageReceiver.h"

namespace Vask {

/// Queues replies of the platform library, which come from threads of its own. Receivers get them in the next frame, on
/// the main thread, in the order in which they came.
namespace NativeMessageHandler {

/// Tells the library where to send its replies. Only the first call does anything.
void Initialize();

/// Returns the number by which the library knows the receiver. No number is used twice.
int RegisterMessageReceiver(INativeMessageReceiver* receiver);
void UnregisterMessageReceiver(int receiverIdentifier);

/// Queues a reply, from any thread. Replies to receiver 0 are dropped.
void FireNativeCallback(int callbackObject, int callbackMethod, std::string moduleIdentifier,
                        NativeArguments messageArguments = {}, std::string messageData = {});
/// Hands out the waiting replies, once a frame. Those that come in meanwhile wait for the next frame.
void ProcessMessages();

/// Called by the library. Sizes are in bytes; the arguments stand one after the other, each ended by a zero.
void ReceiveNativeMessage(int callbackObject, int callbackMethod, const char* moduleIdentifier, int moduleIdentifierSize,
                          const char* messageArguments, int argumentSize, int argumentCount, const char* binaryData,
                          int binaryDataSize) noexcept;

} // namespace NativeMessageHandler

} // namespace Vask
