/*
 * Reads number grids of a fixed width from text, tolerating malformed lines, and recognises a
 * placeholder picture by its properties.
 */
#include "config/MyUtilities.h"

#include "core/helpers/SplitText.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Strings.h"
#include "engine/picture/Picture.h"

IntGrid MyUtilities::ParseFile(const std::string& filename, int arrayLength) {
  // Kept for the warning in ParseFileData, which gets only the text. A direct call there reports
  // the name read last.
  fname = filename;
  const auto file = Resources::Get<TextAsset>(filename);
  if (!file) Log::Error("There is no number grid " + filename + ".");
  return file ? ParseFileData(file->text, arrayLength) : IntGrid(0, arrayLength);
}

IntGrid MyUtilities::ParseFileData(std::string_view input, int arrayLength) {
  const auto lines = SplitLines(input);
  IntGrid grid(static_cast<int>(lines.size()), arrayLength);
  for (int row = 0; row < grid.Rows(); row++) {
    const auto cells = SplitCells(lines[row], EmptyPieces::Drop);
    const int count = static_cast<int>(cells.size());
    if (count != arrayLength) {
      Log::Warning(*fname + " : Invalid csv[" + std::to_string(row + 1) + "] has = " + std::to_string(count) +
                   " instead of " + std::to_string(arrayLength) + " columns : " + std::string(lines[row]));
    }
    // Surplus cells are ignored. For a width of 4, "7,x,3" becomes 7, -1, 3, 0. Empty cells were
    // dropped above, so in "7,,3" the 3 moves to the second column.
    for (int column = 0; column < std::min(count, arrayLength); column++) {
      grid.At(row, column) = ParseWhole(cells[column]).value_or(-1);
    }
  }
  return grid;
}

// All marks must match; no picture at all gives false.
bool MyUtilities::isErrorImage(const Ref<Texture>& tex) {
  return tex && tex->name.empty() && tex->Width() == 8 && tex->Height() == 8 &&
         tex->filter == Texture::Filter::Bilinear && tex->anisotropy == 1 && tex->wrap == Texture::Wrap::Repeat &&
         tex->mipMapBias == 0;
}
