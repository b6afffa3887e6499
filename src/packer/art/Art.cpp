#include "packer/art/Art.h"

#include "engine/base/Text.h"
#include "packer/Workers.h"
#include "packer/art/DrawingCache.h"
#include "packer/art/Skyline.h"
#include "packer/art/SvgText.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include <glm/common.hpp>

namespace packer {
namespace {

using engine::ToText;

constexpr int surround = Page::surround;
constexpr float softestShadow = 200;  // pixels
constexpr float rimWidth = 0.032f;    // units of the game: the same for a fighter and a battleship
constexpr float shadowScale = 0.5f;   // shadows are soft: half the pixels show them as well

/// A sprite on its way to a page.
struct Work {
    const Picture* picture = nullptr;
    int frame = 0;
    bool isShadow = false;

    Sprite sprite;
    Drawing drawing;
    std::string problem;
    bool isDrawn = false;

    glm::ivec2 Room() const { return sprite.extent + 2 * surround; }
};

std::vector<Work> ListWork(const std::vector<Picture>& pictures) {
    std::vector<Work> list;
    for (const Picture& picture : pictures) {
        for (int frame = 0; frame < std::max(1, picture.frames); ++frame) {
            const std::string name = picture.name + (picture.frames > 1 ? ToText("_", frame) : "");
            for (const bool isShadow : {false, true}) {
                if (isShadow && picture.shadow <= 0) continue;
                Work work;
                work.picture = &picture;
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
    if (picture.width > 0) return picture.width * picture.pixelsPerUnit / svg.width;
    if (picture.height > 0) return picture.height * picture.pixelsPerUnit / svg.height;
    return 1;
}

DrawingOrder OrderFor(Work& work, int pageSize) {
    const Picture& picture = *work.picture;
    SvgText svg = ComposeSvg(picture.file, picture.styles, float(work.frame) / float(std::max(1, picture.frames)));
    float scale = ScaleOf(picture, svg);
    Sprite& sprite = work.sprite;
    sprite.pixelsPerUnit = picture.pixelsPerUnit;
    DrawingOrder order;
    order.part = picture.part;
    order.isWhole = picture.tile || picture.alone;
    if (work.isShadow) {
        scale *= shadowScale;
        sprite.pixelsPerUnit *= shadowScale;
        order.shadow = std::clamp(picture.shadow * sprite.pixelsPerUnit, 1.0f, softestShadow);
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

    const auto most = float((picture.alone ? pageSize : pageSize - 2 * surround) - 2 * order.margin);
    if (!(order.extent.x <= most && order.extent.y <= most))
        throw std::runtime_error(ToText(picture.file.string(), ": would be ", std::round(order.extent.x), " x ",
                                        std::round(order.extent.y), " pixels, more than a page of ", pageSize,
                                        " holds"));
    sprite.size = order.Size();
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

void Do(Work& work, Cache* cache, int pageSize) {
    const std::string file = work.picture->file.string();
    try {
        const DrawingOrder order = OrderFor(work, pageSize);
        if (auto known = cache ? FindDrawing(*cache, order) : std::nullopt) {
            work.drawing = std::move(*known);
        } else {
            work.drawing = DrawFile(file, order);
            work.isDrawn = true;
            if (cache) KeepDrawing(*cache, order, work.drawing);
        }
        if (work.drawing.isEmpty && work.picture->frames <= 1)
            throw std::runtime_error(file + ": shows nothing: it is empty or damaged");
        work.sprite.extent = {work.drawing.bitmap.width, work.drawing.bitmap.height};
        work.sprite.offset = work.drawing.offset;
    } catch (const std::exception& error) {
        work.problem = error.what();
    }
}

/// Where a pixel beyond the edge takes its colour from.
int Continue(int position, int length, bool isTile) {
    return isTile ? (position + length * surround) % length : std::clamp(position, 0, length - 1);
}

void CopyTo(Bitmap& page, const Work& work) {
    const Bitmap& from = work.drawing.bitmap;
    const glm::ivec2 corner = work.sprite.corner;
    const bool isTile = work.picture->tile;
    for (int y = -surround; y < from.height + surround; ++y)
        for (int x = -surround; x < from.width + surround; ++x)
            page.At(corner.x + x, corner.y + y) =
                from.At(Continue(x, from.width, isTile), Continue(y, from.height, isTile));
}

class Pages {
public:
    Pages(std::vector<Page>& pages, int pageSize) : pages(pages), pageSize(pageSize) {}

    void Add(Work& work) {
        Sprite& sprite = work.sprite;
        if (work.picture->alone && !work.isShadow) {
            sprite.page = int(pages.size());
            pages.push_back({sprite.name, std::move(work.drawing.bitmap)});
            return;
        }
        auto& open = skylines[work.picture->atlas];
        for (auto& [page, skyline] : open)
            if (TryPage(work, page, skyline)) return;
        pages.push_back({work.picture->atlas, Bitmap(pageSize, pageSize)});
        auto& [page, skyline] = open.emplace_back(int(pages.size()) - 1, Skyline(pageSize));
        TryPage(work, page, skyline);
    }

private:
    bool TryPage(Work& work, int page, Skyline& skyline) {
        const auto corner = skyline.Place(work.Room());
        if (!corner) return false;
        work.sprite.page = page;
        work.sprite.corner = *corner + surround;
        CopyTo(pages[page].bitmap, work);
        return true;
    }

    std::vector<Page>& pages;
    int pageSize;
    std::map<std::string, std::vector<std::pair<int, Skyline>>> skylines;  // page and its free room, by atlas
};

}  // namespace

Art BuildArt(const std::vector<Picture>& pictures, const ArtOptions& options) {
    std::vector<Work> list = ListWork(pictures);
    ForEachAtOnce(list.size(), [&](std::size_t i) { Do(list[i], options.cache, options.pageSize); });

    std::vector<Work*> order;
    Art art;
    for (Work& work : list) {
        art.drawn += work.isDrawn;
        if (work.problem.empty())
            order.push_back(&work);
        else if (std::find(art.problems.begin(), art.problems.end(), work.problem) == art.problems.end())
            art.problems.push_back(work.problem);
    }
    std::stable_sort(order.begin(), order.end(),
                     [](const Work* a, const Work* b) { return a->sprite.extent.y > b->sprite.extent.y; });
    Pages pages(art.pages, options.pageSize);
    for (Work* work : order) pages.Add(*work);
    for (Work& work : list)
        if (work.problem.empty()) art.sprites.push_back(std::move(work.sprite));
    return art;
}

}  // namespace packer
