#include "Buffer.h"

#include "StyleCtrl.h"

namespace {

// One direction of the line: where the next child goes, and how long the line is by now. Across the
// line the first child sets the size.
struct Line
{
    LONG gap;
    LONG next = 0;
    LONG length = 0;

    void add(LONG child)
    {
        length = length == 0 ? child : gap == 0 ? length : length + gap + child;
        if (gap != 0)
            next += child + gap;
    }
};

} // namespace

BOOL uiBuffer::Arrange()
{
    if (isSwitch())
        return FALSE;
    Line across{m_gap.x}, down{m_gap.y};
    for (GUI* child = GetNextChild(nullptr); child; child = GetNextChild(child)) {
        if (!child->IsRender() || child->TestKindOf(uiStyleCtrl::GetThisClassInfo()))
            continue;
        child->SetStartPos(across.next, down.next);
        across.add(child->GetGuiW());
        down.add(child->GetGuiH());
    }
    SetSize(across.length != 0 ? across.length : 1, down.length != 0 ? down.length : 1);
    return TRUE;
}

void uiBuffer::OnChildShow(GUI* child, BOOL shown)
{
    if (!isSwitch()) {
        Arrange();
    } else if (shown) {
        for (GUI* other = GetNextChild(nullptr); other; other = GetNextChild(other))
            if (other != child && other->IsRender())
                other->SetRender(FALSE);
    }
}
