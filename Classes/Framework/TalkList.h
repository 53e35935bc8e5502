#pragma once

#include <string>
#include <vector>

// A phrase that is said with one touch. Others know it by its place in the order of the index ids.
struct Talk
{
    int indexId = 0;
    std::string shortText; // on the button; may be empty
    std::string text;
    std::string maleSound; // files
    std::string femaleSound;

    const std::string& label() const { return shortText.empty() ? text : shortText; }
};

// The phrases of "TalkList.xml" in the order of the file; none when it can't be read.
std::vector<Talk> readTalkList();
