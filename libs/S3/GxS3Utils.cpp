/*
 * Does the encoding steps of request signing and resolves local paths. A signature passes through
 * `HMACSHA1`, `encodeBase64` and `replaceNotAllowed` in this order. The key goes through
 * `encodeURL` both for the signed resource and for the address, so that the two agree.
 */
#include "S3/GxS3Utils.h"

#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "files/GxFileUtils.h"

#include <algorithm>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/md5.h>
#include <openssl/sha.h>

namespace {

// An empty view may hold a null pointer, so OpenSSL is given a valid one.
const unsigned char* asBytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.empty() ? "" : text.data());
}

unsigned char* asBuffer(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}

} // namespace

std::string GxS3Utils::encodeBase64(std::string_view bytes) {
    // Each group of up to 3 bytes gives 4 characters: 20 bytes make 22 / 3 * 4 = 28.
    // EVP_EncodeBlock also writes a closing zero, which falls on the string's own terminator.
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(asBuffer(text), asBytes(bytes), static_cast<int>(bytes.size()));
    return text;
}

std::string GxS3Utils::HMACSHA1(std::string_view key, std::string_view data) {
    std::string digest(SHA_DIGEST_LENGTH, '\0');
    HMAC(EVP_sha1(), asBytes(key), static_cast<int>(key.size()), asBytes(data), data.size(), asBuffer(digest), nullptr);
    return digest;
}

std::string GxS3Utils::MD5(std::string_view data) {
    unsigned char digest[MD5_DIGEST_LENGTH];
    EVP_Digest(data.data(), data.size(), digest, nullptr, EVP_md5(), nullptr);
    std::string text;
    // Two digits a byte keep the leading zero: 10 gives "0a".
    for (const unsigned char byte : digest)
        text += gxFormat("%02x", byte);
    return text;
}

std::string GxS3Utils::replaceNotAllowed(std::string_view text) {
    return gxPercentEncode(text, "=");
}

std::string GxS3Utils::canonicalResource(const std::string& bucket, std::string_view key) {
    return '/' + bucket + '/' + encodeURL(key);
}

std::string GxS3Utils::encodeURL(std::string_view text) {
    return encodeURI(text, GxFileUtils::isAbsolutePath(text) ? 1 : 0);
}

std::string GxS3Utils::encodeURI(std::string_view text, std::size_t start) {
    // substr throws when `start` lies beyond the end, so it is held to the size.
    return gxPercentEncode(text.substr(std::min(start, text.size())));
}

std::string GxS3Utils::resolveLocalPath(const std::string& path) {
    return GxFileUtils::isAbsolutePath(path) ? path : GxFileUtils::get()->getWritablePath() + path;
}
