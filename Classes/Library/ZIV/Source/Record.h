#pragma once

#include "Cfg.h"

#include <algorithm>
#include <functional>
#include <string>
#include <tuple>
#include <type_traits>

// A control type states its own attributes in one table, one row for each: the name in the layout
// file, the default, whose type is the value form (see CCfg::Attribute), and what the control does
// with the value: a member function of the control, any callable that takes the control and the
// value, or nothing. The control gets them in this order.
//
//     inline constexpr std::tuple kClockAttributes{
//         attribute<"EffectTime">(UINT{5}, &uiClock::SetEffectTime),
//         attribute<"Effect">("", &uiClock::SetEffect),
//     };
//     class CClockCfg : public Record<CCfg, kClockAttributes> {};

template <size_t Size> struct AttributeName
{
    char text[Size];

    constexpr AttributeName(const char (&name)[Size]) { std::copy_n(name, Size, text); }
    template <size_t Other> constexpr bool operator==(const AttributeName<Other>& other) const
    {
        return std::equal(text, text + Size, other.text, other.text + Other);
    }
};

template <AttributeName Name, class Normal, class Setter> struct AttributeRow
{
    static constexpr AttributeName name = Name;
    // Texts have a literal for a default.
    using Value = std::conditional_t<std::is_same_v<Normal, const char*>, std::string, Normal>;

    Normal normal;
    Setter setter;
};

template <AttributeName Name, class Normal, class Setter = std::nullptr_t>
constexpr AttributeRow<Name, Normal, Setter> attribute(Normal normal, Setter setter = nullptr)
{
    return {normal, setter};
}

inline constexpr std::tuple<> kNoAttributes;

// The record of a control type: the node of the layout with the values of these rows. Base is CCfg,
// or the record that it extends.
template <class Base, const auto& rows> class Record : public Base
{
public:
    // By its name in the file.
    template <AttributeName name> const auto& Get() const
    {
        constexpr size_t index = find<name>();
        if constexpr (index < kCount)
            return std::get<index>(m_values);
        else
            return Base::template Get<name>();
    }
    template <AttributeName name, class Value> void Set(Value&& value)
    {
        constexpr size_t index = find<name>();
        if constexpr (index < kCount)
            std::get<index>(m_values) = std::forward<Value>(value);
        else
            Base::template Set<name>(std::forward<Value>(value));
    }

    bool OnLoadAttribute() override
    {
        each([this](const auto& row, auto& value) {
            CCfg::Attribute(this->GetAttribute(row.name.text), value, value);
        });
        return Base::OnLoadAttribute();
    }
    bool OnUpdateAttribute(const std::string& name, const std::string& text) override
    {
        each([&](const auto& row, auto& value) {
            if (name == row.name.text)
                CCfg::Attribute(text.c_str(), value, value);
        });
        return Base::OnUpdateAttribute(name, text);
    }

    // Hands the values to the control: all of them, those of the base first, or one. False for a
    // name that is none of them.
    template <class Control> void Apply(Control& control)
    {
        if constexpr (!std::is_same_v<Base, CCfg>)
            Base::Apply(control);
        each([&](const auto& row, const auto& value) { give(control, row.setter, value); });
    }
    template <class Control> bool Apply(Control& control, const std::string& name)
    {
        bool known = false;
        if constexpr (!std::is_same_v<Base, CCfg>)
            known = Base::Apply(control, name);
        each([&](const auto& row, const auto& value) {
            if (name != row.name.text)
                return;
            give(control, row.setter, value);
            known = true;
        });
        return known;
    }

private:
    using Rows = std::remove_cvref_t<decltype(rows)>;
    static constexpr size_t kCount = std::tuple_size_v<Rows>;

    template <AttributeName name> static consteval size_t find()
    {
        return std::apply(
            [](const auto&... row) {
                size_t index = 0;
                (void)((row.name == name || (++index, false)) || ...);
                return index;
            },
            rows);
    }
    template <class Call> void each(Call call)
    {
        [&]<size_t... index>(std::index_sequence<index...>)
        {
            (call(std::get<index>(rows), std::get<index>(m_values)), ...);
        }
        (std::make_index_sequence<kCount>());
    }
    template <class Control, class Setter, class Value>
    static void give(Control& control, const Setter& setter, const Value& value)
    {
        if constexpr (std::is_null_pointer_v<Setter>)
            return;
        else if constexpr (std::is_same_v<Value, std::string>)
            std::invoke(setter, control, value.c_str());
        else
            std::invoke(setter, control, value);
    }
    static auto normalValues()
    {
        return std::apply(
            [](const auto&... row) {
                return std::tuple<typename std::remove_cvref_t<decltype(row)>::Value...>(
                    row.normal...);
            },
            rows);
    }

    decltype(normalValues()) m_values = normalValues();
};
