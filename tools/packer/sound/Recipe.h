#pragma once

#include <map>
#include <string>
#include <vector>

// The files of data/sounds/: objects of recipes by name, and instruments.json with the instruments by name.
//
//   "bell": { "partials": [[1, 1], [2.76, 0.3]], "decay": 0.3 }       see Instrument
//   "flute": { "preset": "Flute" }                                    of the soundfont that Orchestra.cpp names
//
//   "coin": { "step": 0.06,                    seconds of a note
//             "echo": 0.2, "level": -3,        how much comes back; decibels beside the common loudness
//             "loop": true,                    its parts are of one length; what rings on comes in at the start
//             "stereo": true,                  else it is for one ear, and sounds from a place on the screen
//             "beat": 3,                       notes between the beats, which are so many steps apart, are softer
//             "phrases": { "turn": "D5 E5 C5" },
//             "parts": [ { "on": "bell", "notes": "B5 E6:3 | turn - C4+E4", "volume": 0.5, "repeat": 2, "slide": 12 } ] }
//
// ":3" lasts three steps, "-" rests, "+" joins a chord, "|" is for the reader, and a phrase's name stands for its notes.
// A part may set what its instrument has.

namespace tarnhold::packer {

struct Instrument {
    struct Partial {
        double ratio, level;  // to the note's frequency; higher ones die away sooner
    };
    std::string preset;  // plays the notes in place of all that follows but for the pan
    std::vector<Partial> partials;
    double noise = 0;  // its level, in a band around the note
    // Seconds: to full level, to a third of it, and to silence after the note has ended.
    double attack = 0.003, decay = 0.3, release = 0.05;
    double slide = 0;    // semitones over the length of a note
    double vibrato = 0;  // semitones
    double pan = 0;      // where it sits, from -1 at the left to 1
};

struct Recipe {
    struct Note {
        double start, seconds, hertz, level;
    };
    struct Part {
        Instrument instrument;
        double volume = 1;
        std::vector<Note> notes;
    };
    std::vector<Part> parts;
    double seconds = 0;  // until its last step ends
    double echo = 0, level = 0;
    bool loop = false, stereo = false;

    std::size_t sides() const { return stereo ? 2 : 1; }
};

// Throws SourceError.
std::map<std::string, Recipe> readRecipes(const std::string& folder);

}  // namespace tarnhold::packer
