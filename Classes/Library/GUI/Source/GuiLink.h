#pragma once

#include <memory>

class GUI;

// Names a node without keeping it: reads as null once the node is gone. For nodes that may outlive
// the one they talk to.
class GuiLink
{
public:
    GuiLink() = default;
    GuiLink(GUI* node);

    operator GUI*() const { return m_place ? *m_place : nullptr; }
    GUI* operator->() const { return *this; }

private:
    std::shared_ptr<GUI*> m_place; // shared with the node, which empties it when it dies
};
