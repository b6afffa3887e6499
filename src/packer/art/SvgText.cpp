/*
 * Turns a drawing or bitmap into one SVG text that needs no other files. For a drawing, Composer
 * parses the file, appends the style sheets and then works through a list of files that are
 * referred to, copying each into a defs element under a prefix of its own. Once all of them are
 * in, it checks that the parts referred to exist. StandStill then replaces the animations in the
 * whole tree by fixed values, also those that came from other files, and the tree is written out.
 * Mistakes end the work with an exception that names a file.
 */
#include "packer/art/SvgText.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "packer/art/SvgAnimation.h"

#include <algorithm>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>
#include <vector>

#include <gdk-pixbuf/gdk-pixbuf.h>
#include <pugixml.hpp>

namespace packer {
namespace {

namespace fs = std::filesystem;
using engine::ToText;

// These 7,340,032 bytes become about 9.79 million characters of base64, which is a third more.
constexpr std::uintmax_t maxFileSize = 7 << 20;  // bytes; in base64, a larger picture is too long for librsvg's XML reader
constexpr int maxPictureSide = 8192;
constexpr int maxOctaves = 10;  // of an SVG filter's noise; more cannot be seen, and would take for ever

[[noreturn]] void Fail(const fs::path& file, const std::string& reason) {
    throw std::runtime_error(file.string() + ": " + reason);
}

std::string ReadFile(const fs::path& file) {
    std::error_code error;
    // The size is asked for first, so that a file that is too large is never loaded.
    const auto size = fs::file_size(file, error);
    if (error) Fail(file, error.message());
    if (size > maxFileSize) Fail(file, "is larger than 7 MB");
    auto text = engine::ReadFile(file.string());
    if (!text) Fail(file, "cannot be read");
    return std::move(*text);
}

pugi::xml_node Parse(const fs::path& file, pugi::xml_document& document) {
    const std::string text = ReadFile(file);
    // The node returned points into `document`, so the caller must keep that alive. White space
    // that is the sole content of an element is kept, since it may be text to draw.
    const auto result =
        document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    if (!result) {
        const auto line =
            1 + std::count(text.begin(), text.begin() + std::min<std::ptrdiff_t>(result.offset, text.size()), '\n');
        Fail(ToText(file.string(), ":", line), result.description());
    }
    const auto root = document.child("svg");
    if (!root) Fail(file, "is no SVG drawing");
    return root;
}

/// Calls `visit` for an element and all below it; without recursion, since files decide how deep they are.
template <class Visit>
void ForEachElement(pugi::xml_node top, Visit visit) {
    auto node = top;
    while (node) {
        // The visit comes before the step down, so `visit` may replace what is inside the node. It
        // must not remove the node, because the walk goes on from it.
        if (node.type() == pugi::node_element) visit(node);
        if (node.first_child()) {
            node = node.first_child();
            continue;
        }
        while (node != top && !node.next_sibling()) node = node.parent();
        if (node == top) return;
        node = node.next_sibling();
    }
}

class Composer {
public:
    Composer(const fs::path& file, const std::vector<fs::path>& styles) : root(Parse(file, document)) {
        // With an empty prefix, a part file that refers back to the main drawing finds the ids
        // unchanged. Canonical paths make different spellings of one file share an entry.
        prefixes[fs::weakly_canonical(file)] = "";
        // This runs before the style sheets are added, so their references are rewritten just
        // once, and relative to their own folder.
        Adopt(root, file, "");
        for (const fs::path& style : styles) {
            auto element = root.append_child("style");
            element.text().set(ReadFile(style).c_str());
            Adopt(element, style, "");
        }
        // TakeIn may add further files to the list. It still comes to an end when files refer to
        // each other, because Target lists a file only the first time it is met.
        while (!waiting.empty()) {
            const fs::path next = waiting.back();
            waiting.pop_back();
            TakeIn(next);
        }
        // The check has to wait until here, since a part may come from a file that was taken in
        // last.
        std::set<std::string> parts;
        ForEachElement(root, [&](pugi::xml_node element) { parts.insert(ToText("#", element.attribute("id").value())); });
        for (const auto& [part, place] : references)
            if (!parts.contains(part)) Fail(place.first, "refers to '" + place.second + "', and there is no such part");
    }

