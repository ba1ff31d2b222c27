#pragma once

#include <map>
#include <string>
#include <vector>

namespace sound {

// What a sound is made of, as its text says it. One line a thing, "#" begins a remark:
//
//   instrument wood partials 1 1 4 0.3 decay 0.2     what notes are played on
//   play wood C5 E5:2 - C4+G4 step 0.5 volume 0.7    notes one after the other; ":2" is twice as long, "-" a rest
//   play wood C5 C5 C5 at 0 32 volume 0.7 0.4 0.5    begins at both beats; the volumes take turns, note by note
//   reverb 0.2 1.5                                   share of the room in the sound, seconds until it is silent
//   tempo 100                                        beats a minute; `step` and `at` count beats, and 60 makes them
//   seconds length 16                                        in beats; without it a sound ends when it has faded away
//   loop                                             what still rings at the end goes on at the beginning
//   volume 0.5                                       of the loudest moment, 0.7 unless said otherwise
//   rate 32000                                       samples a second, 44100 unless said otherwise
//
// A phone's speaker gives nothing below 400 hertz, so whatever is deep needs something higher beside it.
struct Instrument {
  std::vector<double> partials{1, 1};  // pairs: times the note's frequency, loudness
  double noise = 0;                    // loudness beside the partials
  double attack = 0.003;               // seconds
  double decay = 0.5;                  // seconds until it has faded away; high partials are faster
  double sustain = 0;                  // the share that stays for as long as the note lasts
  double release = 0.1;                // seconds that this share then takes to fade
  std::vector<double> slide{0, 0.1};   // begins so many semitones off and glides to the note, in seconds
  std::vector<double> vibrato{0, 5};   // semitones, times a second
  std::vector<double> lowpass;         // hertz; with two numbers it moves from one to the other during the decay
  double highpass = 0;                 // hertz

  bool operator==(const Instrument&) const = default;
};

struct Note {
  double begin = 0;  // seconds
  double length = 0;
  double frequency = 0;
  double volume = 1;
  double side = 0;  // -1 is left, 1 is right
  Instrument instrument;
};

struct Recipe {
  std::vector<Note> notes;
  double length = 0;  // seconds, 0 for as long as it sounds
  bool loop = false;
  double volume = 0.7;
  double rate = 44100;
  std::vector<double> reverb{0, 1};

  // Throws std::runtime_error that names the line.
  static Recipe Parse(const std::string& text);
};

}  // namespace sound
