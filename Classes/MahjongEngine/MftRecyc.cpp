#include "MftRecyc.h"

namespace {

// Only the last reference ends the pools. A smart pointer would do so at the end of the process,
// when a judge that lives as long may still come to give its checkers back.
CMFTRecycMng* g_mftrecycmng = nullptr;
int32_t g_nmftrecyccounter = 0;

} // namespace

CMFTRecycMng::~CMFTRecycMng() = default;

_IsFanType* CMFTRecycMng::get_fan_func(int32_t id)
{
    return pools.lend(id);
}

int32_t CMFTRecycMng::release_fan_func(_IsFanType* checker)
{
    return checker && pools.takeBack(checker) ? 1 : 0;
}

CMFTRecycMng* CMFTRecycMng::CreateMFTRecycMng()
{
    return new CMFTRecycMngEx;
}

void CMFTRecycMng::ReleaseMFTRecycMng(CMFTRecycMng* manager)
{
    delete manager;
}

_IsFanType* CMFTRecycMngEx::get_fan_func(int32_t id)
{
    _IsFanType* checker = pools.lend(id);
    return checker ? checker : CMFTRecycMng::get_fan_func(id);
}

int32_t CMFTRecycMngEx::release_fan_func(_IsFanType* checker)
{
    return checker && pools.takeBack(checker) ? 1 : CMFTRecycMng::release_fan_func(checker);
}

int32_t init_mft_recyc()
{
    if (g_nmftrecyccounter == 0)
        g_mftrecycmng = CMFTRecycMng::CreateMFTRecycMng();
    return ++g_nmftrecyccounter;
}

int32_t done_mft_recyc()
{
    if (g_nmftrecyccounter > 0 && --g_nmftrecyccounter == 0)
        CMFTRecycMng::ReleaseMFTRecycMng(std::exchange(g_mftrecycmng, nullptr));
    return g_nmftrecyccounter;
}

_IsFanType* create_fan_func(int32_t id)
{
    return g_mftrecycmng && has_fan_rule(id) ? g_mftrecycmng->get_fan_func(id) : nullptr;
}

int32_t release_fan_func(_IsFanType* checker)
{
    return g_mftrecycmng ? g_mftrecycmng->release_fan_func(checker) : 0;
}
