#pragma once
#include <map>

#include "art/mesh/Model.h"

namespace art {

/// Where a bone is: turned by a quaternion, then moved.
struct Joint {
    Vec at;
    float x = 0, y = 0, z = 0, w = 1;
};

/// Somebody or something of 0ad: a mesh with bones, its motions, and what it carries.
class Actor : public Model {
public:
    static std::shared_ptr<const Actor> load(const std::string& folder, const std::string& name,
                                             const std::vector<std::string>& words);
    bool moves(const std::string& motion) const override;
    Still at(const std::string& motion, float moment) const override;
    float seconds(const std::string& motion) const override;

private:
    struct Vertex {
        Vec at, normal;
        float u, v, u2, v2;
        uint8_t bones[4];
        float weights[4];
    };
    struct Point {
        std::string name;
        Joint place;
        int bone;  // -1: the model itself
    };
    struct Body {
        std::vector<Vertex> vertices;
        std::vector<Still::Face> faces;
        std::vector<Joint> rest;
        std::vector<Point> points;
    };
    struct Motion {
        size_t bones = 0;
        float seconds = 0;
        std::vector<Joint> frames;  // frame by frame, all bones
    };
    struct Prop {
        std::string point;
        std::shared_ptr<const Actor> actor;
    };
    struct Choice;  // what the variants of an actor add up to

    static Body readBody(const std::string& path);
    static std::shared_ptr<const Motion> readMotion(const std::string& path);
    const Motion* motion(const std::string& name) const;
    void pose(Still& still, const Joint& place, const std::string& name, float moment, const Motion* carrier) const;

    Body body_;
    Coat coat_;
    std::map<std::string, std::shared_ptr<const Motion>> motions_;
    std::vector<Prop> props_;
};

}  // namespace art
