/*
 * Exchanges one save and its metadata with a native cloud plugin. Account status, refresh, save
 * and delete are routines that share one path: occupy the slot of their kind, start the native
 * call, wait frame by frame for the callback, then call the handler. Save data and metadata go
 * through blobs instead, which call the plugin directly and hold gzip data on its side. Metadata
 * is text with one "key=value" on each line.
 */
#include "save/cloud/CloudSave.h"

#include "content/platform/NativeLibrary.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "save/profile/UserProfile.h"

#include <zlib.h>

#include <atomic>
#include <mutex>
#include <ranges>

namespace Vask::CloudSave {

namespace {

template<class Signature>
NativeFunction<Signature> CloudFunction(const char* name) { return NativeFunction<Signature>(name, "AndroidNativePlugin"); }

using Answer = void (*)(Result);
// Ask takes the presence of this function as the sign that the plugin is there.
auto setFolder = CloudFunction<void(const char*)>("RYVEX_CloudSave_SetFolder");
auto askAccountStatus = CloudFunction<void(void (*)(Result, AccountStatus))>("RYVEX_CloudSave_GetAccountStatus");
auto askRefresh = CloudFunction<void(Answer)>("RYVEX_CloudSave_Refresh");
auto askSave = CloudFunction<void(Answer)>("RYVEX_CloudSave_Save");
auto askDelete = CloudFunction<void(Answer)>("RYVEX_CloudSave_Delete");
auto dataExists = CloudFunction<bool()>("RYVEX_CloudSave_DataExists");
auto createdTime = CloudFunction<std::uint64_t()>("RYVEX_CloudSave_GetCreatedTime");
auto modifiedTime = CloudFunction<std::uint64_t()>("RYVEX_CloudSave_GetModifiedTime");

// One piece of data that the plugin holds in compressed form. The size is asked first, because the
// plugin fills a buffer that the caller provides.
struct Blob {
    const char* name;
    NativeFunction<std::uint32_t()> size;
    NativeFunction<void(char*)> get;
    NativeFunction<void(std::uint32_t, const char*)> set;

    std::optional<std::string> Read() {
        // Checked before memory is set aside for it. This limits the packed size; Decompress
        // applies the same limit to the unpacked bytes.
        if (size() > UserProfile::largestSave) return {};
        std::string packed(size(), '\0');
        get(packed.data());
        return Decompress(packed);
    }

    void Write(std::string_view bytes) {
        const std::string packed = Compress(bytes);
        engine::LogInfo("Compressed ", name, " from ", bytes.size(), " bytes to ", packed.size(), " bytes");
        set(std::uint32_t(packed.size()), packed.data());
    }
};
Blob metaBlob{"metadata", CloudFunction<std::uint32_t()>("RYVEX_CloudSave_GetMetaDataSize"), CloudFunction<void(char*)>("RYVEX_CloudSave_GetMetaData"),
              CloudFunction<void(std::uint32_t, const char*)>("RYVEX_CloudSave_SetMetaData")};
Blob saveBlob{"save data", CloudFunction<std::uint32_t()>("RYVEX_CloudSave_GetSaveDataSize"), CloudFunction<void(char*)>("RYVEX_CloudSave_GetSaveData"),
              CloudFunction<void(std::uint32_t, const char*)>("RYVEX_CloudSave_SetSaveData")};

// Shared by the waiting routine and the slot, so it outlives the moment when the slot lets go of
// it.
struct Request {
    Result result;
    AccountStatus status = AccountStatus::COULD_NOT_DETERMINE;
    // Atomic, as the callback may set it on another thread while the routine polls it; whoever
    // sees true also sees the finished fields.
    std::atomic<bool> isDone = false;       // set after the fields above
};

/// Holds the running request of one kind, such as a refresh. The service may answer at once, or later from another thread.
struct Slot {
    const char* whenBusy;
    const char* whenUnasked;
    std::mutex lock{};
    std::shared_ptr<Request> pending{};

    // Looks and occupies under one lock, so two callers cannot both get the slot. The later one
    // gets null.
    std::shared_ptr<Request> Occupy() {
        const std::scoped_lock held(lock);
        return pending ? nullptr : pending = std::make_shared<Request>();
    }

