/*
 * Keeps the keys of one session and offers the ciphers and digests that work on packets and texts.
 * The first object copies the shared defaults from the service settings, and each object starts
 * from them. A session key then arrives whole through setAesKey, or as a client and a server part
 * that generateAesHashKey mixes into m_aesKey. The server part changes m_keyLength at once, so the
 * mixing has to follow before anything is encrypted. The WithHash calls mask data with key bytes,
 * then scramble it with AES under the session key and 3DES under the shared one.
 */
#define OPENSSL_SUPPRESS_DEPRECATED // the servers speak ciphers that the library calls outdated

#include "AgEncrypt.h"

#include "ServiceSettings.h"

#include <openssl/aes.h>
#include <openssl/des.h>
#include <openssl/md5.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <ctime>

// The first constructor call fills these five; until then they hold zeros.
std::array<uint8_t, 32> CAgEncrypt::_gszDefalutAesKey;
std::array<uint8_t, 32> CAgEncrypt::_gszDefalutRc4Key;
std::array<uint8_t, 16> CAgEncrypt::_gAesIV;
std::array<uint8_t, 24> CAgEncrypt::_gszDefalutDesKey;
std::array<uint8_t, 8> CAgEncrypt::_gDesIV;

namespace {

constexpr uint16_t kClientPartSize = 8;
constexpr std::array<uint16_t, 3> kKeyLengths = {16, 24, 32};

// Spreads the first seed over both state words of fillRand, so that neither begins at zero.
constexpr uint64_t kSeedFactor = 0x19E3779B9;

bool isKeyLength(int length)
{
    return std::find(kKeyLengths.begin(), kKeyLengths.end(), length) != kKeyLengths.end();
}

uint16_t randomKeyLength()
{
    return kKeyLengths[lrand48() % kKeyLengths.size()];
}

bool hasBit(uint16_t mask, size_t bit)
{
    // The range test keeps the shift defined. It also catches callers that pass 15 - i, which
    // wraps to a huge number once i exceeds 15, so bytes past the sixteenth get no filler.
    return bit < 16 && (mask >> bit & 1);
}

void des3(const uint8_t* data, uint32_t length, const uint8_t* key, uint8_t* out,
          const uint8_t* vector, int offset, int direction)
{
    DES_key_schedule schedules[3];
    for (int i = 0; i < 3; ++i) {
        // The servers' keys have no parity bits, which this call reports and then uses them.
        DES_cblock part;
        std::memcpy(part, key + 8 * i, sizeof part);
        DES_set_key_unchecked(&part, &schedules[i]);
    }
    // The library writes the advanced vector back, so it works on a copy and the caller's stays as
    // it was.
    DES_cblock block;
    std::memcpy(block, vector, sizeof block);
    DES_ede3_cfb64_encrypt(data, out, length, &schedules[0], &schedules[1], &schedules[2], &block,
                           &offset, direction);
}

} // namespace

CAgEncrypt::CAgEncrypt()
{
    // Once: the same generator shuffles the tiles and throws the dice.
    [[maybe_unused]] static const bool prepared = [] {
        srand48(std::time(nullptr));
        const ServiceSettings& settings = ServiceSettings::shared();
        _gszDefalutAesKey = _gszDefalutRc4Key = settings.defaultKey();
        _gAesIV = settings.aesVector();
        _gszDefalutDesKey = settings.desKey();
        _gDesIV = settings.desVector();
        return true;
    }();
    // reset() leaves RC4 alone, so the stream gets its first key here.
    setDefaultRc4Key();
    reset();
}

void CAgEncrypt::reset()
{
    m_clientPart.fill(0);
    m_serverPart.fill(0);
    m_aesKey.fill(0);
    m_encrypted = {};
    m_decrypted = {};
    setDefaultAesKey();
}

bool CAgEncrypt::setAesKey(const uint8_t* key, uint16_t length)
{
    if (!isKeyLength(length))
        return false;
    std::copy_n(key, length, m_aesKey.begin());
    m_keyLength = length;
    return true;
}

bool CAgEncrypt::setDefaultAesKey()
{
    return setAesKey(_gszDefalutAesKey.data(), _gszDefalutAesKey.size());
}

void CAgEncrypt::setRC4Key(const uint8_t* key, int length)
{
    // This also starts the key stream from its beginning.
    RC4_set_key(&m_rc4, length, key);
}

void CAgEncrypt::setDefaultRc4Key()
{
    setRC4Key(_gszDefalutRc4Key.data(), _gszDefalutRc4Key.size());
}

