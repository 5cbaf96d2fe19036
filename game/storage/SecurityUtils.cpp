/*
 * Packs and unpacks gzip files, and keeps data in zip archives with a single entry encrypted with
 * AES-256. The gzip functions write a draft next to the destination and rename it only after both
 * reading and writing have succeeded. The archive functions derive the password from a name and
 * two settings, so an archive opens only with the name and settings it was saved with.
 * getFileData() just loads the file and leaves the rest to getMemData().
 */
#include "storage/SecurityUtils.h"

#include "base/GxSettings.h"
#include "base/GxText.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"

#include <cstdio>
#include <memory>
#include <openssl/evp.h>
#include <zip.h>
#include <zlib.h>

namespace {

constexpr const char* kEntryName = ".data";
constexpr int kDeflateLevel = 1;
// This is 256 MiB, or 268435456 bytes, counted after decompression. readEntry() gives up on an
// entry that goes beyond it.
constexpr std::size_t kMaxEntryBytes = 256 << 20;
constexpr const char* kDefaultAlphabet =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789!#$%&()*+,-.:;<=>?@[]^_{|}~";

using Chunk = std::array<char, 4096>;
using PlainFile = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;
using GzipFile = std::unique_ptr<gzFile_s, decltype(&gzclose)>;
using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

// Returns false so that callers can report and leave in one statement. Decompression uses it as
// well.
bool failToCompress(const char* problem, const std::string& path) {
    gxLogError("Compressing error: %s %s", problem, path.c_str());
    return false;
}

// The draft lies in the destination's folder, because rename() can't move a file to another file
// system.
std::string draftOf(const std::string& destination) {
    return destination + "_temp";
}

// The draft must be closed before this is called. On failure it is removed, and whatever was at
// the destination stays as it was.
bool finishDraft(bool isComplete, const std::string& destination) {
    if (isComplete && std::rename(draftOf(destination).c_str(), destination.c_str()) == 0)
        return true;
    std::remove(draftOf(destination).c_str());
    return failToCompress("cannot complete", destination);
}

// The size has to be the method's own, 16 for MD5 and 20 for SHA-1, because EVP_Digest() writes
// that many bytes without knowing the buffer's.
template <std::size_t size>
std::array<unsigned char, size> digestOf(const std::string& text, const EVP_MD* method) {
    std::array<unsigned char, size> digest{};
    EVP_Digest(text.data(), text.size(), digest.data(), nullptr, method, nullptr);
    return digest;
}

template <std::size_t size>
std::string asHex(const std::array<unsigned char, size>& bytes) {
    std::string text;
    for (const unsigned char byte : bytes)
        text += gxFormat("%02x", byte);
    return text;
}

// Only what extractFileName() leaves of the source counts. The order of the salt, the name and the
// name's hex digest is part of the format: existing archives can't be opened if it changes.
SecurityUtils::Digest passwordDigest(const std::string& passwordSource) {
    const std::string name = StringUtils::extractFileName(passwordSource);
    return digestOf<20>(GxSettings::get("archive_salt") + name + asHex(digestOf<16>(name, EVP_md5())), EVP_sha1());
}

std::optional<std::string> archivePassword(const std::string& passwordSource) {
    if (GxSettings::get("archive_salt").empty()) {
        gxLogOnce("Protected archives need the setting archive_salt");
        return std::nullopt;
    }
    // One name in 256 has the empty password, which the zip library refuses.
    const std::string password = SecurityUtils::getFilePassword(passwordSource);
    // The replacement is the same digest as 40 hex digits, so saving and reading agree on it.
    return password.empty() ? asHex(passwordDigest(passwordSource)) : password;
}

bool addEntry(zip_t* archive, std::string_view bytes, const std::string& password) {
    // The last argument leaves the bytes with the caller and the library doesn't copy them, so
    // they must stay alive until zip_close().
    zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
    const zip_int64_t entry = source ? zip_file_add(archive, kEntryName, source, 0) : -1;
    if (entry < 0) {
        // The archive owns the source only once it has been added. Until then it has to be freed
        // here; null is allowed.
        zip_source_free(source);
        return false;
    }
    // The time, attributes and system are set to constants, so the entry doesn't carry the
    // device's own.
    return zip_set_file_compression(archive, entry, ZIP_CM_DEFLATE, kDeflateLevel) == 0 &&
           zip_file_set_dostime(archive, entry, 0, 0, 0) == 0 &&
           zip_file_set_external_attributes(archive, entry, 0, ZIP_OPSYS_DOS, 0) == 0 &&
           zip_file_set_encryption(archive, entry, ZIP_EM_AES_256, password.c_str()) == 0;
}

std::optional<std::string> readEntry(zip_t* archive, const std::string& password) {
    // The library would open an entry without encryption too, which anybody could have put there.
    zip_stat_t status;
    // An archive without the entry ends here as well, without a log line.
    if (zip_stat(archive, kEntryName, 0, &status) != 0 || status.encryption_method != ZIP_EM_AES_256)
        return std::nullopt;
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> entry(
        zip_fopen_encrypted(archive, kEntryName, 0, password.c_str()), zip_fclose);
    if (!entry)
        return std::nullopt;

    std::string bytes;
    Chunk chunk;
    zip_int64_t count = 0;
    // zip_fread() returns 0 at the end and -1 on an error. If the limit stops the loop, count is
    // still positive, so the test below treats it as a failure.
    while ((count = zip_fread(entry.get(), chunk.data(), chunk.size())) > 0 && bytes.size() < kMaxEntryBytes)
        bytes.append(chunk.data(), count);
    // An empty entry gives nothing, just as a failed read does.
    if (count == 0 && !bytes.empty())
        return bytes;
    gxLogError("Error open file %s (error:%d)", kEntryName, zip_error_code_zip(zip_file_get_error(entry.get())));
    return std::nullopt;
}

} // namespace

