/*
 * Puts a test in the place of the server. What the client does reaches the shell as a list of
 * calls, and listen sorts new ones into decrypted packets, the state of the connection and
 * everything else. In the other direction reply encrypts a body and arrive feeds it to the
 * connection's listener in segments. One key serves both directions, so it has to change at
 * exactly the point where the client changes its own. The checking methods call listen first and
 * therefore see the latest state.
 */
#pragma once

#include "AgEncrypt.h"
#include "CalledFrom.h"
#include "GameDataCache.h"
#include "JavaShell.h"
#include "RecordingScreens.h"
#include "RoomRecords.h"
#include "StartedLobby.h"
#include "TCPConnectionWrap.h"
#include "WireBytes.h"

#include <gmock/gmock.h>

#include <deque>
#include <string>
#include <string_view>
#include <vector>

// The lobby with its screens, and the test in the place of the server behind the shell's
// connection. Bodies of both directions are plain here; this class encrypts and decrypts them.
class SessionTest : public WithRecordingShell
{
protected:
    // Connecting succeeds unless a test says otherwise. The calls that the lobby made while it was
    // started are dropped, so a test sees just its own.
    SessionTest()
    {
        answer("Connect", "true");
        listen();
        m_asked.clear();
    }
    // Ends whatever the test left open while the screens are still registered; they are members
    // and go after this body.
    ~SessionTest() override
    {
        m_lobby.CancelLogin();
        m_lobby.LeaveRoom();
    }

    // The next packet of the client has to be this one.
    void expectSent(int id, const WireBytes& body, const CalledFrom& = {})
    {
        // The packet is taken off the queue even if it's the wrong one. With nothing sent, the id
        // is 0 and the body empty.
        const auto [sentId, sentBody] = nextSent();
        EXPECT_EQ(id, sentId);
        EXPECT_EQ(body, sentBody);
    }
    // Its body begins like this; what follows is the answer.
    std::string expectSentWith(int id, const WireBytes& beginning, const CalledFrom& = {})
    {
        const auto [sentId, sentBody] = nextSent();
        EXPECT_EQ(id, sentId);
        const size_t length = beginning.str().size();
        EXPECT_EQ(beginning, WireBytes().raw(sentBody.str().substr(0, length)));
        // substr throws if it starts past the end, so a body that is too short gives an empty
        // answer.
        return sentBody.str().size() < length ? "" : sentBody.str().substr(length);
    }
    void expectSilence(const CalledFrom& = {})
    {
        listen();
        // The message is evaluated on failure alone, so front isn't called on an empty queue.
        EXPECT_EQ(0u, m_sent.size()) << "first: " << m_sent.front().first;
        m_sent.clear();
    }

    // Length, id and then the encrypted body; the header itself stays plain. An empty body gets an
    // extra zero length in front, six bytes in all.
    WireBytes packet(int id, WireBytes body) const
    {
        auto* bytes = reinterpret_cast<uint8_t*>(body.data());
        m_key.encrypt(bytes, bytes, body.size(), CAgEncrypt::_gAesIV.data(), 0);
        const bool isEmpty = body.size() == 0;
        return (isEmpty ? WireBytes().u16(0) : WireBytes())
            .u16(body.size())
            .u16(id)
            .raw(body.str());
    }
    void reply(int id, const WireBytes& body) { arrive(packet(id, body)); }

    // In segments of the size that the test has set. Nothing reaches a closed connection.
    void arrive(const WireBytes& bytes)
    {
        listen();
        // listen runs after each segment, so the loop stops as soon as the client closes. With
        // m_segment at 1 the bytes come one by one.
        for (size_t at = 0; at < bytes.str().size() && m_isOpen; at += m_segment) {
            std::string part = bytes.str().substr(at, m_segment);
            auto* connection = TCPConnectionWrap::sharedConnection();
            connection->AttachedListener()->onDataArrived(part.data(), part.size(), 0);
            listen();
        }
    }
    void hangUp()
    {
        listen();
        if (m_isOpen)
            TCPConnectionWrap::sharedConnection()->notify(1);
        listen();
    }

