/*
 * Walks a folder and turns its files into the bytes that the game reads, keyed by relative path.
 * The ending decides: drawings are rendered to PNG or made into films, other files are copied
 * unchanged. A file that throws is reported and left out, and the walk goes on.
 */
#include "packer/LooseFiles.h"

#include "packer/Film.h"
#include "packer/Pictures.h"
#include "packer/art/Drawing.h"
#include "packer/art/SvgText.h"

#include "engine/base/Files.h"
#include "engine/content/Data.h"

namespace packer {

namespace fs = std::filesystem;

namespace {

std::string PictureOf(const fs::path& drawing) {
    // Draws the whole picture at the size that the drawing itself gives.
    const SvgText svg = ComposeSvg(drawing, {}, 0);
    return ToPng(Draw({.text = svg.text, .part = {}, .extent = {svg.width, svg.height}, .isWhole = true}).bitmap);
}

std::string Read(const fs::path& file, Cache& cache) {
    const std::string name = file.filename().string();
    if (name.ends_with(".png.svg")) return PictureOf(file);
    // `replace_extension` swaps just the last ending, so x.mp4.svg finds its recipe in x.mp4.yaml.
    if (name.ends_with(".mp4.svg")) return FilmOf(file, fs::path(file).replace_extension(".yaml"), cache);
    return engine::ReadFile(file.string()).value_or("");
}

} // namespace

std::map<fs::path, std::string> ReadLooseFiles(const fs::path& folder, Cache& cache, engine::Problems& problems) {
    std::map<fs::path, std::string> files;
    if (!fs::is_directory(folder)) return files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        const std::string name = entry.path().filename().string();
        // The recipe is read together with its drawing and is no file of its own for the game.
        if (!entry.is_regular_file() || name.ends_with(".mp4.yaml")) continue;
        fs::path place = entry.path().lexically_relative(folder);
        // Drops just ".svg", so x.png.svg is entered as x.png.
        if (name.ends_with(".png.svg") || name.ends_with(".mp4.svg")) place.replace_extension();
        try {
            // The right side of an assignment is evaluated first, so a file that throws leaves no
            // empty entry behind.
            files[place] = Read(entry.path(), cache);
        } catch (const std::exception& error) {
            problems.AddAt("", error.what());
        }
    }
    return files;
}

} // namespace packer
