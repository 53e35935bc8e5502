#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Many small pictures in one. They are placed in rows, in the order in which they come.
class Atlas
{
public:
    struct Place
    {
        int x, y, width, height;
    };

    explicit Atlas(int width, int gap) : m_width(width), m_gap(gap) {}

    // Four bytes a pixel.
    Place add(const std::vector<uint8_t>& pixels, int width, int height);
    void newRow();

    int width() const { return m_width; }
    int height() const { return m_rowTop + m_rowHeight; }
    void save(const std::string& file) const;

private:
    int m_width;
    int m_gap; // keeps the filter from mixing neighbours
    int m_x = 0;
    int m_rowTop = 0;
    int m_rowHeight = 0;
    std::vector<uint8_t> m_pixels;
};

void savePng(const std::string& file, const std::vector<uint8_t>& pixels, int width, int height);
