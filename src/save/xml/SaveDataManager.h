#pragma once

#include "core/Singleton.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

/// A small save of coins and medals as XML. The game does not use it: UserProfile saves the players' progress.
namespace Vask::SaveData {

struct Player {
    int coins = 0;
    int medals = 0;
};

struct Settings {
    float musicVolume = 1;
    float soundVolume = 1;
};

struct SaveDataContainer {
    std::vector<Player> players{1};
};

class ISaveDataSerializer {
public:
    virtual ~ISaveDataSerializer() = default;
    virtual std::string Serialize(const SaveDataContainer& container) const = 0;
    /// Returns nothing if the bytes are not a save of this kind.
    virtual std::optional<SaveDataContainer> Deserialize(std::string_view bytes) const = 0;
};

class ISaveDataIOHandler {
public:
    virtual ~ISaveDataIOHandler() = default;
    virtual void Create(const std::function<void()>& onFinished) = 0;
    virtual void Write(std::string_view bytes) = 0;
    /// Returns an empty text if there is no save.
    virtual std::string Read() = 0;
};

class XmlSaveDataSerailizer final : public ISaveDataSerializer {
public:
    std::string Serialize(const SaveDataContainer& container) const override;
    std::optional<SaveDataContainer> Deserialize(std::string_view bytes) const override;
};

/// Reads and writes "saveData.dat" in the data folder.
class DefaultSaveDataIO final : public ISaveDataIOHandler {
public:
    void Create(const std::function<void()>& onFinished) override { onFinished(); }
    void Write(std::string_view bytes) override;
    std::string Read() override;
};

class SaveDataManager : public Singleton<SaveDataManager> {
public:
    template<std::derived_from<ISaveDataSerializer> Serializer, std::derived_from<ISaveDataIOHandler> IOHandler>
    void Create() {
        currentSaveDataSerializer = std::make_unique<Serializer>();
        currentSaveDataIOHandler = std::make_unique<IOHandler>();
        currentSaveDataIOHandler->Create([this] { isReady = true; });
    }

    bool IsReady() const { return isReady; }
    SaveDataContainer& TemporarySaveDataContainer() { return saveDataContainer; }

    // These do nothing while IsReady returns false.
    void RequestSave();
    /// Leaves the container as it is if there is no save, or a damaged one.
    void RequestLoad();

private:
    SaveDataContainer saveDataContainer;
    std::unique_ptr<ISaveDataSerializer> currentSaveDataSerializer;
    std::unique_ptr<ISaveDataIOHandler> currentSaveDataIOHandler;
    bool isReady = false;
};

} // namespace Vask::SaveData
