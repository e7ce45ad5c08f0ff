#pragma once
#include <functional>
#include <map>
#include <string>

/// Web pages that a family answers, by the begin of their path: pages()["/paid"] = [&world](const std::string& path) …
inline std::map<std::string, std::function<std::string(const std::string& path)>>& pages() {
    static std::map<std::string, std::function<std::string(const std::string& path)>> all;
    return all;
}
/// Where they are: "http://127.0.0.1:8080"; empty in a world without sockets.
inline std::string& webUrl() {
    static std::string url;
    return url;
}
