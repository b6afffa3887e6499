#include "packer/art/SvgText.h"

#include "packer/art/SvgAnimation.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>
#include <vector>

#include <gdk-pixbuf/gdk-pixbuf.h>
#include <pugixml.hpp>

namespace packer {
namespace {

namespace fs = std::filesystem;

constexpr std::uintmax_t maxFileSize = 7 << 20;     // the XML reader behind librsvg takes no longer values
constexpr int maxPictureSide = 8192;
constexpr int maxOctaves = 10;                      // more cannot be seen, and would take for ever

[[noreturn]] void Fail(const fs::path& file, const std::string& reason) {
    throw std::runtime_error(file.string() + ": " + reason);
}

std::string ReadFile(const fs::path& file) {
    std::error_code error;
    const auto size = fs::file_size(file, error);
    if (error) Fail(file, "cannot be read (" + error.message() + ")");
    if (size > maxFileSize) Fail(file, "is larger than 7 MB");
    std::ifstream in(file, std::ios::binary);
    std::string text(size, '\0');
    if (!in.read(text.data(), std::streamsize(size))) Fail(file, "cannot be read");
    return text;
}

pugi::xml_node Parse(const fs::path& file, pugi::xml_document& document) {
    const std::string text = ReadFile(file);
    const auto result = document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    if (!result) {
        const auto line = 1 + std::count(text.begin(), text.begin() + std::min<std::ptrdiff_t>(result.offset, text.size()), '\n');
        Fail(file.string() + ":" + std::to_string(line), result.description());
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
        prefixes[fs::weakly_canonical(file)] = "";
        Adopt(root, file, "");
        for (const fs::path& style : styles) root.append_child("style").text().set(Targets(ReadFile(style), style, "").c_str());
        while (!waiting.empty()) {
            const fs::path next = waiting.back();
            waiting.pop_back();
            TakeIn(next);
        }
    }

    pugi::xml_document document;
    pugi::xml_node root;

private:
    void TakeIn(const fs::path& file) {
        pugi::xml_document other;
        auto definitions = root.append_child("defs");
        for (const auto& child : Parse(file, other).children()) definitions.append_copy(child);
        Adopt(definitions, file, prefixes.at(file));
    }

    /// Gives the names in elements that came from `file` their final form.
    void Adopt(pugi::xml_node top, const fs::path& file, const std::string& prefix) {
        ForEachElement(top, [&](pugi::xml_node element) {
            for (auto attribute : element.attributes()) {
                const std::string name = attribute.name(), value = attribute.value();
                if (name == "id") attribute.set_value((prefix + value).c_str());
                else if (name == "href" || name == "xlink:href") attribute.set_value(Target(value, file, prefix).c_str());
                else if (name == "numOctaves" && attribute.as_int() > maxOctaves) attribute.set_value(maxOctaves);
                else if (value.find("url(") != std::string::npos) attribute.set_value(Targets(value, file, prefix).c_str());
            }
        });
    }

    std::string Target(const std::string& reference, const fs::path& file, const std::string& prefix) {
        if (reference.starts_with("data:")) return reference;
        const auto hash = reference.find('#');
        if (hash == 0) return "#" + prefix + reference.substr(1);
        const fs::path other = fs::weakly_canonical(file.parent_path() / reference.substr(0, hash));
        if (hash == std::string::npos || other.extension() != ".svg") Fail(file, "refers to '" + reference + "', which is no part of a drawing");
        if (!fs::exists(other)) Fail(file, "refers to '" + reference + "', and there is no such file");
        const auto [entry, isNew] = prefixes.try_emplace(other, "from" + std::to_string(prefixes.size()) + "-");
        if (isNew) waiting.push_back(other);
        return "#" + entry->second + reference.substr(hash + 1);
    }

    std::string Targets(const std::string& value, const fs::path& file, const std::string& prefix) {
        std::string result;
        std::size_t position = 0;
        while (true) {
            const auto start = value.find("url(", position);
            const auto end = value.find(')', start);
            if (start == std::string::npos || end == std::string::npos) return result + value.substr(position);
            std::string inner = value.substr(start + 4, end - start - 4);
            std::erase_if(inner, [](char c) { return c == '"' || c == '\'' || c == ' '; });
            result += value.substr(position, start - position) + "url(" + Target(inner, file, prefix) + ")";
            position = end + 1;
        }
    }

    std::map<fs::path, std::string> prefixes;   // of ids, by the file they come from
    std::vector<fs::path> waiting;
};

SvgText ComposeBitmap(const fs::path& file) {
    SvgText result;
    int width = 0, height = 0;
    if (!gdk_pixbuf_get_file_info(file.c_str(), &width, &height)) Fail(file, "is no picture");
    if (width > maxPictureSide || height > maxPictureSide) Fail(file, "is larger than 8192 pixels");
    const std::string bytes = ReadFile(file);
    gchar* encoded = g_base64_encode(reinterpret_cast<const guchar*>(bytes.data()), bytes.size());
    const std::string size = "width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(height) + "\"";
    result.text = "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 " + std::to_string(width) + " " + std::to_string(height) +
                  "\"><image " + size + " href=\"data:" + (file.extension() == ".png" ? "image/png" : "image/jpeg") + ";base64," + encoded + "\"/></svg>";
    g_free(encoded);
    result.width = float(width);
    result.height = float(height);
    return result;
}

}

SvgText ComposeSvg(const fs::path& file, const std::vector<fs::path>& styles, float moment) {
    if (file.extension() != ".svg") return ComposeBitmap(file);
    Composer composer(file, styles);
    SvgText result;
    std::istringstream box(composer.root.attribute("viewBox").value());
    float left = 0, top = 0;
    if (!(box >> left >> top >> result.width >> result.height) || !(result.width > 0) || !(result.height > 0))
        Fail(file, "needs a viewBox of four numbers, such as \"0 0 256 256\"");

    std::vector<pugi::xml_node> animations;
    ForEachElement(composer.root, [&](pugi::xml_node element) {
        const std::string name = element.name();
        if (name == "animate" || name == "animateTransform") animations.push_back(element);
    });
    for (auto animation : animations) {
        const std::string values = animation.attribute("values").value();
        const std::string attribute = animation.attribute("attributeName").value();
        if (values.empty() || attribute.empty()) Fail(file, "has an animation without attributeName or values");
        std::string value = ValueAt(moment, values, animation.attribute("keyTimes").value(), animation.attribute("calcMode").value() == std::string("discrete"));
        auto parent = animation.parent();
        auto target = parent.attribute(attribute.c_str());
        if (!target) target = parent.append_attribute(attribute.c_str());
        if (animation.name() == std::string("animateTransform")) {
            value = animation.attribute("type").value() + ("(" + value + ")");
            if (animation.attribute("additive").value() == std::string("sum")) value = target.value() + (" " + value);
        }
        target.set_value(value.c_str());
        parent.remove_child(animation);
    }

    composer.root.remove_attribute("width");
    composer.root.remove_attribute("height");
    std::ostringstream out;
    composer.document.save(out, "", pugi::format_raw);
    result.text = std::move(out).str();
    return result;
}

}
