#include "content/platform/ExpansionFileManager.h"

#include "content/platform/NativeLibrary.h"
#include "content/platform/NativeMessageHandler.h"
#include "content/platform/RuntimeSettings.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"

namespace Vask {

namespace {

enum CallbackMethod { CALLBACK_FIRE_ON_CHECK_EXPANSION_FILES_FINISHED };

NativeFunction<void(int receiver, int playServices, const char* setting, int mainVersion, int patchVersion)> initModule(
    "ExpansionFileManager_init");
NativeFunction<void()> checkExpansionFiles("ExpansionFileManager_checkExpansionFiles");

} // namespace

ExpansionFileManager& ExpansionFileManager::Instance() {
    static engine::Static<ExpansionFileManager> instance;
    return *instance;
}

void ExpansionFileManager::Init() {
    if (receiverIdentifier >= 0) return;
    receiverIdentifier = NativeMessageHandler::RegisterMessageReceiver(this);
    using namespace RuntimeSettingsAndroid;
    initModule(receiverIdentifier, UseGooglePlayServices, "", MainObbFileVersion, PatchObbFileVersion);
}

void ExpansionFileManager::CheckExpansionFiles(CheckExpansionFilesFinishedHandler handler) {
    if (currentHandler) return engine::LogWarning("Check already running!");
    currentHandler = std::move(handler);
    checkExpansionFiles();
    // Without the platform library no reply would come, so the game sends itself one, which ends the check.
    if (!checkExpansionFiles.Exists())
        NativeMessageHandler::FireNativeCallback(receiverIdentifier, CALLBACK_FIRE_ON_CHECK_EXPANSION_FILES_FINISHED, "");
}

engine::Routine ExpansionFileManager::CheckExpansionFiles() {
    auto isDone = std::make_shared<bool>(false);
    CheckExpansionFiles([isDone] { *isDone = true; });
    while (!*isDone) co_await engine::NextFrame();
}

void ExpansionFileManager::OnNativeMessageReceived(int callbackMethod, std::string_view, const NativeArguments&,
                                                   std::string_view) {
    if (callbackMethod != CALLBACK_FIRE_ON_CHECK_EXPANSION_FILES_FINISHED) return;
    if (!currentHandler) return engine::LogError("Permission Check finished but no handler found!");
    std::exchange(currentHandler, nullptr)();
}

} // namespace Vask
