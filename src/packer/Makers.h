#pragma once

/// A digest of the sources that make each kind of result, as this program was compiled from them; cmake/Makers.cmake
/// lists them. Results in the cache go by it, so that a changed builder makes them again, and only a changed one.
namespace packer::makers {

extern const char* const trees;
extern const char* const drawings;
extern const char* const pictures;
extern const char* const sounds;
extern const char* const maps;
extern const char* const films;

} // namespace packer::makers
