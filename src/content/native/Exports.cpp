/*
 * Forms the C interface between the game and the classes Store, Users and Replies. Most functions
 * only turn C texts into strings, pass them on, and turn results back into C types.
 * Platform_setFolders comes first, then the init functions, which receive the number under which
 * later answers are sent. Expansion files and permissions have no class of their own and are
 * answered here.
 */
#include "content/native/Replies.h"
#include "content/native/Store.h"
#include "content/native/Users.h"

#include <cstdint>
#include <cstdlib>
#include <cstring>

// The functions of the platform library, through which the game reaches the system's store, users and achievements. The game
// looks them up by name. Booleans are 32 bits wide. The game frees the texts that it gets.
#define EXPORT extern "C" __attribute__((visibility("default")))

using namespace native;

namespace {

// strdup allocates with malloc, so the game has to release the text with free.
char* Give(const std::string& text) { return strdup(text.c_str()); }
// A null text counts as empty, because a std::string must not be made from null.
std::string Take(const char* text) { return text ? text : ""; }

} // namespace

// ---- the library itself

/// Called before all others. `contents` is the folder of the game's content, `data` that of the player's files.
EXPORT void Platform_setFolders(const char* contents, const char* data) {
    Store::Get().SetFolder(Take(contents));
    Users::Get().SetFolders(Take(contents), Take(data));
}

EXPORT void Platform_initFramework() { Replies::Get(); }

/// Called once a frame. Waits until every earlier request has been answered, so no request may take long.
EXPORT void Platform_updateFramework() {
    Store::Get().BeginFrame();
    Replies::Get().Finish();
}

EXPORT char* Platform_getSystemLocale() {
    // The first variable with at least five characters wins, and only those five are kept:
    // "de_DE.UTF-8" gives "de_DE". A short value such as "C" is passed over, and the next variable
    // is tried.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && std::strlen(value) >= 5) return Give(std::string(value, 5));
    return Give("en_US");
}

EXPORT void NativeMessageHandler_RegisterCallbackObject(Replies::Callback callback, std::int32_t, std::int32_t) {
    Replies::Get().SetCallback(callback);
}

// ---- store

struct OpenStoreOptions {
    // The game passes this struct by value, so the order and types of the fields are part of the
    // interface, even though none of them is read.
    std::int32_t mode;
    const char* dlc;
    const char* user;
};

EXPORT void StoreManager_setBackendData(const char* key, const char* value) {
    Store::Get().SetBackendData(Take(key), Take(value));
}
EXPORT void StoreManager_init(std::int32_t receiver) { Store::Get().Start(receiver); }
EXPORT std::int32_t StoreManager_getDlcInstallState(const char* dlc) { return Store::Get().StateOf(Take(dlc)); }
EXPORT std::int32_t StoreManager_getDlcLoadState(const char* dlc) { return Store::Get().LoadStateOf(Take(dlc)); }
EXPORT float StoreManager_getDlcDownloadProgress(const char* dlc) {
    // There is nothing between 0 and 1, because no partial progress is reported here.
    return Store::Get().StateOf(Take(dlc)) == Store::Installed ? 1.0f : 0.0f;
}
EXPORT std::int64_t StoreManager_getDlcDownloadSize(const char*) { return 0; }
EXPORT char* StoreManager_getDlcDataPath(const char* dlc) { return Give(Store::Get().FolderOf(Take(dlc))); }
EXPORT void StoreManager_loadDlc(const char* dlc) { Store::Get().Load(Take(dlc)); }
EXPORT void StoreManager_unloadDlc(const char* dlc) { Store::Get().Unload(Take(dlc)); }
EXPORT void StoreManager_openStore(OpenStoreOptions) { Store::Get().Open(); }

// ---- users

EXPORT void UserManager_setBackendData(const char*, const char*) {}

EXPORT std::int32_t UserManager_initModule(std::int32_t receiver, const char* const* remoteIds, std::int32_t count) {
    // `remoteIds` must hold `count` texts, none of them null. They are copied, so Users does not
    // depend on the game's array.
    Users::Get().Start(receiver, std::vector<std::string>(remoteIds, remoteIds + count));
    return 1;
}

