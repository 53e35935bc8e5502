#pragma once

#include "MahData.h"

#include <ranges>

// All seats of a table, in their order.
inline auto seatsOf(const CMahData& data)
{
    return std::views::iota(int16_t{0}, data.get_max_player());
}
