/*
 * Connects the names and classes of control types with their pools. Creating looks a type up by
 * name or by the class of a record; releasing goes by the class of the object itself. The pools
 * exist only between the first Init and the last Done, and outside that time every lookup gives
 * null or false.
 */
#include "ControlTypes.h"

#include "AllBinders.h"
#include "ControlPools.h"

#include <concepts>

namespace {

constexpr ControlType kTypes[] = {
#define CONTROL_TYPE(name, Binder, Control, Record, RecordBase)                                    \
    {name, makerOf<CCfg, Record>(), makerOf<CBinder, Binder>()},
#include "ControlTypes.def"
};

#define CONTROL_TYPE(name, Binder, Control, Record, RecordBase)                                    \
    static_assert(std::derived_from<Binder, Control> && std::derived_from<Record, RecordBase>);
#include "ControlTypes.def"

// One pool for each type, while anybody uses them.
template <class Pool> class Pools
{
public:
    UINT init()
    {
        // The first user sees 0 and builds the pools; the second only raises the count to 2.
        if (m_users++ == 0)
            for (const ControlType& type : kTypes)
                m_pools.emplace_back(type);
        return m_users;
    }
    UINT done()
    {
        // A surplus call leaves the count at 0 instead of wrapping around.
        if (m_users > 0 && --m_users == 0)
            m_pools.clear();
        return m_users;
    }
    // Null when no type passes the test.
    template <class Test> Pool* find(Test test)
    {
        // Pool i belongs to row i, because init() adds them in table order.
        for (size_t i = 0; i < m_pools.size(); ++i)
            if (test(kTypes[i]))
                return &m_pools[i];
        return nullptr;
    }

private:
    // A deque adds entries without moving them. CBinderRecyc can't be copied or moved, and
    // sleeping binders point to their pool.
    std::deque<Pool> m_pools;
    UINT m_users = 0;
};

// Never destroyed: at the end of the program the GUI tree may still hold binders.
Pools<CCfgRecyc>& records = *new Pools<CCfgRecyc>;
Pools<CBinderRecyc>& binders = *new Pools<CBinderRecyc>;

auto isCalled(const std::string& name)
{
    return [&name](const ControlType& type) { return type.name == name; };
}

auto isRecord(const CCfg& record)
{
    // Compares the exact class, so an object of a class derived from a listed one doesn't match.
    return [&record](const ControlType& type) { return *type.record.type == typeid(record); };
}

} // namespace

CCfg* CreateGUICfg(const std::string& type)
{
    CCfgRecyc* pool = records.find(isCalled(type));
    return pool ? pool->GetObject() : nullptr;
}

CBinder* CreateGuiBinder(const std::string& type)
{
    CBinderRecyc* pool = binders.find(isCalled(type));
    return pool ? pool->GetObject() : nullptr;
}

CBinder* CreateGuiBinder(const CCfg& record)
{
    CBinderRecyc* pool = binders.find(isRecord(record));
    return pool ? pool->GetObject() : nullptr;
}

bool ReleaseGUICfg(CCfg* record)
{
    CCfgRecyc* pool = record ? records.find(isRecord(*record)) : nullptr;
    if (pool)
        pool->RecycObject(record);
    return pool;
}

bool ReleaseGuiBinder(CBinder* binder)
{
    CBinderRecyc* pool = binder ? binders.find([binder](const ControlType& type) {
        return *type.binder.type == typeid(*binder);
    })
                                : nullptr;
    if (pool)
        pool->RecycObject(binder);
    return pool;
}

UINT InitGuiCfg()
{
    return records.init();
}

UINT DoneGuiCfg()
{
    return records.done();
}

UINT InitGuiBinder()
{
    return binders.init();
}

UINT DoneGuiBinder()
{
    return binders.done();
}
