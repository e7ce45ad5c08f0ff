#include "gamecore/config/TableLoad.h"

#include <cstdio>
#include <cstring>
#include <fstream>

static std::string& root() {
    static std::string folder = GAME_ROOT;
    return folder;
}
void gameconfig::setRoot(const std::string& folder) { root() = folder; }

/// "\n" and "\t" written out in a cell become what they mean; the text only gets shorter.
static size_t unescape(char* text, size_t length) {
    char* out = static_cast<char*>(std::memchr(text, '\\', length));
    if (!out) return length;
    for (const char* in = out, *end = text + length; in < end; ++in) {
        const char next = in + 1 < end ? in[1] : 0;
        if (*in == '\\' && (next == 'n' || next == 't' || next == '\\')) {
            *out++ = next == 'n' ? '\n' : next == 't' ? ' ' : '\\';
            ++in;
        } else {
            *out++ = *in;
        }
    }
    return size_t(out - text);
}

gameconfig::TableText gameconfig::readTable(const char* name) {
    const std::string path = root() + "/gamecore/config/auto/" + name + ".tsv";
    std::ifstream in(path, std::ios::binary | std::ios::ate);
    if (!in) {
        std::fprintf(stderr, "no table %s\n", path.c_str());
        return {};
    }
    TableText text{std::vector<char>(size_t(in.tellg())), {}};
    in.seekg(0);
    in.read(text.bytes.data(), std::streamsize(text.bytes.size()));
    bool isHead = true;  // names of the columns, then the %index lines
    for (char *at = text.bytes.data(), *end = at + text.bytes.size(); at < end;) {
        char* stop = static_cast<char*>(std::memchr(at, '\n', size_t(end - at)));
        if (!stop) stop = end;
        size_t length = size_t(stop - at);
        if (length && at[length - 1] == '\r') --length;
        if (isHead) isHead = stop + 1 < end && stop[1] == '%';
        else if (length) text.lines.emplace_back(at, unescape(at, length));
        at = stop + 1;
    }
    return text;
}
