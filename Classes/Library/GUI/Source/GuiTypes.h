#pragma once

#include <cstdint>

// The scalars of every GUI signature.
using BOOL = int8_t;
using BYTE = uint8_t;
using UINT = uint32_t;
using LONG = int32_t;
using DWORD = uint32_t;
using FLOAT = float;
// As wide as a pointer: some commands carry a node.
using WPARAM = uintptr_t;
using LPARAM = uintptr_t;
using LRESULT = intptr_t;

inline constexpr BOOL TRUE = 1;
inline constexpr BOOL FALSE = 0;

// Pixels, origin at the top left, y down.
struct tagPOINT
{
    LONG x = 0;
    LONG y = 0;

    friend bool operator==(const tagPOINT&, const tagPOINT&) = default;
};

struct tagSIZE
{
    LONG cx = 0;
    LONG cy = 0;

    friend bool operator==(const tagSIZE&, const tagSIZE&) = default;
};

struct tagRECT
{
    LONG left = 0;
    LONG top = 0;
    LONG right = 0;
    LONG bottom = 0;

    friend bool operator==(const tagRECT&, const tagRECT&) = default;
};

using POINT = tagPOINT;
using SIZE = tagSIZE;
using RECT = tagRECT;

// Where a node goes on a reference node: value / 3 is the edge of the reference, value % 3 the
// point of the node that is put there; each counts near (left, top), centre, far (right, bottom).
enum HOR_ALIGN : LONG {
    HOR_LEFT_LEFT,
    HOR_LEFT_CENTER,
    HOR_LEFT_RIGHT,
    HOR_CENTER_LEFT,
    HOR_CENTER_CENTER,
    HOR_CENTER_RIGHT,
    HOR_RIGHT_LEFT,
    HOR_RIGHT_CENTER,
    HOR_RIGHT_RIGHT
};
enum VER_ALIGN : LONG {
    VER_TOP_TOP,
    VER_TOP_CENTER,
    VER_TOP_BOTTOM,
    VER_CENTER_TOP,
    VER_CENTER_CENTER,
    VER_CENTER_BOTTOM,
    VER_BOTTOM_TOP,
    VER_BOTTOM_CENTER,
    VER_BOTTOM_BOTTOM
};

// Where a text stands in its box, along the line or across it.
enum TextLayout : LONG { TEXT_NEAR = -1, TEXT_CENTER = 0, TEXT_FAR = 1 };

// One record for each class of the GUI family.
struct RuntimeClassInfo
{
    const char* m_lpszClassName;
    UINT m_nObjectSize;
    RuntimeClassInfo* m_lpBaseClass; // of the direct base; the root names itself

    const char* GetClassName() const { return m_lpszClassName; }
    RuntimeClassInfo* GetBaseClassInfo() const { return m_lpBaseClass; }
};

// Gives a class of the family its record: the first line of the class body.
#define GUI_CLASS(Class, Base)                                                                     \
public:                                                                                            \
    static RuntimeClassInfo* GetThisClassInfo()                                                    \
    {                                                                                              \
        static RuntimeClassInfo class##Class                                                       \
        {                                                                                          \
#Class, sizeof(Class), Base::GetThisClassInfo()                                        \
        };                                                                                         \
        return &class##Class;                                                                      \
    }                                                                                              \
    RuntimeClassInfo* GetRuntimeClassInfo() const override                                         \
    {                                                                                              \
        return GetThisClassInfo();                                                                 \
    }                                                                                              \
                                                                                                   \
private:
