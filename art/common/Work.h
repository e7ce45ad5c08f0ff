#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace art {

/// Runs jobs on all cores; returns false when one of them did.
bool inParallel(const std::vector<std::function<bool()>>& jobs);

/// Remembers what an output was made from: skip the job while `isFresh`, else `paintOnce`.
/// The key holds everything that shaped the output: recipe text, the painter's code.
bool isFresh(const std::string& stampFile, const std::string& key);
void remember(const std::string& stampFile, const std::string& key);
void forget(const std::string& stampFile);
/// Paints, and remembers the key when that succeeded. Until then nothing is remembered: a painter that was stopped half-way
/// leaves no old key beside new pictures. Of several painters one paints at a time; who finds its work done does nothing.
/// What has an empty key is painted, and due again the next time.
bool paintOnce(const std::string& stampFile, const std::string& key, const std::function<bool()>& paint);
/// A source as part of a key. The program may not have yet what was edited since its build began: what it paints then is
/// due again with the next build.
std::string codeText(const std::string& path);
/// Sums up the painter's own code in these folders and below, or in files given without their ending: as a part of the
/// key it makes a change of it paint anew.
std::string codeMark(const std::vector<std::string>& places);

/// Sums up the files of a folder whose names end so.
std::string filesMark(const std::string& folder, const std::string& ending);

/// Code without comments and line breaks: whoever explains or formats it paints nothing anew.
std::string bareCode(const std::string& text);

/// Adds the texts of a source, its header and of all that they include; of art/common only Numbers. `file` has no ending.
void follow(const std::string& tree, const std::string& file, std::map<std::string, std::string>& known);

/// What to paint, by name: `list` is the file art/first.txt, which names what a new hero meets first; everything without one.
std::function<bool(const std::string& name)> chosen(const std::string& list, const std::string& painter);

std::string readText(const std::string& path);  // empty when missing
/// Lets `write` fill another file, which takes this one's place when it is whole: the game may be reading.
bool writeWhole(const std::string& path, const std::function<bool(const std::string& fresh)>& write);
bool writeIfChanged(const std::string& path, const std::string& text);

}  // namespace art
