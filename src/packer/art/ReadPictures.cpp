/*
 * Collects pictures from each folder that has an art.yaml. The settings at the top of such a file
 * become defaults, each entry below "pictures" starts from a copy of them, and the picture files
 * that no entry uses are added with the defaults alone. A table leads from the name of a setting
 * to the function that checks and stores its value. Those functions throw, and FolderReader turns
 * what they throw into a problem with file and line, so one bad value does not stop the rest.
 */
#include "packer/art/Art.h"

#include "engine/base/Text.h"
#include "engine/content/Data.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>
#include <stdexcept>

#include <yaml-cpp/yaml.h>

namespace packer {
namespace {

namespace fs = std::filesystem;

constexpr int mostFrames = 64;
const std::set<std::string> pictureTypes{".svg", ".png", ".jpg", ".jpeg"};

using Setting = std::function<void(Picture&, const YAML::Node&, const fs::path& folder)>;

// Makes a setter for a field that needs no check beyond its type. The conversion throws a
// YAML::Exception if the value does not fit, which Apply reports.
template <class T>
Setting Plain(T Picture::*field) {
    return [field](Picture& picture, const YAML::Node& value, const fs::path&) { picture.*field = value.as<T>(); };
}

Setting Positive(float Picture::*field) {
    return [field](Picture& picture, const YAML::Node& value, const fs::path&) {
        const auto number = value.as<float>();
        // The negation also refuses .nan, which YAML allows as a number.
        if (!(number > 0 && number <= 10000)) throw std::runtime_error("takes a number above 0, up to 10000");
        picture.*field = number;
    };
}

void CheckFile(const fs::path& file) {
    if (!fs::exists(file)) throw std::runtime_error("names " + file.string() + ", and there is no such file");
}

// The path is stored before it is checked. A missing file therefore leaves it set, and ReadEntries
// neither looks for another file nor reports the picture a second time.
void SetFile(Picture& picture, const YAML::Node& value, const fs::path& folder) {
    picture.file = folder / value.as<std::string>();
    CheckFile(picture.file);
}

void SetStyles(Picture& picture, const YAML::Node& value, const fs::path& folder) {
    // An entry's styles replace those of the folder's defaults instead of adding to them.
    picture.styles.clear();
    const auto names = value.IsScalar() ? std::vector{value.as<std::string>()} : value.as<std::vector<std::string>>();
    for (const std::string& name : names) {
        const fs::path style = (folder / name).lexically_normal();
        CheckFile(style);
        picture.styles.push_back(style);
    }
}

void SetPivot(Picture& picture, const YAML::Node& value, const fs::path&) {
    const auto numbers = value.as<std::vector<float>>();
    if (numbers.size() != 2) throw std::runtime_error("takes two numbers, from the lower left: [0.5, 0.5]");
    picture.pivot = {numbers[0], numbers[1]};
}

void SetBorder(Picture& picture, const YAML::Node& value, const fs::path&) {
    // A single number stands for all four sides: 12 means [12, 12, 12, 12].
    const auto numbers = value.IsScalar() ? std::vector<float>(4, value.as<float>()) : value.as<std::vector<float>>();
    if (numbers.size() != 4) throw std::runtime_error("takes one number, or four: [left, top, right, bottom]");
    picture.border = {numbers[0], numbers[1], numbers[2], numbers[3]};
}

void SetFrames(Picture& picture, const YAML::Node& value, const fs::path&) {
    picture.frames = value.as<int>();
    if (picture.frames < 1 || picture.frames > mostFrames) throw std::runtime_error("takes a number from 1 to 64");
}

void SetRim(Picture& picture, const YAML::Node& value, const fs::path&) {
    const std::map<std::string, Rim> rims{{"none", Rim::None}, {"light", Rim::Light}, {"dark", Rim::Dark}};
    const auto rim = rims.find(value.as<std::string>());
    if (rim == rims.end()) throw std::runtime_error("takes light, dark or none");
    picture.rim = rim->second;
}

// The only place where the name of a setting is tied to its field: a key that is missing here is
// reported as no setting of a picture.
const std::map<std::string, Setting> settings{
    {"file", SetFile},
    {"part", Plain(&Picture::part)},
    {"style", SetStyles},
    {"pixelsPerUnit", Positive(&Picture::pixelsPerUnit)},
    {"width", Positive(&Picture::width)},
    {"height", Positive(&Picture::height)},
    {"pivot", SetPivot},
    {"border", SetBorder},
    {"frames", SetFrames},
    {"shadow", Positive(&Picture::shadow)},
    {"rim", SetRim},
    {"tile", Plain(&Picture::tile)},
    {"alone", Plain(&Picture::alone)},
};

// Reads one art.yaml together with the pictures beside it. Read() moves the pictures out, so an
// object serves for one call. Problems go into the caller's list, which has to outlive the object.
class FolderReader {
public:
    FolderReader(const fs::path& file, const std::string& prefix, std::vector<std::string>& problems)
        : file(file), folder(file.parent_path()), prefix(prefix), problems(problems) {}

