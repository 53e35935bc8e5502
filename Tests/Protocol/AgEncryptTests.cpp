/*
 * Holds the ciphers, digests and key handling of CAgEncrypt, and the parsing of ServiceSettings,
 * against fixed values. Input is built as WireBytes, handed over as a pointer by bytes(), and
 * results in plain buffers return through wire() for comparison. A cipher object keeps its key and
 * its RC4 position between calls, so the order of calls within a test matters. Ciphertexts from
 * elsewhere are compared or decrypted first; texts encrypted here are then read back.
 */
#include "AgEncrypt.h"
#include "ServiceSettings.h"
#include "ShippedResources.h"
#include "WireBytes.h"

#include <gtest/gtest.h>

#include <cstdlib>

// The expected bytes were made with the openssl command and Python's hashlib, under the
// development settings.

namespace {

// The pointer lives as long as the WireBytes behind it. For a temporary that is the end of the
// statement, so setAesKey has to copy the key it is given.
const uint8_t* bytes(const WireBytes& wire)
{
    return reinterpret_cast<const uint8_t*>(wire.data());
}

WireBytes wire(const uint8_t* data, size_t length)
{
    return WireBytes().raw({reinterpret_cast<const char*>(data), length});
}

// The bytes 1 to 37: two AES blocks of 16 and 5 bytes more, or four DES blocks of 8 and 5 more, so
// the ciphers also meet an incomplete last block.
const WireBytes kPlain = WireBytes().run(1, 37);

} // namespace

TEST(AgEncrypt, ciphersGiveTheServersBytes)
{
    uint8_t out[37];
    const struct
    {
        uint16_t keyLength;
        const char* expected;
    } cases[] = {
        {16, "5f1ad2faf31b0f76c9a935db39a99e9f5c4c77476b1c52b1569cb69ae298754b6a978b5d5e"},
        {24, "ffc1d2e2ca6d4331019aae4187d38a20f5f9575d437ebd280ba19a0692fd8ca69b99e13707"},
        {32, "dd9d02f973be7b050641e3890605e3f0fcb13f8265fcd97c56c58709fcd6ca8b2049faab7f"},
    };
    CAgEncrypt cipher;
    for (const auto& row : cases) {
        ASSERT_TRUE(cipher.setAesKey(bytes(WireBytes().run(0, 32)), row.keyLength));
        // The output is as long as the input, and a shorter input gives the beginning of the
        // longer output. One expected string therefore serves all lengths, at two digits a byte:
        // 17 bytes compare with its first 34 digits.
        for (const int length : {0, 1, 16, 17, 37}) {
            cipher.encrypt(bytes(kPlain), out, length, CAgEncrypt::_gAesIV.data(), 0);
            EXPECT_EQ(wire(out, length),
                      WireBytes::fromHex(std::string(row.expected).substr(0, 2 * length)));
            // Works in place, with out as source and target. The vector is passed again, so
            // decryption starts from the same state as encryption did.
            cipher.decrypt(out, out, length, CAgEncrypt::_gAesIV.data(), 0);
            EXPECT_EQ(wire(out, length), wire(bytes(kPlain), length));
        }
    }

    cipher.setDefaultRc4Key();
    cipher.rc4Encrypt(bytes(kPlain), out, 20); // the stream goes on with the next call
    cipher.rc4Encrypt(bytes(kPlain) + 20, out + 20, 17);
    EXPECT_EQ(wire(out, 37),
              WireBytes::fromHex("1126f2cdafa9ae357f36958c053b6683dd9b3360c6d8b3a57fe03b9594d0d7b8"
                                 "2bf2eb3f8b"));

    CAgEncrypt::des3Enc(bytes(kPlain), 37, CAgEncrypt::_gszDefalutDesKey.data(), out,
                        CAgEncrypt::_gDesIV.data(), 0);
    EXPECT_EQ(wire(out, 37),
              WireBytes::fromHex("917e74895b65743ce934e3aa85a8e9018d65cb67f9a408234c39f8572596f111"
                                 "aafdc65e87"));

    CAgEncrypt::md5Data(bytes(kPlain), 37, out);
    EXPECT_EQ(CAgEncrypt::transformStr(out, 16), "fb1cff7def1a66537e5829223d5d1990");
    EXPECT_TRUE(CAgEncrypt::checkMd5(out, bytes(kPlain), 37));
    // One byte less under the same digest has to be noticed.
    EXPECT_FALSE(CAgEncrypt::checkMd5(out, bytes(kPlain), 36));
}

