/*
 * Turns drawings into bundles of textures and sprites. PackPictures groups the pictures by their
 * settings file and asks the cache for each group's bundle under a digest of what goes into it;
 * when the cache has none, PackFolder builds the art, encodes it as PNG and writes a texture and a
 * Sprite for each picture. Faults are gathered in one list along the way and reported at the end.
 */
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

/// Returns the fields of a Sprite asset. Its y counts from the bottom, that of `sprite.corner` and `sprite.offset` from the top.
engine::Data Describe(const Sprite& sprite, const std::string& texture) {
    auto list = [](auto... numbers) { return engine::Data(engine::Data::List{numbers...}); };
    // Flips y by measuring from the other edge. In a bitmap 100 high, a sprite with corner.y 10
    // and extent.y 30 ends at 40 from the top, so its rect starts at 100 - 40 = 60 from the
    // bottom.
    const int bottom = sprite.corner.y + sprite.extent.y;
    return engine::Data::Map{
        {"texture", texture},
        {"rect", list(sprite.corner.x, sprite.bitmap.height - bottom, sprite.extent.x, sprite.extent.y)},
        {"offset", list(sprite.offset.x, sprite.size.y - sprite.offset.y - sprite.extent.y)},
        {"size", list(sprite.size.x, sprite.size.y)},
        {"pivot", list(sprite.pivot.x, sprite.pivot.y)},
        {"pixelsPerUnit", sprite.pixelsPerUnit},
        {"border", list(sprite.border.left, sprite.border.bottom, sprite.border.right, sprite.border.top)}};
}

std::string PackFolder(const std::vector<Picture>& pictures, const std::string& path, Cache& cache, std::vector<std::string>& faults) {
    const Art art = BuildArt(pictures, {.cache = &cache});
    faults.insert(faults.end(), art.problems.begin(), art.problems.end());
    std::vector<std::string> files(art.sprites.size());
    // `files` has its full size beforehand and each call writes only its own element, so the calls
    // do not disturb one another. The bundle is filled afterwards, one by one, which keeps its
    // order fixed.
    ForEachAtOnce(files.size(), [&](std::size_t i) { files[i] = ToPng(art.sprites[i].bitmap); });

    engine::BundleWriter writer;
    for (std::size_t i = 0; i < files.size(); ++i) {
        const Sprite& sprite = art.sprites[i];
        const bool hasMargin = sprite.corner.x > 0;
        // Without a margin, a picture can be used as a texture too, so the texture has the picture's own name.
        const std::string name = path + "/" + sprite.name, texture = name + (hasMargin ? "/pixels.png" : ".png");
        // A texture can repeat only without a margin, as the margin would show up between the
        // tiles.
        writer.Add(texture, "", "Texture", engine::Data::Map{{"hasMargin", hasMargin}, {"repeats", !hasMargin && sprite.picture->tile}}, files[i]);
        writer.Add(name + ".sprite", "", "Sprite", Describe(sprite, texture), "");
    }
    return writer.Finish();
}

} // namespace

std::string ToPng(const Bitmap& bitmap) {
    static_assert(sizeof(Pixel) == sizeof(engine::Pixel));
    engine::Picture picture{bitmap.width, bitmap.height, std::vector<engine::Pixel>(bitmap.pixels.size())};
    // The bytes are copied as they are, so both Pixel types need the same layout, not just the
    // same size.
    std::memcpy(static_cast<void*>(picture.pixels.data()), bitmap.pixels.data(), bitmap.pixels.size() * sizeof(Pixel));
    return picture.ToPng();
}

std::vector<std::string> PackPictures(const fs::path& folder, const std::string& path, Cache& cache, engine::Problems& problems) {
    std::vector<std::string> faults;
    // The map is ordered by the path of the settings, and so are the bundles returned.
    std::map<fs::path, std::vector<Picture>> folders;
    for (Picture& picture : ReadPictures(folder, faults)) folders[picture.settings].push_back(std::move(picture));

    FileDigests files;
    std::vector<std::string> bundles;
    for (const auto& [settings, pictures] : folders) {
        Digest digest;
        // Whatever changes the bundle has to be in the digest, or the cache would return an
        // outdated one. `path` counts because the names of the assets begin with it.
        digest.Add(makers::pictures).Add(path);
        for (const Picture& picture : pictures) {
            digest.Add(picture.name);
            files.AddTo(digest, picture.settings);
            files.AddTo(digest, picture.file);
            for (const fs::path& style : picture.styles) files.AddTo(digest, style);
        }
        bundles.push_back(cache.GetOrMake(digest.Text(), [&](bool& isGood) {
            // The list may already hold faults from reading or from earlier folders, so only its
            // growth tells whether this bundle is good. A bundle from the cache brings no faults
            // along, so one that had some must not pass as good.
            const std::size_t before = faults.size();
            std::string packed = PackFolder(pictures, path, cache, faults);
            isGood = faults.size() == before;
            return packed;
        }));
    }
    for (const std::string& fault : faults) problems.AddAt("", fault);
    return bundles;
}

} // namespace packer
