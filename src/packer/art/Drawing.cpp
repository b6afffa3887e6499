/*
 * Draws an order: librsvg paints the SVG onto a cairo surface, whose pixels are turned into a
 * bitmap with straight colours. That bitmap then becomes a shadow or gets a rim if the order says
 * so, and loses its transparent edges unless they are to be kept. Last, visible colours are spread
 * into the transparent pixels. The steps share no state beyond the bitmap that they hand on, and
 * every failure leaves as an exception with a reason.
 */
#include "packer/art/Drawing.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

#include <cairo.h>
#include <librsvg/rsvg.h>

namespace packer {
namespace {

constexpr Pixel shadowColour{3, 18, 38, 0};
constexpr Pixel lightRim{255, 251, 232, 235}, darkRim{38, 4, 22, 215};
constexpr float shadowStrength = 0.55f;
constexpr int faintAlpha = 8;  // below this, eight bits hold too little of a colour to trust it

// One deleter for all three kinds of handle; the type of the pointer selects the function that
// gives it back.
struct Release {
    void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* context) const { cairo_destroy(context); }
};
template <class T>
using Owned = std::unique_ptr<T, Release>;

// Takes over the error and frees it, so its message is copied first. Only the first line is kept,
// since a problem is reported as a single line. Without an error object there is a general reason.
[[noreturn]] void Fail(GError* error) {
    std::string reason = error ? error->message : "cannot be drawn";
    if (error) g_error_free(error);
    throw std::runtime_error(reason.substr(0, reason.find('\n')));
}

Bitmap Render(const DrawingOrder& order) {
    GError* error = nullptr;
    const Owned<RsvgHandle> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(order.text.data()), order.text.size(), &error));
    if (!handle) Fail(error);
    const std::string part = "#" + order.part;
    // Asked beforehand, so that a wrong id is reported by its name.
    if (!order.part.empty() && !rsvg_handle_has_sub(handle.get(), part.c_str()))
        throw std::runtime_error("has no element '" + order.part + "'");

    const glm::ivec2 size = order.Size();
    // Drawings that get a rim are made at twice the size and averaged, because SVG filters in them leave steps along outlines.
    const int fineness = order.rim == Rim::None ? 1 : 2;
    const Owned<cairo_surface_t> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, size.x * fineness, size.y * fineness));
    const Owned<cairo_t> context(cairo_create(surface.get()));
    // With this scale `view` can stay in pixels of the finished bitmap, whatever the fineness is.
    cairo_scale(context.get(), fineness, fineness);
    const RsvgRectangle view{double(order.margin), double(order.margin), order.extent.x, order.extent.y};
    const bool isDrawn = order.part.empty()
                             ? rsvg_handle_render_document(handle.get(), context.get(), &view, &error)
                             : rsvg_handle_render_layer(handle.get(), context.get(), part.c_str(), &view, &error);
    if (!isDrawn) Fail(error);
    // A cairo context remembers its first error instead of reporting it at once, so one question
    // after drawing covers all the calls, and it has to come before the pixels are read.
    if (cairo_status(context.get()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(cairo_status_to_string(cairo_status(context.get())));

    // Cairo asks for this before its pixels are read directly. Rows are `stride` bytes apart,
    // which may be more than their pixels take.
    cairo_surface_flush(surface.get());
    const unsigned char* data = cairo_image_surface_get_data(surface.get());
    const std::ptrdiff_t stride = cairo_image_surface_get_stride(surface.get());
    Bitmap bitmap(size.x, size.y);
    for (int y = 0; y < size.y; ++y) {
        for (int x = 0; x < size.x; ++x) {
            std::uint32_t red = 0, green = 0, blue = 0, alpha = 0;  // colours are multiplied by alpha, so their sums are too
            for (int v = 0; v < fineness; ++v) {
                const auto* row = reinterpret_cast<const std::uint32_t*>(data + (y * fineness + v) * stride) + x * fineness;
                for (int u = 0; u < fineness; ++u) {
                    alpha += row[u] >> 24;
                    red += row[u] >> 16 & 255;
                    green += row[u] >> 8 & 255;
                    blue += row[u] & 255;
                }
            }
            // Nothing was drawn here: the pixel stays transparent, and the division below is never
            // by 0.
            if (alpha == 0) continue;
            const auto straight = [&](std::uint32_t colour) {
                // Undoes the multiplication by alpha, rounding to the nearest: a sum of 64 under
                // an alpha of 128 gives (64 * 255 + 64) / 128 = 128.
                return std::uint8_t(std::min(255u, (colour * 255 + alpha / 2) / alpha));
            };
            const std::uint32_t parts = fineness * fineness;
            // Only alpha is averaged over the samples. If one of four is opaque red, red stays 255
            // and alpha becomes (255 + 2) / 4 = 64, so outlines fade without darkening.
            bitmap.At(x, y) = {straight(red), straight(green), straight(blue), std::uint8_t((alpha + parts / 2) / parts)};
        }
    }
    return bitmap;
}

/// Replaces each value by the average of it and `radius` neighbours on both sides. A line has `length` values, `step` apart.
void Smear(std::vector<float>& values, int lines, int lineStep, int length, int step, int radius) {
    // The line is copied because its results overwrite the values that later sums still need.
    std::vector<float> line(length);
    for (int i = 0; i < lines; ++i) {
        float* first = values.data() + std::ptrdiff_t(i) * lineStep;
        for (int k = 0; k < length; ++k) line[k] = first[std::ptrdiff_t(k) * step];
        float sum = 0;
        for (int k = 0; k < std::min(radius, length); ++k) sum += line[k];
        for (int k = 0; k < length; ++k) {
            if (k + radius < length) sum += line[k + radius];
            if (k - radius > 0) sum -= line[k - radius - 1];
            // Values beyond the ends count as 0, since the divisor stays the same there. Adding
            // and subtracting floats can leave a sum slightly below 0, hence the limit.
            first[std::ptrdiff_t(k) * step] = std::max(0.0f, sum) / float(2 * radius + 1);
        }
    }
}

// Only the alpha of the drawing survives. A softness of 25 pixels gives a radius of 8, and an
// opaque area that is wider than the blur ends with the alpha 255 * 0.55, rounded to 140.
void TurnIntoShadow(Bitmap& bitmap, float softness) {
    std::vector<float> alpha;
    for (const Pixel& pixel : bitmap.pixels) alpha.push_back(pixel.a);
    const int radius = std::max(1, int(std::lround(softness / 3)));
    for (int i = 0; i < 3; ++i) {  // three averages look like a Gaussian blur
        // Along the rows first, then along the columns: for these, lines lie 1 apart and the
        // values of a line `width` apart.
        Smear(alpha, bitmap.height, bitmap.width, bitmap.width, 1, radius);
        Smear(alpha, bitmap.width, 1, bitmap.height, bitmap.width, radius);
    }
    for (std::size_t i = 0; i < alpha.size(); ++i) {
        bitmap.pixels[i] = shadowColour;
        bitmap.pixels[i].a = std::uint8_t(std::lround(alpha[i] * shadowStrength));
    }
}

/// 1 for the body of a thing, 0 for its glow, smoke or the disc of its propeller.
float Solidity(const Pixel& pixel) { return std::clamp((float(pixel.a) - 170) / 70, 0.0f, 1.0f); }

// Lays the paint behind the pixel, so it shows only as far as the pixel lets it through. A
// transparent pixel with a share of 1 takes on the paint's colour and alpha; an opaque one stays
// as it is. The early return also avoids dividing by 0 when both are transparent.
void PaintUnder(Pixel& pixel, const Pixel& paint, float share) {
    const float over = float(pixel.a) / 255, under = (1 - over) * share * float(paint.a) / 255;
    if (under <= 0) return;
    const auto mix = [&](float a, float b) { return std::uint8_t(std::lround((a * over + b * under) / (over + under))); };
    pixel = {mix(pixel.r, paint.r), mix(pixel.g, paint.g), mix(pixel.b, paint.b),
             std::uint8_t(std::lround((over + under) * 255))};
}

/// Paints the rim under the drawing, so that the drawing's own outline keeps its soft edge.
void AddRim(Bitmap& bitmap, const Pixel& colour, float width) {
    // Measured for all pixels before the first is painted; otherwise the fresh rim would count as
    // solid and grow a rim of its own.
    std::vector<float> solidity;
    for (const Pixel& pixel : bitmap.pixels) solidity.push_back(Solidity(pixel));
    const int reach = int(std::ceil(width));
    for (int y = 0; y < bitmap.height; ++y) {
        for (int x = 0; x < bitmap.width; ++x) {
            if (bitmap.At(x, y).a == 255) continue;
            float cover = 0;
            for (int v = std::max(0, y - reach); v <= std::min(bitmap.height - 1, y + reach); ++v) {
                for (int u = std::max(0, x - reach); u <= std::min(bitmap.width - 1, x + reach); ++u) {
                    const float solid = solidity[std::size_t(v) * bitmap.width + u];
                    // The factor below is at most 1, so this neighbour could not raise the cover.
                    if (solid <= cover) continue;
                    const float distance = std::sqrt(float((u - x) * (u - x) + (v - y) * (v - y)));
                    // The rim ends softly over one pixel: with a width of 3.2 it is full up to a
                    // distance of 2.7, covers 0.7 at 3 and nothing from 3.7 on.
                    cover = std::max(cover, solid * std::min(1.0f, width + 0.5f - distance));
                }
            }
            PaintUnder(bitmap.At(x, y), colour, cover);
        }
    }
}

/// Cuts off transparent edges, but leaves a transparent pixel on each side, in which a filtered picture can fade out.
Drawing Trim(const Bitmap& whole) {
    glm::ivec2 first(whole.width, whole.height), last(-1, -1);
    for (int y = 0; y < whole.height; ++y) {
        for (int x = 0; x < whole.width; ++x) {
            if (whole.At(x, y).a == 0) continue;
            first = {std::min(first.x, x), std::min(first.y, y)};
            last = {std::max(last.x, x), y};
        }
    }
    // No pixel was visible. A bitmap of one transparent pixel stands for that, so later steps need
    // not handle a width of 0.
    if (last.x < 0) return {Bitmap(1, 1), {0, 0}, true};
    // Visible pixels from 10 to 20 keep 9 to 21. Where they touch the edge of the whole, there is
    // no further pixel to keep.
    first = {std::max(0, first.x - 1), std::max(0, first.y - 1)};
    last = {std::min(whole.width - 1, last.x + 1), std::min(whole.height - 1, last.y + 1)};
    Drawing result{Bitmap(last.x - first.x + 1, last.y - first.y + 1), first, false};
    for (int y = 0; y < result.bitmap.height; ++y)
        std::copy_n(&whole.At(first.x, first.y + y), result.bitmap.width, &result.bitmap.At(0, y));
    return result;
}

/// Spreads the colours of visible pixels over transparent and nearly transparent ones, nearest first.
void SpreadColours(Bitmap& bitmap) {
    // A queue that grows while it is read: first all visible pixels, then their neighbours, then
    // theirs. So colours arrive over the shortest way, and each pixel enters once. If nothing is
    // visible, nothing changes.
    std::vector<std::uint32_t> front;
    std::vector<char> isSettled(bitmap.pixels.size());
    for (std::uint32_t i = 0; i < bitmap.pixels.size(); ++i) {
        if (bitmap.pixels[i].a < faintAlpha) continue;
        isSettled[i] = true;
        front.push_back(i);
    }
    for (std::size_t next = 0; next < front.size(); ++next) {
        const std::uint32_t from = front[next];
        const int x = int(from % bitmap.width), y = int(from / bitmap.width);
        const auto spread = [&](std::uint32_t to) {
            if (isSettled[to]) return;
            isSettled[to] = true;
            // Alpha is put back after the copy, so the picture looks the same; only the hidden
            // colour changes.
            const std::uint8_t alpha = bitmap.pixels[to].a;
            bitmap.pixels[to] = bitmap.pixels[from];
            bitmap.pixels[to].a = alpha;
            front.push_back(to);
        };
        if (x > 0) spread(from - 1);
        if (x + 1 < bitmap.width) spread(from + 1);
        if (y > 0) spread(from - bitmap.width);
        if (y + 1 < bitmap.height) spread(from + bitmap.width);
    }
}

}  // namespace

glm::ivec2 DrawingOrder::Size() const {
    // The small deduction keeps rounding errors from adding a pixel: 100.004 gives 100, but 100.3
    // gives 101.
    return {int(std::ceil(extent.x - 0.01f)) + 2 * margin, int(std::ceil(extent.y - 0.01f)) + 2 * margin};
}

Drawing Draw(const DrawingOrder& order) {
    Bitmap whole = Render(order);
    if (order.shadow > 0) TurnIntoShadow(whole, order.shadow);
    if (order.rim != Rim::None) AddRim(whole, order.rim == Rim::Light ? lightRim : darkRim, order.rimWidth);
    // A whole drawing keeps the offset 0 and is never marked as empty, even if nothing shows; only
    // Trim finds that out.
    Drawing drawing = order.isWhole ? Drawing{std::move(whole)} : Trim(whole);
    SpreadColours(drawing.bitmap);
    return drawing;
}

}  // namespace packer
