// Helps to write the files of content:
//   templates new UnlockUI popups/UnlockUI    writes a first template for this component's class into that bundle
//   templates new UnlockUI                    shows it
//   templates check                           loads all content and lists what is wrong

#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/app/App.h"
#include "engine/assets/ContentCheck.h"
#include "engine/base/Log.h"

namespace {

int Check() {
  const auto wrong = engine::CheckContent();
  for (const std::string& text : wrong) std::cout << text << "\n";
  if (wrong.empty()) std::cout << "All of content is in order.\n";
  return wrong.empty() ? 0 : 1;
}

// Places, colours and other short lists of plain values stand on one line.
std::string ToText(const Json& json) {
  const std::string text = json.ToText(true) + "\n";
  std::string shorter;
  for (size_t at = 0; at < text.size();) {
    const size_t end = text.find_first_of("[]{}", at + 1);
    if (text[at] == '[' && end != std::string::npos && text[end] == ']') {
      for (; at <= end; at++) {
        if (text[at] == '\n') {
          at = text.find_first_not_of(' ', at + 1) - 1;
          if (shorter.back() == ',') shorter += ' ';
        } else {
          shorter += text[at];
        }
      }
    } else {
      shorter += text[at++];
    }
  }
  return shorter;
}

int WriteNew(const std::string& className, const std::string& place) {
  const std::string text = ToText(engine::FirstTemplate(className));
  if (place.empty()) {
    std::cout << text;
    return 0;
  }
  const std::filesystem::path path = App::Options().contentFolder + "/bundles/" + place + ".json";
  if (std::filesystem::exists(path)) throw std::runtime_error(path.string() + " is there already");
  std::filesystem::create_directories(path.parent_path());
  std::ofstream(path) << text;
  std::cout << "Written: " << path.string() << "\n";
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> words(arguments + 1, arguments + count);
  Log::EchoToConsole(false);
  App::Start(App::WithContent());
  int result = 2;
  try {
    if (words.size() == 1 && words[0] == "check") {
      result = Check();
    } else if ((words.size() == 2 || words.size() == 3) && words[0] == "new") {
      result = WriteNew(words[1], words.size() == 3 ? words[2] : "");
    } else {
      std::cerr << "templates new CLASS [BUNDLE/NAME] | templates check\n";
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    result = 1;
  }
  App::Quit();
  return result;
}
