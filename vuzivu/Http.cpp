/*
 * Runs HTTP fetches on one worker thread through curl's multi interface. get and download put a
 * Job into started_; work takes it from there, lets curl carry it out and moves it to finished_,
 * from where pump calls its callback. mutex_ guards both queues and stop_, while the Job's atomics
 * carry cancelling and progress between the threads. getNow waits for the Job's `finished` flag
 * instead of a callback.
 */
#include "vuzivu/Http.h"

#include <curl/curl.h>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <cstdio>
#include <system_error>
#include <utility>

namespace vuzivu {

struct HttpRequest::Job {
    std::string url;
    HttpOptions options;
    std::filesystem::path file;  // empty: the answer goes into the result
    Http::Done done;             // of the game thread alone

    std::atomic<bool> cancelled = false, finished = false;
    std::atomic<int64_t> received = 0, expected = 0;
    HttpResult result;  // of the worker until `finished`

    CURL* easy = nullptr;
    FILE* out = nullptr;
    char reason[CURL_ERROR_SIZE] = "";

    // "maps/a.bin" gives "maps/a.bin.part": being in the same folder, it can be renamed into
    // place.
    std::filesystem::path part() const { return std::filesystem::path(file) += ".part"; }
    bool open();
    bool begin(CURLM* multi);
    void end(CURLM* multi, CURLcode code);
    HttpError errorOf(CURLcode code) const;
    bool take(std::string_view data);
};

/// Never through a link that somebody put there.
bool HttpRequest::Job::open() {
    // A part file that is kept gets appended to, and its size in `received` becomes the offset
    // that begin asks the server for. One that has already reached maxSize is thrown away and
    // started anew.
    if (options.resumes) {
        const int fd = ::open(part().c_str(), O_WRONLY | O_APPEND | O_NOFOLLOW | O_CLOEXEC);
        struct stat known {};
        if (fd >= 0 && fstat(fd, &known) == 0 && S_ISREG(known.st_mode) && known.st_size < options.maxSize) {
            received = known.st_size;
            out = fdopen(fd, "ab");
            return out;
        }
        if (fd >= 0) ::close(fd);
    }
    std::remove(part().c_str());
    // The "x" makes fopen fail if something is there already, which is why the old part is removed
    // first.
    out = std::fopen(part().c_str(), "wbxe");
    return out;
}

bool HttpRequest::Job::begin(CURLM* multi) {
    if (!file.empty() && !open()) {
        result.error = HttpError::file;
        result.reason = "cannot write " + part().string();
        return false;
    }
    easy = curl_easy_init();
    // Returning less than `size` makes curl stop the transfer. The plus turns the lambda into a
    // plain function pointer, as curl_easy_setopt takes its value through variable arguments and
    // would not convert it.
    const auto write = +[](char* data, size_t, size_t size, void* job) -> size_t {
        return static_cast<Job*>(job)->take({data, size}) ? size : 0;
    };
    curl_easy_setopt(easy, CURLOPT_URL, url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, long(options.connectTimeout.count()));
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, long(options.timeout.count()));
    // Less than one byte per second for 20 seconds counts as a timeout, which also ends a stalled
    // fetch whose `timeout` is 0.
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, 20L);
    curl_easy_setopt(easy, CURLOPT_FAILONERROR, long(!file.empty()));  // an error page is no file
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, write);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, reason);
    curl_easy_setopt(easy, CURLOPT_RESUME_FROM_LARGE, curl_off_t(received));
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // a hanging name lookup holds up nobody else
    curl_multi_add_handle(multi, easy);
    return true;
}

bool HttpRequest::Job::take(std::string_view data) {
    // A resumed answer states only the length of the rest: with 300 bytes on disk and 700 to come,
    // 1000 are expected. If the server states no length, this stays 0.
    if (expected == 0) {
        curl_off_t length = 0;
        curl_easy_getinfo(easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
        if (length > 0) expected = received + length;
    }
    received += int64_t(data.size());
    // A stated length above maxSize ends the fetch at the first piece, before any of it is stored;
    // without one, the running count does so later.
    if (std::max(received, expected) > options.maxSize) {
        result.error = HttpError::tooLarge;
    } else if (!out) {
        result.body += data;
    } else if (std::fwrite(data.data(), 1, data.size(), out) != data.size()) {
        result.error = HttpError::file;
    }
    return result.ok();
}

HttpError HttpRequest::Job::errorOf(CURLcode code) const {
    // What take noted goes first, since curl's code would only say that writing failed.
    if (!result.ok()) return result.error;
    switch (code) {
        case CURLE_OK:
            // Whole division lets 200 to 299 through. A get has FAILONERROR off, so a 404 arrives
            // here as CURLE_OK.
            return result.status / 100 == 2 ? HttpError::none : HttpError::status;
        case CURLE_HTTP_RETURNED_ERROR:
            return HttpError::status;
        case CURLE_URL_MALFORMAT:
        case CURLE_UNSUPPORTED_PROTOCOL:
            return HttpError::address;
        case CURLE_OPERATION_TIMEDOUT:
            return HttpError::timeout;
        case CURLE_PEER_FAILED_VERIFICATION:
            return HttpError::certificate;
        default:
            return HttpError::network;
    }
}

void HttpRequest::Job::end(CURLM* multi, CURLcode code) {
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    result.status = int(status);
    result.error = errorOf(code);
    curl_multi_remove_handle(multi, easy);
    curl_easy_cleanup(std::exchange(easy, nullptr));
    if (out) {
        // Closing writes out what is still buffered, so a full disk may show only now; the file
        // must not get its final name before that.
        const bool written = std::fclose(std::exchange(out, nullptr)) == 0;
        if (result.ok() && (!written || std::rename(part().c_str(), file.c_str()) != 0)) result.error = HttpError::file;
        // A part is worth resuming only when the transfer was cut short. errorOf reports a refused
        // range as a network error too, but asking again from the same offset would meet the same
        // refusal, so that part is removed.
        const bool isBroken = code == CURLE_ABORTED_BY_CALLBACK || result.error == HttpError::timeout ||
                              (result.error == HttpError::network && code != CURLE_RANGE_ERROR);
        if (!result.ok() && !(options.resumes && isBroken)) std::remove(part().c_str());
    }
    if (!result.ok()) result.reason = reason[0] ? reason : curl_easy_strerror(code);
}

void HttpRequest::cancel() {
    if (!job_) return;
    job_->cancelled = true;
    // Keeps pump from calling it even if the Job already waits in finished_. No lock guards
    // `done`, so cancel belongs on the thread that pumps.
    job_->done = nullptr;
}

int64_t HttpRequest::received() const { return job_ ? job_->received.load() : 0; }
int64_t HttpRequest::expected() const { return job_ ? job_->expected.load() : 0; }

Http::Http() {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)ready;
    multi_ = curl_multi_init();
}

