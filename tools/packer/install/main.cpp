#include <cstdio>
#include <exception>

#include "packer/install/Installer.h"
#include "refdata/store/RefDataManager.h"

// pack_game DATA OUT: makes OUT/package and OUT/content from the readable sources in DATA.
int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "usage: pack_game DATA_FOLDER OUTPUT_FOLDER\n");
        return 2;
    }
    try {
        tarnhold::RefDataManager::InitRefDatas();
        tarnhold::packer::install(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "error: %s\n", error.what());
        return 1;
    }
    return 0;
}
