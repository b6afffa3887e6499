#pragma once

/// For each kind of result in the cache, a digest of the source files that make it; cmake/Makers.cmake lists them. It is part
/// of the result's key, so that only results of changed code are made again.
namespace packer::makers {

extern const char* const trees;         // YAML files that have been parsed
extern const char* const drawings;
extern const char* const pictures;
extern const char* const sounds;
extern const char* const maps;
extern const char* const films;

} // namespace packer::makers
