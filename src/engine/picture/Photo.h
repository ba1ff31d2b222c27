#pragma once

#include <string>

// PNG and JPEG files. They come from strangers, too, and the library that reads them trusts each: a small one could
// fill the memory, take minutes or never end.
namespace engine {

bool IsPhoto(const std::string& file);

// What the library needs for the pixels, and nothing else. Throws unless the file is whole, of a modest size and
// quickly unpacked.
std::string OnlyPixels(const std::string& photo);

}  // namespace engine
