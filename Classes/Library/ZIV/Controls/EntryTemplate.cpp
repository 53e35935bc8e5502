/*
 * Copies a hidden model control onto entries. Copying makes a control from the model's picture, or
 * from its font settings for a text, then takes over capture and scale and appends it to the
 * parent. Place aligns it to its entry afterwards. All of this hangs on placeOf, which gives
 * nothing once the model has left its layout.
 */
#include "EntryTemplate.h"

namespace {

std::optional<LayoutPlace> placeOf(const GUI* control)
{
    // The cast gives null for a null control as well as for one that no layout made.
    const auto* inLayout = dynamic_cast<const ILayoutControl*>(control);
    return inLayout ? inLayout->GetLayoutPlace() : std::nullopt;
}

} // namespace

EntryTemplate::EntryTemplate(GUI* control) : m_control(control)
{
    if (control)
        control->SetRender(FALSE);
}

GUI* EntryTemplate::Get() const
{
    return placeOf(m_control) ? m_control.Get() : nullptr;
}

BOOL EntryTemplate::make(GUI& copy, const char* caption, GUI& parent) const
{
    return copy.FromAnimate(caption, m_control->GetResName().c_str(), 0, 0, &parent, nullptr);
}

BOOL EntryTemplate::make(uiBMText& copy, const char* caption, GUI& parent) const
{
    // A model that is not a text fails here, and Copy then returns null.
    auto* model = dynamic_cast<uiBMText*>(m_control.Get());
    if (!model)
        return FALSE;
    const tagSIZE box = model->GetDimensions();
    if (!copy.Create(caption, box.cx, box.cy, &parent, nullptr))
        return FALSE;
    copy.SetFontFile(model->GetFontFile());
    copy.SetFontSize(model->GetFontSize());
    copy.SetTextColor(model->GetTextColor());
    copy.SetLineLimit(model->GetLineLimit());
    copy.SetHorzLayout(model->GetHorzLayout());
    copy.SetEndEllipsis(model->HasEndEllipsis());
    return TRUE;
}

BOOL EntryTemplate::attach(GUI& copy, GUI& parent) const
{
    // Needs no test: Copy calls this only after Get() has found a place.
    const LayoutPlace place = *placeOf(m_control);
    copy.SetCapture(place.capture);
    copy.SetScaleX(place.scaleX);
    copy.SetScaleY(place.scaleY);
    return parent.AppendChild(&copy, 0, 0);
}

void EntryTemplate::Place(GUI& copy, GUI& entry, LONG down) const
{
    if (const auto place = placeOf(m_control))
        copy.SetReference(&entry, place->horAlign, place->verAlign,
                          {place->offset.x, place->offset.y + down});
}

POINT EntryTemplate::GetOffset() const
{
    const auto place = placeOf(m_control);
    return place ? place->offset : POINT{};
}
