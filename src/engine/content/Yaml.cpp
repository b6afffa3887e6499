/*
 * Turns a YAML text into a Data tree. ParseYaml hands a TreeBuilder to the yaml-cpp parser, which
 * calls it for each event, so the tree grows during reading. The stack of open levels tells Put
 * where the next value belongs. Limits on nodes, depth and copied text throw Unreadable out of
 * these events, which ends the parsing. ParseYaml turns that, or an exception of the library, into
 * one problem with file and line.
 */
#include "engine/content/DataAccess.h"

#include "engine/base/Text.h"

#include <charconv>
#include <stdexcept>
#include <unordered_set>

#include <yaml-cpp/eventhandler.h>
#include <yaml-cpp/exceptions.h>
#include <yaml-cpp/parser.h>

namespace engine {

namespace {

constexpr std::size_t mostCopiedBytes = 16 << 20;

struct Unreadable : std::runtime_error {
    // yaml-cpp counts lines from 0, the problems count from 1.
    Unreadable(const YAML::Mark& mark, const std::string& text) : runtime_error(text), line(mark.line + 1) {}
    int line;
};

Data PlainValue(const std::string& text) {
    // The spelling must match exactly: `True` or `.Inf` stays a text.
    if (text.empty() || text == "~" || text == "null") return nullptr;
    if (text == "true") return true;
    if (text == "false") return false;
    if (text == ".inf" || text == "+.inf") return std::numeric_limits<float>::infinity();
    if (text == "-.inf") return -std::numeric_limits<float>::infinity();
    if (text == ".nan") return std::numeric_limits<float>::quiet_NaN();
    Data number = NumberFromText(text);
    return number.IsNone() ? Data(text) : number;
}

/// Builds the tree while the text is read, so that a hostile text is stopped early.
class TreeBuilder : public YAML::EventHandler {
public:
    explicit TreeBuilder(Name file) : file(file) {}
    Data root;

    void OnDocumentStart(const YAML::Mark&) override {}
    void OnDocumentEnd() override {}
    void OnNull(const YAML::Mark& mark, YAML::anchor_t anchor) override { Put(mark, anchor, nullptr); }
    void OnScalar(const YAML::Mark& mark, const std::string& tag, YAML::anchor_t anchor, const std::string& text) override {
        bool isKey = !open.empty() && open.back().node->IsMap() && !open.back().hasKey;
        // yaml-cpp gives the tag "?" to a scalar without quotes or a tag of its own, so `12`
        // becomes a number but `"12"` stays a text. A key such as `12:` stays a text too, since
        // TakeKey accepts nothing else.
        Put(mark, anchor, tag == "?" && !isKey ? PlainValue(text) : Data(text));
    }
    void OnAlias(const YAML::Mark& mark, YAML::anchor_t anchor) override {
        auto found = anchors.find(anchor);
        // A list or map enters `anchors` only when it closes, so in `&a [*a]` the alias finds
        // nothing.
        if (found == anchors.end()) throw Unreadable(mark, "this alias stands inside its own anchor");
        // Counted before Put takes its copy, because aliases of aliases multiply: ten levels of
        // ten aliases each would stand for ten billion nodes.
        Count(mark, found->second);
        Put(mark, 0, found->second);
    }
    void OnSequenceStart(const YAML::Mark& mark, const std::string&, YAML::anchor_t anchor, YAML::EmitterStyle::value) override {
        Open(mark, anchor, Data::EmptyList());
    }
    void OnSequenceEnd() override { Close(); }
    void OnMapStart(const YAML::Mark& mark, const std::string&, YAML::anchor_t anchor, YAML::EmitterStyle::value) override {
        Open(mark, anchor, Data::EmptyMap());
    }
    void OnMapEnd() override { Close(); }

private:
    struct Level {
        // Stays valid while the level is open: only the innermost open node gains entries, so a
        // growing list or map can move only children that are already closed.
        Data* node;
        YAML::anchor_t anchor;
        YAML::Mark mark;
        std::unordered_set<const std::string*> keys;
        Name key;
        bool hasKey = false;
        int keyLine = 0;
    };

    // Stores a value in the innermost open level and returns its place there, or null if a map
    // took it as its next key. In a map, calls therefore alternate between key and value, with
    // `hasKey` telling which is due.
    Data* Put(const YAML::Mark& mark, YAML::anchor_t anchor, Data value) {
        if (++nodes > DataAccess::mostNodes) throw Unreadable(mark, "too large");
        value.file = file;
        value.line = mark.line + 1;
        if (anchor) anchors[anchor] = value;
        if (open.empty()) return &(root = std::move(value));
        Level& level = open.back();
        if (level.node->IsList()) return &level.node->Add(std::move(value));
        if (!level.hasKey) return TakeKey(mark, level, value), nullptr;
        level.hasKey = false;
        // A value counts as standing on the line of its key, even if it begins further down.
        value.line = level.keyLine;
        return &level.node->Members().emplace_back(Data::Member{level.key, std::move(value)}).value;
    }

    void TakeKey(const YAML::Mark& mark, Level& level, const Data& key) {
        if (!key.IsText()) throw Unreadable(mark, "a name is expected here, not a list or map; look for a bracket too many, or a # without quotes");
        level.key = key.Text();
        // The set compares addresses, not letters, so this check relies on equal names sharing one
        // string.
        if (!level.keys.insert(&level.key.Text()).second) throw Unreadable(mark, ToText("\"", key.Text(), "\" stands here twice"));
        level.keyLine = mark.line + 1;
        level.hasKey = true;
    }