Http::~Http() {
    // The worker must be gone before multi_ is cleaned up, because it uses it until its loop ends.
    // Callbacks not yet pumped by then are not called.
    if (worker_.joinable()) {
        {
            std::lock_guard lock(mutex_);
            stop_ = true;
        }
        curl_multi_wakeup(multi_);
        worker_.join();
    }
    curl_multi_cleanup(multi_);
}

HttpRequest Http::get(const std::string& url, const HttpOptions& options, Done done) {
    return download(url, {}, options, std::move(done));
}

HttpRequest Http::download(const std::string& url, const std::filesystem::path& file, const HttpOptions& options,
                           Done done) {
    HttpRequest request;
    request.job_ = std::make_shared<Job>();
    request.job_->url = url;
    request.job_->file = file;
    request.job_->options = options;
    request.job_->done = std::move(done);
    {
        std::lock_guard lock(mutex_);
        started_.push_back(request.job_);
    }
    if (!worker_.joinable()) worker_ = std::thread([this] { work(); });
    // Made for calls from other threads. A wakeup that comes before the worker polls makes that
    // poll return at once, so the new Job is not left waiting.
    curl_multi_wakeup(multi_);
    return request;
}

HttpResult Http::getNow(const std::string& url, const HttpOptions& options) {
    const HttpRequest request = get(url, options, {});
    request.job_->finished.wait(false);
    // The Job is in finished_ as well, but with an empty callback pump drops it without reading
    // the result.
    return std::move(request.job_->result);
}

void Http::pump() {
    for (;;) {
        std::shared_ptr<Job> job;
        {
            std::lock_guard lock(mutex_);
            if (finished_.empty()) return;
            job = std::move(finished_.front());
            finished_.pop_front();
        }
        // Called without the lock, so a callback can start another fetch, which locks mutex_
        // itself.
        if (const auto done = std::exchange(job->done, nullptr)) done(job->result);
    }
}

void Http::work() {
    sigset_t all;  // a broken connection's SIGPIPE must not end the game
    sigfillset(&all);
    pthread_sigmask(SIG_BLOCK, &all, nullptr);

    std::vector<std::shared_ptr<Job>> active;
    const auto finish = [this](const std::shared_ptr<Job>& job) {
        {
            std::lock_guard lock(mutex_);
            finished_.push_back(job);
        }
        job->finished = true;
        job->finished.notify_all();
    };
    for (;;) {
        std::vector<std::shared_ptr<Job>> started;
        {
            std::lock_guard lock(mutex_);
            if (stop_) break;
            started.swap(started_);
        }
        // the cancelled ones first: a new download may want the same file
        std::erase_if(active, [&](const auto& job) {
            // Read once, so that ending and erasing agree even if cancel comes in between. Such a
            // Job does not go to finished_.
            const bool cancelled = job->cancelled;
            if (cancelled) job->end(multi_, CURLE_ABORTED_BY_CALLBACK);
            return cancelled;
        });
        for (auto& job : started) {
            // Cancelled before it began: it has no handle and has touched no file.
            if (job->cancelled) continue;
            if (job->begin(multi_)) {
                active.push_back(std::move(job));
            } else {
                finish(job);
            }
        }

        int running = 0;
        curl_multi_perform(multi_, &running);
        int more = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi_, &more)) {
            // Looked up before end, which clears `easy` and removes the handle, after which curl's
            // message is no longer valid.
            const auto job = std::find_if(active.begin(), active.end(),
                                          [&](const auto& each) { return each->easy == message->easy_handle; });
            (*job)->end(multi_, message->data.result);
            finish(*job);
            active.erase(job);
        }
        // With fetches active the wait is at most half a second, and so is the delay until a
        // cancelled one is noticed.
        curl_multi_poll(multi_, nullptr, 0, active.empty() ? 60000 : 500, nullptr);  // cancelling wakes nobody
    }
    // Gives back the handles and closes the files while multi_ still exists.
    for (const auto& job : active) job->end(multi_, CURLE_ABORTED_BY_CALLBACK);
}

std::string encodeUrl(std::string_view text) {
    constexpr std::string_view kPlain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    constexpr char kHex[] = "0123456789ABCDEF";
    std::string encoded;
    // Goes by bytes, so a UTF-8 "é" becomes "%C3%A9". They must be unsigned: a negative char would
    // index kHex out of range.
    for (const unsigned char c : text) {
        if (kPlain.find(char(c)) != kPlain.npos) {
            encoded += char(c);
        } else {
            encoded += {'%', kHex[c >> 4], kHex[c & 15]};
        }
    }
    return encoded;
}

}  // namespace vuzivu
