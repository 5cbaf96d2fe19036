/*
 * Turns one request into a configured libcurl handle and gathers the answer in `result_`. The
 * constructor checks the request first; a fault leaves the handle null and the reason in the
 * result. While libcurl runs the transfer, the receive functions fill the result, and `hasStalled`
 * watches whether bytes still move. `finish` comes last and settles whether the result holds a
 * status or an error.
 */
#include "net/GxHttpTransfer.h"

#include "base/GxSettings.h"

#include <algorithm>
#include <cstdlib>
#include <strings.h>

namespace {

constexpr long kMaxRedirects = 5;
constexpr long kMaxSeconds = 15 * 60; // Also for a server that keeps sending a byte now and then.
// 262,144 bytes, counted from the latest status line, since `receiveHeader` starts afresh there.
constexpr std::size_t kMaxHeaderBytes = 256 << 10;

bool hasControlCharacter(const std::string& text) {
    // The bytes of UTF-8 letters would be negative as signed characters and count as control
    // characters. A line feed must not pass, since it would start another line in the request.
    return std::any_of(text.begin(), text.end(), [](unsigned char c) { return (c < ' ' && c != '\t') || c == 0x7f; });
}

bool isHeaderLine(const std::string& line) {
    const std::size_t colon = line.find(':');
    return colon != std::string::npos && colon > 0 && !hasControlCharacter(line);
}

bool startsWith(const std::string& text, std::string_view start) {
    return strncasecmp(text.c_str(), start.data(), start.size()) == 0;
}

const char* findFault(const GxHttpRequest& request) {
    const std::string& url = request.getUrl();
    // Relies on the order of the enumerators. A method added after `Delete` is refused here until
    // the range is widened, and `setContent` would send it as DELETE.
    if (request.getMethod() < GxHttpMethod::Get || request.getMethod() > GxHttpMethod::Delete)
        return "Unknown request method";
    if (hasControlCharacter(url) || !(startsWith(url, "http://") || startsWith(url, "https://")))
        return "Malformed address";
    if (!std::all_of(request.getHeaders().begin(), request.getHeaders().end(), isHeaderLine))
        return "Malformed header line";
    return nullptr;
}

} // namespace

