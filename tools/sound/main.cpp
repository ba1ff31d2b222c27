// Makes a WAV file from a recipe:  make_sound button.sound button.wav
// or packed music, which is a quarter as long:  make_sound tune.sound tune.music
#include <exception>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

#include "sound/Pack.h"
#include "sound/Synth.h"

int main(int count, char** words) {
  if (count != 3) {
    std::cerr << "make_sound RECIPE SOUND\n";
    return 2;
  }
  try {
    std::ifstream in(words[1]);
    if (!in) throw std::runtime_error("the file cannot be read");
    std::stringstream text;
    text << in.rdbuf();
    const sound::Stereo made = sound::Render(sound::Recipe::Parse(text.str()));
    const std::string bytes = std::string(words[2]).ends_with(".music") ? sound::Pack(made) : sound::ToWav(made);
    std::filesystem::create_directories(std::filesystem::absolute(words[2]).parent_path());
    std::ofstream out(words[2], std::ios::binary);
    out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    out.close();
    if (!out) throw std::runtime_error(std::string(words[2]) + " cannot be written");
  } catch (const std::exception& error) {
    std::cerr << words[1] << ": " << error.what() << "\n";
    return 1;
  }
}
