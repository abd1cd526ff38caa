#pragma once

#include <string>
#include <vector>

namespace tarnhold::packer {

class TableSource;

// What the rasteriser would silently drop of an SVG, or get wrong.
std::vector<std::string> faultsOfSvg(const std::string& svg);

// Those of all drawings in <data>/pictures, names that are there twice, and what aliases, the tables and those in
// <data>/pushed name without a drawing.
std::vector<std::string> faultsOfPictures(const std::string& data_folder, const TableSource& tables);
// Throws them as a SourceError.
void checkPictures(const std::string& data_folder, const TableSource& tables);

}  // namespace tarnhold::packer
