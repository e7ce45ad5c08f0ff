/*
 * Draws a check picture of a finished map: it reads the map's head from its .mcm text, pastes the
 * image slices together at half size, then tints blocked tiles from the rows that follow and the
 * places from mapFacts. The text is one stream, so head and rows must be read in that order.
 */
#include "art/maps/Proof.h"

#include <sstream>

#include "art/common/Picture.h"
#include "art/common/Work.h"
#include "art/maps/Facts.h"

namespace art {

bool drawMapProof(const std::string& assets, const std::string& mapId, const std::string& file) {
    std::istringstream in(readText(assets + "/map/mcm/" + mapId + ".mcm"));
    std::string word, url;
    int id = 0, width = 0, height = 0, cols = 0, rows = 0;
    // The last word before the rows is read and dropped.
    if (!(in >> word >> id >> width >> height >> cols >> rows >> url >> word)) return false;

    constexpr int shrink = 2;
    Picture proof(width / shrink, height / shrink);
    // A partly filled slice counts too: a width of 1300 asks for three.
    for (int sy = 0; sy * 400 < height; ++sy)
        for (int sx = 0; sx * 600 < width; ++sx) {
            const auto slice = Picture::load(assets + "/map/image/" + url + "/" + std::to_string(sx) + "_" +
                                             std::to_string(sy) + ".webp");
            if (!slice) return false;
            proof.draw(slice->scaled(slice->w / shrink, slice->h / shrink), sx * 600 / shrink, sy * 400 / shrink);
        }
    constexpr int tileWidth = 60 / shrink, tileHeight = 30 / shrink;
    const auto tint = [&](int tx, int ty, Pixel colour) {
        // One pixel less than the 30 by 15 tile leaves a grid visible.
        Picture veil(tileWidth - 1, tileHeight - 1);
        std::fill(veil.px.begin(), veil.px.end(), colour);
        proof.draw(veil, tx * tileWidth, ty * tileHeight);
    };
    for (int ty = 0; ty < rows && in >> word; ++ty)
        for (int tx = 0; tx < cols; ++tx)
            if (word[tx] == '#') tint(tx, ty, {230, 30, 20, 70});
    for (const auto& facts : mapFacts())
        if (facts.mapId == id)
            for (const auto& place : facts.places) tint(place.tx, place.ty, {40, 90, 255, 220});
    return proof.savePng(file);
}

}  // namespace art