EXPORT char** UserManager_getDefaultUser(std::int32_t* count) {
    *count = 2;
    // Two texts and a closing null, which `count` leaves out. The array and each text are
    // allocated separately, so each has to be freed separately.
    char** texts = static_cast<char**>(std::malloc(3 * sizeof(char*)));
    texts[0] = Give(Users::identifier);
    texts[1] = Give(Users::name);
    texts[2] = nullptr;
    return texts;
}

EXPORT void UserManager_openUserSelector(std::uint64_t controllerId, std::int32_t) {
    Users::Get().SelectUser(controllerId);
}
// The result is 32 bits wide, as the game expects of a Boolean.
EXPORT std::int32_t UserManager_isSignedIn(const char* user) { return Users::Get().IsSignedIn(Take(user)); }
EXPORT void UserManager_signIn(const char* user) { Users::Get().SignIn(Take(user)); }
EXPORT void UserManager_signOut(const char* user) { Users::Get().SignOut(Take(user)); }
EXPORT void UserManager_requestAvatar(const char* user) { Users::Get().SendAvatar(Take(user)); }
EXPORT void UserManager_requestAchievements(const char* user) { Users::Get().SendAchievements(Take(user)); }
EXPORT void UserManager_showAchievements(const char* user) { Users::Get().ShowAchievements(Take(user)); }
EXPORT void UserManager_updateAchievement(const char* user, const char* remoteId, std::uint32_t steps,
                                          std::uint32_t total) {
    Users::Get().UpdateAchievement(Take(user), Take(remoteId), steps, total);
}

// This platform collects no statistics and shows nobody what the player is doing.
EXPORT void UserManager_sendIntegerStat(const char*, const char*, std::int32_t) {}
// These stay exported although they do nothing, because the game looks them up by name.
EXPORT void UserManager_sendFloatStat(const char*, const char*, float) {}
EXPORT void UserManager_sendStringStat(const char*, const char*, const char*) {}
EXPORT void UserManager_sendRichPresence(const char*, const char*, const char* const*, std::int32_t) {}

// ---- expansion files and permissions, which this platform does not need

namespace {

// Both numbers are set by the init functions below, which must run before a check or request, or
// the answer goes to receiver 0.
int expansionReceiver = 0;
int permissionReceiver = 0;

bool IsGranted(const std::string& permission) {
    return permission == "android.permission.READ_EXTERNAL_STORAGE" ||
           permission == "android.permission.WRITE_EXTERNAL_STORAGE";
}

} // namespace

EXPORT void ExpansionFileManager_init(std::int32_t receiver, std::int32_t, const char*, std::int32_t, std::int32_t) {
    expansionReceiver = receiver;
}
// Nothing has to be checked, so the answer is given without any work and carries no arguments.
EXPORT void ExpansionFileManager_checkExpansionFiles() { Replies::Get().Answer(expansionReceiver, 0, {}); }

EXPORT void PermissionManager_init(std::int32_t receiver) { permissionReceiver = receiver; }
EXPORT std::int32_t PermissionManager_checkPermission(const char* permission) { return IsGranted(Take(permission)); }
EXPORT void PermissionManager_requestPermissions(std::int32_t request, const char* const* permissions, std::int32_t count) {
    // The answer begins with the request's number and the count, followed by two texts for each
    // permission: its name, and "1" or "0". Request 7 for "android.permission.CAMERA" alone gives
    // "7", "1", "android.permission.CAMERA", "0".
    std::vector<std::string> arguments = {std::to_string(request), std::to_string(count)};
    // With a count of 0 the loop does not run, and the answer holds only the first two texts.
    for (const char* const* permission = permissions; permission != permissions + count; ++permission)
        arguments.insert(arguments.end(), {Take(*permission), IsGranted(Take(*permission)) ? "1" : "0"});
    Replies::Get().Answer(permissionReceiver, 0, arguments);
}
