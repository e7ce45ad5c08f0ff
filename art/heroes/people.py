"""Somebody in a pose. Metres, z up; at rest people look to -y, so their left is +x."""
import numpy as np

import human as H
from ways import unit


def turn(axis, angle):
    """A turn by so many radians, counterclockwise for who looks against the axis."""
    x, y, z = unit(axis)
    k = np.array([[0, -z, y], [z, 0, -x], [-y, x, 0]])
    return np.eye(3) + np.sin(angle) * k + (1 - np.cos(angle)) * k @ k


def towards(a, b):
    """The shortest turn from one way to another."""
    a, b = unit(a), unit(b)
    axis = np.cross(a, b)
    return np.eye(3) if np.linalg.norm(axis) < 1e-6 else turn(axis, np.arctan2(np.linalg.norm(axis), a @ b))


def at(rotation, place=(0, 0, 0)):
    m = np.eye(4)
    m[:3, :3], m[:3, 3] = rotation, place
    return m


class Pose:
    """Turns of bones, each about its own joint, told in the axes of the resting body."""

    def __init__(self, rest):
        self.rest = rest  # corners of the resting body, in the scene
        self.turns = {}

    def joint(self, bone, end="head"):
        return self.rest[H.JOINTS[f"{bone}____{end}"]].mean(0)

    def turn(self, bone, axis, angle):
        self.turns[bone] = turn(axis, angle) @ self.turns.get(bone, np.eye(3))
        return self

    def frames(self, share=1.0):
        """Each bone's matrix from rest to pose; `share` of the way there."""
        out = {}
        for i, b in enumerate(H.BONES):
            if not b["name"].endswith("____head"):
                out[i] = out[b["parent"]]
                continue
            name = b["name"][:-8]
            m = out[b["parent"]] if b["parent"] >= 0 else np.eye(4)
            if name in self.turns:
                r, j = self.turns[name], self.joint(name)
                if share < 1:
                    angle = np.arccos(np.clip((np.trace(r) - 1) / 2, -1, 1))
                    if angle > 1e-6:
                        axis = np.array([r[2, 1] - r[1, 2], r[0, 2] - r[2, 0], r[1, 0] - r[0, 1]])
                        r = turn(axis, angle * share)
                m = m @ at(np.eye(3), j) @ at(r) @ at(np.eye(3), -j)
            out[i] = m
        return out

    def frame(self, bone):
        return self.frames()[H.BONE[bone]]

    def place(self, bone, end="head"):
        return (self.frame(bone) @ np.append(self.joint(bone, end), 1))[:3]

    def reach(self, side, wrist, elbow):
        """The arm on `side` ("L", "R") to a wrist's place; the elbow points to the way `elbow`."""
        upper, lower = f"upperarm01.{side}", f"lowerarm01.{side}"
        self.turns.pop(upper, None), self.turns.pop(lower, None)
        before = self.frame(upper)
        s, e, w = self.joint(upper), self.joint(lower), self.joint(f"wrist.{side}")
        goal = (np.linalg.inv(before) @ np.append(wrist, 1))[:3]
        pole = before[:3, :3].T @ np.asarray(elbow, float)
        a, b = np.linalg.norm(e - s), np.linalg.norm(w - e)
        far = goal - s
        d = min(np.linalg.norm(far), (a + b) * 0.995)
        far = unit(far)
        along = (a * a - b * b + d * d) / (2 * d)
        side_way = unit(pole - far * (pole @ far))
        new_e = s + far * along + side_way * np.sqrt(max(a * a - along * along, 0))
        r1 = towards(e - s, new_e - s)
        # the elbow bends in the plane of the arm, as a hinge does
        self.turns[upper] = r1
        r2 = towards(r1 @ (w - e), s + far * d - new_e)
        self.turns[lower] = r1.T @ r2 @ r1
        return self

    def hand(self, side, fingers, palm):
        """Where the fingers point and the palm looks."""
        wrist, mid, thumb = f"wrist.{side}", f"finger3-1.{side}", f"finger2-1.{side}"
        self.turns.pop(wrist, None), self.turns.pop(f"lowerarm02.{side}", None)
        f0 = unit(self.joint(mid) - self.joint(wrist))
        across = self.joint(thumb) - self.joint(f"finger5-1.{side}")
        p0 = unit(np.cross(f0, across)) * (1 if side == "L" else -1)  # out of the palm
        rest = np.stack([f0, p0, np.cross(f0, p0)], 1)
        f1 = unit(fingers)
        p1 = unit(np.asarray(palm, float) - f1 * (np.asarray(palm, float) @ f1))
        now = self.frame(f"lowerarm01.{side}")[:3, :3]
        r = now.T @ np.stack([f1, p1, np.cross(f1, p1)], 1) @ rest.T
        # half of the twist along the forearm is the forearm's own
        along = unit(self.joint(wrist) - self.joint(f"lowerarm01.{side}"))
        swing = towards(along, r @ along)
        twist = swing.T @ r
        angle = np.arctan2(np.array([twist[2, 1] - twist[1, 2], twist[0, 2] - twist[2, 0],
                                     twist[1, 0] - twist[0, 1]]) @ along / 2, (np.trace(twist) - 1) / 2)
        half = turn(along, angle * 0.6)
        self.turns[f"lowerarm02.{side}"] = half
        self.turns[wrist] = half.T @ r
        return self

    def curl(self, side, **fingers):
        """How far fingers bend, 0 to 1: thumb, index, middle, ring, little; `shut`: how close they lie together."""
        shut = fingers.pop("shut", 0)
        wrist, mid = self.joint(f"wrist.{side}"), self.joint(f"finger3-1.{side}")
        across = unit(self.joint(f"finger2-1.{side}") - self.joint(f"finger5-1.{side}"))
        f0 = unit(mid - wrist)
        palm = unit(np.cross(f0, across)) * (1 if side == "L" else -1)
        for i, name in enumerate(("thumb", "index", "middle", "ring", "little"), 1):
            much = fingers.get(name, fingers.get("all", 0))
            for k, most in zip((1, 2, 3), (0.5, 0.6, 0.7) if i == 1 else (1.35, 1.55, 1.0)):
                bone = f"finger{i}-{k}.{side}"
                way = unit(self.joint(bone, "tail") - self.joint(bone))
                toward = palm if i > 1 else unit(palm + 0.9 * (self.joint(f"finger5-1.{side}") - self.joint(bone)) /
                                                 np.linalg.norm(self.joint(f"finger5-1.{side}") - self.joint(bone)))
                goal = way
                if i > 1 and k == 1:  # toward the middle finger, as far out of the hand as before
                    beside = unit(f0 + across * 0.32 * (i - 3))
                    goal = unit((1 - shut) * way + shut * unit(beside + palm * ((way - beside) @ palm)))
                self.turns[bone] = turn(np.cross(goal, toward), most * much) @ towards(way, goal)
        return self

    def tunnel(self, side):
        """Middles of the four bent fingers, between which something may be held."""
        return np.array([np.mean([self.place(f"finger{i}-{k}.{side}") for k in (1, 2, 3)] +
                                 [self.place(f"finger{i}-3.{side}", "tail")], 0) for i in (2, 3, 4, 5)])

    def hold(self, side, fingers, palm, along, **bent):
        """A fist around something that points `along`; the hand turns as far as it must."""
        for _ in range(4):
            self.hand(side, fingers, palm).curl(side, **bent)
            inside = self.tunnel(side)
            turned = towards(inside[0] - inside[-1], along)
            fingers, palm = turned @ fingers, turned @ palm
        return self

    def corners(self, share=1.0):
        frames = self.frames(share)
        m = np.stack([frames[i] for i in range(len(H.BONES))])
        p = np.concatenate([self.rest, np.ones((len(self.rest), 1))], 1)
        return np.einsum("vk,vkij,vj->vi", H.PULL, m[H.PULLED_BY], p)[:, :3]


class Person:
    """`rest` and `v` are the corners of the whole base body (hidden helpers too), resting and posed; `head` is the matrix
    that takes what was built on the resting head, in the scene, to the posed one."""

    def __init__(self, sex, traits, pose=None, fair=None, **kinds):
        self.sex, self.traits = sex, traits
        self.shape = H.fairer(H.body(sex, traits, **kinds), **(fair or {}))
        self.rest = H.to_scene(self.shape)
        self.pose = Pose(self.rest)
        if pose:
            pose(self.pose)
        self.v = self.pose.corners()
        self.head = self.pose.frame("head")

    def at_rest(self, joint, end="head"):
        return self.pose.joint(joint, end)

    def joint(self, joint, end="head"):
        return self.pose.place(joint, end)

    def corners(self, part="body"):
        """Which corners a part has."""
        kind = H.PARTS.index(part)
        return np.unique(np.concatenate([f[0] for f in H.FACES if f[2] == kind]))
