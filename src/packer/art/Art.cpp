/*
 * Makes sprites from pictures: one for each frame, followed by one for its shadow where the
 * picture asks for softness. The sprites are listed first and then filled on several threads, each
 * call changing only the entry it was given. An entry becomes an order in pixels, the order a
 * drawing from the cache or from Draw, and the drawing a bitmap with a margin. Results are
 * gathered in the order of the list, so the timing of the threads does not show.
 */
#include "packer/art/Art.h"

#include "engine/base/Text.h"
#include "packer/Workers.h"
#include "packer/art/DrawingCache.h"
#include "packer/art/SvgText.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include <glm/common.hpp>

namespace packer {
namespace {

using engine::ToText;

constexpr int margin = Sprite::margin;
constexpr float softestShadow = 200;  // pixels: the limit for a shadow's softness
constexpr float rimWidth = 0.032f;    // units of the game: the same for a fighter and a battleship
constexpr float shadowScale = 0.5f;   // shadows are soft, so half the resolution is enough

/// A sprite that is being made.
struct Work {
    int frame = 0;
    bool isShadow = false;

    Sprite sprite;
    std::string problem;
    bool isDrawn = false;
};

// Each sprite keeps a pointer into `pictures`, so that vector has to stay alive and unmoved for as
// long as the sprites are used. With 2 frames, "ship" gives ship_0 and ship_1; with one frame the
// name stays bare.
std::vector<Work> ListWork(const std::vector<Picture>& pictures) {
    std::vector<Work> list;
    for (const Picture& picture : pictures) {
        for (int frame = 0; frame < std::max(1, picture.frames); ++frame) {
            const std::string name = picture.name + (picture.frames > 1 ? ToText("_", frame) : "");
            for (const bool isShadow : {false, true}) {
                if (isShadow && picture.shadow <= 0) continue;
                Work work;
                work.sprite.picture = &picture;
                work.frame = frame;
                work.isShadow = isShadow;
                work.sprite.name = name + (isShadow ? "_shadow" : "");
                list.push_back(std::move(work));
            }
        }
    }
    return list;
}

/// Pixels for one unit of the drawing.
float ScaleOf(const Picture& picture, const SvgText& svg) {
    // The width decides when both are set. A width of 1.5 at 100 pixels per unit makes 150 pixels,
    // so a drawing 300 wide gets the scale 0.5.
    if (picture.width > 0) return picture.width * picture.pixelsPerUnit / svg.width;
    if (picture.height > 0) return picture.height * picture.pixelsPerUnit / svg.height;
    return 1;
}

DrawingOrder OrderFor(Work& work, int mostPixels) {
    const Picture& picture = *work.sprite.picture;
    SvgText svg = ComposeSvg(picture.file, picture.styles, float(work.frame) / float(std::max(1, picture.frames)));
    float scale = ScaleOf(picture, svg);
    Sprite& sprite = work.sprite;
    sprite.pixelsPerUnit = picture.pixelsPerUnit;
    DrawingOrder order;
    order.part = picture.part;
    order.isWhole = picture.tile || picture.alone;
    if (work.isShadow) {
        scale *= shadowScale;
        // Halved together with the scale, so that the shadow keeps its size in units of the game.
        sprite.pixelsPerUnit *= shadowScale;
        order.shadow = std::clamp(picture.shadow * sprite.pixelsPerUnit, 1.0f, softestShadow);
        // Leaves room for the blur: a softness of 25 pixels gives 38 + 2 = 40, while the three
        // averages in TurnIntoShadow reach 3 * 8 = 24.
        order.margin = int(std::ceil(order.shadow * 1.5f)) + 2;
        order.isWhole = false;
    } else if (picture.rim != Rim::None) {
        order.rim = picture.rim;
        order.rimWidth = std::clamp(rimWidth * picture.pixelsPerUnit, 1.5f, 16.0f);
        order.margin = int(std::ceil(order.rimWidth)) + 1;
    }
    order.extent = glm::vec2(svg.width, svg.height) * scale;
    if (!work.isShadow) order.extent = glm::max(glm::round(order.extent), glm::vec2(1));
    order.text = std::move(svg.text);

    const auto most = float((picture.alone ? mostPixels : mostPixels - 2 * margin) - 2 * order.margin);
    // Written as a negation so that an extent that is not a number is refused as well.
    if (!(order.extent.x <= most && order.extent.y <= most))
        throw std::runtime_error(ToText(picture.file.string(), ": would be ", std::round(order.extent.x), " x ",
                                        std::round(order.extent.y), " pixels, more than the ", mostPixels,
                                        " that a texture can have"));
    sprite.size = order.Size();
    // The picture's pivot ignores the order's margin, the sprite's includes it. For an extent of
    // 100 x 100, a margin of 5 and the pivot (0.5, 0), this is (55, 105), and the sprite's pivot
    // becomes (55, 110 - 105) / 110.
    const glm::vec2 fromUpperLeft =
        float(order.margin) + glm::vec2(picture.pivot.x, 1 - picture.pivot.y) * order.extent;
    sprite.pivot = glm::vec2(fromUpperLeft.x, float(sprite.size.y) - fromUpperLeft.y) / glm::vec2(sprite.size);
    sprite.border = {picture.border.left * scale, picture.border.top * scale, picture.border.right * scale,
                     picture.border.bottom * scale};
    return order;
}

Drawing DrawFile(const std::string& file, const DrawingOrder& order) {
    try {
        return Draw(order);
    } catch (const std::exception& error) {
        throw std::runtime_error(file + ": " + error.what());
    }
}

/// Returns which pixel of a row to repeat at a position outside the row: tiles begin again, other pictures repeat the nearest.
int Continue(int position, int length, bool isTile) {
    // Positions begin at -margin, and a length is at least 1, so the added lengths keep the
    // dividend from being negative. In a tile of 16 pixels, -4 becomes (-4 + 64) % 16 = 12.
    return isTile ? (position + length * margin) % length : std::clamp(position, 0, length - 1);
}

void AddMargin(Sprite& sprite) {
    // Rounds up to a multiple of 4, so that the sides can be halved twice: 10 pixels need 18 and
    // get 20. The surplus lies at the right and at the bottom.
    const auto room = [](int length) { return (length + 2 * margin + 3) / 4 * 4; };
    const Bitmap bare = std::exchange(sprite.bitmap, Bitmap(room(sprite.extent.x), room(sprite.extent.y)));
    const bool isTile = sprite.picture->tile;
    sprite.corner = {margin, margin};
    for (int y = 0; y < sprite.bitmap.height; ++y)
        for (int x = 0; x < sprite.bitmap.width; ++x)
            sprite.bitmap.At(x, y) = bare.At(Continue(x - margin, bare.width, isTile), Continue(y - margin, bare.height, isTile));
}

// Keeps exceptions in the entry's `problem`, because one that got out would end the whole build
// instead of leaving out one sprite.
void Do(Work& work, const ArtOptions& options) {
    const Picture& picture = *work.sprite.picture;
    const std::string file = picture.file.string();
    try {
        const DrawingOrder order = OrderFor(work, options.mostPixels);
        Drawing drawing;
        if (auto known = options.cache ? FindDrawing(*options.cache, order) : std::nullopt) {
            drawing = std::move(*known);
        } else {
            drawing = DrawFile(file, order);
            work.isDrawn = true;
            if (options.cache) KeepDrawing(*options.cache, order, drawing);
        }
        // A frame of an animation may be blank, a single picture may not. The drawing is already
        // in the cache by now, so later builds find it there and report the problem again.
        if (drawing.isEmpty && picture.frames <= 1) throw std::runtime_error(file + ": shows nothing: it is empty or damaged");
        work.sprite.bitmap = std::move(drawing.bitmap);
        // Has to be set before AddMargin, which computes the new bitmap's sides from it.
        work.sprite.extent = {work.sprite.bitmap.width, work.sprite.bitmap.height};
        work.sprite.offset = drawing.offset;
        if (!picture.alone || work.isShadow) AddMargin(work.sprite);
    } catch (const std::exception& error) {
        work.problem = error.what();
    }
}

}  // namespace

Art BuildArt(const std::vector<Picture>& pictures, const ArtOptions& options) {
    std::vector<Work> list = ListWork(pictures);
    ForEachAtOnce(list.size(), [&](std::size_t i) { Do(list[i], options); });

    Art art;
    for (Work& work : list) {
        art.drawn += work.isDrawn;
        // The frames and the shadow of a damaged file fail with the same words, which are listed
        // once.
        if (work.problem.empty())
            art.sprites.push_back(std::move(work.sprite));
        else if (std::find(art.problems.begin(), art.problems.end(), work.problem) == art.problems.end())
            art.problems.push_back(work.problem);
    }
    return art;
}

}  // namespace packer
