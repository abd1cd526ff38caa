#pragma once

#include "engine/Names.h"

namespace tarnhold {

// The developers' console: on a server that lets the tutorial be skipped, F1 asks for the name of a command.
class CommandLine : public Component {
public:
    static void Showchmode();
    void onFrame() override;
};

}  // namespace tarnhold
