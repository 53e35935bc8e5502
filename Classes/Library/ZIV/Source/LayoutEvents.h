#pragma once

#include "GuiTypes.h"
#include "TileRecords.h"

#include <cstring>
#include <span>
#include <string>
#include <vector>

// The numbered commands with which the table logic drives the controls of a layout. A command goes
// to the layout's Invoke with its record and the record's exact length. It is answered with 0, or
// with -1 when the length is wrong or no control of the right kind has the key; then nothing has
// changed. Make records with {}: what a sender does not name is 0. See LayoutView.h for the events
// of the layout itself, and for the texts in records.

// A number at any offset of a record. It has no alignment, so no reference to it can go wrong.
// Records are little-endian, as is every machine that the game runs on.
template <class Number> class Packed
{
public:
    Packed() = default;
    Packed(Number number) { *this = number; }
    operator Number() const
    {
        Number number;
        std::memcpy(&number, m_bytes, sizeof number);
        return number;
    }
    Packed& operator=(Number number)
    {
        std::memcpy(m_bytes, &number, sizeof number);
        return *this;
    }

private:
    BYTE m_bytes[sizeof(Number)];
};

// One line of the list of results, as the table logic keeps it.
struct TTextListItem
{
    std::string first;
    std::string second;
    std::string third;
    UINT value = 0;

    void Reset() { *this = TTextListItem(); }
};

