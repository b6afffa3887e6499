#pragma once

#include "content/platform/INativeMessageReceiver.h"

namespace Vask {

/// Replies of the native library come on threads of its own. They wait here for the next frame, and reach their
/// receivers on the main thread in the order in which they came.
namespace NativeMessageHandler {

/// Tells the library where to send its replies; once.
void Initialize();

/// Gives the number by which the library knows the receiver; no number comes twice.
int RegisterMessageReceiver(INativeMessageReceiver* receiver);
void UnregisterMessageReceiver(int receiverIdentifier);

/// Any thread may call it. Receiver 0 is nobody.
void FireNativeCallback(int callbackObject, int callbackMethod, std::string moduleIdentifier,
                        NativeArguments messageArguments = {}, std::string messageData = {});
/// Once a frame. What comes in meanwhile waits for the next one.
void ProcessMessages();

/// What the library calls. Sizes are bytes; the arguments stand one after the other, each ended by a zero.
void ReceiveNativeMessage(int callbackObject, int callbackMethod, const char* moduleIdentifier, int moduleIdentifierSize,
                          const char* messageArguments, int argumentSize, int argumentCount, const char* binaryData,
                          int binaryDataSize) noexcept;

} // namespace NativeMessageHandler

} // namespace Vask