    // Must stay above `root`, because members are initialised in this order and Parse fills the
    // document while `root` is set.
    pugi::xml_document document;
    pugi::xml_node root;

private:
    void TakeIn(const fs::path& file) {
        pugi::xml_document other;
        // What stands in defs is not drawn by itself, only where something refers to it. The
        // copies belong to the main document, so `other` may go.
        auto definitions = root.append_child("defs");
        for (const auto& child : Parse(file, other).children()) definitions.append_copy(child);
        // The prefix is passed as a reference into the map. It stays valid while Adopt adds more
        // files, because a std::map does not move its entries.
        Adopt(definitions, file, prefixes.at(file));
    }

    /// Puts `prefix` before the ids of elements from `file`, changes their references to match, and limits the octaves
    /// of their noise filters.
    void Adopt(pugi::xml_node top, const fs::path& file, const std::string& prefix) {
        ForEachElement(top, [&](pugi::xml_node element) {
            if (element.name() == std::string_view("style"))
                element.text().set(Targets(element.text().get(), file, prefix).c_str());
            for (auto attribute : element.attributes()) {
                const std::string name = attribute.name(), value = attribute.value();
                if (name == "id")
                    attribute.set_value((prefix + value).c_str());
                else if (name == "href" || name == "xlink:href")
                    attribute.set_value(Target(value, file, prefix).c_str());
                else if (name == "numOctaves" && attribute.as_int() > maxOctaves)
                    attribute.set_value(maxOctaves);
                else if (value.find("url(") != std::string::npos)
                    attribute.set_value(Targets(value, file, prefix).c_str());
            }
        });
    }

    std::string Target(const std::string& reference, const fs::path& file, const std::string& prefix) {
        if (reference.starts_with("data:")) return reference;
        const auto hash = reference.find('#');
        if (hash == 0) return Refer("#" + prefix + reference.substr(1), file, reference);
        // Paths count from the folder of the file that holds the reference, not from that of the
        // main drawing.
        const fs::path other = fs::weakly_canonical(file.parent_path() / reference.substr(0, hash));
        if (hash == std::string::npos || other.extension() != ".svg")
            Fail(file, "refers to '" + reference + "'; only parts of drawings can be used, such as 'other.svg#part'");
        if (!fs::exists(other)) Fail(file, "refers to '" + reference + "', and there is no such file");
        // The main drawing is already in the map, so the first other file gets "from1-", and its
        // part `wheel` becomes "#from1-wheel". This keeps equal ids from different files apart.
        const auto [entry, isNew] = prefixes.try_emplace(other, ToText("from", prefixes.size(), "-"));
        if (isNew) waiting.push_back(other);
        return Refer("#" + entry->second + reference.substr(hash + 1), file, reference);
    }

    std::string Refer(const std::string& part, const fs::path& file, const std::string& reference) {
        // A style sheet may serve drawings that lack some of the parts it names, but other files must have theirs.
        if (file.extension() == ".svg" || reference[0] != '#') references.try_emplace(part, file, reference);
        return part;
    }

    std::string Targets(const std::string& value, const fs::path& file, const std::string& prefix) {
        std::string result;
        std::size_t position = 0;
        while (true) {
            const auto start = value.find("url(", position);
            const auto end = value.find(')', start);
            if (start == std::string::npos || end == std::string::npos) return result + value.substr(position);
            // Quotes and spaces go, so that Target sees the bare reference: url("#a") becomes
            // url(#from1-a) in a file with the prefix "from1-".
            std::string inner = value.substr(start + 4, end - start - 4);
            std::erase_if(inner, [](char c) { return c == '"' || c == '\'' || c == ' '; });
            result += value.substr(position, start - position) + "url(" + Target(inner, file, prefix) + ")";
            position = end + 1;
        }
    }

