/*
 * Checks loading and posing of models, and reading of packed textures, on tiny files written byte
 * by byte. Before each test the fixture builds a package with one actor, a one-triangle mesh and a
 * motion of two frames, and removes it afterwards. The expected numbers follow from those bytes,
 * so a change to the fixture moves them too.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "art/common/Work.h"
#include "art/mesh/Model.h"

namespace {

/// Writes binary files as the packages have them.
struct Writer {
    std::string data;
    // The type decides how many bytes are written: 4u takes four, put<uint8_t>(0) one.
    template <typename T>
    Writer& put(T value) {
        data.append(reinterpret_cast<const char*>(&value), sizeof value);
        return *this;
    }
    // A length pads with zeros or cuts, so text("", 8) writes eight zero bytes; 0 leaves the text
    // as it is.
    Writer& text(std::string value, size_t length = 0) {
        if (length) value.resize(length);
        data += value;
        return *this;
    }
    Writer& floats(std::initializer_list<float> values) {
        for (const float value : values) put(value);
        return *this;
    }
};

class Models : public testing::Test {
protected:
    void SetUp() override {
        folder = (std::filesystem::temp_directory_path() / "models-test").string();
        std::filesystem::remove_all(folder);
        // one triangle on one bone that stands at (0, 1, 0)
        Writer mesh;
        mesh.text("PSMD").put(4u).put(0u).put(3u).put(1u);
        for (const auto& [x, y] : {std::pair{0.f, 1.f}, {1.f, 1.f}, {0.f, 2.f}}) {
            // Place, normal and texture coordinates, then bone 0 and three unused slots of 255,
            // which have no weight and name no bone.
            mesh.floats({x, y, -3, 0, 0, -1, x, 0.25f}).put<uint8_t>(0).text("\xff\xff\xff");
            mesh.floats({1, 0, 0, 0});
        }
        mesh.put(1u).put<uint16_t>(0).put<uint16_t>(1).put<uint16_t>(2);
        mesh.put(1u).floats({0, 1, 0, 0, 0, 0, 1});
        mesh.put(1u).put(4u).text("back").floats({0, 1, 0, 0, 0, 0, 1}).put<uint8_t>(0);
        write("0ad/meshes/beast.dae.cached.pmd", mesh.data);
        // two frames; in the second the bone is 2 higher and turned by a half around the upright axis
        Writer motion;
        motion.text("PSSA").put(1u).put(0u).put(1u).text("m").put(33.3f).put(1u).put(2u);
        motion.floats({0, 1, 0, 0, 0, 0, 1, 0, 3, 0, 0, 1, 0, 0});
        write("0ad/animation/fall.dae.cached.psa", motion.data);
        // "thin" comes first but has no frequency, so "fat" is chosen when no word names a
        // variant. Its content lies in a file of its own, which tests that step as well.
        write("0ad/actors/fauna/beast.xml",
              "<actor><group><variant name='thin'/><variant name='fat' frequency='1' file='fat.xml'/></group></actor>");
        write("0ad/variants/fat.xml",
              "<variant><mesh>beast.dae</mesh><animations>"
              "<animation name='Death' file='fall.dae'/></animations></variant>");
    }
    void TearDown() override { std::filesystem::remove_all(folder); }
    void write(const std::string& path, const std::string& data) const {
        ASSERT_TRUE(art::writeIfChanged(folder + "/" + path, data));
    }
    std::shared_ptr<const art::Model> load(const std::vector<std::string>& words = {}) const {
        return art::Model::load(folder, "fauna/beast", words);
    }

    std::string folder;
};

TEST_F(Models, BonesMoveWhatHangsOnThem) {
    const auto beast = load();
    EXPECT_TRUE(beast->moves("death"));
    EXPECT_FALSE(beast->moves("walk"));
    // "death" doesn't loop, so moment 1 is exactly the second frame.
    const art::Still rest = beast->at("death", 0), fallen = beast->at("death", 1);
    ASSERT_EQ(rest.faces.size(), 1u);
    EXPECT_NEAR(rest.corners[1].at.z, 3, 1e-5) << "it looks ahead";
    EXPECT_NEAR(rest.corners[1].v, 0.75, 1e-5);
    // The corner (1, 1, -3) is turned to (-1, 1, 3), lifted by 2 to (-1, 3, 3) and mirrored to z =
    // -3.
    EXPECT_NEAR(fallen.corners[1].at.x, -1, 1e-4);
    EXPECT_NEAR(fallen.corners[1].at.y, 3, 1e-4);
    EXPECT_NEAR(fallen.corners[1].at.z, -3, 1e-4);
}

TEST_F(Models, ThingsAreWornWhereTheyBelong) {
    const art::Still both = load({"back=fauna/beast"})->at("death", 0);
    ASSERT_EQ(both.faces.size(), 2u);
    // Corners 0 to 2 belong to the carrier, so 3 is the first of the prop.
    EXPECT_NEAR(both.corners[3].at.y, 1 + 1 + 1, 1e-4) << "bone, point and its own place";
    // "thin" names no mesh, so there is nothing to show.
    EXPECT_TRUE(load({"thin"})->at("idle", 0).faces.empty()) << "another variant";
    EXPECT_THROW(load({"back=fauna/nothing"}), std::runtime_error);
}

TEST_F(Models, BrokenFilesAreNamed) {
    const std::string path = folder + "/0ad/meshes/beast.dae.cached.pmd", good = art::readText(path);
    // These end in an empty file, inside the signature, twice where three vertices no longer fit,
    // and just before the last byte, the bone of the point.
    for (const size_t length : {size_t(0), size_t(3), size_t(20), size_t(60), good.size() - 1}) {
        std::ofstream(path, std::ios::binary | std::ios::trunc) << good.substr(0, length);
        EXPECT_THROW(load(), std::runtime_error) << length;
    }
}

TEST_F(Models, PackedTexturesAreRead) {
    Writer dds;
    // Height and width, one mipmap, and the format at byte 84; the padding fills the header up to
    // 128 bytes, where the pixels start.
    dds.text("DDS ", 12).put(4u).put(4u).text("", 8).put(1u).text("", 52).text("DXT5", 44);
    dds.put<uint8_t>(255).put<uint8_t>(0).text("", 6);                          // all opaque
    // Each pixel has two bits, the lowest first: the final 4 ends in 00, the first colour, and the
    // other pairs are 01, the second.
    dds.put<uint16_t>(0xf800).put<uint16_t>(0x001f).put<uint32_t>(0x55555554);  // one red, the others blue
    write("a.dds", dds.data);
    const auto texture = art::Texture::load(folder + "/a.dds");
    ASSERT_EQ(texture->width(), 4);
    // 0.125 and 0.625 are the middles of the first and third of four pixels, so no neighbour of
    // another colour should mix in.
    const auto red = texture->at(0.125f, 0.125f), blue = texture->at(0.625f, 0.625f);
    EXPECT_NEAR(red.r, 1, 0.01);
    EXPECT_NEAR(red.b, 0, 0.01);
    EXPECT_NEAR(red.a, 1, 0.01);
    EXPECT_NEAR(blue.b, 1, 0.01);
    EXPECT_THROW(art::Texture::load(folder + "/none.dds"), std::runtime_error);
}

}  // namespace
