#pragma once

#include <string>

class ResourceFile;

// Writes tiles.png. A tile is a body with a face at its top left corner. The faces are the frames
// of one animation for each place, in the order of the tile codes: "HandFace" is large, the others
// lie on the table before the player (near), at the left, across and at the right.
void makeTiles(const std::string& folder, ResourceFile& resources);