bool SecurityUtils::gzCompressFile(const std::string& source, const std::string& destination) {
    const PlainFile from(std::fopen(source.c_str(), "rb"), std::fclose);
    if (!from)
        return failToCompress("no file", source);
    GzipFile to(gzopen(draftOf(destination).c_str(), "w"), gzclose);
    if (!to)
        return failToCompress("cannot open gzip file", destination);

    Chunk chunk;
    bool written = true;
    // A failed write doesn't stop the loop, but written remembers it.
    while (const std::size_t count = std::fread(chunk.data(), 1, chunk.size(), from.get()))
        written &= gzwrite(to.get(), chunk.data(), count) > 0;
    // Closing writes what zlib still holds, so it can fail too. release() keeps the deleter from
    // closing the file again.
    written &= gzclose(to.release()) == Z_OK;
    // fread() returns 0 both at the end and on an error; only ferror() tells them apart.
    return finishDraft(written && !std::ferror(from.get()), destination);
}

bool SecurityUtils::gzDecompressFile(const std::string& source, const std::string& destination) {
    // zlib passes on data without a gzip header unchanged, so a plain source is simply copied.
    GzipFile from(gzopen(source.c_str(), "r"), gzclose);
    if (!from)
        return failToCompress("cannot open gzip file", source);
    PlainFile to(std::fopen(draftOf(destination).c_str(), "wb"), std::fclose);
    if (!to)
        return failToCompress("no file", destination);

    Chunk chunk;
    bool written = true;
    int count = 0;
    while ((count = gzread(from.get(), chunk.data(), chunk.size())) > 0)
        written &= std::fwrite(chunk.data(), count, 1, to.get()) == 1;
    // Buffered bytes may reach the disk only now, so the result counts.
    written &= std::fclose(to.release()) == 0;
    // Only closing tells that the data ended too early.
    return finishDraft(written && count == 0 && gzclose(from.release()) == Z_OK, destination);
}

bool SecurityUtils::saveData(std::string_view bytes, const std::string& path, const std::string& passwordSource) {
    const std::optional<std::string> password = archivePassword(passwordSource);
    // ZIP_TRUNCATE ignores what an existing archive holds. The early returns below end in
    // zip_discard, which frees the archive without writing, so the file at the path stays as it
    // was. Without a password nothing is opened.
    Archive archive(password ? zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr) : nullptr, zip_discard);
    if (!archive) {
        gxLogError("error opening %s", path.c_str());
        return false;
    }
    const auto errorCode = [&] { return zip_error_code_zip(zip_get_error(archive.get())); };
    // The password is set here, because there is no archive without one.
    if (!addEntry(archive.get(), bytes, *password)) {
        gxLogError("error in opening %s in zipfile (%d)", path.c_str(), errorCode());
        return false;
    }
    // The library does all its writing now, through a temporary file, and frees the archive if that succeeds.
    if (zip_close(archive.get()) != 0) {
        gxLogError("error in writing %s in the zipfile (%d)", path.c_str(), errorCode());
        return false;
    }
    // Otherwise the deleter would free the archive a second time.
    archive.release();
    return true;
}

std::optional<std::string> SecurityUtils::getFileData(const std::string& path, const std::string& passwordSource) {
    if (path.empty())
        return std::nullopt;
    const std::optional<std::string> archive = GxFileUtils::get()->readFile(path);
    if (!archive)
        gxLogError("Error open file %s", path.c_str());
    return archive ? getMemData(*archive, path, passwordSource) : std::nullopt;
}

std::optional<std::string> SecurityUtils::getMemData(std::string_view bytes, const std::string&,
                                                     const std::string& passwordSource) {
    // The source only refers to the bytes, so the caller's buffer must last until this method
    // returns.
    zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr);
    const Archive archive(source ? zip_open_from_source(source, ZIP_RDONLY, nullptr) : nullptr, zip_discard);
    if (!archive) {
        // A failed open leaves the source with the caller.
        zip_source_free(source);
        return std::nullopt;
    }
    const std::optional<std::string> password = archivePassword(passwordSource);
    return password ? readEntry(archive.get(), *password) : std::nullopt;
}

std::string SecurityUtils::getFilePassword(const std::string& passwordSource) {
    return generatePassword(passwordDigest(passwordSource));
}

std::string SecurityUtils::generatePassword(const Digest& digest) {
    std::string alphabet = GxSettings::get("archive_alphabet");
    // The default also keeps the remainder below from dividing by zero.
    if (alphabet.empty())
        alphabet = kDefaultAlphabet;
    std::string password;
    // A zero byte ends the password, so it has at most 20 characters and is empty if the first
    // byte is zero. With the default alphabet of 89 characters, a digest that starts with 1, 100,
    // 0 gives "bl": index 1, then 100 % 89 = 11, then the stop.
    for (std::size_t i = 0; i < digest.size() && digest[i] != 0; ++i)
        password += alphabet[digest[i] % alphabet.size()];
    return password;
}
