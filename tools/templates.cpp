// Helps to write the files of content:
//   templates new UnlockUI popups/UnlockUI    writes a first template for this component's class into that bundle
//   templates new UnlockUI                    shows it
//   templates check                           loads all content and lists what is wrong, and the texts that don't fit
//   templates show popups/UnlockUI look.png   makes a picture of it on a phone's screen; 960x1280 behind it on a
//   tablet's, and after that AR or DE with Arabic or German texts

#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/app/App.h"
#include "engine/assets/AssetStore.h"
#include "engine/assets/ContentCheck.h"
#include "engine/base/Log.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Canvas.h"
#include "text/TextCheck.h"
#include "text/TextStrings.h"

namespace {

int Check() {
  auto wrong = engine::CheckContent();
  if (wrong.empty()) wrong = CheckTexts();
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

int Show(const std::string& name, const std::string& picture, const std::string& language) {
  TextStrings::Instance()->Initialize(language);
  if (TextStrings::Instance()->LanguageCode() != language) {
    throw std::runtime_error("the game has no language \"" + language + "\"");
  }
  const auto* shown =
      dynamic_cast<GameObject*>(engine::AssetStore::Get().FindNamed(name, engine::AssetStore::Type<GameObject>()));
  if (!shown) throw std::runtime_error("there is no template \"" + name + "\" that can be made");
  GameObject* camera = GameObject::Create("Camera");
  camera->tag = "MainCamera";
  camera->SetPosition({0, 0, -10});
  camera->Add<Camera>()->clearColor = Color(0.56f, 0.84f, 0.96f, 1);
  GameObject* canvas = GameObject::Create("Canvas");
  // Wider screens than a phone's show more at the sides, taller ones more above and below.
  canvas->Add<Canvas>()->match = Screen::Height() * 9 < Screen::Width() * 16 ? 1 : 0;
  GameObject* copy = GameObject::Copy(*shown, canvas);
  for (int i = 0; i < 2; i++) copy->SetActive(true);  // many popups hide as soon as they are made
  for (int step = 0; step < 60; step++) App::Step();
  Screen::SavePng(picture);
  return 0;
}

AppOptions SizedBy(const std::string& size) {
  AppOptions options{.handDriven = true};
  if (!size.empty() && std::sscanf(size.c_str(), "%dx%d", &options.width, &options.height) != 2) {
    throw std::runtime_error("a size looks like 720x1280");
  }
  return App::WithContent(options);
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> words(arguments + 1, arguments + count);
  const bool isShow = !words.empty() && words[0] == "show";
  Log::EchoToConsole(isShow);  // the others tell by themselves
  int result = 2;
  try {
    App::Start(SizedBy(words.size() >= 4 ? words[3] : ""));
    if (isShow && words.size() >= 3) {
      result = Show(words[1], words[2], words.size() == 5 ? words[4] : "EN");
    } else if (words.size() == 1 && words[0] == "check") {
      result = Check();
    } else if ((words.size() == 2 || words.size() == 3) && words[0] == "new") {
      result = WriteNew(words[1], words.size() == 3 ? words[2] : "");
    } else {
      std::cerr << "templates new CLASS [BUNDLE/NAME] | templates check | templates show BUNDLE/NAME PICTURE.png [SIZE "
                   "[LANGUAGE]]\n";
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    result = 1;
  }
  if (App::IsRunning()) App::Quit();
  return result;
}
