/*
 * Keeps a numbered table of functions behind a single registered receiver. A reply's
 * `callbackMethod` picks the function, so callers need no receiver class of their own.
 */
#include "content/platform/LambdaReceiver.h"

#include "content/platform/NativeMessageHandler.h"
#include "engine/base/Static.h"

namespace Vask {

LambdaReceiver& LambdaReceiver::Instance() {
    static engine::Static<LambdaReceiver> instance;
    return *instance;
}

void LambdaReceiver::Initialize() {
    // Receiver numbers begin at 1, so 0 means that none has been given yet, and later calls keep
    // the first number.
    if (receiverIdentifier < 1) receiverIdentifier = NativeMessageHandler::RegisterMessageReceiver(this);
}

int LambdaReceiver::CreateReceiver(Lambda callback, bool isOneShot) {
    registeredReceivers[++lastIdentifier] = {std::move(callback), isOneShot};
    return lastIdentifier;
}

void LambdaReceiver::OnNativeMessageReceived(int callbackMethod, std::string_view, const NativeArguments& messageArguments,
                                             std::string_view binaryData) {
    const LambdaReceiverData* found = registeredReceivers.Find(callbackMethod);
    // A number whose function has already been removed is passed over without a log entry.
    if (!found) return;
    const LambdaReceiverData receiver = *found;     // a copy, because the function may remove itself
    if (receiver.callbackObject) receiver.callbackObject(messageArguments, binaryData);
    if (receiver.isOneShot) RemoveReceiver(callbackMethod);
}

} // namespace Vask
