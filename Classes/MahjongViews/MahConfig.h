#pragma once

#include "TileRecords.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

// How tiles look, as MahjongConfig.xml says; its comment explains the attributes. A way to draw
// tiles is a gather, and gathers stand in groups.

// The gathers that the views ask for. The player on the left plays before the own one, the player
// on the right after him.
enum MAH_GATHER : BYTE {
    GATHER_OWN_HAND = 1,
    GATHER_OWN_MELDS = 2,
    GATHER_OWN_OUTS = 3,
    GATHER_OWN_WALL = 4,
    GATHER_LEFT_HAND = 5,
    GATHER_LEFT_LAID = 6, // melds and discards; the same below
    GATHER_LEFT_WALL = 7,
    GATHER_RIGHT_HAND = 8,
    GATHER_RIGHT_LAID = 9,
    GATHER_RIGHT_WALL = 10,
    GATHER_FAR_HAND = 11,
    GATHER_FAR_LAID = 12,
    GATHER_FAR_WALL = 13,
    GATHER_FROM_RIGHT = 15, // a tile in an own meld
    GATHER_FROM_LEFT = 16
};

// How tiles are drawn at a screen position, 0 to 3. arr and order are those of tagMahParam.
struct tagMahSide
{
    BYTE hand;
    BYTE melds;
    BYTE outs;
    BYTE wall;
    BYTE arr;
    BYTE order;
};
inline constexpr tagMahSide kMahSides[] = {
    {GATHER_LEFT_HAND, GATHER_LEFT_LAID, GATHER_LEFT_LAID, GATHER_LEFT_WALL, 1, 0},
    {GATHER_OWN_HAND, GATHER_OWN_MELDS, GATHER_OWN_OUTS, GATHER_OWN_WALL, 0, 0},
    {GATHER_RIGHT_HAND, GATHER_RIGHT_LAID, GATHER_RIGHT_LAID, GATHER_RIGHT_WALL, 1, 1},
    {GATHER_FAR_HAND, GATHER_FAR_LAID, GATHER_FAR_LAID, GATHER_FAR_WALL, 0, 1},
};
inline constexpr BYTE kNoSide = 255; // the screen position of a view that has none yet

struct tagMahFace
{
    BYTE id = 0; // frame in the face animations
    std::string key;
    BYTE value = 0; // the tile's code
    std::string name;
};

// The pictures of one tile.
struct tagMahConfig
{
    std::string block; // frames: front, back; with two sets also both disabled
    std::string face;
    std::string joker;
    std::string disabledMark; // empty: a disabled tile is tinted
    tagPOINT faceOffset;
    tagPOINT jokerOffset;
    tagPOINT disabledOffset;
    BYTE blockWidth = 0;
    BYTE blockHeight = 0;
    BYTE setCount = 0;   // above 1 there are pictures of disabled tiles too
    BYTE pieceCount = 0; // faces in a set
};

// How far a chosen tile rises, unless a gather says something else. Discards and walls, of which no
// tile rises, expect this.
inline constexpr LONG kPopHeight = 18;

struct tagMahGatherConfig
{
    BYTE id = 0;
    std::string keyword;
    tagMahConfig mah;
    std::string shadow;  // a skin, below all tiles of a view
    BYTE disWidth = 0;   // from one tile of a row to the next
    BYTE disHeight = 0;  // the same in a column
    BYTE disOverlap = 0; // how much higher a tile lies on top of another
    tagPOINT shadowStart;
    tagPOINT shadowEnd;                // from the far corner of the view
    tagPOINT popOffset{0, kPopHeight}; // y: of a chosen tile; a row keeps that room above it
    tagPOINT fromOffset;               // of the mark that shows where a meld came from
};

// Colours are 0x00RRGGBB; the top byte doesn't count.
struct tagMahGroupConfig
{
    BYTE id = 0;
    std::string keyword;
    std::string showingShadow; // below the tile just played
    tagPOINT showingShadowOffset;
    std::string combListBack; // behind each meld to choose
    std::string combFrom;     // shows where a meld came from; a frame for each seat
    DWORD colourDisable = 0xffc0c0c0;
    DWORD colourExist = 0xffb0ffb0;
    DWORD colourAlready4 = 0xffffcaca;
    std::map<BYTE, tagMahGatherConfig> gathers;
};

// What a tile view draws with. A single tile uses the first two.
struct tagMahParam
{
    BYTE group = 0;
    BYTE gather = 0;
    BYTE arr = 0;   // 0: a row, else a column
    BYTE order = 0; // 0: new tiles come last, else first

    bool operator==(const tagMahParam&) const = default;
};

// What a file says.
class MahTables
{
public:
    explicit MahTables(const std::string& file);

    std::vector<tagMahFace> faces;
    std::map<BYTE, tagMahGroupConfig> groups;
    // Whether each list could be read to its end.
    bool hasAllFaces = false;
    bool hasAllGroups = false;
};

// The appearance that ships with the game. The first call reads it from its file, and none tries
// again; without the file no tile is drawn. Load the pictures before.
struct MahConfig
{
    // To read it now, not for the first tile. FALSE when a part is missing.
    static BOOL LoadMahFace();
    static BOOL LoadMahjongConfig();

    // Null for an unknown one.
    static const tagMahGroupConfig* GetmahGroupConfig(BYTE group);
    static const tagMahGatherConfig* GetMahGatherConfig(BYTE group, BYTE gather);
    // The size of a tile's body; 0 for an unknown gather.
    static LONG MahUIWidth(BYTE group, BYTE gather);
    static LONG MahUIHeight(BYTE group, BYTE gather);
    // y: how far a chosen tile rises.
    static POINT MahUIPopOffset(BYTE group, BYTE gather);

    // The code that stands for something: "MV_BACK" is a tile face down, "MV_FACE" what the own
    // hand shows instead. 0 for an unknown key.
    static BYTE GetMahVal(std::string_view key);
    // -1 for a code without a face.
    static LONG MahUIAniFrame(const TMAH_C& mah);
    static std::string MahUIName(const TMAH_C& mah);
};
