#pragma once
#include <string>
#include <string_view>
#include <vector>

/// What both halves of the generator share.
namespace gen {

/// Ends the run with `file:line: what`.
[[noreturn]] void fail(const std::string& file, int line, const std::string& what);

std::string readFile(const std::string& path);
/// Leaves the file alone when its text is the same: nothing that includes it is compiled anew.
void writeIfChanged(const std::string& path, const std::string& text);
std::vector<std::string> split(std::string_view text, char at);
std::vector<std::string> words(std::string_view line);  // at blanks; "#" begins a comment
std::string stem(const std::string& path);              // file name without folder and type
std::string identifier(const std::string& name);        // C++ keywords get a trailing underscore

void messages(const std::vector<std::string>& files, const std::string& lock, const std::string& out);
void ship(const std::vector<std::string>& files, const std::string& lock);
void tables(const std::vector<std::string>& files, const std::string& out);

}  // namespace gen
