// Tells whether a PNG shows something: no single colour may cover nearly all of it.

#include <cairo.h>

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <map>

// Counts how often each 32-bit pixel value occurs in the PNG named by the first argument, and
// prints the commonest one's share. The exit status carries the verdict: 0 if the picture shows
// something, 1 if it is blank or unreadable.
int main(int count, char** arguments) {
    cairo_surface_t* picture = cairo_image_surface_create_from_png(count > 1 ? arguments[1] : "");
    if (cairo_surface_status(picture)) return std::puts("The picture cannot be read"), 1;

    const int width = cairo_image_surface_get_width(picture), height = cairo_image_surface_get_height(picture);
    const unsigned char* row = cairo_image_surface_get_data(picture);
    std::map<std::uint32_t, int> colours;
    int most = 0;
    // The stride is a row's length in bytes, padding included, so it and not the width leads to
    // the next row.
    for (int y = 0; y < height; ++y, row += cairo_image_surface_get_stride(picture))
        for (int x = 0; x < width; ++x) most = std::max(most, ++colours[reinterpret_cast<const std::uint32_t*>(row)[x]]);

    const double share = double(most) / width / height;
    std::printf("%d x %d pixels, %zu colours, the commonest on %.1f %%\n", width, height, colours.size(), 100 * share);
    // A picture of 100 x 100 pixels fails with 9,801 of one colour, and also with 15 colours,
    // however evenly they are spread.
    return share > 0.98 || colours.size() < 16;
}
