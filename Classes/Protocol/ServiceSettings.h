#pragma once

#include <array>
#include <cstdint>
#include <string>

// What the client has to know to be understood by the platform's servers: the keys of the first
// packets and the texts that go into signatures. They belong to whoever runs the servers and
// come from "ServiceSettings.json", never from the code.
class ServiceSettings
{
public:
    // The shipped file, read on first use.
    static const ServiceSettings& shared();

    // A value that is missing or has the wrong form is logged by name and stays zero or empty.
    explicit ServiceSettings(const std::string& json);

    // The first packets of a connection are encrypted with this key (AES), and so is the device
    // identity (RC4).
    const std::array<uint8_t, 32>& defaultKey() const { return m_defaultKey; }
    const std::array<uint8_t, 16>& aesVector() const { return m_aesVector; }
    const std::array<uint8_t, 24>& desKey() const { return m_desKey; }
    const std::array<uint8_t, 8>& desVector() const { return m_desVector; }

    // Goes into the check digest of the lobby login.
    const std::string& lobbyCheckText() const { return m_lobbyCheckText; }

    // Secret ends of the texts that the web services want signed.
    const std::string& fillUpSalt() const { return m_fillUpSalt; }
    const std::string& storeSalt() const { return m_storeSalt; }
    const std::string& matchSalt() const { return m_matchSalt; }
    const std::string& nameCheckSalt() const { return m_nameCheckSalt; }
    const std::string& registrationSalt() const { return m_registrationSalt; }
    const std::string& dailyPresentSalt() const { return m_dailyPresentSalt; }
    const std::string& logSignKey() const { return m_logSignKey; }
    const std::string& taskRewardSalt() const { return m_taskRewardSalt; }

    // Quick registration: the service's key, and how its token begins and is padded.
    const std::string& appSecret() const { return m_appSecret; }
    const std::string& tokenPrefix() const { return m_tokenPrefix; }
    int32_t tokenMask() const { return m_tokenMask; }

private:
    std::array<uint8_t, 32> m_defaultKey{};
    std::array<uint8_t, 16> m_aesVector{};
    std::array<uint8_t, 24> m_desKey{};
    std::array<uint8_t, 8> m_desVector{};
    std::string m_lobbyCheckText;
    std::string m_fillUpSalt;
    std::string m_storeSalt;
    std::string m_matchSalt;
    std::string m_nameCheckSalt;
    std::string m_registrationSalt;
    std::string m_dailyPresentSalt;
    std::string m_logSignKey;
    std::string m_taskRewardSalt;
    std::string m_appSecret;
    std::string m_tokenPrefix;
    int32_t m_tokenMask = 0;
};
