/*
 * Turns an event's list of steps into numbers, and numbers back into the names of steps.
 * parseIntervals reads a list such as "0-1/1-5/>5" into rising edges (0, 1, 5); getNumDuration
 * looks a value up in them and has getNumByteDec write the ends. formatDigit needs no edges, as
 * its steps of 20 percent are fixed. Map keys are joined and split at "|", so neither part may
 * contain that character.
 */
#include "DataCollect.h"

#include "EventTable.h"

#include "BaseFunc.h"
#include "Decimal.h"

#include <algorithm>
#include <cstdlib>

namespace {

// "0-0.2/..." but not "启动->退出/...".
bool beginsWithInterval(const std::string& firstBucket)
{
    return std::count(firstBucket.begin(), firstBucket.end(), '-') == 1 &&
           firstBucket.find("->") == std::string::npos;
}

} // namespace

std::string CDataCollect::getMapKey(const char* a, const char* b)
{
    return a && b ? std::string(a) + "|" + b : std::string();
}

void CDataCollect::takePartKey(const char* key, std::string& first, std::string& second)
{
    std::vector<std::string> parts;
    CBaseFunc::stovs(key ? key : "", "|", parts);
    // Anything but two parts leaves first and second as they were.
    if (parts.size() != 2)
        return;
    first = parts[0];
    second = parts[1];
}

void CDataCollect::parseIntervals(const std::string& spec, std::vector<float>& edges)
{
    if (spec == kExactCount)
        for (int count = 1; count <= kExactCountEdges; ++count)
            edges.push_back(static_cast<float>(count));

    std::vector<std::string> buckets;
    CBaseFunc::stovs(spec, "/", buckets);
    if (buckets.empty() || !beginsWithInterval(buckets.front()))
        return;
    for (const std::string& bucket : buckets) {
        const bool isLast = &bucket == &buckets.back();
        std::vector<float> numbers;
        stovf(bucket, "-", numbers);
        // A step gives only its lower end, as the next one begins where it stops; the last gives
        // both. "0-1/1-5" becomes 0, 1, 5 without a doubled 1.
        if (numbers.size() == 2)
            edges.insert(edges.end(), numbers.begin(), numbers.end() - (isLast ? 0 : 1));
        else if (isLast && bucket.starts_with('>')) {
            stovf(bucket.substr(1), ">", numbers);
            if (numbers.size() == 1)
                edges.push_back(numbers.front());
        }
    }
}

void CDataCollect::stovf(const std::string& text, const std::string& separator,
                         std::vector<float>& out)
{
    std::vector<std::string> pieces;
    CBaseFunc::stovs(text, separator, pieces);
    out.clear();
    for (const std::string& piece : pieces)
        out.push_back(static_cast<float>(engine::decimal(piece)));
}

std::string CDataCollect::getNumDuration(float value, const std::vector<float>& edges, int decimals)
{
    if (edges.size() < 2 || value < edges.front())
        return {};
    // The first edge above the value, so a value on an edge belongs to the step that begins there.
    // With 0, 1, 5 the value 1 gives "1-5" and 5 gives ">5". The check above ensures that there is
    // an edge before it.
    const auto end = std::upper_bound(edges.begin(), edges.end(), value);
    const std::string begin = getNumByteDec(end[-1], decimals);
    return end == edges.end() ? ">" + begin : begin + "-" + getNumByteDec(*end, decimals);
}

std::string CDataCollect::getNumByteDec(float value, int decimals)
{
    int scale = 1;
    for (int i = 0; i < decimals; ++i)
        scale *= 10;
    int number = static_cast<int>(value * static_cast<float>(scale));
    // Drops closing zeros: 1.5 with two decimals is 150, then 15, and is written "1.5"; 2 ends as
    // "2".
    for (; decimals > 0 && number % 10 == 0; --decimals) {
        number /= 10;
        scale /= 10;
    }
    if (decimals <= 0)
        return std::to_string(number);
    return GetFormatString("%d.%0*d", number / scale, decimals, number % scale);
}

std::string CDataCollect::formatDigit(const char* text)
{
    if (!text)
        return {};
    char* end = nullptr;
    const long percent = std::strtol(text, &end, 10);
    if (end == text || percent < 0 || percent > 100)
        return {};
    // Held to 99 so that 100 falls into "80%-100%" and not into a step of its own; 45 gives
    // "40%-60%".
    const int begin = static_cast<int>(std::min(percent, 99L)) / 20 * 20;
    return GetFormatString("%d%%-%d%%", begin, begin + 20);
}
