#pragma once

#include <map>
#include <string>
#include <vector>

// The files of data/sounds/: objects of recipes by name, and instruments.json with the instruments by name.
//
//   "bell": { "partials": [[1, 1], [2.76, 0.3]], "decay": 0.3 }       see Instrument
//
//   "coin": { "step": 0.06,                    seconds of a note
//             "echo": 0.2, "level": -3,        how much comes back; decibels beside the common loudness
//             "loop": true,                    its parts are of one length; what rings on comes in at the start
//             "parts": [ { "on": "bell", "notes": "B5 E6:3 | - C4+E4", "volume": 0.5, "repeat": 2, "slide": 12 } ] }
//
// ":3" lasts three steps, "-" rests, "+" joins a chord, "|" is for the reader. A part may set what its instrument has.

namespace tarnhold::packer {

struct Instrument {
    struct Partial {
        double ratio, level;  // to the note's frequency; higher ones die away sooner
    };
    std::vector<Partial> partials;
    double noise = 0;  // its level, in a band around the note
    // Seconds: to full level, to a third of it, and to silence after the note has ended.
    double attack = 0.003, decay = 0.3, release = 0.05;
    double slide = 0;    // semitones over the length of a note
    double vibrato = 0;  // semitones
};

struct Recipe {
    struct Note {
        double start, seconds, hertz;
    };
    struct Part {
        Instrument instrument;
        double volume = 1;
        std::vector<Note> notes;
    };
    std::vector<Part> parts;
    double seconds = 0;  // until its last step ends
    double echo = 0, level = 0;
    bool loop = false;
};

// Throws SourceError.
std::map<std::string, Recipe> readRecipes(const std::string& folder);

}  // namespace tarnhold::packer
