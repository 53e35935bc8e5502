/*
 * Puts a layout behind a reference-counted interface and turns addresses into 32-bit numbers for
 * event records. A screen gets a view from CreateClientInterfaceEx, names the parent with Create
 * and then sends events through Invoke, which answers some itself and passes the rest to the
 * layout. Creating or updating also ties the layout to the calling screen. GUI nodes keep their
 * numbers in a map of links, while other objects have one only during the life of a PointerToId.
 */
#include "LayoutView.h"

#include "CfgUI.h"
#include "GUI.h"
#include "GuiLink.h"

#include <map>
#include <memory>
#include <new>
#include <utility>
#include <vector>

using namespace ClientInterface::EVENT;

// ---- Addresses in records

namespace {

std::map<UINT, GuiLink>& nodeIds()
{
    // The map is never destroyed, so nodes and screens that go away during program exit can still
    // use it.
    static std::map<UINT, GuiLink>& ids = *new std::map<UINT, GuiLink>;
    return ids;
}

} // namespace

UINT GuiToId(GUI* node)
{
    if (!node)
        return 0;
    std::map<UINT, GuiLink>& ids = nodeIds();
    // Drops the entries of nodes that are gone, so the map does not grow with every node ever
    // numbered.
    std::erase_if(ids, [](const auto& entry) { return !entry.second; });
    for (const auto& [id, link] : ids)
        if (link == node)
            return id;
    static UINT last = 0;
    // Counting starts at 1, which leaves 0 for null. The number of a dropped entry is not handed
    // out again, so an old record does not lead to a newer node.
    ids.emplace(++last, node);
    return last;
}

GUI* GuiFromId(UINT id)
{
    // Uses find because operator[] would add an empty entry for an unknown number.
    const auto found = nodeIds().find(id);
    return found == nodeIds().end() ? nullptr : static_cast<GUI*>(found->second);
}

namespace {

// The objects that the running commands carry, the innermost last.
std::vector<std::pair<UINT, const void*>> pointers;

} // namespace

PointerToId::PointerToId(const void* pointer)
{
    static UINT last = 0;
    if (!pointer)
        return;
    // After 4294967295 the counter wraps to 0, which stands for null, so it moves on to 1.
    if (++last == 0)
        ++last;
    m_id = last;
    pointers.emplace_back(m_id, pointer);
}

PointerToId::~PointerToId()
{
    // Takes off the last entry without looking at its number, so these objects must be destroyed
    // in reverse order of creation, as locals are. One made from null added nothing and removes
    // nothing.
    if (m_id)
        pointers.pop_back();
}

const void* PointerFromId(UINT id)
{
    for (const auto& [known, pointer] : pointers)
        if (known == id)
            return pointer;
    return nullptr;
}

// ---- The view

namespace {

class ClientImpl final : public IGameView
{
public:
    int QueryInterface(IClientUnknown** out) override
    {
        if (!out)
            return -4;
        AddRef();
        *out = this;
        return 0;
    }
    int AddRef() override { return ++m_references; }
    int Release() override
    {
        // The count is kept in a local because the member must not be read after delete. The
        // counter is not atomic, so references belong on one thread.
        const int left = --m_references;
        if (left == 0)
            delete this;
        return left;
    }

    int Create(GUI* parent) override
    {
        // Only remembers the parent. The controls are built when EVENT_CREATE_CFG_GUI arrives, so
        // Create has to come first.
        m_parent = parent;
        return parent != nullptr;
    }

    int Invoke(IClientUnknown* from, UINT id, void* record, UINT length) override
    {
        switch (id) {
        case EVENT_LOAD_RES: // resources come with the scene
            return 0;
        case EVENT_CREATE_CFG_GUI:
            return answer<BASIC::EventCreateCfgGui>(record, length, [&](auto& event) {
                IGameShell* shell = shellOf(from);
                return shell &&
                       m_layout->CreateCfgUI(takeText(event.file), takeText(event.key), m_parent) &&
                       meet(shell);
            });
        case EVENT_UPDATE_CFG_GUI:
            return answer<BASIC::EventUpdateCfgGui>(record, length, [&](auto& event) {
                IGameShell* shell = shellOf(from);
                // Unlike in creation, the screen is introduced before the work, so the layout
                // already knows it while the update runs.
                return shell && meet(shell) &&
                       m_layout->UpdateCfgUI(takeText(event.file), takeText(event.key),
                                             takeText(event.id));
            });
        case EVENT_GET_CFG_GUI:
            return answer<BASIC::EventGetCfgGui>(record, length, [&](auto& event) {
                const std::string key = takeText(event.key);
                event.control = GuiToId(m_layout->FindGui(key));
                // An empty key counts as handled even if there is no layout yet; the control is
                // then 0. An unknown key gives -1.
                return event.control != 0 || key.empty();
            });
        default:
            return m_layout->Invoke(id, record, length);
        }
    }

private:
    ~ClientImpl() = default;

    // 0 when call could do it, else -1.
    template <class Event, class Call> static int answer(void* record, UINT length, Call call)
    {
        // The length is checked before the record is read: EventGetCfgGui needs 68 bytes, so 64
        // give -1. A longer record is accepted.
        return record && length >= sizeof(Event) && call(*static_cast<Event*>(record)) ? 0 : -1;
    }

    static IGameShell* shellOf(IClientUnknown* from)
    {
        IClientUnknown* shell = nullptr;
        // The cast requires that from is a screen. Screens count no references, so the one from
        // QueryInterface needs no Release.
        return from && from->QueryInterface(&shell) == 0 ? static_cast<IGameShell*>(shell)
                                                         : nullptr;
    }
    // The screen that built or updated the layout last gets its events.
    bool meet(IGameShell* shell)
    {
        return m_layout->InitShell(shell) && m_layout->InitGameView(this);
    }

    int m_references = 0;
    GuiLink m_parent;
    // CCfgUI has its own release function, which the pointer calls in place of delete. As the last
    // member it goes first, while m_parent still exists.
    std::unique_ptr<CCfgUI, void (*)(CCfgUI*)> m_layout{CCfgUI::CreateOneCfgUI(),
                                                        CCfgUI::ReleaseOneCfgUI};
};

} // namespace

int CreateClientInterfaceEx(IGameView** out)
{
    if (!out)
        return -4;
    *out = new (std::nothrow) ClientImpl;
    // With nothrow a lack of memory becomes -2, and no exception leaves this C function. The count
    // of a new object is 0, hence the AddRef that follows.
    if (!*out)
        return -2;
    (*out)->AddRef();
    return 0;
}