    void Complete(Result result, AccountStatus status = AccountStatus::COULD_NOT_DETERMINE) {
        const std::scoped_lock held(lock);
        if (!pending) return engine::LogError(whenUnasked);
        // The handler runs after the native callback has returned and gets just the two codes; the
        // third member is not kept.
        pending->result = {result.ResultCode, result.NativeCode, nullptr};
        pending->status = status;
        // The slot is emptied before the request counts as done, so a handler can start the next
        // request of the same kind.
        std::exchange(pending, nullptr)->isDone = true;
    }
};
Slot statusSlot{"Get Account Status already in progress!", "No AccountStatusReceivedHandler found!"};
Slot refreshSlot{"Refresh slots already in progress!", "No SlotsReceivedHandler found!"};
Slot saveSlot{"Already saving!", "No SlotSavedHandler found!"};
Slot deleteSlot{"Already deleting!", "No SlotDeletedHandler found!"};

engine::Routine Ask(Slot* slot, void (*call)(), std::function<void(Result, AccountStatus)> handler) {
    // Without the plugin the slot stays free, since no answer would ever come to empty it.
    const std::shared_ptr<Request> request = setFolder.Exists() ? slot->Occupy() : nullptr;
    if (!request) {
        if (setFolder.Exists()) engine::LogError(slot->whenBusy);
        // The handler is called here too, with an empty result, so a refused request does not
        // leave its caller waiting.
        handler(Result(), AccountStatus::COULD_NOT_DETERMINE);
        co_return;
    }
    setFolder(engine::JoinPath(engine::DataFolder(), "cloud").c_str());
    // The slot must be occupied by now, because the answer may come during this call. In that case
    // the loop below ends without waiting for a frame.
    call();
    while (!request->isDone) co_await engine::NextFrame();
    handler(request->result, request->status);
}

// The plugin's callback has no parameter for the caller's own data, and a lambda that captures
// cannot become a plain function pointer. The slot and the function are therefore template
// arguments, which gives each kind of request its own callback.
template<Slot* slot, NativeFunction<void(Answer)>* function>
engine::Routine Ask(Handler handler) {
    return Ask(slot, [] { (*function)([](Result result) { slot->Complete(result); }); }, [handler](Result result, AccountStatus) { handler(result); });
}

// Ticks are 100 nanoseconds long and count from the start of 1601, so 10,000,000 make a second:
// 116444736000000000 ticks give the start of 1970. Parts of a second are dropped.
std::chrono::sys_seconds FromFileTime(std::uint64_t ticks) {
    using namespace std::chrono;
    return sys_days(year(1601) / 1 / 1) + seconds(ticks / 10'000'000);
}

// 15 is zlib's largest window; adding 16 selects the gzip format instead of zlib's own.
constexpr int gzipWindow = 15 + 16;

} // namespace

engine::Routine GetAccountStatus(std::function<void(Result, AccountStatus)> handler) {
    return Ask(&statusSlot, [] { askAccountStatus([](Result result, AccountStatus status) { statusSlot.Complete(result, status); }); }, std::move(handler));
}

engine::Routine Refresh(Handler handler) { return Ask<&refreshSlot, &askRefresh>(std::move(handler)); }
engine::Routine Save(Handler handler) { return Ask<&saveSlot, &askSave>(std::move(handler)); }
engine::Routine Delete(Handler handler) { return Ask<&deleteSlot, &askDelete>(std::move(handler)); }

bool DataExists() { return dataExists(); }
std::chrono::sys_seconds GetCreatedTime() { return FromFileTime(createdTime()); }
std::chrono::sys_seconds GetModifiedTime() { return FromFileTime(modifiedTime()); }

std::optional<std::string> GetSaveData() { return saveBlob.Read(); }
void SetSaveData(std::string_view bytes) { saveBlob.Write(bytes); }

MetaData GetMetaData() {
    constexpr std::size_t longest = 1 << 16;
    // Data that is too large or cannot be unpacked counts as empty text and so gives no entries.
    const std::string text = metaBlob.Read().value_or("");
    MetaData found;
    if (text.size() > longest) return found;
    for (const auto part : std::views::split(text, '\n')) {
        const std::string_view line(part.begin(), part.end());
        const std::size_t sign = line.find('=');
        // Skips lines without a sign, such as the empty piece after the last line break. Of
        // several lines with the same key the first one counts.
        if (sign == line.npos || found.Contains(line.substr(0, sign))) continue;
        const std::string_view rest = line.substr(sign + 1);
        // The value ends at a second sign, if there is one: "level=3=x" gives "3" for "level".
        found[line.substr(0, sign)] = rest.substr(0, rest.find('='));
    }
    return found;
}

void SetMetaData(const MetaData& metaData) {
    std::string text;
    // Keys and values must contain neither "=" nor a line break, since GetMetaData divides the
    // text at these.
    for (const auto& [key, value] : metaData) text += key + "=" + value + "\n";
    metaBlob.Write(text);
}

std::string Compress(std::string_view bytes) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipWindow, 8, Z_DEFAULT_STRATEGY);
    // Room for the worst case, so that a single call with Z_FINISH can pack everything; the string
    // is cut to the true size afterwards.
    std::string packed(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::optional<std::string> Decompress(std::string_view bytes) {
    z_stream stream{};
    int state = inflateInit2(&stream, gzipWindow);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    std::string unpacked;
    // Ends at the end of the stream, at an error or once the limit is passed. Small input that
    // unpacks to a huge size therefore stops at most one chunk, 16384 bytes, above the limit.
    // Input that breaks off leaves inflate without progress, which it reports as an error.
    while (state == Z_OK && unpacked.size() <= UserProfile::largestSave) {
        char chunk[1 << 14];
        stream.next_out = reinterpret_cast<Bytef*>(chunk);
        stream.avail_out = sizeof chunk;
        state = inflate(&stream, Z_NO_FLUSH);
        // The last chunk is seldom full: with 16000 bytes left over, only 384 are appended.
        unpacked.append(chunk, sizeof chunk - stream.avail_out);
    }
    inflateEnd(&stream);
    // Only a stream that reached its end has passed gzip's checksum, so damaged or shortened data
    // gives nothing rather than its readable part.
    if (state != Z_STREAM_END || unpacked.size() > UserProfile::largestSave) return {};
    return unpacked;
}

} // namespace Vask::CloudSave
