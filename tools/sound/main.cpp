// Makes a WAV file from a recipe:  make_sound button.sound button.wav
#include <exception>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

#include "sound/Synth.h"

int main(int count, char** words) {
  if (count != 3) {
    std::cerr << "make_sound RECIPE WAV\n";
    return 2;
  }
  try {
    std::ifstream in(words[1]);
    if (!in) throw std::runtime_error("the file cannot be read");
    std::stringstream text;
    text << in.rdbuf();
    const std::string wav = sound::ToWav(sound::Render(sound::Recipe::Parse(text.str())));
    std::filesystem::create_directories(std::filesystem::absolute(words[2]).parent_path());
    std::ofstream out(words[2], std::ios::binary);
    out.write(wav.data(), static_cast<std::streamsize>(wav.size()));
    out.close();
    if (!out) throw std::runtime_error(std::string(words[2]) + " cannot be written");
  } catch (const std::exception& error) {
    std::cerr << words[1] << ": " << error.what() << "\n";
    return 1;
  }
}
