#pragma once

#include "GUI.h"

#include <deque>
#include <memory>

// Views that wait outside the tree to be shown again.
template <class View> class ViewPool
{
public:
    // The view that has waited longest, or a new one. Null when none can be made.
    View* Take(const char* caption, GUI* owner)
    {
        std::unique_ptr<View> view;
        if (!m_views.empty()) {
            view = std::move(m_views.front());
            m_views.pop_front();
        } else {
            view = std::make_unique<View>();
            if (!view->Create(caption, 1, 1, nullptr, nullptr))
                return nullptr;
        }
        view->SetOwner(owner);
        return view.release();
    }
    // Takes it out of the tree.
    void Return(View* view)
    {
        view->RemoveSelf(FALSE);
        m_views.emplace_back(view);
    }
    void Clear() { m_views.clear(); }

private:
    std::deque<std::unique_ptr<View>> m_views;
};