TEST(AgEncrypt, refusesKeysOfOtherLengths)
{
    const WireBytes key = WireBytes().run(0x40, 80);
    CAgEncrypt cipher;
    for (const int length : {0, 15, 17, 20, 33, 64})
        EXPECT_FALSE(cipher.setAesKey(bytes(key), length)) << length;
    for (const int length : {0, 7, 16})
        EXPECT_FALSE(cipher.setAesKeyC(bytes(key), length)) << length;
    for (const int length : {0, 7, 32, 40})
        EXPECT_FALSE(cipher.setAesKeyS(bytes(key), length)) << length;
    // Still the default key, over its full length.
    EXPECT_EQ(cipher.encryptStr(std::string(3, '\1')), "dd9e00");
    EXPECT_EQ(cipher.decryptStr(cipher.encryptStr("密码 1")), "密码 1");
}

TEST(AgEncrypt, mixesAKeyOfTwoParts)
{
    // The selector is the server's byte 4 = binary 101: a byte of the server before the client's
    // first and third.
    const WireBytes server = WireBytes::fromHex("5051525305555657");
    CAgEncrypt cipher;
    ASSERT_TRUE(cipher.setAesKeyC(bytes(WireBytes().run(0xc0, 8)), 8));
    ASSERT_TRUE(cipher.setAesKeyS(bytes(server), 8));
    // Trace: 50 goes before c0, nothing before c1, 51 before c2, then c3 to c7 follow. The
    // server's remaining bytes 52 53 05 55 56 57 close the key, with the selector still among
    // them.
    EXPECT_EQ(wire(cipher.generateAesHashKey(), 16),
              WireBytes::fromHex("50c0c151c2c3c4c5c6c7525305555657"));

    for (int i = 0; i < 20; ++i) {
        uint16_t length = 0;
        ASSERT_NE(cipher.generateAesKey(length), nullptr);
        EXPECT_TRUE(length == 16 || length == 24 || length == 32);
        // The server's part is 8 bytes shorter than a whole key, because the client adds 8: 8, 16
        // or 24 become 16, 24 or 32.
        cipher.generateAesKeyS(length);
        EXPECT_TRUE(length == 8 || length == 16 || length == 24);
    }
}

