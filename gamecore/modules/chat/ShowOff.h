#pragma once
#include <string>
#include <vector>

struct m_broadcast_show_off_toc;
struct m_broadcast_general_toc;
struct showOffRow;

/// What the server announces of players and places: a template of the table `showOff`, filled with its values.
namespace ShowOff {
struct Text {
    std::string full;   // with links, for the chat
    std::string plain;  // for banners and notices
};
/// Nothing when values are missing or name a place or skill that there is not.
Text fill(const showOffRow& row, const std::vector<std::string>& values);

void show(const m_broadcast_show_off_toc& m);  // as the row says: a line, a banner, a notice
void show(const m_broadcast_general_toc& m);   // the server's own words
}  // namespace ShowOff
