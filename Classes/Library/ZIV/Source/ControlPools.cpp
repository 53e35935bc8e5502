/*
 * Keeps returned records and binders for reuse, oldest first. A reused object is destroyed and
 * built anew at its old address, so no state carries over.
 */
#include "ControlPools.h"

#include "GUI.h"

#include "Director.h"

#include <algorithm>

// ---- Records

CCfg* CCfgRecyc::GetObject()
{
    if (m_sleeping.empty())
        return m_records.emplace_back(m_maker.make()).get();
    CCfg* record = m_sleeping.front();
    m_sleeping.pop_front();
    return m_maker.renew(record);
}

void CCfgRecyc::RecycObject(CCfg* record)
{
    // Without this check, a record returned twice could be lent to two users.
    if (std::ranges::find(m_sleeping, record) == m_sleeping.end())
        m_sleeping.push_back(record);
}

// ---- Binders

CBinderRecyc::~CBinderRecyc()
{
    while (!m_sleeping.empty())
        delete wake();
}

CBinder* CBinderRecyc::wake()
{
    CBinder* binder = m_sleeping.front().binder;
    m_sleeping.pop_front();
    binder->m_lpSleepsIn = nullptr;
    return binder;
}

CBinder* CBinderRecyc::GetObject()
{
    // The front binder has slept longest. If even that one came back in this frame, so did all
    // behind it, and a new one is made.
    const bool rested = !m_sleeping.empty() &&
                        m_sleeping.front().since != engine::Director::instance().frameCount();
    return rested ? m_maker.renew(wake()) : m_maker.make();
}

void CBinderRecyc::RecycObject(CBinder* binder)
{
    if (binder->m_lpSleepsIn)
        return;
    binder->LeaveLayout();
    GUI* control = binder->GetGui();
    if (control->GetBaseSprite()) {
        control->SetAlpha(255, TRUE);
        control->SetRender(FALSE);
        control->RemoveSelf(FALSE);
    }
    binder->m_lpSleepsIn = this;
    m_sleeping.push_back({binder, engine::Director::instance().frameCount()});
}
