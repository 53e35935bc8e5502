#pragma once

#include "Binder.h"
#include "Cfg.h"

#include <deque>
#include <memory>
#include <string_view>
#include <typeinfo>
#include <vector>

// Makes objects of one class below Base.
template <class Base> struct Maker
{
    const std::type_info* type;
    size_t size;
    Base* (*makeAt)(void* memory);

    Base* make() const { return makeAt(::operator new(size)); }
    // The object gives way to a new one at its address.
    Base* renew(Base* object) const
    {
        void* memory = dynamic_cast<void*>(object);
        std::destroy_at(object);
        return makeAt(memory);
    }
};

template <class Base, class Class> constexpr Maker<Base> makerOf()
{
    return {&typeid(Class), sizeof(Class),
            [](void* memory) -> Base* { return new (memory) Class; }};
}

// One row of ControlTypes.def.
struct ControlType
{
    std::string_view name;
    Maker<CCfg> record;
    Maker<CBinder> binder;
};

// The records of one type. They belong to the pool, also while they are lent.
class CCfgRecyc
{
public:
    explicit CCfgRecyc(const ControlType& type) : m_maker(type.record) {}

    CCfg* GetObject();
    void RecycObject(CCfg* record);

private:
    const Maker<CCfg>& m_maker;
    std::vector<std::unique_ptr<CCfg>> m_records;
    std::deque<CCfg*> m_sleeping; // the one that came back first goes first
};

// The binders of one type that nobody uses. The others belong to the GUI tree. One that comes back
// in the middle of its own handler stays as it is until the frame is over; others are made instead.
class CBinderRecyc
{
public:
    explicit CBinderRecyc(const ControlType& type) : m_maker(type.binder) {}
    CBinderRecyc(const CBinderRecyc&) = delete;
    CBinderRecyc& operator=(const CBinderRecyc&) = delete;
    ~CBinderRecyc();

    CBinder* GetObject();
    // Hidden, opaque and out of the tree.
    void RecycObject(CBinder* binder);
    // The binder has died in the pool. A control that was never attached dies at the end of its
    // frame.
    void Forget(CBinder* binder)
    {
        std::erase_if(m_sleeping, [=](const Sleeper& sleeper) { return sleeper.binder == binder; });
    }

private:
    struct Sleeper
    {
        CBinder* binder;
        uint32_t since; // frame
    };

    CBinder* wake();

    const Maker<CBinder>& m_maker;
    std::deque<Sleeper> m_sleeping; // the one that came back first goes first
};
