#pragma once

#include <functional>
#include <string>

#include "engine/base/Math.h"

// Buttons, labels and text boxes for testers, asked for anew in each DrawTestersPanel:
//   if (Gui::Button({10, 10, 200, 60}, "Win")) Win();
// Places are pixels from the upper left corner of the picture, y downwards, or of the window around them. Inside a row
// or a column, places follow from the order and only sizes are given; a height of 0 is that of a line.
class Gui {
 public:
  static bool Button(const Rect& place, const std::string& label);  // true in the step in which it is tapped
  static void Label(const Rect& place, const std::string& text);
  static std::string TextBox(const Rect& place, const std::string& text);  // what it holds now

  static bool Button(const std::string& label, float width, float height = 0) {
    return Button(Next({width, height}), label);
  }
  static void Label(const std::string& text, float width, float height = 0) { Label(Next({width, height}), text); }
  static std::string TextBox(const std::string& text, float width, float height = 0) {
    return TextBox(Next({width, height}), text);
  }

  using Content = std::function<void()>;
  static void Window(int id, const Rect& place, const std::string& title, const std::function<void(int id)>& content);
  static void Row(const Content& content) { Line(true, content); }
  static void Column(const Content& content) { Line(false, content); }

 private:
  static Rect Next(Vector2 size);
  static void Line(bool isRow, const Content& content);
};

namespace engine {

class TestersPanel {
 public:
  static void RunStep();
};

}  // namespace engine
