#pragma once

#include <algorithm>
#include <utility>
#include <vector>

namespace engine {

// The objects that get a kind of notice, in the order of registering. Changes during a delivery
// take effect after it, but a receiver that is destroyed gets nothing more.
template <class Receiver> class ReceiverList
{
public:
    void add(Receiver* receiver) { change(receiver, true); }
    void remove(Receiver* receiver) { change(receiver, false); }

    void forget(Receiver* receiver)
    {
        std::ranges::replace(m_receivers, receiver, static_cast<Receiver*>(nullptr));
        std::erase_if(m_changes, [=](const Change& waiting) { return waiting.first == receiver; });
    }

    template <class Notice> void deliver(Notice notice)
    {
        ++m_deliveries;
        for (size_t i = 0; i < m_receivers.size(); ++i) {
            if (m_receivers[i])
                notice(*m_receivers[i]);
        }
        if (--m_deliveries > 0)
            return;
        std::erase(m_receivers, nullptr);
        for (const auto& [receiver, isNew] : std::exchange(m_changes, {}))
            change(receiver, isNew);
    }

private:
    using Change = std::pair<Receiver*, bool>; // true: added

    void change(Receiver* receiver, bool isNew)
    {
        if (m_deliveries > 0)
            m_changes.push_back({receiver, isNew});
        else if (!isNew)
            std::erase(m_receivers, receiver);
        else if (std::ranges::find(m_receivers, receiver) == m_receivers.end())
            m_receivers.push_back(receiver);
    }

    std::vector<Receiver*> m_receivers;
    std::vector<Change> m_changes;
    int m_deliveries = 0;
};

} // namespace engine
