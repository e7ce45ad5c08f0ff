#pragma once
#include <functional>
#include <string>

#include "gamecore/update/Manifest.h"

/// Where updates come from, and what the page there says.
namespace UpdatePage {
struct Addresses {
    std::string base;      // of all web pages of this edition
    std::string root;      // the same for updates; a developer may have another one
    std::string packages;  // their folder
    std::string page;
};
/// Three attempts go to the update host, the next three to the address that the app was built with, and so on.
Addresses addresses(int attempt);
std::string globalGetDomainURL(int attempt, int group = 3);

enum class Answer { Good, Unreachable, Forged };
using Heard = std::function<void(Answer answer, const Manifest& manifest)>;
void ask(const std::string& page, Heard heard);
}  // namespace UpdatePage
