#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/base/Ptr.h"
#include "engine/assets/Asset.h"

namespace tarnhold::engine {

// A sound. Without a file it is a short silence, so that whatever waits for its end goes on.
class AudioClip : public Asset {
public:
    ~AudioClip() override;

    double seconds = 0.3;
    // Of the mixer; none without a file or a device. A song has a stream in place of samples.
    void* samples = nullptr;
    void* stream = nullptr;
    std::string file;  // what the stream reads
};

// Of the bytes of an Ogg or WAV file.
Shared<AudioClip> readAudioClip(std::string_view bytes);
// sounds/<name>.ogg or .wav of the package. The same object for as long as somebody holds it.
Shared<AudioClip> clipNamed(const std::string& name);
// Likewise, for a playlist: it is decoded while it plays.
Shared<AudioClip> songNamed(const std::string& name);
// This clip and its other takes: what is heard often has some, named after it with "_2" and so on.
std::vector<Shared<AudioClip>> takesOf(const Shared<AudioClip>& clip);

}  // namespace tarnhold::engine