bool CAgEncrypt::setAesKeyC(const uint8_t* part, uint16_t length)
{
    if (length != kClientPartSize)
        return false;
    std::copy_n(part, length, m_clientPart.begin());
    return true;
}

bool CAgEncrypt::setAesKeyS(const uint8_t* part, uint16_t length)
{
    // The client's 8 bytes count towards the key: server parts of 8, 16 and 24 bytes make keys of
    // 16, 24 and 32.
    if (!isKeyLength(length + kClientPartSize))
        return false;
    std::copy_n(part, length, m_serverPart.begin());
    m_keyLength = length + kClientPartSize;
    return true;
}

const uint8_t* CAgEncrypt::generateAesKey(uint16_t& length)
{
    // The new key replaces the object's own at once. The pointer returned leads into the object,
    // so a later key shows through it.
    length = m_keyLength = randomKeyLength();
    fillRand(m_aesKey.data(), length);
    return m_aesKey.data();
}

const uint8_t* CAgEncrypt::generateAesKeyC(uint16_t& length)
{
    length = kClientPartSize;
    fillRand(m_clientPart.data(), length);
    return m_clientPart.data();
}

const uint8_t* CAgEncrypt::generateAesKeyS(uint16_t& length)
{
    m_keyLength = randomKeyLength();
    length = m_keyLength - kClientPartSize;
    fillRand(m_serverPart.data(), length);
    return m_serverPart.data();
}

// Mixes the two parts: a byte in the middle of the server's says before which of the client's
// bytes one of the server's goes. What is left of the server's part follows.
const uint8_t* CAgEncrypt::generateAesHashKey()
{
    if (m_keyLength < kClientPartSize)
        return nullptr;
    const uint8_t selector = m_serverPart[(m_keyLength - kClientPartSize) / 2];
    auto server = m_serverPart.begin();
    auto key = m_aesKey.begin();
    // With a key of 16 bytes the selector is server byte 4. If its value is 5, bits 0 and 2 are
    // set and the key becomes S0 C0 C1 S1 C2 to C7, then S2 to S7.
    for (size_t i = 0; i < m_clientPart.size(); ++i) {
        if (hasBit(selector, i))
            *key++ = *server++;
        *key++ = m_clientPart[i];
    }
    // At most 8 server bytes are used up by now and the part has at least 8, so this count cannot
    // become negative.
    std::copy_n(server, m_aesKey.begin() + m_keyLength - key, key);
    return m_aesKey.data();
}

bool CAgEncrypt::encrypt(const uint8_t* in, uint8_t* out, uint32_t length, const uint8_t* vector,
                         int offset) const
{
    cipher(in, out, length, vector, offset, AES_ENCRYPT);
    return true;
}

bool CAgEncrypt::decrypt(const uint8_t* in, uint8_t* out, uint32_t length, const uint8_t* vector,
                         int offset) const
{
    cipher(in, out, length, vector, offset, AES_DECRYPT);
    return true;
}

void CAgEncrypt::cipher(const uint8_t* in, uint8_t* out, uint32_t length, const uint8_t* vector,
                        int offset, int direction) const
{
    AES_KEY schedule; // this mode decrypts with the encryption's schedule
    AES_set_encrypt_key(m_aesKey.data(), m_keyLength * 8, &schedule);
    uint8_t block[AES_BLOCK_SIZE];
    // The library advances the vector and the offset as it goes. Both are local here, so the next
    // call does not continue from this one. The offset, 0 to 15, is the position in the block
    // where the stream begins.
    std::copy_n(vector, sizeof block, block);
    AES_cfb128_encrypt(in, out, length, &schedule, block, &offset, direction);
}

void CAgEncrypt::rc4Encrypt(const uint8_t* in, uint8_t* out, uint32_t length)
{
    // Each call moves the stream on, so both ends have to process the same bytes in the same
    // order. RC4 is an XOR with that stream, so this call decrypts as well.
    RC4(&m_rc4, length, in, out);
}

void CAgEncrypt::md5Data(const uint8_t* data, uint32_t length, uint8_t* digest)
{
    MD5_CTX context;
    MD5_Init(&context);
    MD5_Update(&context, data, length);
    MD5_Final(digest, &context);
}

bool CAgEncrypt::checkMd5(const uint8_t* digest, const uint8_t* data, uint32_t length)
{
    uint8_t own[MD5_DIGEST_LENGTH];
    md5Data(data, length, own);
    return std::equal(std::begin(own), std::end(own), digest);
}

void CAgEncrypt::des3Enc(const uint8_t* data, uint32_t length, const uint8_t* key, uint8_t* out,
                         const uint8_t* vector, int offset)
{
    des3(data, length, key, out, vector, offset, DES_ENCRYPT);
}

