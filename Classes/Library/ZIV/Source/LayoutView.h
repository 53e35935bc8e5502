#pragma once

#include "GuiTypes.h"
#include "TextField.h"

#include <cstring>
#include <string>

class GUI;

// A screen and its layout talk through numbered events with records of fixed size, in both
// directions. from is the caller's own interface. The answer is 0 when the event was handled and
// -1 otherwise.
struct IClientUnknown
{
    // 0 and the interface with one more reference, or -4 for a null address.
    virtual int QueryInterface(IClientUnknown** out) = 0;
    virtual int Release() = 0; // the references left
    virtual int AddRef() = 0;

protected:
    ~IClientUnknown() = default;
};

// The screen's side. Screens belong to the GUI tree and count no references.
struct IGameShell : IClientUnknown
{
    int QueryInterface(IClientUnknown** out) override
    {
        if (!out)
            return -4;
        *out = this;
        return 0;
    }
    int Release() override { return 1; }
    int AddRef() override { return 1; }
    virtual int Invoke(IClientUnknown* from, UINT id, void* record, UINT length) = 0;
};

// The layout's side: it deletes itself with its last reference.
struct IGameView : IClientUnknown
{
    virtual int Create(GUI* parent) = 0; // 0 for a null parent
    virtual int Invoke(IClientUnknown* from, UINT id, void* record, UINT length) = 0;
};

// A new view with one reference: 0, or -4 for a null address.
extern "C" int CreateClientInterfaceEx(IGameView** out);

// Addresses travel in records as numbers of 32 bits; 0 stands for none.

// A node keeps its number as long as it lives. Later the number gives null.
UINT GuiToId(GUI* node);
GUI* GuiFromId(UINT id);

// What else a command carries can be read while the command runs: the chosen meld of
// GCMD_COMB_CHOSEN is static_cast<const TCOMB_C*>(PointerFromId(lparam)). Null for every other
// number.
const void* PointerFromId(UINT id);
// The sender's side: the number is good as long as this object lives.
class PointerToId
{
public:
    explicit PointerToId(const void* pointer);
    PointerToId(const PointerToId&) = delete;
    PointerToId& operator=(const PointerToId&) = delete;
    ~PointerToId();

    operator UINT() const { return m_id; }

private:
    UINT m_id = 0;
};

template <size_t Size> std::string takeText(const char (&field)[Size])
{
    return {field, strnlen(field, Size)};
}

namespace ClientInterface::EVENT {

enum ID : UINT {
    EVENT_CHILD_CMD = 1, // layout to screen
    EVENT_LOAD_RES = 7,
    EVENT_CREATE_CFG_GUI = 8,
    EVENT_GET_CFG_GUI = 9,
    EVENT_UPDATE_CFG_GUI = 10,
    EVENT_ON_SIZE = 11,        // layout to screen
    EVENT_WINDOW_PROCESS = 12, // layout to screen
    EVENT_ARRANGE = 15,
    EVENT_ARRANGE_EX = 17,
    EVENT_SET_TV_KEY_FOCUS = 361 // record: EventArrange, with the control's key
};

namespace BASIC {

#pragma pack(push, 1)

struct EventLoadRes
{
    char texts[3][256];
    char last[64];
};

struct EventCreateCfgGui
{
    char file[256];
    char key[64];
};

struct EventGetCfgGui
{
    char key[64];
    UINT control; // the answer, for GuiFromId
};

struct EventUpdateCfgGui
{
    char file[256];
    char key[64];
    char id[65];
};

// An empty key is the whole layout.
struct EventArrange
{
    char key[64];
};
using EventArrangeEx = EventArrange;

struct EventChildCmd
{
    char key[64];
    UINT command; // see GuiCommands.h
    UINT wparam;  // the low halves, and the number of an address (see above)
    UINT lparam;
};

struct EventOnSize
{
    char key[64];
};

struct EventWindowProcess
{
    char key[64];
    UINT message;
    UINT wparam;
    UINT lparam;
    BOOL handled; // the screen may set it
};

#pragma pack(pop)

static_assert(sizeof(EventLoadRes) == 832 && sizeof(EventCreateCfgGui) == 320);
static_assert(sizeof(EventGetCfgGui) == 68 && sizeof(EventUpdateCfgGui) == 385);
static_assert(sizeof(EventArrange) == 64 && sizeof(EventChildCmd) == 76);
static_assert(sizeof(EventOnSize) == 64 && sizeof(EventWindowProcess) == 77);

} // namespace BASIC
} // namespace ClientInterface::EVENT
