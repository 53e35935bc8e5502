#pragma once

#include "FanTypes.h"

#include <list>
#include <memory>
#include <utility>

// The idle checkers of one class. A lent checker belongs to its borrower until it comes back; the
// pool keeps no record of it.
template <class T> class CMFTRecyc
{
public:
    T* getfunc()
    {
        if (sleeps.empty())
            return new T;
        T* checker = static_cast<T*>(sleeps.front().release());
        sleeps.pop_front();
        return checker;
    }
    void recycfunc(T* checker) { sleeps.emplace_back(checker); }
    bool clearsleeps()
    {
        sleeps.clear();
        return true;
    }

private:
    std::list<std::unique_ptr<_IsFanType>> sleeps; // all of them a T
};

// A pool for each fan of a range of ids.
template <int32_t FIRST, class INDEXES> class CFanPools;
template <int32_t FIRST, int32_t... INDEX>
class CFanPools<FIRST, std::integer_sequence<int32_t, INDEX...>>
    : CMFTRecyc<CFanType<FIRST + INDEX>>...
{
public:
    // Null for an id outside the range.
    _IsFanType* lend(int32_t id)
    {
        _IsFanType* checker = nullptr;
        ((id == FIRST + INDEX && (checker = CMFTRecyc<CFanType<FIRST + INDEX>>::getfunc())) || ...);
        return checker;
    }
    bool takeBack(_IsFanType* checker)
    {
        const int32_t id = checker->getid();
        return ((id == FIRST + INDEX && takeBackAs<CFanType<FIRST + INDEX>>(checker)) || ...);
    }

private:
    template <class T> bool takeBackAs(_IsFanType* checker)
    {
        CMFTRecyc<T>::recycfunc(static_cast<T*>(checker));
        return true;
    }
};

// Lends the checkers of the catalogue's fans.
class CMFTRecycMng
{
public:
    virtual ~CMFTRecycMng();

    virtual _IsFanType* get_fan_func(int32_t id);
    // 1 when the checker went back to its pool, 0 when it stays with the caller.
    virtual int32_t release_fan_func(_IsFanType* checker);

    static CMFTRecycMng* CreateMFTRecycMng();
    static void ReleaseMFTRecycMng(CMFTRecycMng* manager);

private:
    CFanPools<1, std::make_integer_sequence<int32_t, LAST_CATALOGUE_FAN>> pools;
};

// Also lends those of the wild-tile variant, from 1001 on.
class CMFTRecycMngEx : public CMFTRecycMng
{
public:
    _IsFanType* get_fan_func(int32_t id) override;
    int32_t release_fan_func(_IsFanType* checker) override;

private:
    CFanPools<1001, std::make_integer_sequence<int32_t, LAST_FAN - 1000>> pools;
};

// The pools exist while somebody holds a reference. A judge takes its reference before it makes
// its fan engine and drops it after the engine is gone. Both answer the number of references.
int32_t init_mft_recyc();
int32_t done_mft_recyc();

// Null when there are no pools or the fan has no rule.
_IsFanType* create_fan_func(int32_t id);
int32_t release_fan_func(_IsFanType* checker);
