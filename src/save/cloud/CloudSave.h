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

/// As the service hands it over.
struct Result {
    CloudSave::ResultCode ResultCode = ResultCode::UNKNOWN_ERROR;
    std::int32_t NativeCode = 0;            // the service's own, for the player to quote
    const char* NativeDomain = nullptr;     // lasts only during the service's call
};

using MetaData = engine::OrderedMap<std::string, std::string>;
using Handler = std::function<void(Result)>;

// ---- requests. The handler is called once, in the routine. While one of a kind is under way, another fails at once.
engine::Routine GetAccountStatus(std::function<void(Result, AccountStatus)> handler);
/// Afterwards the questions below are answered as the cloud has it now.
engine::Routine Refresh(Handler handler);
/// What was set last becomes the copy.
engine::Routine Save(Handler handler);
engine::Routine Delete(Handler handler);

// ---- the copy
bool DataExists();
std::chrono::sys_seconds GetCreatedTime();
std::chrono::sys_seconds GetModifiedTime();
/// The save file, unpacked and unchecked. None when it is damaged.
std::optional<std::string> GetSaveData();
/// Without keys when it is damaged.
MetaData GetMetaData();
void SetSaveData(std::string_view bytes);
void SetMetaData(const MetaData& metaData);

// ---- gzip
std::string Compress(std::string_view bytes);
/// None for what is damaged, or unpacks to more than a save can be.
std::optional<std::string> Decompress(std::string_view bytes);

} // namespace Vask::CloudSave