GxHttpTransfer::GxHttpTransfer(std::uint64_t number, const GxHttpRequest& request)
    : number_(number), maxBytes_(request.getMaxResponseBytes()), timeout_(request.getTimeout()) {
    const char* fault = findFault(request);
    handle_ = fault ? nullptr : curl_easy_init();
    if (!handle_) {
        result_.error = fault ? fault : curl_easy_strerror(CURLE_FAILED_INIT);
        return;
    }

    setAddress(request);
    setContent(request);
    setHeaders(request.getHeaders());
    curl_easy_setopt(handle_, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
    // Without this, libcurl may use signals to time out name lookups, which doesn't go with
    // several threads.
    curl_easy_setopt(handle_, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle_, CURLOPT_TIMEOUT, kMaxSeconds);
    curl_easy_setopt(handle_, CURLOPT_HEADERFUNCTION, receiveHeader);
    // libcurl keeps this address, so the object must not move while the handle is in use.
    curl_easy_setopt(handle_, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(handle_, CURLOPT_WRITEFUNCTION, receiveBody);
    curl_easy_setopt(handle_, CURLOPT_WRITEDATA, this);
}

GxHttpTransfer::~GxHttpTransfer() {
    // Cleaning up a null handle does nothing. libcurl doesn't copy the header list, so the list
    // goes after the handle.
    curl_easy_cleanup(handle_);
    curl_slist_free_all(headers_);
}

void GxHttpTransfer::setAddress(const GxHttpRequest& request) {
    curl_easy_setopt(handle_, CURLOPT_URL, request.getUrl().c_str());
    // Otherwise libcurl would shorten "/a/../b" to "/b" before sending it.
    curl_easy_setopt(handle_, CURLOPT_PATH_AS_IS, 1L);

    // Only plain downloads are redirected: header lines and bodies may hold what another host must not see.
    if (request.getMethod() == GxHttpMethod::Get && request.getHeaders().empty()) {
        const bool isSecure = startsWith(request.getUrl(), "https://");
        curl_easy_setopt(handle_, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(handle_, CURLOPT_MAXREDIRS, kMaxRedirects);
        // A download that began with https can't be led on to plain http.
        curl_easy_setopt(handle_, CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
    }

    // A proxy can't reach a server on this machine.
    const char* exempt = std::getenv("no_proxy") ? std::getenv("no_proxy") : std::getenv("NO_PROXY");
    const std::string listed = exempt ? exempt : "";
    if (listed != "*")
        curl_easy_setopt(handle_, CURLOPT_NOPROXY, ("localhost,127.0.0.1," + listed).c_str());

    // This replaces the system's bundle only; its folder of authorities is still searched.
    const std::string extraAuthorities = GxSettings::get("http_extra_ca");
    if (!extraAuthorities.empty())
        curl_easy_setopt(handle_, CURLOPT_CAINFO, extraAuthorities.c_str());
}

void GxHttpTransfer::setContent(const GxHttpRequest& request) {
    const GxHttpMethod method = request.getMethod();
    const std::string& body = request.getBody();
    if (method == GxHttpMethod::Get)
        return;
    if (method != GxHttpMethod::Post)
        curl_easy_setopt(handle_, CURLOPT_CUSTOMREQUEST, method == GxHttpMethod::Put ? "PUT" : "DELETE");
    // A DELETE without a body goes out without a length, while an empty POST or PUT still
    // announces 0 bytes.
    if (method == GxHttpMethod::Delete && body.empty())
        return;
    // The size must come first, because the next option copies that many bytes at once. Without it
    // the copy would end at the first zero byte.
    curl_easy_setopt(handle_, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
    curl_easy_setopt(handle_, CURLOPT_COPYPOSTFIELDS, body.data());
}

// To libcurl "Name:" means "send no such line", and "Name;" an empty value.
void GxHttpTransfer::setHeaders(const std::vector<std::string>& lines) {
    for (const std::string& line : lines) {
        const std::size_t colon = line.find(':');
        // "X-Flag: " has only blanks after its colon and becomes "X-Flag;". The colon is surely
        // there, since `isHeaderLine` has checked each line.
        const bool isEmpty = line.find_first_not_of(" \t", colon + 1) == std::string::npos;
        headers_ = curl_slist_append(headers_, (isEmpty ? line.substr(0, colon) + ';' : line).c_str());
    }
    // Stops the lines that libcurl would add by itself. The request's own lines with these names
    // still go out.
    for (const char* unasked : {"Accept:", "Content-Type:", "Expect:"})
        headers_ = curl_slist_append(headers_, unasked);
    curl_easy_setopt(handle_, CURLOPT_HTTPHEADER, headers_);
}

// libcurl passes one whole line at a time; returning anything but `count` breaks off the transfer
// with a write error.
std::size_t GxHttpTransfer::receiveHeader(char* bytes, std::size_t, std::size_t count, void* self) {
    std::string& text = static_cast<GxHttpTransfer*>(self)->result_.headerText;
    const std::string_view line(bytes, count);
    if (line.substr(0, 5) == "HTTP/") // The lines before belonged to a redirection.
        text.clear();
    text += line;
    return text.size() <= kMaxHeaderBytes ? count : 0;
}

std::size_t GxHttpTransfer::receiveBody(char* bytes, std::size_t, std::size_t count, void* self) {
    auto& transfer = *static_cast<GxHttpTransfer*>(self);
    // Exactly `maxBytes_` is still allowed: with a limit of 10 and 8 bytes stored, 2 more pass and
    // 3 end the transfer. Checking before appending keeps the body within the limit.
    if (transfer.result_.body.size() + count > transfer.maxBytes_)
        return 0;
    transfer.result_.body.append(bytes, count);
    return count;
}

bool GxHttpTransfer::hasStalled() {
    curl_off_t sent = 0;
    curl_easy_getinfo(handle_, CURLINFO_SIZE_UPLOAD_T, &sent);
    const std::size_t moved = sent + result_.headerText.size() + result_.body.size();
    // Any change of the sum counts as progress, also a fall after `receiveHeader` has cleared its
    // text. The time is that of the call that notices the change.
    if (std::exchange(movedBytes_, moved) != moved)
        lastProgress_ = Clock::now();
    return Clock::now() - lastProgress_ > timeout_;
}

void GxHttpTransfer::finish(CURLcode code) {
    if (code != CURLE_OK) {
        // The receive functions refuse bytes only beyond a limit, so a write error means that the
        // answer was too long.
        result_.isTooLong = code == CURLE_WRITE_ERROR;
        result_.error = result_.isTooLong ? "The answer is too long" : curl_easy_strerror(code);
        // Part of a body must not pass for a whole one. The header text stays, and the status is
        // still 0.
        result_.body = {};
        return;
    }
    long status = 0;
    curl_easy_getinfo(handle_, CURLINFO_RESPONSE_CODE, &status);
    result_.statusCode = static_cast<int>(status);
}
