#pragma once
#include <map>
#include <string>
#include <vector>

namespace art {

/// One line of a recipe: what a picture is. How that looks is decided in kinds/.
struct Entry {
    std::string frame;  // as code names it, "common/panel2.png"
    int w = 0, h = 0;
    std::string kind;
    std::vector<std::string> words;             // "red", "pressed" …
    std::map<std::string, std::string> values;  // quality=3
    std::string text;                           // in quotes
    int step = 0, steps = 1;                    // place in a {1-9} series, from 0

    bool has(const std::string& word) const;
    std::string value(const std::string& key, std::string otherwise = {}) const;
    float number(const std::string& key, float otherwise) const;
    std::string word(size_t index, std::string otherwise = {}) const;
};

/// A recipe file: where its pictures go and what they are.
struct Recipe {
    enum class Form { Sheet, Pack, Files } form = Form::Sheet;
    std::string name;  // of the sheet, or the folder
    std::vector<Entry> entries;
    std::string error;  // "line 7: …"; empty when it was read well
};
Recipe readRecipe(const std::string& text);

}  // namespace art
