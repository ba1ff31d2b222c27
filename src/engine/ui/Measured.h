#pragma once

// What a widget needs for its content: texts, pictures and layout groups tell it. The height may follow from the
// present width.
class Measured {
 public:
  virtual ~Measured() = default;
  virtual float PreferredWidth() = 0;
  virtual float PreferredHeight() = 0;
};