TEST(AgEncrypt, undoesScrambledTexts)
{
    const std::string text = "the east wind blows";
    const std::string longText = "forty bytes of text, so longer than keys";
    const WireBytes key =
        WireBytes::fromHex("82b70eee7f1a5039bef07ec2347f066ed08f5dc7512447e3404300026b6e5455");
    const uint8_t* vector = CAgEncrypt::_gAesIV.data();
    CAgEncrypt cipher;
    cipher.setAesKey(bytes(key), 32);
    uint32_t length = 0;

    const WireBytes digest = WireBytes::fromHex("76da0e71c2b117add0b930dc7aa9bf3e");
    const WireBytes token =
        WireBytes::fromHex("939f00e6291004ba591eec7a4fb3e86ee96a3dd6878c89a19dd847777fc86de159f5");
    const uint8_t* plain = cipher.decryptWithHash(bytes(token), token.size(), length, vector, 0);
    EXPECT_EQ(wire(plain, length), digest);

    const struct
    {
        std::string text;
        WireBytes scrambled;
    } cases[] = {
        {text, WireBytes::fromHex("9f40002a29e90438bacfc0aee591267df5d514737d6b41f6865b79b2e4e43f7c"
                                  "44175f650a45")},
        {longText,
         WireBytes::fromHex("99ea00a529370497cfa7263995b4a4daa6780e1ac01103842d4f578791ac1d4460f5eb"
                            "4d413404c2fd0432677494f37d76288329cc8c2e7da89498")},
    };
    for (const auto& row : cases) {
        plain =
            cipher.decryptWithHash2(bytes(row.scrambled), row.scrambled.size(), length, vector, 0);
        EXPECT_EQ(wire(plain, length), WireBytes().raw(row.text));

        const auto* data = reinterpret_cast<const uint8_t*>(row.text.data());
        const uint8_t* made = cipher.encryptWithHash2(data, row.text.size(), length, vector, 0);
        // The scrambled form is 19 bytes longer than its text: 38 for 19 and 59 for 40. Just the
        // length is compared here; decrypting shows whether the content is right.
        EXPECT_EQ(length, static_cast<uint32_t>(row.scrambled.size()));
        // length is the size going in and the size coming out, so the call must have read the
        // first before it stores the second.
        plain = cipher.decryptWithHash2(made, length, length, vector, 0);
        EXPECT_EQ(wire(plain, length), WireBytes().raw(row.text));
        made = cipher.encryptWithHash(data, row.text.size(), length, vector, 0);
        // This pair carries the MD5 digest of the text and not the text, so 16 bytes come back
        // whatever its length.
        plain = cipher.decryptWithHash(made, length, length, vector, 0);
        EXPECT_EQ(length, 16u);
        EXPECT_TRUE(CAgEncrypt::checkMd5(plain, data, row.text.size()));
    }
    // Rubbish of any length stays inside its buffers.
    for (int size = 0; size < 40; ++size) {
        // The key doubles as rubbish input and has 32 bytes; the minimum keeps the test itself
        // from reading past it.
        cipher.decryptWithHash(bytes(key), std::min(size, 32), length, vector, 0);
        cipher.decryptWithHash2(bytes(key), std::min(size, 32), length, vector, 0);
    }
}

TEST(AgEncrypt, leavesTheDiceAlone)
{
    CAgEncrypt first;
    srand48(7);
    const long expected[] = {lrand48(), lrand48()};
    srand48(7);
    EXPECT_EQ(lrand48(), expected[0]);
    // Creating a cipher between the two draws must neither reseed the process-wide lrand48
    // sequence nor take a number from it.
    CAgEncrypt second;
    EXPECT_EQ(lrand48(), expected[1]);
}

TEST(AgEncrypt, hexadecimalTexts)
{
    uint8_t out[2] = {};
    // Capital digits are read and small ones written. The fifth digit has no partner and must not
    // touch a third byte, since out has room for two.
    CAgEncrypt::unTransform("00ABc", out);
    EXPECT_EQ(CAgEncrypt::transformStr(out, 2), "00ab");
    EXPECT_EQ(CAgEncrypt::transformStr(nullptr, 4), "");
}

TEST(ServiceSettings, keepsGoodValuesWhenOthersAreDamaged)
{
    // One vector is too short, the other ends in something that is no hexadecimal digit, and
    // storeSalt is a number. Each falls back by itself and leaves matchSalt and tokenMask as
    // given.
    const ServiceSettings settings(
        R"({"aesVector": "a0a1", "desVector": "b0b1b2b3b4b5b6bX", "storeSalt": 5,
            "matchSalt": "m", "tokenMask": 12})");
    EXPECT_EQ(settings.aesVector()[0], 0);
    EXPECT_EQ(settings.desVector()[0], 0);
    EXPECT_EQ(settings.storeSalt(), "");
    EXPECT_EQ(settings.matchSalt(), "m");
    EXPECT_EQ(settings.tokenMask(), 12);
    EXPECT_EQ(ServiceSettings("[1").tokenMask(), 0);
    // Lengths that the services agreed on.
    EXPECT_EQ(ServiceSettings::shared().logSignKey().size(), 27u);
    EXPECT_EQ(ServiceSettings::shared().appSecret().size(), 32u);
}