    void shakeHands(const CalledFrom& = {})
    {
        using namespace AGProtocol::V10;
        expectSent(CMDT_ENCRYPTVER, WireBytes().u32(1));
        reply(CMDT_ENCRYPTVER, WireBytes().u32(1));
        expectSent(Encrypt::ReqKey::ID, WireBytes());
        const WireBytes key = WireBytes().run(0x40, 16);
        // The order matters from here on. The answer that carries the new key is still encrypted
        // with the old one, and listen reads what was sent under the old one. The new key must be
        // set before the answer arrives, because the client uses it at once.
        const WireBytes answer = packet(Encrypt::CMDT_RESPKEY, WireBytes().u8(16).raw(key.str()));
        listen();
        m_key.setAesKey(reinterpret_cast<const uint8_t*>(key.data()), 16);
        arrive(answer);
    }

    std::vector<std::string> heard() { return m_screens.takeHeard(); }
    // The shell's calls that begin so; the others are forgotten.
    std::vector<std::string> asked(std::string_view beginning)
    {
        listen();
        std::erase_if(m_asked,
                      [&](const std::string& call) { return !call.starts_with(beginning); });
        return std::exchange(m_asked, {});
    }
    std::string connectedTo()
    {
        listen();
        return m_connectedTo;
    }
    bool isOpen()
    {
        listen();
        return m_isOpen;
    }

    ILobby& m_lobby = startedLobby();
    GameDataCache& m_cache = *GameDataCache::sharedCache();
    RecordingScreens m_screens{m_lobby};
    size_t m_segment = 100000;

private:
    using Packet = std::pair<int, WireBytes>;

    Packet nextSent()
    {
        listen();
        if (m_sent.empty())
            return {0, WireBytes()};
        Packet next = m_sent.front();
        m_sent.pop_front();
        return next;
    }

    // A packet's bytes are a text of the same characters in the list of calls, line ends included.
    void listen()
    {
        const std::string calls = this->calls();
        constexpr std::string_view send = "Send(";
        size_t at = 0;
        // The calls are read in one pass because their order decides which key fits a packet. A
        // packet may contain line ends, so its end is found by its length and not by searching.
        while (at < calls.size()) {
            if (calls.compare(at, send.size(), send) == 0) {
                at += send.size();
                const std::string header = takeBytes(calls, at, 4);
                // Two bytes, the low one first: 05 00 02 01 is length 5 and id 258.
                const auto word = [&header](int i) {
                    return static_cast<uint8_t>(header[i]) | static_cast<uint8_t>(header[i + 1])
                                                                 << 8;
                };
                addSent(word(2), takeBytes(calls, at, word(0)));
                at = std::min(calls.find('\n', at), calls.size()) + 1;
                continue;
            }
            const size_t end = std::min(calls.find('\n', at), calls.size());
            const std::string call = calls.substr(at, end - at);
            if (call.starts_with("Connect(")) {
                m_isOpen = true;
                m_connectedTo = call;
                // Every connection begins with the default key, whatever the last one had agreed
                // on.
                m_key.setDefaultAesKey();
                m_sent.clear(); // what an earlier server hasn't read is lost
            } else if (call == "Close()") {
                m_isOpen = false;
            } else {
                m_asked.push_back(call);
            }
            at = end + 1;
        }
    }

    // Bytes from 0x80 up take two characters in UTF-8, so count is in decoded bytes while at may
    // move further. For 0xD5 the text holds C3 95: C3 shifted by 6, joined with the low six bits
    // of 95, gives 0x30D5, and the cast keeps D5.
    static std::string takeBytes(const std::string& text, size_t& at, int count)
    {
        std::string bytes;
        while (count-- > 0) {
            const auto first = static_cast<uint8_t>(text.at(at++));
            bytes += static_cast<char>(first < 0x80 ? first : first << 6 | (text.at(at++) & 0x3f));
        }
        return bytes;
    }

    // Decrypts at once, while the key that was valid for this packet is still set.
    void addSent(int id, std::string body)
    {
        auto* bytes = reinterpret_cast<uint8_t*>(body.data());
        m_key.decrypt(bytes, bytes, body.size(), CAgEncrypt::_gAesIV.data(), 0);
        m_sent.emplace_back(id, WireBytes().raw(body));
    }

    CAgEncrypt m_key;
    std::string m_connectedTo;
    bool m_isOpen = false;
    std::deque<Packet> m_sent;
    std::vector<std::string> m_asked;
};
