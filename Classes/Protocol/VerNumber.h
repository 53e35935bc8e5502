#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A version of the form type.year.month.day ("2.2011.12.09"), which the servers know as one
// packed number. An invalid one is 0 and has no text.
class CVerNumber
{
public:
    // Takes "." or "," between the numbers and ignores what follows the fourth.
    explicit CVerNumber(const std::string& text);
    explicit CVerNumber(int32_t packed);
    CVerNumber(int32_t type, int32_t year, int32_t month, int32_t day);

    operator int32_t() const { return m_packed; }
    operator std::string() const { return m_text; }

    bool isValid() const { return m_valid; }
    int32_t getType() const { return m_type; }
    int32_t getYear() const { return m_year; }
    int32_t getMonth() const { return m_month; }
    int32_t getDay() const { return m_day; }

private:
    bool set(int32_t type, int32_t year, int32_t month, int32_t day);

    bool m_valid = false;
    int32_t m_type = 0;
    int32_t m_year = 0;
    int32_t m_month = 0;
    int32_t m_day = 0;
    int32_t m_packed = 0;
    std::string m_text;
};

bool operator==(const CVerNumber& a, const CVerNumber& b);
bool operator>(const CVerNumber& a, const CVerNumber& b);
bool operator>=(const CVerNumber& a, const CVerNumber& b);
bool operator<(const CVerNumber& a, const CVerNumber& b);
bool operator<=(const CVerNumber& a, const CVerNumber& b);

// Appends the pieces between the separators. Unlike CBaseFunc::stovs it drops empty ones.
bool DivideString(const std::string& text, char separator, std::vector<std::string>& pieces);
