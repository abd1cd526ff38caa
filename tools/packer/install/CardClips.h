#pragma once

#include <map>
#include <string>

namespace tarnhold::packer {

class TableSource;

// The clip of each row of RefActor_Clip, by file name: the card meets three of the enemy's foot soldiers.
std::map<std::string, std::string> makeCardClips(const TableSource& tables);

}  // namespace tarnhold::packer
