// Stands in for a cloud service: keeps one copy of the save in a folder. It is a separate library, which the game opens by name.
//
// "service.txt" in that folder sets other answers, such as a real service may give. Each line has a word and a number:
//     account 3       the account's status
//     save 300        the result of a request to save; status, refresh and delete are set in the same way
//     native 255      the service's own code of a failure
//     delay 500       milliseconds until the answer, which then comes from another thread

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <functional>
#include <future>
#include <string>
#include <thread>
#include <vector>

#define EXPORT extern "C" __attribute__((visibility("default")))

namespace {

struct Result {
    std::int32_t code;
    std::int32_t nativeCode;
    const char* domain;
};
constexpr std::int32_t success = 0, unknownError = 1, available = 1;

/// The beginning of the save file. The metadata and the save follow it.
struct Header {
    std::uint64_t created = 0, modified = 0;        // in steps of 100 ns since the beginning of the year 1601
    std::uint32_t metaSize = 0, saveSize = 0;
};
constexpr std::uint32_t largestBlob = 16 << 20;

struct Copy {
    bool exists = false;
    Header header;
    std::string meta, save;
};

struct Service {
    std::filesystem::path folder;
    Copy known;                 // the copy in the folder, as Refresh last read it
    Copy next;                  // what the next save will write
    std::vector<std::future<void>> answers;

    std::filesystem::path File() const { return folder / "save.bin"; }

    std::int32_t Setting(const std::string& name, std::int32_t otherwise) const {
        std::ifstream file(folder / "service.txt");
        std::string word;
        for (std::int32_t number; file >> word >> number;)
            if (word == name) return number;
        return otherwise;
    }

    bool Refresh() {
        known = {};
        std::ifstream file(File(), std::ios::binary);
        if (!file) return true;
        // A damaged copy is there all the same, and can be replaced.
        known.exists = true;
        Header& header = known.header;
        if (!file.read(reinterpret_cast<char*>(&header), sizeof header) || header.metaSize > largestBlob || header.saveSize > largestBlob) return true;
        for (auto [blob, size] : {std::pair(&known.meta, header.metaSize), std::pair(&known.save, header.saveSize)}) {
            blob->resize(size);
            blob->resize(std::size_t(file.read(blob->data(), size).gcount()));
        }
        return true;
    }

    bool Save() {
        using Ticks = std::chrono::duration<std::uint64_t, std::ratio<1, 10'000'000>>;
        constexpr std::uint64_t year1970 = 116'444'736'000'000'000;
        const std::uint64_t now = year1970 + std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
        Refresh();
        const Header header{known.exists ? known.header.created : now, now, std::uint32_t(next.meta.size()), std::uint32_t(next.save.size())};
        std::error_code error;
        std::filesystem::create_directories(folder, error);
        const std::filesystem::path newFile = folder / "save.new";
        if (!(std::ofstream(newFile, std::ios::binary).write(reinterpret_cast<const char*>(&header), sizeof header) << next.meta << next.save << std::flush))
            return false;
        std::filesystem::rename(newFile, File(), error);
        return !error && Refresh();
    }

    bool Delete() {
        std::error_code error;
        std::filesystem::remove(File(), error);
        return !error && Refresh();
    }

    /// Does the work, if any, and calls `answer` exactly once.
    void Request(const char* name, bool (Service::*work)(), std::function<void(Result)> answer) {
        std::int32_t code = Setting(name, success);
        if (code == success && work && !(this->*work)()) code = unknownError;
        const Result result{code, code == success ? 0 : Setting("native", 0), "folder"};
        const std::chrono::milliseconds delay(Setting("delay", 0));
        if (delay.count() <= 0) return answer(result);
        std::erase_if(answers, [](const std::future<void>& given) { return given.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
        answers.push_back(std::async(std::launch::async, [=] {
            std::this_thread::sleep_for(delay);
            answer(result);
        }));
    }
} service;

} // namespace

/// Called before all others.
EXPORT void RYVEX_CloudSave_SetFolder(const char* folder) { service.folder = folder; }

EXPORT void RYVEX_CloudSave_GetAccountStatus(void (*callback)(Result, std::int32_t)) {
    service.Request("status", nullptr, [callback, status = service.Setting("account", available)](Result result) { callback(result, status); });
}
EXPORT void RYVEX_CloudSave_Refresh(void (*callback)(Result)) { service.Request("refresh", &Service::Refresh, callback); }
EXPORT void RYVEX_CloudSave_Save(void (*callback)(Result)) { service.Request("save", &Service::Save, callback); }
EXPORT void RYVEX_CloudSave_Delete(void (*callback)(Result)) { service.Request("delete", &Service::Delete, callback); }

EXPORT bool RYVEX_CloudSave_DataExists() { return service.known.exists; }
EXPORT std::uint64_t RYVEX_CloudSave_GetCreatedTime() { return service.known.header.created; }
EXPORT std::uint64_t RYVEX_CloudSave_GetModifiedTime() { return service.known.header.modified; }

EXPORT std::uint32_t RYVEX_CloudSave_GetMetaDataSize() { return std::uint32_t(service.known.meta.size()); }
EXPORT void RYVEX_CloudSave_GetMetaData(char* buffer) { service.known.meta.copy(buffer, std::string::npos); }
EXPORT void RYVEX_CloudSave_SetMetaData(std::uint32_t size, const char* bytes) { service.next.meta.assign(bytes, size); }

EXPORT std::uint32_t RYVEX_CloudSave_GetSaveDataSize() { return std::uint32_t(service.known.save.size()); }
EXPORT void RYVEX_CloudSave_GetSaveData(char* buffer) { service.known.save.copy(buffer, std::string::npos); }
EXPORT void RYVEX_CloudSave_SetSaveData(std::uint32_t size, const char* bytes) { service.next.save.assign(bytes, size); }
