#include "packer/Pictures.h"

#include "packer/art/Art.h"

#include "engine/base/Text.h"
#include "engine/content/BundleFile.h"
#include "engine/draw/Texture.h"

#include <cstring>

namespace packer {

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

} // namespace

std::string ToPng(const Bitmap& bitmap) {
    static_assert(sizeof(Pixel) == sizeof(engine::Pixel));
    engine::Picture picture{bitmap.width, bitmap.height, std::vector<engine::Pixel>(bitmap.pixels.size())};
    std::memcpy(static_cast<void*>(picture.pixels.data()), bitmap.pixels.data(), bitmap.pixels.size() * sizeof(Pixel));
    return picture.ToPng();
}

std::string PackPictures(const std::filesystem::path& folder, const std::string& path, const std::filesystem::path& drawings,
                         engine::Problems& problems) {
    std::vector<std::string> faults;
    std::vector<Picture> pictures = ReadPictures(folder, faults);
    Art art = BuildArt(pictures, {.cache = drawings});
    for (const auto& list : {faults, art.problems})
        for (const std::string& fault : list) problems.AddAt("", fault);

    engine::BundleWriter writer;
    std::vector<std::string> textures;
    for (const Page& page : art.pages) {
        // What stands alone is a texture for materials, known by its own name.
        auto alone = std::find_if(pictures.begin(), pictures.end(), [&](const Picture& picture) {
            return picture.alone && picture.name == page.atlas;
        });
        const bool isAlone = alone != pictures.end();
        textures.push_back(isAlone ? engine::ToText(path, "/", page.atlas, ".png")
                                   : engine::ToText(path, "/", page.atlas, "/page_", textures.size(), ".png"));
        writer.Add(textures.back(), "", "Texture", engine::Data::Map{{"repeats", isAlone && alone->tile}}, ToPng(page.bitmap));
    }
    for (const Sprite& sprite : art.sprites)
        writer.Add(path + "/" + sprite.name + ".sprite", "", "Sprite",
                   Describe(sprite, textures[sprite.page], art.pages[sprite.page].bitmap.height), "");
    return writer.Finish();
}

} // namespace packer
