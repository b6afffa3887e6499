/*
 * Keeps two tables of names and numbers for the whole program, one for object layers and one for
 * sorting layers. Constructing LayerNames or SortingLayerNames replaces its table, and the lookups
 * search whatever was put there last.
 */
#include "engine/draw/Layers.h"

namespace engine {

namespace {

EnumInfo& Layers() {
    // A static inside a function is made on first use, so static objects in other files can fill
    // the table during start-up.
    static EnumInfo info("Layer", "Default");
    return info;
}

EnumInfo& SortingLayers() {
    static EnumInfo info("SortingLayer", "Default");
    return info;
}

} // namespace

const EnumInfo& EnumInfoOf(Layer) { return Layers(); }
const EnumInfo& EnumInfoOf(SortingLayer) { return SortingLayers(); }

LayerNames::LayerNames(const std::vector<EnumInfo::Value>& layers) {
    Layers() = EnumInfo("Layer", "Default");
    for (const EnumInfo::Value& layer : layers) Layers().values.push_back(layer);
}

int LayerNames::Find(std::string_view name) {
    const EnumInfo::Value* found = Layers().Find(name);
    return found ? found->number : -1;
}

SortingLayerNames::SortingLayerNames(const std::vector<EnumInfo::Value>& layers) {
    bool hasDefault = false;
    for (const EnumInfo::Value& layer : layers) hasDefault |= layer.number == 0;
    SortingLayers() = EnumInfo("SortingLayer", hasDefault ? "" : "Default");
    for (const EnumInfo::Value& layer : layers) SortingLayers().values.push_back(layer);
}

int SortingLayerNames::Rank(SortingLayer layer) {
    const std::vector<EnumInfo::Value>& values = SortingLayers().values;
    // If `values` holds the numbers 5, 0, 7, layer 7 ranks 2, and an unknown 9 ranks 1, the place
    // of number 0.
    int rankOfDefault = 0;
    for (int i = 0; i < int(values.size()); i++) {
        if (values[i].number == int(layer)) return i;
        if (values[i].number == 0) rankOfDefault = i;
    }
    return rankOfDefault;
}

} // namespace engine
