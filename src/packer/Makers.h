#pragma once

/// For each kind of result in the cache, a digest of the C++ files whose code makes it; cmake/Makers.cmake lists these files. The
/// digest is part of the result's key. So when code changes, only the results that it makes are made again.
namespace packer::makers {

extern const char* const trees;         // YAML files that have been parsed
extern const char* const drawings;
extern const char* const pictures;
extern const char* const sounds;
extern const char* const maps;
extern const char* const films;

} // namespace packer::makers