void CAgEncrypt::des3Dec(const uint8_t* data, uint32_t length, const uint8_t* key, uint8_t* out,
                         const uint8_t* vector, int offset)
{
    des3(data, length, key, out, vector, offset, DES_DECRYPT);
}

std::string CAgEncrypt::transformStr(const uint8_t* data, uint32_t length)
{
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    // The high half comes first, so 0x3F gives "3f". Null data gives an empty text.
    for (uint32_t i = 0; data && i < length; ++i) {
        text += digits[data[i] >> 4];
        text += digits[data[i] & 15];
    }
    return text;
}

uint8_t CAgEncrypt::HTOD(char digit)
{
    if (digit >= '0' && digit <= '9')
        return digit - '0';
    if (digit >= 'A' && digit <= 'Z')
        return digit - 'A' + 10;
    if (digit >= 'a' && digit <= 'z')
        return digit - 'a' + 10;
    return 0;
}

void CAgEncrypt::unTransform(const std::string& digits, uint8_t* out)
{
    // The buffer needs room for half as many bytes as there are digits. An odd last digit is
    // ignored: "abc" writes the single byte 0xAB.
    for (size_t i = 0; out && i + 1 < digits.size(); i += 2)
        *out++ = static_cast<uint8_t>(HTOD(digits[i]) * 16 + HTOD(digits[i + 1]));
}

std::string CAgEncrypt::encryptStr(const std::string& text) const
{
    Bytes bytes(text.begin(), text.end());
    encrypt(bytes.data(), bytes.data(), bytes.size(), _gAesIV.data(), 0);
    return transformStr(bytes.data(), bytes.size());
}

std::string CAgEncrypt::decryptStr(const std::string& digits) const
{
    Bytes bytes(digits.size() / 2);
    unTransform(digits, bytes.data());
    decrypt(bytes.data(), bytes.data(), bytes.size(), _gAesIV.data(), 0);
    // The text ends at the first zero byte, so one that held a zero itself comes back shortened.
    return {bytes.begin(), std::find(bytes.begin(), bytes.end(), 0)};
}

// A pair of multiply-with-carry generators; four bytes for each step.
void CAgEncrypt::fillRand(uint8_t* out, uint32_t length)
{
    // The + 1 keeps the product from being zero: when lrand48() gives 0, w starts at 0x9E3779B9
    // and z at 1. The first call fixes the seed for the whole run.
    static const uint64_t seed = (static_cast<uint64_t>(lrand48()) + 1) * kSeedFactor;
    static uint32_t w = static_cast<uint32_t>(seed);
    static uint32_t z = static_cast<uint32_t>(seed >> 32);
    static uint32_t word = 0;
    // Starting at 4 makes the first byte draw a new word. Bytes of a word that one call leaves
    // over go to the next call.
    static int used = 4;
    for (uint32_t i = 0; i < length; ++i) {
        if (used == 4) {
            z = 36969 * (z & 0xFFFF) + (z >> 16);
            w = 18000 * (w & 0xFFFF) + (w >> 16);
            word = (z << 16) + w;
            used = 0;
        }
        // The low byte goes out first: 0x44332211 gives 11, 22, 33, 44.
        out[i] = static_cast<uint8_t>(word >> 8 * used++);
    }
}

uint16_t CAgEncrypt::keyWord(int position) const
{
    // Low byte first, whatever the machine's own order: bytes 0x34 0x12 read as 0x1234.
    return m_aesKey[position] | m_aesKey[position + 1] << 8;
}

// The byte behind a key of 32 bytes is the low one of its length: the servers' copy of this
// reads it there.
void CAgEncrypt::xorWithKey(Bytes& data, uint32_t modulus) const
{
    for (uint32_t i = 1; i <= data.size(); ++i) {
        // Counting starts at 1 because i is the divisor. A key of 32 bytes with modulus 16 gives
        // positions 0, 0, 10, 8 for the first four bytes, and 0 for every byte after the 32nd. A
        // second pass with the same key and modulus undoes the first.
        const uint32_t position = m_keyLength / i % modulus;
        data[i - 1] ^= position < m_aesKey.size() ? m_aesKey[position] : m_keyLength;
    }
}

