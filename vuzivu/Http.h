#pragma once
#include <chrono>
#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace vuzivu {

enum class HttpError {
    none,
    address,  // no web address at all
    network,  // no connection, or it broke before the end
    timeout,
    certificate,  // the server could not prove who it is
    status,       // the server answered that it failed
    tooLarge,
    file,  // the target file cannot be written
};

struct HttpResult {
    HttpError error = HttpError::none;
    int status = 0;      // 0: no answer
    std::string body;    // of failures with a status too; empty after a download
    std::string reason;  // for the log
    bool ok() const { return error == HttpError::none; }
};

struct HttpOptions {
    std::chrono::milliseconds connectTimeout{5000};
    std::chrono::milliseconds timeout{15000};  // for the whole fetch; 0: as long as data arrives
    int64_t maxSize = 8 << 20;
    bool resumes = false;  // a download whose line broke goes on there next time; whoever wants it proves the file
};

/// A fetch under way. May be kept longer than the client it belongs to.
class HttpRequest {
public:
    HttpRequest() = default;
    /// Its callback is not called any more.
    void cancel();
    int64_t received() const;
    int64_t expected() const;  // 0 while unknown

private:
    friend class Http;
    struct Job;
    std::shared_ptr<Job> job_;
};

/// Fetches over HTTP and HTTPS, any number at once, beside the game. Callbacks are called once each, by `pump`.
class Http {
public:
    using Done = std::function<void(const HttpResult&)>;

    Http();
    ~Http();

    HttpRequest get(const std::string& url, const HttpOptions& options, Done done);
    /// The file appears when it is complete; until then its bytes are in a file beside it.
    HttpRequest download(const std::string& url, const std::filesystem::path& file, const HttpOptions& options,
                         Done done);
    /// Waits for the answer.
    HttpResult getNow(const std::string& url, const HttpOptions& options);
    /// Once a frame, on the game thread.
    void pump();

private:
    using Job = HttpRequest::Job;
    void work();

    void* multi_;
    std::mutex mutex_;
    std::vector<std::shared_ptr<Job>> started_;
    std::deque<std::shared_ptr<Job>> finished_;
    bool stop_ = false;
    std::thread worker_;
};

/// A query value, percent-encoded.
std::string encodeUrl(std::string_view text);

}  // namespace vuzivu
