#pragma once
#include <deque>
#include <functional>
#include <string>

/// Files that the phone carries to or from the file server, one after the other.
class VoicePutLoader {
public:
    /// `method` of the phone begins one, `answer` is what it calls then, with "1" or "true" for a success.
    VoicePutLoader(const char* method, const char* answer);
    void add(const std::string& url, const std::string& file, std::function<void(bool ok)> done);

private:
    struct Task {
        std::string url, file;
        std::function<void(bool)> done;
    };
    void next();
    const char* method_;
    std::deque<Task> tasks_;  // the first one is under way
    bool isBusy_ = false;
};
