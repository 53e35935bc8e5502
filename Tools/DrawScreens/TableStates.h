#pragma once

#include <vector>

class Stage;

// A moment of a hand at the table.
struct TableState
{
    const char* name;
    void (*fill)(Stage& table);
};
const std::vector<TableState>& tableStates();
