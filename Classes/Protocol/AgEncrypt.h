#pragma once

#include <openssl/rc4.h>

#include <array>
#include <cstdint>
#include <string>
#include <vector>

// The keys of one server session, and every digest and cipher that the servers want.
//
// The way packets are encrypted is theirs and cannot change here alone: a fixed start vector for
// every packet and a first key that each copy of the game knows. Use it for nothing new.
class CAgEncrypt
{
public:
    // Shared with the servers; the first object takes them from the service settings.
    static std::array<uint8_t, 32> _gszDefalutAesKey;
    static std::array<uint8_t, 32> _gszDefalutRc4Key;
    static std::array<uint8_t, 16> _gAesIV;
    static std::array<uint8_t, 24> _gszDefalutDesKey;
    static std::array<uint8_t, 8> _gDesIV;

    CAgEncrypt();
    // Back to the default AES key. The RC4 stream goes on where it was.
    void reset();

    // 16, 24 or 32 bytes. With any other length the key stays as it was.
    bool setAesKey(const uint8_t* key, uint16_t length);
    bool setDefaultAesKey();
    void setRC4Key(const uint8_t* key, int length);
    void setDefaultRc4Key();

    // A key in two parts: 8 bytes of the client, 8, 16 or 24 of the server.
    bool setAesKeyC(const uint8_t* part, uint16_t length);
    bool setAesKeyS(const uint8_t* part, uint16_t length);
    const uint8_t* generateAesKey(uint16_t& length);
    const uint8_t* generateAesKeyC(uint16_t& length);
    const uint8_t* generateAesKeyS(uint16_t& length);
    const uint8_t* generateAesHashKey();

    // Packet bodies: AES in 128-bit CFB mode, the vector begun anew with every call. Input and
    // output may be the same buffer.
    bool encrypt(const uint8_t* in, uint8_t* out, uint32_t length, const uint8_t* vector,
                 int offset) const;
    bool decrypt(const uint8_t* in, uint8_t* out, uint32_t length, const uint8_t* vector,
                 int offset) const;

    void rc4Encrypt(const uint8_t* in, uint8_t* out, uint32_t length);

    static void md5Data(const uint8_t* data, uint32_t length, uint8_t* digest);
    static bool checkMd5(const uint8_t* digest, const uint8_t* data, uint32_t length);

    static void des3Enc(const uint8_t* data, uint32_t length, const uint8_t* key, uint8_t* out,
                        const uint8_t* vector, int offset);
    static void des3Dec(const uint8_t* data, uint32_t length, const uint8_t* key, uint8_t* out,
                        const uint8_t* vector, int offset);

    // Lower-case hexadecimal digits and back.
    static std::string transformStr(const uint8_t* data, uint32_t length);
    static void unTransform(const std::string& digits, uint8_t* out);
    static uint8_t HTOD(char digit);

    std::string encryptStr(const std::string& text) const;
    std::string decryptStr(const std::string& digits) const;

    static void fillRand(uint8_t* out, uint32_t length);

    // A text's digest, or the data itself, scrambled with random bytes. The result is the
    // object's and gone with its next call.
    const uint8_t* encryptWithHash(const uint8_t* data, uint32_t length, uint32_t& outLength,
                                   const uint8_t* vector, int offset);
    const uint8_t* decryptWithHash(const uint8_t* data, uint32_t length, uint32_t& outLength,
                                   const uint8_t* vector, int offset);
    const uint8_t* encryptWithHash2(const uint8_t* data, uint32_t length, uint32_t& outLength,
                                    const uint8_t* vector, int offset);
    const uint8_t* decryptWithHash2(const uint8_t* data, uint32_t length, uint32_t& outLength,
                                    const uint8_t* vector, int offset);

private:
    using Bytes = std::vector<uint8_t>;

    void cipher(const uint8_t* in, uint8_t* out, uint32_t length, const uint8_t* vector, int offset,
                int direction) const;
    uint16_t keyWord(int position) const;
    uint16_t firstMask() const { return keyWord(0) ^ keyWord(2); }
    uint16_t secondMask() const { return keyWord(m_keyLength - 2) ^ keyWord(m_keyLength - 4); }
    void xorWithKey(Bytes& data, uint32_t modulus) const;
    Bytes scramble(const Bytes& data, const uint8_t* vector, int offset) const;
    Bytes unscramble(const uint8_t* data, uint32_t length, const uint8_t* vector, int offset) const;

    std::array<uint8_t, 8> m_clientPart{};
    std::array<uint8_t, 32> m_serverPart{};
    std::array<uint8_t, 32> m_aesKey{};
    uint16_t m_keyLength = 0;
    RC4_KEY m_rc4{};
    Bytes m_encrypted;
    Bytes m_decrypted;
};