namespace ClientInterface::EVENT {

// Each with its record, and the control it is for; without one it is for any control.
enum UI_COMMAND : UINT {
    EVENT_SET_RENDER = 50,                // EventSetRender
    EVENT_RESTART_ANI = 55,               // EventReStartAni
    EVENT_SET_SIZE = 60,                  // EventSize
    EVENT_GET_SIZE = 61,                  // EventSize
    EVENT_SET_START_POS = 62,             // EventStartPos
    EVENT_GET_START_POS = 63,             // EventStartPos
    EVENT_SET_ENABLED = 200,              // EventSetEnabled: uiButton
    EVENT_SET_TEXT = 201,                 // EventSetText: uiTextCtrl and its kind, uiBMText
    EVENT_SET_CLOCK = 205,                // EventSetClock: uiClock
    EVENT_KILL_CLOCK = 206,               // EventKillClock: uiClock
    EVENT_SET_CARDS = 220,                // EventCards: uiPlayCards
    EVENT_GET_CARDS = 221,                // EventCards: uiPlayCards
    EVENT_SET_CHECKED_CARDS = 222,        // EventCards: uiPlayCards
    EVENT_GET_CHECKED_CARDS = 223,        // EventCards: uiPlayCards
    EVENT_GET_CHECKED_CARDS_EX = 224,     // EventCards: uiPlayCards
    EVENT_FLY_CARDS = 225,                // EventFlyCards: uiPlayCards; answers 1
    EVENT_FLY_CARDS_EX = 226,             // EventFlyCardsEx: uiPlayCards; answers 1
    EVENT_ARRANGE_CARDS = 227,            // EventArrangeCards: uiPlayCards; answers 1
    EVENT_FLY_DRAG_CARDS = 228,           // EventFlyDragCards: uiPlayCards; answers 1
    EVENT_CARDS_LIST_CLEAR_ITEM = 230,    // EventCardsListClearItem: uiCardsList
    EVENT_CARDS_LIST_APPEND_ITEM = 231,   // EventCardsListAppendItem: uiCardsList
    EVENT_SET_GUI_FRAME = 300,            // EventSetGUIFrame
    EVENT_SET_MOVING_TEXT = 301,          // EventSetMovingText: uiMovingText
    EVENT_SET_CHIP_ANI = 302,             // EventSetChipAni
    EVENT_SET_NUMBER_UI = 303,            // EventSetNumberUI: uiNumber
    EVENT_END_PLANE_UPDATE_ITEM = 307,    // EventEndPlaneUpdateItem; only finds the control
    EVENT_SET_END_PLANE_ITEM_REST = 308,  // EventSetEndPlaneItemRest; only finds the control
    EVENT_SET_ADD_COMB_LIST_ITEM = 309,   // EventSetAddCombListItem: CombMahListUI
    EVENT_SET_CLEAR_COMB_LIST = 310,      // EventSetClearCombList: CombMahListUI
    EVENT_SET_OUT_MAHS = 311,             // EventSetOutMahs: OutMahUI
    EVENT_SET_HAND_MAHS = 314,            // EventSetHandMahs: HandMahUI
    EVENT_SET_COMB_MAHS = 315,            // EventSetCombMahs: CombMahUI
    EVENT_SET_PLAYER_MAHS = 316,          // EventSetPlayerMahs: PlayerMahUI
    EVENT_REQUEST_PLAYER_MAHS_DATA = 318, // EventRequestPlayerMahsData: PlayerMahUI
    EVENT_SET_ENABLE_OUT = 319,           // EventSetEnableOut: PlayerMahUI, OutMahUI
    EVENT_OUT_CHOSEN_MAH = 320,           // EventOutChosenMah: PlayerMahUI
    EVENT_SET_WALL_MAHS = 321,            // EventSetWallMahs: WallMahUI
    EVENT_SET_SHOWING_MAHS = 323,         // EventSetShowingMahs: ShowingMahjong
    EVENT_FLY_SHOWING_MAH = 324,          // EventFlyShowingMah: ShowingMahjong
    EVENT_SET_HINT_MAHS_EXIST = 330,      // EventSetHintMahsExist: PlayerMahUI, OutMahUI
    EVENT_SET_HINT_MAHS_ALREADY4 = 331,   // EventSetHintMahsAlready4: PlayerMahUI, OutMahUI
    EVENT_SET_SCROLL_RANGE = 340,         // EventScrollRange: uiScrollBar
    EVENT_GET_SCROLL_RANGE = 341,         // EventScrollRange: uiScrollBar
    EVENT_SET_SCROLL_POS = 342,           // EventScrollPos: uiScrollBar
    EVENT_GET_SCROLL_POS = 343            // EventScrollPos: uiScrollBar
};

namespace BASIC {

// What the lists of a record hold at most.
inline constexpr int kMaxCards = 324;
inline constexpr int kMaxFlights = 8;
inline constexpr int kMaxMahs = 22;
inline constexpr int kMaxCombs = 9;
inline constexpr int kMaxTableMahs = 160; // of a wall or the discards

// ---- Any control

struct EventSetRender
{
    char key[64];
    BOOL show;
    BOOL fade; // over the control's fade frames
};

struct EventReStartAni
{
    char key[64];
    Packed<LONG> repeat; // passes to play; 0 stops
    Packed<LONG> step;
    BOOL silent;
};

struct EventSize
{
    char key[64];
    Packed<LONG> width;
    Packed<LONG> height;
};

struct EventStartPos
{
    char key[64];
    Packed<LONG> x;
    Packed<LONG> y;
};

struct EventSetGUIFrame
{
    char key[64];
    Packed<LONG> frame;
};

// Attaches an animation, shows the control and plays.
struct EventSetChipAni
{
    char key[64];
    char resName[256];
    Packed<LONG> repeat;
};

// ---- Texts, buttons, numbers

struct EventSetEnabled
{
    char key[64];
    BOOL enabled;
};

struct EventSetText
{
    char key[64];
    char text[1024];
    Packed<UINT> length;
};

struct EventSetMovingText
{
    char key[64];
    char text[1024];
};

struct EventSetNumberUI
{
    char key[64];
    Packed<LONG> number;
    BOOL isSigned;
    BYTE group; // of digit pictures
};

struct EventSetClock
{
    char key[64];
    Packed<UINT> id; // comes back with GCMD_CLOCK_TIMEOUT
    Packed<UINT> seconds;
    Packed<int16_t> local; // whose turn it is, as a screen position
};

struct EventKillClock
{
    char key[64];
    Packed<UINT> id;
};

struct EventScrollRange
{
    char key[64];
    Packed<LONG> range;
    Packed<LONG> page;
    Packed<LONG> line;
};

struct EventScrollPos
{
    char key[64];
    Packed<LONG> position;
};

// ---- The list of results

struct EventTListItem
{
    char first[256];
    char second[1024];
    char third[256];
    Packed<UINT> value;
};

struct EventEndPlaneUpdateItem
{
    char key[64];
    char name[64];
    EventTListItem item;
};

struct EventSetEndPlaneItemRest
{
    char key[64];
    Packed<LONG> value;
};

// ---- Cards

struct EventCards
{
    char key[64];
    Packed<int16_t> count;
    BYTE cards[kMaxCards];
};

struct EventFlyCards
{
    char key[64]; // the row that they leave
    char target[64];
    Packed<int16_t> count; // of all three lists
    BYTE cards[kMaxCards];
    BYTE order[kMaxCards]; // place of each card in the target row
    BYTE suits[kMaxCards];
    Packed<LONG> notifyId; // comes back with GCMD_CARDS_FLY_END
    BYTE mode;             // 0: one of the row's own flights, 1: one card after the other
};

// From one row to several.
struct EventFlyCardsEx
{
    char key[64];
    BYTE flightCount;
    char targets[kMaxFlights][64];
    Packed<int16_t> counts[kMaxFlights];
    BYTE cards[kMaxFlights][kMaxCards];
    BYTE orders[kMaxFlights][kMaxCards];
    BYTE suits[kMaxFlights][kMaxCards];
    Packed<LONG> notifyIds[kMaxFlights];
    BYTE mode;
};

struct EventArrangeCards
{
    char key[64];
    Packed<int16_t> count; // of both lists
    BYTE order[kMaxCards];
    BYTE suits[kMaxCards];
};

struct EventFlyDragCards
{
    char key[64];
    BYTE action; // 0: the dragged cards fly back, 1: they are hidden
};

struct EventCardsListClearItem
{
    char key[64];
};

struct EventCardsListAppendItem
{
    char key[64];
    Packed<int16_t> count;
    BYTE cards[kMaxCards];
    char text[64];
    Packed<LONG> value; // comes back with GCMD_CARDS_CHOSEN
};

// ---- Tiles

// The bytes of a TMAH_C.
struct EventTMahs
{
    BYTE mah;
    BYTE chosen;
    BYTE disabled;
    BYTE joker;
};

// Inside other records these two leave their keys empty.
struct EventSetHandMahs
{
    char key[64];
    BYTE count;
    EventTMahs mahs[kMaxMahs];
};

struct EventSetCombMahs
{
    char key[64];
    BYTE flag;
    Packed<int16_t> local;
    BYTE count;
    EventTMahs mahs[kMaxMahs];
    BYTE takeCount;
    EventTMahs takemahs[kMaxMahs];
};

struct EventSetAddCombListItem
{
    char key[64];
    Packed<UINT> value;
    EventSetCombMahs comb;
};

struct EventSetClearCombList
{
    char key[64];
};

struct EventSetOutMahs
{
    char key[64];
    BYTE count;
    EventTMahs mahs[kMaxTableMahs];
    BYTE mode; // OUT_MAHS_MODE
};

struct EventSetPlayerMahs
{
    char key[64];
    BYTE combCount;
    EventSetCombMahs combs[kMaxCombs];
    EventSetHandMahs hand;
    EventSetHandMahs single; // the tile beside the hand
    BYTE mode;               // of PlayerMahUI::SetMahs
};

// Reads back what a seat holds.
struct EventRequestPlayerMahsData
{
    char key[64];
    Packed<UINT> filled; // 1: the layout has answered
    EventSetHandMahs single;
    EventTMahs hand[kMaxMahs];
    BYTE handCount;
};

struct EventSetEnableOut
{
    char key[64];
    BOOL enable; // only 1 enables
};

struct EventOutChosenMah
{
    char key[64];
    BYTE unused;
};

struct EventSetWallMahs
{
    char key[64];
    BYTE count;
    EventTMahs mahs[kMaxTableMahs];
};

struct EventSetShowingMahs
{
    char key[64];
    EventTMahs mah;
};

struct EventFlyShowingMah
{
    char key[64];
    char target[64]; // of a seat's tiles or discards
    BYTE mode;       // FLY_MAH_MODE
};

struct EventSetHintMahsExist
{
    char key[64];
    BYTE mah;
    BOOL show;
    BYTE view; // 0: a seat's tiles, 1: its discards. The layout goes by the control.
};

struct EventSetHintMahsAlready4
{
    char key[64];
    BYTE view; // as above
    BYTE mah;
    Packed<int16_t> index; // in the meld, or among the discards
    Packed<int16_t> comb;
};

template <class Record, size_t Size> inline constexpr bool kHasSize = sizeof(Record) == Size;

static_assert(kHasSize<EventSetRender, 66> && kHasSize<EventReStartAni, 73>);
static_assert(kHasSize<EventSize, 72> && kHasSize<EventStartPos, 72>);
static_assert(kHasSize<EventSetGUIFrame, 68> && kHasSize<EventSetChipAni, 324>);
static_assert(kHasSize<EventSetEnabled, 65> && kHasSize<EventSetText, 1092>);
static_assert(kHasSize<EventSetMovingText, 1088> && kHasSize<EventSetNumberUI, 70>);
static_assert(kHasSize<EventSetClock, 74> && kHasSize<EventKillClock, 68>);
static_assert(kHasSize<EventScrollRange, 76> && kHasSize<EventScrollPos, 68>);
static_assert(kHasSize<EventTListItem, 1540> && kHasSize<EventEndPlaneUpdateItem, 1668>);
static_assert(kHasSize<EventSetEndPlaneItemRest, 68> && kHasSize<EventCards, 390>);
static_assert(kHasSize<EventFlyCards, 1107> && kHasSize<EventFlyCardsEx, 8402>);
static_assert(kHasSize<EventArrangeCards, 714> && kHasSize<EventFlyDragCards, 65>);
static_assert(kHasSize<EventCardsListClearItem, 64> && kHasSize<EventCardsListAppendItem, 458>);
static_assert(kHasSize<EventTMahs, 4> && kHasSize<EventSetHandMahs, 153>);
static_assert(kHasSize<EventSetCombMahs, 245> && kHasSize<EventSetAddCombListItem, 313>);
static_assert(kHasSize<EventSetClearCombList, 64> && kHasSize<EventSetOutMahs, 706>);
static_assert(kHasSize<EventSetPlayerMahs, 2577> && kHasSize<EventRequestPlayerMahsData, 310>);
static_assert(kHasSize<EventSetEnableOut, 65> && kHasSize<EventOutChosenMah, 65>);
static_assert(kHasSize<EventSetWallMahs, 705> && kHasSize<EventSetShowingMahs, 68>);
static_assert(kHasSize<EventFlyShowingMah, 129> && kHasSize<EventSetHintMahsExist, 67>);
static_assert(kHasSize<EventSetHintMahsAlready4, 70>);

} // namespace BASIC
} // namespace ClientInterface::EVENT

// Tiles of a record as the views take them: appends them to the list. Counts come from table data;
// no more is read or written than the record has room for.
void ParseEventTMahs(std::span<const ClientInterface::EVENT::BASIC::EventTMahs> entries, BYTE count,
                     std::vector<TMAH_C>& mahs);
void ParseMahsTEvent(const std::vector<TMAH_C>& mahs,
                     std::span<ClientInterface::EVENT::BASIC::EventTMahs> entries, BYTE& count);
TCOMB_C ParseEventComb(const ClientInterface::EVENT::BASIC::EventSetCombMahs& comb);
