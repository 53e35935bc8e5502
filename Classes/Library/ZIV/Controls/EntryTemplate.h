#pragma once

#include "BMText.h"
#include "LayoutPlace.h"
#include "Part.h"

#include <memory>

// A control that the layout declares only as a model: each entry of a list or panel gets a copy, in
// the place that the model has in the layout. The model itself is never seen.
class EntryTemplate
{
public:
    EntryTemplate() = default;
    // Null for none. Hides it.
    EntryTemplate(GUI* control);
    // Null keeps the one that there is.
    void Replace(GUI* control)
    {
        if (control)
            *this = control;
    }

    // The model. Null without one, and once its layout is gone.
    GUI* Get() const;
    explicit operator bool() const { return Get(); }

    // A new last child of parent: a text with the settings of the model, or a control of any other
    // class with its picture. Null without a model or its picture.
    template <class Control> Control* Copy(GUI& parent, const char* caption) const;
    // The same, placed on the entry as the model is placed in the layout.
    template <class Control> Control* Add(GUI& entry, const char* caption) const
    {
        auto* copy = Copy<Control>(entry, caption);
        if (copy)
            Place(*copy, entry);
        return copy;
    }
    // Places a copy, and again when it or the entry has changed its size. down moves it down.
    void Place(GUI& copy, GUI& entry, LONG down = 0) const;
    // The model's offset in the layout.
    POINT GetOffset() const;

private:
    BOOL make(GUI& copy, const char* caption, GUI& parent) const;
    BOOL make(uiBMText& copy, const char* caption, GUI& parent) const;
    BOOL attach(GUI& copy, GUI& parent) const;

    Part<GUI> m_control;
};

template <class Control> Control* EntryTemplate::Copy(GUI& parent, const char* caption) const
{
    auto copy = std::make_unique<Control>();
    if (!Get() || !make(*copy, caption, parent) || !attach(*copy, parent))
        return nullptr;
    return copy.release();
}
