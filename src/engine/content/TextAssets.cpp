/*
 * Takes over a file's bytes as the text of an asset, without a UTF-8 byte order mark at the start.
 */
#include "engine/content/AssetKind.h"

namespace engine {

namespace {

bool ReadText(TextAsset& asset, AssetSource& source) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    asset.text = std::move(source.bytes);
    if (asset.text.starts_with(byteOrderMark)) asset.text.erase(0, byteOrderMark.size());
    return true;
}

} // namespace

ASSET_KIND(TextAsset, &ReadText, ".txt", ".csv", ".json", ".xml")

} // namespace engine
