#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/object/Routine.h"

#include <chrono>
#include <functional>
#include <optional>
#include <string>

/// The one copy of the save that a player keeps in the cloud: the save file, and a summary of it.
namespace Vask::CloudSave {

enum class ResultCode : std::int32_t {
    SUCCESS, UNKNOWN_ERROR, CANCELLED, NOT_AUTHENTICATED = 100, ACCOUNT_RESTRICTED, PERMISSION_FAILURE, CONFLICT = 200, QUOTA_EXCEEDED,
    NETWORK_FAILURE = 300, NETWORK_UNAVAILABLE, SERVER_ERROR, SERVICE_UNAVAILABLE
};
enum class AccountStatus : std::int32_t { COULD_NOT_DETERMINE, AVAILABLE, RESTRICTED, NO_ACCOUNT };

/// How a request has ended, as the cloud service reports it.
struct Result {
    CloudSave::ResultCode ResultCode = ResultCode::UNKNOWN_ERROR;
    std::int32_t NativeCode = 0;            // the service's own code, which an error message shows to the player
    const char* NativeDomain = nullptr;     // the code's group; handlers get null, because the service may free the text
};

using MetaData = engine::OrderedMap<std::string, std::string>;
using Handler = std::function<void(Result)>;

// ---- requests. The returned routine calls the handler once. While a request is under way, another of its kind fails at once.
engine::Routine GetAccountStatus(std::function<void(Result, AccountStatus)> handler);
/// Fetches the copy from the cloud. DataExists and the getters read what Refresh, Save or Delete has fetched last.
engine::Routine Refresh(Handler handler);
/// Replaces the copy with what SetSaveData and SetMetaData were given last.
engine::Routine Save(Handler handler);
engine::Routine Delete(Handler handler);

// ---- the copy
bool DataExists();
std::chrono::sys_seconds GetCreatedTime();
std::chrono::sys_seconds GetModifiedTime();
/// Returns the save file, unpacked but unchecked, or nothing if it is damaged.
std::optional<std::string> GetSaveData();
/// Returns the summary, which is empty if it is damaged.
MetaData GetMetaData();
void SetSaveData(std::string_view bytes);
void SetMetaData(const MetaData& metaData);

// ---- gzip
std::string Compress(std::string_view bytes);
/// Returns nothing if the bytes are damaged, or unpack to more than a save can have.
std::optional<std::string> Decompress(std::string_view bytes);

} // namespace Vask::CloudSave
