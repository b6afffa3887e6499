/*
 * Makes a video from an animated drawing and a sound recipe, unless the cache already has it under
 * the digest of both. The sound is synthesised first, because its length determines the number of
 * pictures. Shoot then goes through the film in steps of one second: it draws the pictures of that
 * second in parallel, and passes them to the FilmWriter with the sound that belongs to them.
 * MovingDrawing supplies the SVG text for each picture, with its slow parts already replaced by
 * finished images.
 */
#include "packer/Film.h"

#include "packer/Cache.h"
#include "packer/FilmWriter.h"
#include "packer/Makers.h"
#include "packer/Pictures.h"
#include "packer/Recipes.h"
#include "packer/Workers.h"
#include "packer/art/FileDigests.h"
#include "packer/art/Drawing.h"
#include "packer/art/SvgText.h"
#include "packer/synth/Synth.h"

#include "engine/base/Files.h"

#include <sstream>
#include <stdexcept>

#include <glib.h>
#include <pugixml.hpp>

namespace packer {

namespace {

namespace fs = std::filesystem;

constexpr float longest = 60;       // seconds that a film may last

Sound PlaySound(const fs::path& recipe) {
    const std::optional<std::string> text = engine::ReadFile(recipe.string());
    if (!text) throw std::runtime_error(recipe.string() + ": this recipe for the sound of the film is missing");
    SoundProblems problems;
    std::vector<Sound> sounds = Synthesise(*text, recipe.string(), problems);
    if (!problems.empty()) throw std::runtime_error(problems.front().Line());
    // The count is tested first, because sounds[0] exists only if there is one.
    if (sounds.size() != 1 || sounds[0].samples.empty() || sounds[0].Seconds() > longest)
        throw std::runtime_error(recipe.string() + ": a film needs exactly one sound, of a minute at most");
    return std::move(sounds[0]);
}

/// An animated drawing, which can be drawn at any moment. Filters are slow, so parts that need them stand in its <defs> as
/// <svg class="still" id=… viewBox=… width=… height=…>. These are drawn only once, and every moment shows the finished pictures.
class MovingDrawing {
public:
    // Draws the stills as they look at moment 0, and they keep this look for the whole film.
    explicit MovingDrawing(const fs::path& file) : file(file) {
        pugi::xml_document whole;
        const SvgText first = Load(0, whole);
        size = {first.width, first.height};
        for (const pugi::xpath_node& still : whole.select_nodes(allStill)) DrawStill(whole, still.node());
    }

    glm::vec2 Size() const { return size; }

    // Works on a document of its own and only reads `stills`, which is complete after the
    // constructor. DrawPictures relies on this when it calls from several threads at once.
    std::string TextAt(float moment) const {
        pugi::xml_document whole;
        Load(moment, whole);
        for (const pugi::xpath_node& found : whole.select_nodes(allStill)) {
            pugi::xml_node still = found.node();
            // The element keeps its id and size, so whatever refers to it by id now shows the
            // picture in its place.
            still.remove_children();
            still.set_name("image");
            still.append_attribute("href").set_value(stills.at(still.attribute("id").value()).c_str());
        }
        return TextOf(whole);
    }

private:
    static constexpr const char* allStill = "//defs/svg[@class='still']";

    SvgText Load(float moment, pugi::xml_document& into) const {
        SvgText drawing = ComposeSvg(file, {}, moment);
        // The second flag keeps a text that consists only of spaces if it is all that an element
        // contains. pugixml would drop it by default.
        into.load_string(drawing.text.c_str(), pugi::parse_default | pugi::parse_ws_pcdata_single);
        return drawing;
    }

    static std::string TextOf(const pugi::xml_document& document) {
        // Raw format adds no line breaks or indentation, which could appear as spaces between
        // pieces of text.
        std::ostringstream out;
        document.save(out, "", pugi::format_raw);
        return std::move(out).str();
    }

