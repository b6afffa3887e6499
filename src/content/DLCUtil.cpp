/*
 * Keeps one fixed table of the base game and its DLCs, and answers questions about names, folders
 * and store identifiers by looking up a row in it. Whether a DLC is installed, and where its
 * bundles lie, is asked of StoreManager instead. Beside the table stands a list of DLCs that were
 * left out while the game runs, and it overrides the table's isPreinstalled. LeaveOutMissing adds
 * to that list by looking into the folders.
 */
#include "content/DLCUtil.h"

#include "content/platform/StoreManager.h"
#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "engine/base/Text.h"

#include <stdexcept>

namespace Vask {

namespace {

struct Content {
    DLC dlc;
    std::string name;
    std::string displayName;
    std::string assetPath;
    std::string identifier;         // the DLC's name in the store
    bool isPreinstalled;
    // Built from assetPath, which must therefore be declared before it.
    std::string resourcePath = assetPath + "/Resource";
};

const std::vector<Content>& Contents() {
    // Keep the rows in the order of the DLC values. DLCs returns them in this order, and
    // DlcChangeManager compares lists of installed DLCs in a way that needs them sorted.
    static const std::vector<Content> contents = {
        {DLC::BASE_GAME, "BaseGame", "Base Game", "Assets", "BASE_GAME", true},
        {DLC::AXIS_DLC, "AxisCampaign", "Axis Campaign", "Assets/DLC/AxisCampaign", "AXIS_DLC", true},
        {DLC::AIRCRAFTPACK01, "AircraftPack01", "Aircraft Pack 01", "Assets/DLC/AircraftPack01", "AIRCRAFTPACK01", false},
    };
    return contents;
}

// The rows stay in place until the program ends, so the functions below can return references into
// them.
const Content& Find(DLC dlc) {
    for (const Content& content : Contents())
        if (content.dlc == dlc) return content;
    throw std::out_of_range(engine::ToText("There is no DLC ", std::int32_t(dlc)));
}

std::vector<DLC> ListDLCs(bool includeBaseGame) {
    std::vector<DLC> list;
    for (const Content& content : Contents())
        if (includeBaseGame || content.dlc != DLC::BASE_GAME) list.push_back(content.dlc);
    return list;
}

// The search goes on at the place of the cut. `part` must not be empty, or the loop would never
// end.
void RemoveAll(std::string& text, std::string_view part) {
    for (std::size_t at = 0; (at = text.find(part, at)) != text.npos;) text.erase(at, part.size());
}

} // namespace

namespace DLCUtil {

const std::vector<DLC>& DLCs(bool includeBaseGame) {
    static const std::vector<DLC> all = ListDLCs(true), withoutBaseGame = ListDLCs(false);
    return includeBaseGame ? all : withoutBaseGame;
}

bool IsDLCInstalled(DLC dlc, DLCInstallationType installationType) {
    return StoreManager::Instance().GetDlcInstallState(dlc, installationType) == DlcInstallState::INSTALLED;
}

const std::string& DLCName(DLC dlc) { return Find(dlc).name; }
const std::string& DLCDisplayName(DLC dlc) { return Find(dlc).displayName; }
const std::string& DLCAssetPath(DLC dlc) { return Find(dlc).assetPath; }
const std::string& DLCResourcePath(DLC dlc) { return Find(dlc).resourcePath; }

std::string DLCStreamingAssetsPath(DLC dlc, DLCInstallationType installationType) {
    return StoreManager::Instance().GetDlcDataPath(dlc, installationType).value_or("");
}

const std::string& StreamingAssetsPath() { return engine::ContentFolder(); }

std::string ResourceToAssetPath(std::string_view resourcePath, DLC dlc) {
    return engine::ToText(DLCResourcePath(dlc), "/", resourcePath);
}

// "Assets/DLC/AxisCampaign/Resource/Database/WeaponData/FlakGun.asset" becomes
// "Database/WeaponData/FlakGun". The slash is removed along with the folder, so that the result
// does not begin with one. Other endings, such as ".mat", stay.
std::string AssetToResourcePath(std::string_view assetPath) {
    std::string path(assetPath);
    RemoveAll(path, ".prefab");
    RemoveAll(path, ".asset");
    for (const Content& content : Contents()) RemoveAll(path, content.resourcePath + "/");
    return path;
}

} // namespace DLCUtil

namespace DLCStoreMapping {

const std::string& GetDlcIdentifier(DLC dlc) { return Find(dlc).identifier; }

static engine::Static<std::vector<DLC>> leftOut;

bool IsLeftOut(DLC dlc) { return std::ranges::count(*leftOut, dlc) > 0; }

bool IsDlcPreinstalled(DLC dlc) { return Find(dlc).isPreinstalled && !IsLeftOut(dlc); }

void LeaveOut(DLC dlc) { leftOut->push_back(dlc); }

void LeaveOutMissing() {
    // IsDlcPreinstalled is asked first, so a DLC that is already left out is not added again, and
    // one that does not come with the game is not looked for.
    for (DLC dlc : DLCUtil::DLCs(false))
        if (IsDlcPreinstalled(dlc) && engine::ListFolder(DLCUtil::DLCStreamingAssetsPath(dlc, DLCInstallationType::PREINSTALLED)).empty()) LeaveOut(dlc);
}

} // namespace DLCStoreMapping

} // namespace Vask
