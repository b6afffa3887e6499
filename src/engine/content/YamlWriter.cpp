#include "engine/content/DataAccess.h"

namespace engine {

namespace {

bool IsPlain(const Data& data) { return data.Count() == 0; }

/// Returns whether a value is written on one line, as short lists and maps of plain values are.
bool FitsLine(const Data& data) {
    if (data.Count() > 8) return false;
    for (const Data& item : data)
        if (!IsPlain(item) || item.Text().size() > 20) return false;
    for (const auto& [key, value] : data.Members())
        if (!IsPlain(value) || value.Text().size() > 20) return false;
    return true;
}

bool LooksLikeAnother(const std::string& text) {
    return text.empty() || text == "~" || text == "null" || text == "true" || text == "false" || !NumberFromText(text).IsNone();
}

bool NeedsQuotes(const std::string& text) {
    if (text.empty() || text.front() == ' ' || text.back() == ' ') return true;
    if (std::string_view("-?:,[]{}#&*!|>'\"%@`.").find(text[0]) != std::string_view::npos) return true;
    for (char c : text)
        if (static_cast<unsigned char>(c) < 0x20 || std::string_view(":#,[]{}\"\\").find(c) != std::string_view::npos) return true;
    return false;
}

void AppendWord(std::string& out, const Data& data) {
    if (data.IsText() && !NeedsQuotes(data.Text()) && !LooksLikeAnother(data.Text())) out += data.Text();
    else if (data.IsNumber() && std::isinf(data.Number())) out += data.Number() > 0 ? ".inf" : "-.inf";
    else if (data.IsNumber() && std::isnan(data.Number())) out += ".nan";
    else out += ToJson(data);       // YAML has the same quotes and escapes
}

/// Keys are always read as text, so a key that looks like a number needs no quotes.
void AppendKey(std::string& out, const std::string& key) {
    out += NeedsQuotes(key) ? ToJson(key) : key;
    out += ':';
}

void AppendLine(std::string& out, const Data& data) {
    if (IsPlain(data)) return AppendWord(out, data);
    const char* separator = "";
    out += data.IsMap() ? '{' : '[';
    for (const Data& item : data) out += std::exchange(separator, ", "), AppendWord(out, item);
    for (const auto& [key, value] : data.Members()) {
        out += std::exchange(separator, ", ");
        AppendKey(out, key.Text());
        out += ' ';
        AppendWord(out, value);
    }
    out += data.IsMap() ? '}' : ']';
}

/// Appends a list or map in several lines. Its first entry continues the last line of `out`.
void AppendBlock(std::string& out, const Data& data, std::size_t indent) {
    bool isFirst = true;
    auto newLine = [&] { if (!std::exchange(isFirst, false)) out.append(indent, ' '); };
    for (const Data& item : data) {
        newLine();
        out += "- ";
        if (FitsLine(item)) AppendLine(out, item), out += '\n';
        else AppendBlock(out, item, indent + 2);
    }
    for (const auto& [key, value] : data.Members()) {
        newLine();
        AppendKey(out, key.Text());
        if (FitsLine(value)) out += ' ', AppendLine(out, value), out += '\n';
        else out += '\n', out.append(indent + 2, ' '), AppendBlock(out, value, indent + 2);
    }
}

} // namespace

std::string ToYaml(const Data& data) {
    std::string yaml;
    if (IsPlain(data)) AppendWord(yaml, data), yaml += '\n';
    else AppendBlock(yaml, data, 0);
    return yaml;
}

} // namespace engine
