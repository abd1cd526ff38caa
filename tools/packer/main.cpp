#include <cstdio>
#include <exception>

#include "packer/Package.h"
#include "packer/TableSource.h"
#include "packer/pictures/PictureCheck.h"
#include "packer/sound/Synthesizer.h"
#include "refdata/store/RefDataManager.h"

// pack DATA OUT: packs the readable design tables and sounds of DATA into the files that the package carries.
int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "usage: pack DATA_FOLDER OUTPUT_FOLDER\n");
        return 2;
    }
    try {
        tarnhold::RefDataManager::InitRefDatas();
        const tarnhold::packer::TableSource tables(std::string(arguments[1]) + "/tables");
        tarnhold::packer::checkPictures(arguments[1], tables);
        tarnhold::packer::write(tarnhold::packer::pack(tables), arguments[2]);
        tarnhold::packer::renderSounds(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
