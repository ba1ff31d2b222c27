/*
 * Turns the text of a recipe into notes with times in seconds. Parse hands each line to one
 * Reader, which keeps the tempo and the instruments read so far, so both must stand above the
 * lines that use them. Instruments, notes and general settings share ReadProperties, which looks
 * names up in a table and lets each entry store its own numbers. Any error is thrown as an
 * exception, and Parse puts the line number in front of it.
 */
#include "sound/Recipe.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <sstream>
#include <stdexcept>

namespace sound {

namespace {

using Words = std::vector<std::string>;

double Number(const std::string& word) {
  size_t end = 0;
  double number = 0;
  try {
    number = std::stod(word, &end);
  } catch (const std::exception&) {
  }
  // The whole word must be used up, so "2x" fails. After an exception end is still 0, which covers
  // empty words and numbers out of range.
  if (end == 0 || end != word.size()) throw std::runtime_error("\"" + word + "\" is no number");
  return number;
}

// A property takes the words up to the next one's name.
struct Property {
  size_t least, most;
  // Holds a reference to the place it fills, so a table must not outlive the values it was built
  // for.
  std::function<void(const std::vector<double>&)> set;
};
using Properties = std::map<std::string, Property>;

Property One(double& value) {
  return {1, 1, [&value](const auto& numbers) { value = numbers[0]; }};
}
Property Some(std::vector<double>& values, size_t least, size_t most) {
  // Values that are not given keep their defaults: "reverb 0.2" leaves the 1 second in place. The
  // vector must already have room for the largest number of values.
  return {least, most, [&values](const auto& numbers) { std::ranges::copy(numbers, values.begin()); }};
}
Property All(std::vector<double>& values, size_t least, size_t most) {
  return {least, most, [&values](const auto& numbers) { values = numbers; }};
}

void ReadProperties(const Words& words, size_t at, const Properties& properties) {
  while (at < words.size()) {
    const std::string& name = words[at++];
    const auto property = properties.find(name);
    if (property == properties.end()) throw std::runtime_error("\"" + name + "\" is not known here");
    std::vector<double> numbers;
    while (at < words.size() && !properties.contains(words[at])) numbers.push_back(Number(words[at++]));
    if (numbers.size() < property->second.least || numbers.size() > property->second.most) {
      throw std::runtime_error("\"" + name + "\" has the wrong number of values");
    }
    // Runs in the order of the words, so in "tempo 100 length 16" the length already uses the new
    // beat.
    property->second.set(numbers);
  }
}

// "C4" is the middle one; "C#4" and "Db4" lie between their neighbours.
double Frequency(const std::string& name) {
  static const std::map<char, int> semitones{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
  const auto letter = semitones.find(name.empty() ? ' ' : name[0]);
  if (letter == semitones.end()) throw std::runtime_error("\"" + name + "\" is no note");
  size_t at = 1;
  int semitone = letter->second;
  for (; at < name.size() && (name[at] == '#' || name[at] == 'b'); at++) semitone += name[at] == '#' ? 1 : -1;
  const double octave = Number(name.substr(at));
  // A4 is 440 hertz, semitone 9 of octave 4. For C4 the exponent is (0 - 9) / 12 = -0.75, which
  // gives about 261.6.
  return 440 * std::pow(2, (semitone - 9) / 12.0 + octave - 4);
}

class Reader {
 public:
  void ReadLine(const std::string& line) {
    std::istringstream text(line);
    Words words;
    // Only a word that begins with "#" starts a remark, so the sharp in "C#4" survives.
    for (std::string word; text >> word && word[0] != '#';) words.push_back(word);
    if (words.empty()) return;
    if (words[0] == "instrument") return ReadInstrument(words);
    if (words[0] == "play") return ReadNotes(words);
    if (words[0] == "loop") {
      recipe.loop = true;
      return;
    }
    ReadProperties(words, 0,
                   {{"tempo", {1, 1, [&](const auto& numbers) { beat = 60 / numbers[0]; }}},
                    {"length", {1, 1, [&](const auto& numbers) { recipe.length = numbers[0] * beat; }}},
                    {"volume", One(recipe.volume)},
                    {"reverb", Some(recipe.reverb, 1, 2)},
                    {"rate", One(recipe.rate)}});
  }

  Recipe recipe;

 private:
  void ReadInstrument(const Words& words) {
    if (words.size() < 2) throw std::runtime_error("an instrument needs a name");
    Instrument made;
    ReadProperties(words, 2,
                   {{"partials", All(made.partials, 2, 100)},
                    {"noise", One(made.noise)},
                    {"attack", One(made.attack)},
                    {"decay", One(made.decay)},
                    {"sustain", One(made.sustain)},
                    {"release", One(made.release)},
                    {"slide", Some(made.slide, 1, 2)},
                    {"vibrato", Some(made.vibrato, 1, 2)},
                    {"lowpass", All(made.lowpass, 1, 2)},
                    {"highpass", One(made.highpass)}});
    if (made.partials.size() % 2) throw std::runtime_error("partials are pairs");
    // A second instrument of the same name replaces the first for later lines only, because notes
    // carry their own copy.
    instruments[words[1]] = made;
  }

  void ReadNotes(const Words& words) {
    const auto instrument = instruments.find(words.size() > 1 ? words[1] : "");
    if (instrument == instruments.end()) throw std::runtime_error("\"play\" needs an instrument from a line above");
    double step = 1, side = 0, times = 1;
    std::vector<double> begins{0}, volumes{1};
    const Properties properties{{"at", All(begins, 1, 100)},
                                {"step", One(step)},
                                {"volume", All(volumes, 1, 100)},
                                {"side", One(side)},
                                {"times", One(times)}};
    // The notes reach up to the first word that names a property.
    size_t end = 2;
    while (end < words.size() && !properties.contains(words[end])) end++;
    ReadProperties(words, end, properties);
    // Each begin plays the whole pattern anew, while repeats by "times" follow one another because
    // they share this running position.
    for (double at : begins) {
      for (int time = 0; time < static_cast<int>(times); time++) {
        for (size_t i = 2; i < end; i++) {
          const size_t colon = words[i].find(':');
          // With step 0.5, "E5:2" lasts one beat and a plain "E5" half a beat.
          const double length = step * (colon == std::string::npos ? 1 : Number(words[i].substr(colon + 1)));
          // Counts words, so a rest uses up a turn too, and all notes of a chord share one volume.
          const double volume = volumes[(i - 2) % volumes.size()];
          std::istringstream chord(words[i].substr(0, colon));
          for (std::string name; std::getline(chord, name, '+');) {
            // Adds no note, but the position still moves on by the length of the rest.
            if (name == "-") continue;
            recipe.notes.push_back({at * beat, length * beat, Frequency(name), volume, side, instrument->second});
          }
          at += length;
        }
      }
    }
  }

  std::map<std::string, Instrument> instruments;
  double beat = 1;
};

}  // namespace

Recipe Recipe::Parse(const std::string& text) {
  Reader reader;
  std::istringstream lines(text);
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    number++;
    try {
      reader.ReadLine(line);
    } catch (const std::exception& error) {
      throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
    }
  }
  if (reader.recipe.notes.empty()) throw std::runtime_error("nothing is played");
  // Rendering takes positions modulo the length of a loop, which must therefore not be zero.
  if (reader.recipe.loop && reader.recipe.length == 0) throw std::runtime_error("a loop needs its length");
  return reader.recipe;
}

}  // namespace sound
