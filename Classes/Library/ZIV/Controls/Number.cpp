/*
 * Shows a number with up to ten child animations, one for each character. CreateEx fills the
 * slots, SetNumber turns the number into text and picks a frame for each character, and
 * ArrangeNumber lines them up and measures them. Slots beyond the text are hidden, not removed.
 */
#include "Number.h"

#include <memory>
#include <string>

namespace {

constexpr LONG kPlus = 10;
constexpr LONG kMinus = 11;
constexpr LONG kFramesOfALook = 12;

LONG frameOf(char character)
{
    return character == '+' ? kPlus : character == '-' ? kMinus : character - '0';
}

} // namespace

// Slots that are already filled are skipped, so a call after a failure makes only the rest, and
// another animation name doesn't change existing characters.
BOOL uiNumber::CreateEx(const char* resName)
{
    for (Part<GUI>& character : m_characters) {
        if (character)
            continue;
        auto node = std::make_unique<GUI>();
        if (!node->FromAnimate("数字", resName, 0, 0, this, nullptr) ||
            !AppendChild(node.get(), 0, 0))
            return FALSE;
        character = node.release();
        character->SetRender(FALSE);
    }
    return TRUE;
}

BOOL uiNumber::SetNumber(LONG number, BOOL isSigned)
{
    // Eight digits and a sign, or nine digits without one, fit into the ten slots.
    constexpr LONG kMostSigned = 99'999'999;
    constexpr LONG kMost = 999'999'999;
    if (number < (isSigned ? -kMostSigned : 0) || number > (isSigned ? kMostSigned : kMost))
        return FALSE;
    std::string text = std::to_string(number);
    if (isSigned && number > 0)
        text.insert(text.begin(), '+');
    for (size_t i = 0; i < m_characters.size(); ++i) {
        GUI* character = m_characters[i];
        if (!character)
            continue;
        const bool shown = i < text.size();
        character->SetRender(shown);
        // In look 2, the digit 7 is frame 12 * 2 + 7 = 31 and the minus is 24 + 11 = 35.
        if (shown)
            character->GoAniFrame(kFramesOfALook * m_group + frameOf(text[i]), FALSE, FALSE);
    }
    // ArrangeNumber counts the characters that show, so it must come after the loop: +123 in
    // characters 20 wide gives 80.
    SetSize(ArrangeNumber(), GetGuiH());
    return TRUE;
}

LONG uiNumber::ArrangeNumber()
{
    LONG width = 0;
    LONG shown = 0;
    for (size_t i = 0; i < m_characters.size(); ++i) {
        GUI* character = m_characters[i];
        if (!character)
            continue;
        if (width == 0)
            width = character->GetGuiW();
        shown += character->IsRender();
        character->SetStartPos(static_cast<LONG>(i) * character->GetGuiW(), 0);
    }
    return width * shown;
}