    std::map<fs::path, std::string> prefixes;  // of ids, by the file they come from
    std::vector<fs::path> waiting;             // files that are referred to, and not yet taken in
    std::map<std::string, std::pair<fs::path, std::string>> references;  // by part: the drawing that refers to it, and how
};

SvgText ComposeBitmap(const fs::path& file) {
    SvgText result;
    int width = 0, height = 0;
    // Reads just enough of the file to learn its size, so the limit on the sides is checked before
    // the whole file is loaded.
    if (!gdk_pixbuf_get_file_info(file.c_str(), &width, &height)) Fail(file, "is no picture");
    if (width > maxPictureSide || height > maxPictureSide) Fail(file, "is larger than 8192 pixels");
    const std::string bytes = ReadFile(file);
    const bool isPng = file.extension() == ".png";
    // A PNG ends with an IEND chunk and a JPEG with the bytes FF D9. Without them the end of the
    // file is missing.
    if (bytes.rfind(isPng ? "IEND" : "\xff\xd9") == std::string::npos) Fail(file, "is cut off");
    gchar* encoded = g_base64_encode(reinterpret_cast<const guchar*>(bytes.data()), bytes.size());
    result.text = ToText(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 )", width, " ", height,
                         R"("><image width=")", width, R"(" height=")", height, R"(" href="data:image/)",
                         isPng ? "png" : "jpeg", ";base64,", encoded, R"("/></svg>)");
    // The encoded text belongs to the caller and is freed with GLib's own function, after ToText
    // has built the result from it.
    g_free(encoded);
    result.width = float(width);
    result.height = float(height);
    return result;
}

/// Replaces every animation by its value at one moment.
void StandStill(pugi::xml_node root, float moment, const fs::path& file) {
    // The animations are gathered first, because removing one during the walk would take away the
    // node from which the walk goes on. They stay in document order, which matters for sums.
    std::vector<pugi::xml_node> animations;
    ForEachElement(root, [&](pugi::xml_node element) {
        const std::string_view name = element.name();
        if (name == "animate" || name == "animateTransform") animations.push_back(element);
    });
    for (auto animation : animations) {
        const auto read = [&](const char* name) { return std::string(animation.attribute(name).value()); };
        const std::string name = read("attributeName"), values = read("values");
        if (name.empty() || values.empty()) Fail(file, "has an animation without attributeName or values");
        std::string value = ValueAt(moment, values, read("keyTimes"), read("calcMode") == "discrete");

        auto parent = animation.parent();
        auto attribute = parent.attribute(name.c_str());
        if (!attribute) attribute = parent.append_attribute(name.c_str());
        if (name == "transform") {
            value = ToText(read("type"), "(", value, ")");
            // A sum goes behind the transform that is there, including the result of an earlier
            // animation: "translate(5 0)" and a rotation by 60 give "translate(5 0)
            // rotate(60.000)". Without "sum" the old transform is replaced.
            if (read("additive") == "sum") value = ToText(attribute.value(), " ", value);
        }
        attribute.set_value(value.c_str());
        parent.remove_child(animation);
    }
}

}  // namespace

SvgText ComposeSvg(const fs::path& file, const std::vector<fs::path>& styles, float moment) {
    // For bitmaps, the style sheets and the moment have no effect.
    if (file.extension() != ".svg") return ComposeBitmap(file);
    Composer composer(file, styles);
    SvgText result;
    std::istringstream box(composer.root.attribute("viewBox").value());
    float left = 0, top = 0;
    if (!(box >> left >> top >> result.width >> result.height) || !(result.width > 0) || !(result.height > 0))
        Fail(file, "needs a viewBox of four numbers, such as \"0 0 256 256\"");

    StandStill(composer.root, moment, file);
    composer.root.remove_attribute("width");  // the view box fills whatever size is asked for
    composer.root.remove_attribute("height");
    std::ostringstream out;
    // Raw format adds no indentation, which could otherwise show up as spaces in drawn text.
    composer.document.save(out, "", pugi::format_raw);
    result.text = std::move(out).str();
    return result;
}

}  // namespace packer
