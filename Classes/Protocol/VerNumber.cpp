/*
 * Checks, packs and compares versions. The constructors let set() test the ranges before it takes
 * the numbers, so an object holds either four good numbers with their packed form and a text, or
 * zeros and no text. The comparisons work on the packed form alone.
 */
#include "VerNumber.h"

#include "BaseFunc.h"

namespace {

// Type above bit 22, year above bit 9, month above bit 5, then the day.
constexpr int kTypeShift = 22;
constexpr int kYearShift = 9;
constexpr int kMonthShift = 5;

} // namespace

// Keeps the text as it was written: "2.2011.12.09" keeps its "09", while the same version made
// from numbers reads "2.2011.12.9".
CVerNumber::CVerNumber(const std::string& text)
{
    std::vector<std::string> pieces;
    DivideString(text, '.', pieces);
    if (pieces.size() < 4) {
        // The first try may have left pieces, and DivideString() appends.
        pieces.clear();
        DivideString(text, ',', pieces);
    }
    if (pieces.size() < 4)
        return;
    if (set(CBaseFunc::ston(pieces[0]), CBaseFunc::ston(pieces[1]), CBaseFunc::ston(pieces[2]),
            CBaseFunc::ston(pieces[3])))
        m_text = text;
}

CVerNumber::CVerNumber(int32_t packed)
    : CVerNumber(packed >> kTypeShift, (packed >> kYearShift) & 0x1FFF,
                 (packed >> kMonthShift) & 0xF, packed & 0x1F)
{
}

CVerNumber::CVerNumber(int32_t type, int32_t year, int32_t month, int32_t day)
{
    if (set(type, year, month, day))
        m_text = GetFormatString("%d.%d.%d.%d", type, year, month, day);
}

bool CVerNumber::set(int32_t type, int32_t year, int32_t month, int32_t day)
{
    // 8191 is the most that the 13 bits between the year's place and the type's can hold.
    m_valid = type >= 0 && type <= 2 && year >= 2000 && year <= 8191 && month >= 1 && month <= 12 &&
              day >= 1 && day <= 31;
    if (!m_valid)
        return false;
    m_type = type;
    m_year = year;
    m_month = month;
    m_day = day;
    // 2, 2011, 12 and 9 give 8388608 + 1029632 + 384 + 9 = 9418633.
    m_packed = (type << kTypeShift) + (year << kYearShift) + (month << kMonthShift) + day;
    return true;
}

bool operator==(const CVerNumber& a, const CVerNumber& b)
{
    // Without the casts this would call itself.
    return static_cast<int32_t>(a) == static_cast<int32_t>(b);
}

bool operator>(const CVerNumber& a, const CVerNumber& b)
{
    // The type stands highest, then year, month and day, so packed numbers sort as the versions
    // do. An invalid one, 0, comes before every valid one.
    return static_cast<int32_t>(a) > static_cast<int32_t>(b);
}

bool operator>=(const CVerNumber& a, const CVerNumber& b)
{
    return !(a < b);
}

bool operator<(const CVerNumber& a, const CVerNumber& b)
{
    return b > a;
}

bool operator<=(const CVerNumber& a, const CVerNumber& b)
{
    return !(a > b);
}

bool DivideString(const std::string& text, char separator, std::vector<std::string>& pieces)
{
    size_t begin = 0;
    while ((begin = text.find_first_not_of(separator, begin)) != std::string::npos) {
        // Behind the last separator find() gives npos, which becomes the end of the text here.
        const size_t end = std::min(text.find(separator, begin), text.size());
        pieces.push_back(text.substr(begin, end - begin));
        begin = end;
    }
    return true;
}