    // Draws one still as a document of its own, which shows it through a <use>. The styles and
    // <defs> of the whole drawing are copied along, because the still itself stands there, as may
    // gradients and filters that it refers to.
    void DrawStill(const pugi::xml_document& whole, pugi::xml_node still) {
        const std::string id = still.attribute("id").value();
        const glm::vec2 extent(still.attribute("width").as_float(), still.attribute("height").as_float());
        // A missing width or height reads as 0 and fails here. The comparison is negated so that
        // NaN fails too.
        if (id.empty() || !(extent.x >= 1 && extent.y >= 1))
            throw std::runtime_error(file.string() + ": an <svg class=\"still\"> needs an id, a width and a height");
        pugi::xml_document alone;
        pugi::xml_node root = alone.append_child("svg");
        root.append_attribute("xmlns").set_value("http://www.w3.org/2000/svg");
        root.append_attribute("viewBox").set_value(engine::ToText("0 0 ", extent.x, " ", extent.y).c_str());
        for (const char* shared : {"style", "defs"})
            for (const pugi::xml_node& child : whole.document_element().children(shared)) root.append_copy(child);
        root.append_child("use").append_attribute("href").set_value(("#" + id).c_str());

        const std::string png = ToPng(Draw({.text = TextOf(alone), .part = {}, .extent = extent, .isWhole = true}).bitmap);
        gchar* encoded = g_base64_encode(reinterpret_cast<const guchar*>(png.data()), png.size());
        stills[id] = std::string("data:image/png;base64,") + encoded;
        g_free(encoded);
    }

    fs::path file;
    glm::vec2 size{0, 0};
    std::map<std::string, std::string> stills;      // the pictures as data URLs, by their ids
};

/// Draws the pictures `from` to `to` - 1 of a film that has `all` pictures.
std::vector<Bitmap> DrawPictures(const MovingDrawing& drawing, int from, int to, int all) {
    // The list has its full size from the start, so each thread writes only to its own place.
    std::vector<Bitmap> pictures(std::size_t(to - from));
    ForEachAtOnce(pictures.size(), [&](std::size_t i) {
        // The moment is a fraction of the film, not seconds: picture 45 of 90 shows 0.5. The last
        // one shows 89/90, so 1 is never reached.
        const std::string text = drawing.TextAt(float(from + int(i)) / float(all));
        pictures[i] = Draw({.text = text, .part = {}, .extent = drawing.Size(), .isWhole = true}).bitmap;
    });
    return pictures;
}

std::string Shoot(const fs::path& file, const Sound& sound) {
    // A last picture that would be cut short is left out: at 30 pictures a second, a sound of 2.99
    // seconds gives 89.
    const int count = int(sound.Seconds() * FilmWriter::frameRate);
    const MovingDrawing drawing(file);
    const glm::ivec2 size(drawing.Size());
    // The video stores colour at half the width and height, which needs even numbers.
    if (size.x % 2 || size.y % 2) throw std::runtime_error(file.string() + ": the width and height of a film must be even numbers");
    FilmWriter writer(size, sound.rate, sound.channels);
    // Counts the samples of all channels: 44100 a second in stereo, at 30 pictures a second, makes
    // 1470 * 2 = 2940 for each picture.
    const int samplesEach = sound.rate / FilmWriter::frameRate * sound.channels;
    // Going second by second keeps only one second of pictures in memory.
    for (int from = 0; from < count; from += FilmWriter::frameRate) {
        const int to = std::min(from + FilmWriter::frameRate, count);
        for (const Bitmap& picture : DrawPictures(drawing, from, to, count)) writer.AddPicture(picture);
        writer.AddSound(
            std::span(sound.samples).subspan(std::size_t(from * samplesEach), std::size_t((to - from) * samplesEach)));
    }
    return writer.Finish();
}

} // namespace

std::string FilmOf(const fs::path& file, const fs::path& recipe, Cache& cache) {
    Digest digest;
    digest.Add(makers::films);
    FileDigests().AddTo(digest, file);
    AddRecipeTo(digest, recipe.string());
    return cache.GetOrMake(digest.Text(), [&](bool&) { return Shoot(file, PlaySound(recipe)); });
}

} // namespace packer
