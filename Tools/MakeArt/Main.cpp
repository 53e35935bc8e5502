// Draws the pictures that ship with the game, so that they can be changed and made again:
//     cmake --build build/release --target art

#include "FontArt.h"
#include "ResourceFile.h"
#include "SkinArt.h"
#include "SparkArt.h"
#include "TileArt.h"

#include <cstdio>
#include <exception>
#include <filesystem>

int main(int count, char** arguments)
{
    if (count != 3) {
        std::fprintf(stderr, "usage: MakeArt RESOURCE_FOLDER CHARACTER_LIST\n");
        return 2;
    }
    try {
        const std::string resources = arguments[1];
        for (const char* folder : {"/Fonts", "/Mahjong", "/Particles", "/Skins"})
            std::filesystem::create_directories(resources + folder);
        makeFont(resources + "/Fonts", arguments[2]);
        ResourceFile list;
        makeTiles(resources + "/Mahjong", list);
        makeSkins(resources + "/Skins", list);
        makeSparks(resources + "/Particles", list);
        list.save(resources, "Pictures.xml");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "MakeArt: %s\n", error.what());
        return 1;
    }
}
