/*
 * Turns the save container into XML text and back, and moves that text to and from one file. The
 * manager joins a serializer and a file handler: saving serializes and then writes, loading reads
 * and then parses.
 */
#include "save/xml/SaveDataManager.h"

#include "engine/base/Files.h"
#include "engine/object/Fields.h"

#include <pugixml.hpp>

#include <sstream>

namespace Vask::SaveData {

FIELDS(SaveDataManager, UpdateBaseMono)

std::string XmlSaveDataSerailizer::Serialize(const SaveDataContainer& container) const {
    pugi::xml_document document;
    pugi::xml_node players = document.append_child("SaveDataContainer").append_child("players");
    for (const Player& player : container.players) {
        pugi::xml_node node = players.append_child("Player");
        node.append_child("coins").text() = player.coins;
        node.append_child("medals").text() = player.medals;
    }
    std::ostringstream text;
    document.save(text, "  ", pugi::format_indent | pugi::format_no_declaration);
    return text.str();
}

std::optional<SaveDataContainer> XmlSaveDataSerailizer::Deserialize(std::string_view bytes) const {
    bytes = bytes.substr(0, bytes.find('\0'));      // the file may be filled up with zeros
    pugi::xml_document document;
    // An empty text fails to parse, so a file that could not be read ends here too. The check for
    // the root element turns down XML of another kind.
    if (!document.load_buffer(bytes.data(), bytes.size()) || !document.child("SaveDataContainer")) return {};
    // A default container already holds one player, and the loaded ones would be added behind it.
    SaveDataContainer container{.players = {}};
    for (const pugi::xml_node node : document.child("SaveDataContainer").child("players").children("Player"))
        container.players.push_back({node.child("coins").text().as_int(), node.child("medals").text().as_int()});
    // Keeps the rule that a container has at least one player.
    if (container.players.empty()) container.players.emplace_back();
    return container;
}

static std::string PathOfSaveData() { return engine::JoinPath(engine::DataFolder(), "saveData.dat"); }

void DefaultSaveDataIO::Write(std::string_view bytes) { engine::WriteFileWhole(PathOfSaveData(), bytes); }
std::string DefaultSaveDataIO::Read() { return engine::ReadFile(PathOfSaveData(), 1 << 20).value_or(""); }

void SaveDataManager::RequestSave() {
    // Create sets isReady only after it has made both objects, so the pointers are not null here.
    if (isReady) currentSaveDataIOHandler->Write(currentSaveDataSerializer->Serialize(saveDataContainer));
}

void SaveDataManager::RequestLoad() {
    if (!isReady) return;
    // The container is replaced as a whole, and only after the text has been parsed.
    if (auto loaded = currentSaveDataSerializer->Deserialize(currentSaveDataIOHandler->Read())) saveDataContainer = std::move(*loaded);
}

} // namespace Vask::SaveData