// Random bytes between the data's, AES, more of them between the reversed result's, then 3DES.
// Two masks made of key bytes say where they stand.
CAgEncrypt::Bytes CAgEncrypt::scramble(const Bytes& data, const uint8_t* vector, int offset) const
{
    Bytes random(data.size());
    fillRand(random.data(), random.size());
    Bytes inner;
    for (size_t i = 0; i < data.size(); ++i) {
        inner.push_back(data[i]);
        // With mask bits 0 and 2 set, the data A B C becomes A r0 B C r2, where r stands for
        // random bytes.
        if (hasBit(firstMask(), i))
            inner.push_back(random[i]);
    }
    encrypt(inner.data(), inner.data(), inner.size(), vector, offset);

    // The filler needs a new size, since inner can be up to 16 bytes longer than the data. The
    // second mask can add 16 more, so the result exceeds the data by at most 32 bytes.
    random.resize(inner.size());
    fillRand(random.data(), random.size());
    Bytes outer;
    for (size_t i = 0; i < inner.size(); ++i) {
        // The masks are read from opposite ends: bit 15 here belongs to the first byte written,
        // and the filler goes before its byte, not behind it. With only that bit set, X Y Z
        // becomes r0 Z Y X.
        if (hasBit(secondMask(), 15 - i))
            outer.push_back(random[i]);
        outer.push_back(inner[inner.size() - 1 - i]);
    }
    des3Enc(outer.data(), outer.size(), _gszDefalutDesKey.data(), outer.data(), _gDesIV.data(), 0);
    return outer;
}

CAgEncrypt::Bytes CAgEncrypt::unscramble(const uint8_t* data, uint32_t length,
                                         const uint8_t* vector, int offset) const
{
    Bytes outer(length);
    des3Dec(data, length, _gszDefalutDesKey.data(), outer.data(), _gDesIV.data(), 0);
    Bytes inner;
    for (size_t next = 0; next < outer.size(); ++next) {
        // inner.size() counts the real bytes found so far and so equals the i of scramble. If the
        // input ends with a filler byte, no real byte follows and the loop has to stop before
        // reading past the end.
        if (hasBit(secondMask(), 15 - inner.size()) && ++next == outer.size())
            break;
        inner.push_back(outer[next]);
    }
    // scramble reversed the bytes after its AES step, so the order is restored before decrypting.
    std::reverse(inner.begin(), inner.end());
    decrypt(inner.data(), inner.data(), inner.size(), vector, offset);

    Bytes plain;
    for (size_t next = 0; next < inner.size(); ++next) {
        plain.push_back(inner[next]);
        // The byte just added has the index size() - 1. The skip may carry next past the end,
        // which the loop's test catches.
        if (hasBit(firstMask(), plain.size() - 1))
            ++next;
    }
    return plain;
}

const uint8_t* CAgEncrypt::encryptWithHash(const uint8_t* data, uint32_t length,
                                           uint32_t& outLength, const uint8_t* vector, int offset)
{
    Bytes digest(MD5_DIGEST_LENGTH);
    // The digest alone is sent on, so decryptWithHash gives back these 16 bytes and not the text.
    md5Data(data, length, digest.data());
    xorWithKey(digest, digest.size());
    m_encrypted = scramble(digest, vector, offset);
    outLength = m_encrypted.size();
    return m_encrypted.data();
}

const uint8_t* CAgEncrypt::decryptWithHash(const uint8_t* data, uint32_t length,
                                           uint32_t& outLength, const uint8_t* vector, int offset)
{
    m_decrypted = unscramble(data, length, vector, offset);
    // The modulus has to be the digest length that encryptWithHash used, however many bytes
    // arrived.
    xorWithKey(m_decrypted, MD5_DIGEST_LENGTH);
    outLength = m_decrypted.size();
    return m_decrypted.data();
}

const uint8_t* CAgEncrypt::encryptWithHash2(const uint8_t* data, uint32_t length,
                                            uint32_t& outLength, const uint8_t* vector, int offset)
{
    Bytes text(data, data + length);
    // The closing zero is masked and scrambled with the text and counts in the modulus, so leaving
    // it out would change the positions of the key bytes.
    text.push_back(0);
    xorWithKey(text, text.size());
    m_encrypted = scramble(text, vector, offset);
    outLength = m_encrypted.size();
    return m_encrypted.data();
}

const uint8_t* CAgEncrypt::decryptWithHash2(const uint8_t* data, uint32_t length,
                                            uint32_t& outLength, const uint8_t* vector, int offset)
{
    m_decrypted = unscramble(data, length, vector, offset);
    // For an empty result size() - 1 would wrap around; with this one byte outLength becomes 0.
    if (m_decrypted.empty())
        m_decrypted.push_back(0);
    xorWithKey(m_decrypted, m_decrypted.size());
    // The closing zero of encryptWithHash2 stays in the buffer but is not counted.
    outLength = m_decrypted.size() - 1;
    return m_decrypted.data();
}
