#include "packer/Pictures.h"

#include "packer/Cache.h"
#include "packer/Makers.h"
#include "packer/Workers.h"
#include "packer/art/Art.h"
#include "packer/art/FileDigests.h"

#include "engine/base/Text.h"
#include "engine/content/BundleFile.h"
#include "engine/draw/Texture.h"

#include <cstring>
#include <map>

namespace packer {

namespace fs = std::filesystem;

namespace {

/// As the fields of a sprite have it: everything from the lower left corner.
engine::Data Describe(const Sprite& sprite, const std::string& texture, int pageHeight) {
    auto list = [](auto... numbers) { return engine::Data(engine::Data::List{numbers...}); };
    int bottom = sprite.corner.y + sprite.extent.y;
    return engine::Data::Map{
        {"texture", texture},
        {"rect", list(sprite.corner.x, pageHeight - bottom, sprite.extent.x, sprite.extent.y)},
        {"offset", list(sprite.offset.x, sprite.size.y - sprite.offset.y - sprite.extent.y)},
        {"size", list(sprite.size.x, sprite.size.y)},
        {"pivot", list(sprite.pivot.x, sprite.pivot.y)},
        {"pixelsPerUnit", sprite.pixelsPerUnit},
        {"border", list(sprite.border.left, sprite.border.bottom, sprite.border.right, sprite.border.top)}};
}

/// Pages that are not full share a layer on the graphics device when they fill different rows. So what a page has is
/// moved to one of the places that it fits in, chosen by its name. Gives the first row and their number.
engine::Data MoveToBand(Art& art, int number, const std::string& name) {
    Bitmap& page = art.pages[number].bitmap;
    constexpr int step = 64;
    int rows = 0;
    for (const Sprite& sprite : art.sprites)
        if (sprite.page == number) rows = std::max(rows, sprite.corner.y + sprite.extent.y + Page::surround);
    rows = std::min((rows + step - 1) / step * step, page.height);
    const unsigned places = unsigned(std::max(2, page.height / rows));
    const int top = int(engine::Checksum(name) % places) * (page.height - rows) / int(places - 1) / step * step;
    std::rotate(page.pixels.begin(), page.pixels.end() - top * page.width, page.pixels.end());
    for (Sprite& sprite : art.sprites)
        if (sprite.page == number) sprite.corner.y += top;
    return engine::Data::Map{{"firstRow", top}, {"rowCount", rows}};
}

std::string PackAtlas(const std::vector<Picture>& pictures, const std::string& path, Cache& cache, std::vector<std::string>& faults) {
    Art art = BuildArt(pictures, {.cache = &cache});
    faults.insert(faults.end(), art.problems.begin(), art.problems.end());

    std::vector<std::string> textures, files(art.pages.size());
    std::vector<engine::Data> settings;
    for (const Page& page : art.pages) {
        // What stands alone is a texture for materials, known by its own name.
        auto alone = std::ranges::find_if(pictures, [&](const Picture& picture) { return picture.alone && picture.name == page.atlas; });
        const int number = int(textures.size());
        if (alone != pictures.end()) {
            textures.push_back(engine::ToText(path, "/", page.atlas, ".png"));
            settings.push_back(engine::Data::Map{{"repeats", alone->tile}});
        } else {
            textures.push_back(engine::ToText(path, "/", page.atlas, "/page_", number, ".png"));
            settings.push_back(page.atlas != pictures.front().atlas ? engine::Data() : MoveToBand(art, number, textures.back()));
        }
    }
    ForEachAtOnce(files.size(), [&](std::size_t i) { files[i] = ToPng(art.pages[i].bitmap); });

    engine::BundleWriter writer;
    for (std::size_t i = 0; i < files.size(); ++i) writer.Add(textures[i], "", "Texture", settings[i], files[i]);
    for (const Sprite& sprite : art.sprites)
        writer.Add(path + "/" + sprite.name + ".sprite", "", "Sprite",
                   Describe(sprite, textures[sprite.page], art.pages[sprite.page].bitmap.height), "");
    return writer.Finish();
}

} // namespace

std::string ToPng(const Bitmap& bitmap) {
    static_assert(sizeof(Pixel) == sizeof(engine::Pixel));
    engine::Picture picture{bitmap.width, bitmap.height, std::vector<engine::Pixel>(bitmap.pixels.size())};
    std::memcpy(static_cast<void*>(picture.pixels.data()), bitmap.pixels.data(), bitmap.pixels.size() * sizeof(Pixel));
    return picture.ToPng();
}

std::vector<std::string> PackPictures(const fs::path& folder, const std::string& path, Cache& cache, engine::Problems& problems) {
    std::vector<std::string> faults;
    std::map<std::string, std::vector<Picture>> atlases;
    for (Picture& picture : ReadPictures(folder, faults)) atlases[picture.atlas].push_back(std::move(picture));

    FileDigests files;
    std::vector<std::string> bundles;
    for (const auto& [atlas, pictures] : atlases) {
        Digest digest;
        digest.Add(makers::atlases).Add(path);
        for (const Picture& picture : pictures) {
            digest.Add(picture.name);
            files.AddTo(digest, picture.settings);
            files.AddTo(digest, picture.file);
            for (const fs::path& style : picture.styles) files.AddTo(digest, style);
        }
        bundles.push_back(cache.GetOrMake(digest.Text(), [&](bool& isGood) {
            const std::size_t before = faults.size();
            std::string packed = PackAtlas(pictures, path, cache, faults);
            isGood = faults.size() == before;
            return packed;
        }));
    }
    for (const std::string& fault : faults) problems.AddAt("", fault);
    return bundles;
}

} // namespace packer