    void Open(const YAML::Mark& mark, YAML::anchor_t anchor, Data empty) {
        if (open.size() >= DataAccess::mostDepth) throw Unreadable(mark, "nested too deeply");
        // Put must run before the new level is pushed, as it adds to the parent. It gets no
        // anchor, because the node is still empty; Close stores the finished one.
        Data* node = Put(mark, 0, std::move(empty));
        if (!node) throw Unreadable(mark, "a key is a plain text");
        open.push_back({node, anchor, mark, {}, {}});
    }

    void Close() {
        Level& level = open.back();
        if (level.anchor) {
            Count(level.mark, *level.node);
            anchors[level.anchor] = *level.node;
        }
        open.pop_back();
    }

    // Counts what an anchor or alias copies, and throws if the whole tree grows too large.
    void Count(const YAML::Mark& mark, const Data& copied) {
        copiedBytes += copied.Text().size();
        // Shares `nodes` with Put, so written and copied nodes have one limit. An alias of `[1,
        // 2]` adds three here and one more in Put.
        if (++nodes > DataAccess::mostNodes || copiedBytes > mostCopiedBytes) throw Unreadable(mark, "too large");
        for (const Data& item : copied) Count(mark, item);
        for (const Data::Member& member : copied.Members()) {
            copiedBytes += member.key.Text().size();
            Count(mark, member.value);
        }
    }

    Name file;
    std::vector<Level> open;
    std::unordered_map<YAML::anchor_t, Data> anchors;
    std::size_t nodes = 0;
    std::size_t copiedBytes = 0;        // of texts, by anchors and aliases
};

/// A stream that reads from the text without copying it.
class TextStream : std::streambuf, public std::istream {
public:
    // Sets only an area to read from, so nothing is written to the text despite the cast. The text
    // must outlive the stream.
    explicit TextStream(std::string_view text) : std::istream(this) {
        char* start = const_cast<char*>(text.data());
        setg(start, start, start + text.size());
    }
};

} // namespace

// Compares whole messages of yaml-cpp; one that matches none of these is returned unchanged.
std::string InPlainWords(const std::string& message) {
    using namespace YAML::ErrorMsg;
    if (message == TAB_IN_INDENTATION) return "indent with spaces, not with tabs";
    if (message == FLOW_END) return "a bracket too many, or of the wrong kind";
    if (message == BLOCK_ENTRY) return "a dash does not fit here; close all brackets and quotes above, and indent with spaces, not with tabs";
    if (message == END_OF_MAP || message == END_OF_SEQ)
        return "this line does not fit those above: begin it like its neighbours, with as many spaces, and a space after each dash; or it has a bracket too many";
    if (message == END_OF_MAP_FLOW || message == END_OF_SEQ_FLOW)
        return "a bracket, comma or quote is missing before this; # begins a remark, unless it stands in quotes";
    if (message == MAP_VALUE)
        return "a colon does not fit here; look in this line and the one above for a name without a colon and a space after it, other indentation, or a text that needs quotes";
    return message;
}

// Returns an empty Data unless the entire text is a number. It tries whole numbers first, so that
// large ones keep all their digits, which a double could not hold.
Data NumberFromText(std::string_view text) {
    if (text.starts_with('+')) text.remove_prefix(1);
    const char* end = text.data() + text.size();
    // std::from_chars does not skip a "0x" itself. `0x1F` gives 31, and `0x` alone is no number.
    if (text.starts_with("0x")) {
        std::uint64_t number = 0;
        auto [stop, error] = std::from_chars(text.data() + 2, end, number, 16);
        return stop == end && error == std::errc() ? Data(number) : Data();
    }
    std::int64_t whole = 0;
    if (auto [stop, error] = std::from_chars(text.data(), end, whole); stop == end && error == std::errc()) return whole;
    // Takes what is too large for the signed type, from 9223372036854775808 on. From
    // 18446744073709551616 on, the number becomes a double below.
    std::uint64_t large = 0;
    if (auto [stop, error] = std::from_chars(text.data(), end, large); stop == end && error == std::errc()) return large;
    // Keeps out words such as `inf` and `nan`, which std::from_chars would accept as a double.
    // `1.2.3` passes here but fails below, as reading stops at the second point.
    if (text.find_first_of("0123456789") == text.npos || text.find_first_not_of("0123456789.eE+-") != text.npos) return {};
    double number = 0;
    auto [stop, error] = std::from_chars(text.data(), end, number);
    if (stop != end) return {};
    // std::from_chars leaves `number` unchanged when out of range, while strtod gives infinity for
    // `1e999`.
    if (error == std::errc::result_out_of_range) return std::strtod(std::string(text).c_str(), nullptr);
    return number;
}

std::optional<Data> ParseYaml(std::string_view text, std::string_view file, Problems& problems) {
    TreeBuilder builder{Name(file)};
    int line = 0;
    std::string reason;
    try {
        TextStream stream(text);
        YAML::Parser parser(stream);
        // Reads only the first document. A text without any leaves `root` as it was made, which
        // still counts as success; only a failure returns no value.
        parser.HandleNextDocument(builder);
        return std::move(builder.root);
    } catch (const Unreadable& error) {
        line = error.line;
        reason = error.what();
    } catch (const YAML::Exception& error) {
        line = error.mark.line + 1;
        reason = InPlainWords(error.msg);
    }
    problems.AddAt(ToText(file, ":", line), reason);
    return {};
}

} // namespace engine