    std::vector<Picture> Read() {
        std::vector<Picture> result;
        try {
            // The whole file is parsed before any entry is read, so a syntax error yields one
            // problem and no pictures from this folder. AddUnnamed has to come second, because it
            // relies on the files that the entries have claimed.
            ReadEntries(YAML::LoadFile(file.string()));
            AddUnnamed();
        } catch (const YAML::Exception& error) {
            Report(error.mark, engine::InPlainWords(error.msg));
        }
        for (auto& [name, picture] : pictures) result.push_back(std::move(picture));
        return result;
    }

private:
    void ReadEntries(YAML::Node all) {
        defaults.settings = file;
        const YAML::Node entries = all["pictures"];
        // Taken out so that only settings remain; otherwise Apply would report "pictures" as an
        // unknown one. The defaults have to be complete before the first entry copies them.
        all.remove("pictures");
        Apply(all, defaults);

        for (const auto& entry : entries) {
            Picture picture = defaults;
            const auto name = entry.first.as<std::string>("");
            picture.name = prefix + name;
            Apply(entry.second, picture);
            if (picture.file.empty()) picture.file = FileFor(name);
            // Claimed even if the entry is rejected below. An entry "hero" with the file ship.svg
            // thus keeps ship.svg from turning up as "ship" too.
            named.insert(picture.file);
            if (picture.file.empty())
                Report(entry.first.Mark(), "there is no picture file called '" + name + "'");
            else if (fs::exists(picture.file) && !pictures.emplace(name, picture).second)
                Report(entry.first.Mark(), "'" + name + "' is listed twice");
        }
    }

    void AddUnnamed() {
        for (const auto& found : fs::directory_iterator(folder)) {
            if (!pictureTypes.contains(found.path().extension().string()) || named.contains(found.path())) continue;
            Picture picture = defaults;
            picture.name = prefix + found.path().stem().string();
            picture.file = found.path();
            // If an entry already has this name but uses another file, emplace leaves the entry in
            // place.
            pictures.emplace(found.path().stem().string(), picture);
        }
    }

    void Report(const YAML::Mark& mark, const std::string& reason) {
        // The marks of yaml-cpp count lines from 0.
        problems.push_back(engine::ToText(file.string(), ":", mark.line + 1, ": ", reason));
    }

    void Apply(const YAML::Node& node, Picture& picture) {
        // A name without anything after it is null and simply takes the defaults; a number or a
        // list in its place is reported.
        if (!node.IsMap() && !node.IsNull()) Report(node.Mark(), "settings are expected, {width: 1.5, shadow: 0.12}");
        if (!node.IsMap()) return;
        for (const auto& setting : node) {
            const auto key = setting.first.as<std::string>("");
            const auto known = settings.find(key);
            if (known == settings.end()) {
                Report(setting.first.Mark(), "'" + key + "' is no setting of a picture");
                continue;
            }
            // Each setting fails on its own, and the remaining ones are still applied.
            // YAML::Exception is itself a std::exception, so it has to be caught first to get its
            // own wording.
            try {
                known->second(picture, setting.second, folder);
            } catch (const YAML::Exception&) {
                Report(setting.second.Mark(), "'" + key + "' has a value of the wrong kind");
            } catch (const std::exception& error) {
                Report(setting.second.Mark(), "'" + key + "' " + error.what());
            }
        }
    }

    fs::path FileFor(const std::string& name) const {
        // The set is sorted, so .jpeg is tried first, then .jpg, .png and .svg: with ship.png and
        // ship.svg side by side, "ship" means the PNG.
        for (const std::string& type : pictureTypes)
            if (fs::exists(folder / (name + type))) return folder / (name + type);
        return {};
    }

    fs::path file, folder;
    std::string prefix;  // of the names of all pictures in this folder
    std::vector<std::string>& problems;

    Picture defaults;
    std::map<std::string, Picture> pictures;  // by their name in this folder
    std::set<fs::path> named;                 // files that an entry in art.yaml uses, under whatever name
};

}  // namespace

// Only folders with an art.yaml of their own contribute pictures, and they inherit no settings
// from the folders above.
std::vector<Picture> ReadPictures(const fs::path& folder, std::vector<std::string>& problems) {
    std::vector<fs::path> files;
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(folder, error))
        if (entry.path().filename() == "art.yaml") files.push_back(entry.path());
    if (error) problems.push_back(folder.string() + ": " + error.message());
    // Directories are listed in no particular order; sorting gives the same order of pictures in
    // each build.
    std::sort(files.begin(), files.end());

    std::vector<Picture> pictures;
    for (const fs::path& file : files) {
        // The prefix is the path below `folder`: "units/" for its subfolder units, and nothing for
        // `folder` itself, whose relative path is ".".
        const std::string place = fs::relative(file.parent_path(), folder).generic_string();
        for (Picture& picture : FolderReader(file, place == "." ? "" : place + "/", problems).Read())
            pictures.push_back(std::move(picture));
    }
    return pictures;
}

}  // namespace packer
