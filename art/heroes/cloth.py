"""Robes cut flat, as real ones are, put on the body with its arms spread, and draped while it moves into its pose."""
import ctypes

import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree
from mathutils.geometry import delaunay_2d_cdt
from mathutils.kdtree import KDTree

import human as H
import native
from people import Pose, towards, turn
from ways import unit

# ---- the body on its way from spread arms to its pose

def spread(rest):
    """Arms to the sides, a little down."""
    p = Pose(rest)
    for side, x in (("L", 1), ("R", -1)):
        s, e, w = (p.joint(j) for j in (f"upperarm01.{side}", f"lowerarm01.{side}", f"wrist.{side}"))
        way = unit((x, 0, -0.12))
        up = towards(e - s, way)
        p.turns[f"upperarm01.{side}"] = up
        p.turns[f"lowerarm01.{side}"] = up.T @ towards(up @ (w - e), way) @ up
    return p


def between(a, b, share):
    """A pose on the way from one to another."""
    p = Pose(a.rest)
    for bone in {**a.turns, **b.turns}:
        r0, r1 = a.turns.get(bone, np.eye(3)), b.turns.get(bone, np.eye(3))
        r = r0.T @ r1
        angle = np.arccos(np.clip((np.trace(r) - 1) / 2, -1, 1))
        axis = np.array([r[2, 1] - r[1, 2], r[0, 2] - r[2, 0], r[1, 0] - r[0, 1]])
        p.turns[bone] = r0 @ turn(axis, angle * share) if angle > 1e-6 else r1
    return p


class Skin:
    """Moves points as the skin next to them moves."""

    def __init__(self, start, corners, points, near=12):
        tree = KDTree(len(corners))
        for i in corners:
            tree.insert(start[0][i], int(i))
        tree.balance()
        bones = len(H.BONES)
        self.weights = np.zeros((len(points), bones))
        for k, p in enumerate(points):
            for _, i, d in tree.find_n(p, near):
                np.add.at(self.weights[k], H.PULLED_BY[i], H.PULL[i] / (d + 0.01))
        self.weights /= self.weights.sum(1, keepdims=True)
        self.back = [np.linalg.inv(start[1][i]) for i in range(bones)]
        self.points = np.concatenate([points, np.ones((len(points), 1))], 1)

    def __call__(self, frames):
        m = np.stack([frames[i] @ b for i, b in enumerate(self.back)])
        m = (self.weights @ m.reshape(len(m), 16)).reshape(-1, 4, 4)
        return (m @ self.points[:, :, None])[:, :3, 0]


# ---- cutting

def resample(line, step):
    line = np.asarray(line, float)
    far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(line, axis=0), axis=1))])
    at = np.linspace(0, far[-1], max(int(round(far[-1] / step)), 1) + 1)
    return np.stack([np.interp(at, far, line[:, i]) for i in range(line.shape[1])], 1)


def sheet(outline, step):
    """Triangles that fill an outline; its own corners come first."""
    n = len(outline)
    low, high = outline.min(0), outline.max(0)
    rows = np.arange(low[1], high[1], step * 0.866)
    grid = np.concatenate([np.stack([np.arange(low[0], high[0], step) + (k % 2) * step / 2,
                                     np.full(len(np.arange(low[0], high[0], step)), z)], 1) for k, z in enumerate(rows)])
    a, b = outline, np.roll(outline, -1, 0)
    inside = np.zeros(len(grid), bool)
    near = np.full(len(grid), 1e9)
    for p, q in zip(a, b):
        cross = (p[1] > grid[:, 1]) != (q[1] > grid[:, 1])
        with np.errstate(divide="ignore", invalid="ignore"):
            inside ^= cross & (grid[:, 0] < (q[0] - p[0]) * (grid[:, 1] - p[1]) / (q[1] - p[1]) + p[0])
        t = np.clip(((grid - p) @ (q - p)) / max((q - p) @ (q - p), 1e-12), 0, 1)
        near = np.minimum(near, np.linalg.norm(grid - p - t[:, None] * (q - p), axis=1))
    points = np.concatenate([outline, grid[inside & (near > step * 0.6)]])
    out, _, faces, origin, _, _ = delaunay_2d_cdt([Vector(p) for p in points], [], [list(range(n))], 1, 1e-7)
    name = [o[0] for o in origin]
    return points, np.array([[name[c] for c in f] for f in faces])


class Relief:
    """How far the spread body reaches to the front and to the back, over the plane of the cut."""
    CELL = 0.01

    def __init__(self, v):
        c = self.CELL
        self.low = np.array([-0.9, -0.9])
        n = (180, 180)
        front, back = np.full(n, 9.0), np.full(n, -9.0)
        i = ((v[:, [0, 2]] - self.low) / c).astype(int)
        ok = (i >= 0).all(1) & (i < 180).all(1)
        np.minimum.at(front, (i[ok, 0], i[ok, 1]), v[ok, 1])
        np.maximum.at(back, (i[ok, 0], i[ok, 1]), v[ok, 1])
        known = front < 5
        mid = np.where(known, (front + back) / 2, 0)
        half = np.where(known, (back - front) / 2, 0)
        mid = np.where(known, mid, mid[known].mean())
        for _ in range(300):
            around = sum(np.roll(mid, s, a) for a in (0, 1) for s in (1, -1)) / 4
            mid = np.where(known, mid * 0.7 + around * 0.3, around)
        for _ in range(2):
            half = np.max([np.roll(half, s, a) for a in (0, 1) for s in (-1, 0, 1)], 0)
        for _ in range(3):
            half = sum(np.roll(half, s, a) for a in (0, 1) for s in (-1, 0, 1)) / 6
        self.mid, self.half = mid, half

    def __call__(self, p):
        q = (p - self.low) / self.CELL - 0.5
        i = np.clip(q.astype(int), 0, 178)
        f = q - i
        return [sum(m[i[:, 0] + a, i[:, 1] + b] * (f[:, 0] if a else 1 - f[:, 0]) * (f[:, 1] if b else 1 - f[:, 1])
                    for a in (0, 1) for b in (0, 1)) for m in (self.mid, self.half)]


class Robe:
    """Front and back joined along shoulders, sleeves and sides; `flat` is each corner's place in the cut."""
    KEPT = ("flat", "side", "faces", "uv", "edge", "mouth")

    def __init__(self, v, skin, cut, step, layer):
        x = v[skin]
        x = x[x[:, 2] < 0.47 + cut.get("rise", 0)]  # without the head
        bins = np.arange(0.08, 0.56, 0.02)
        tops = np.array([x[np.abs(np.abs(x[:, 0]) - a) < 0.012][:, 2].max() for a in bins])
        tops = np.convolve(np.pad(tops, 2, "edge"), np.ones(5) / 5, "valid")
        top = lambda a: np.interp(a, bins, tops) + 0.013 + 0.006 * layer
        neck, deep, cuff, side, root = (cut[k] for k in ("neck", "deep", "cuff", "side", "root"))
        shoulder = [(a, top(a)) for a in np.linspace(neck, cuff, 30)]
        far, high = shoulder[-1]
        mouth = [(far, high), (far + cut["flare"], high - cut["hang"])]
        wider = cut.get("narrow", 0)  # how much farther out than the shoulder's a sleeve begins to widen
        p = np.array([mouth[1], (0.43 + wider, high - cut["hang"] * cut["belly"]), (0.30 + wider, root - 0.01), (side, root)])
        t = np.linspace(0, 1, 30)[:, None]
        under = (1 - t) ** 3 * p[0] + 3 * t * (1 - t) ** 2 * p[1] + 3 * t * t * (1 - t) * p[2] + t ** 3 * p[3]
        under = [*under, (cut["slim"], cut["waist"]), (cut["skirt"], cut["hem"])]
        s, m, u = resample(shoulder, step), resample(mouth, step), resample(under, step)
        self.mouth = m
        flip = lambda line: line[::-1] * (-1, 1)
        high = s[0][1]
        nape = resample([(neck * np.cos(a), high + cut["nape"] * np.sin(a)) for a in np.linspace(np.pi, 0, 13)], step)
        if cut.get("open"):  # the front hangs open
            self.edge = resample([s[0], (neck * 0.95, high - 0.07), (cut["open"], cut["waist"]),
                                  (cut["open"] + 0.02, cut["hem"])], step)
            hem = resample([u[-1], self.edge[-1]], step)
            half = np.concatenate([s[:-1], m[:-1], u[:-1], hem[:-1], self.edge[::-1][:-1]])
            fronts = [half, flip(half)]
        else:
            self.edge = resample([s[0], (neck * 0.60, deep + (high - deep) * 0.42), (0, deep)], step)
            hem = resample([u[-1], u[-1] * (-1, 1)], step)
            fronts = [np.concatenate([s[:-1], m[:-1], u[:-1], hem[:-1], flip(u)[:-1], flip(m)[:-1], flip(s)[:-1],
                                      (self.edge * (-1, 1))[:-1], self.edge[::-1][:-1]])]
        hem = resample([u[-1], u[-1] * (-1, 1)], step)
        back = np.concatenate([s[:-1], m[:-1], u[:-1], hem[:-1], flip(u)[:-1], flip(m)[:-1], flip(s)[:-1], nape[:-1]])
        seam = np.concatenate([s, u, flip(s), flip(u)])
        sewn = {tuple(q) for q in seam.round(6).tolist()}
        name, flat, sides, faces = {}, [], [], []
        for way, outline in [(-1, f) for f in fronts] + [(1, back)]:
            points, triangles = sheet(outline, step)
            new = []
            for q, key in zip(points, points.round(6).tolist()):
                key = tuple(key)
                if key in sewn and key in name:
                    new.append(name[key])
                    continue
                if key in sewn:
                    name[key] = len(flat)
                new.append(len(flat))
                flat.append(q), sides.append(0 if key in sewn else way)
            faces.append(np.array(new)[triangles][:, ::-way])
        self.flat, self.side = np.array(flat), np.array(sides)
        self.faces, self.cut = np.concatenate(faces), cut
        self.uv, self.unfolded = self.flat[self.faces], self.flat
        # puffed up around the body
        mid, half = Relief(x)(self.flat)
        far = np.array([np.linalg.norm(seam - p, axis=1).min() for p in self.flat])
        puff = np.sqrt(np.clip(far / 0.03, 0, 1))
        loose = 0.20 * np.maximum(0.10 - self.flat[:, 1], 0) * (np.abs(self.flat[:, 0]) < 0.3)  # over the skirt
        deep = (half + 0.012 + 0.008 * layer + loose) * puff
        self.v = np.stack([self.flat[:, 0], mid + self.side * deep, self.flat[:, 1]], 1)
        self.apart = np.stack([self.flat[:, 0], self.side * far + 5 * layer, self.flat[:, 1]], 1)

    def near_edge(self, far):
        """Corners at the front's edge."""
        e = np.concatenate([self.edge, self.edge * (-1, 1)])
        return (np.linalg.norm(self.flat[:, None] - e[None], axis=2).min(1) < far) & (self.side <= 0)


class Skirt:
    """A wide cloth sewn to a tube and gathered at its top."""

    def __init__(self, waist, cut, step, layer):
        wide, low, high = cut["wide"] / 2, cut["hem"], cut["top"]
        rim = [(wide, high), (wide, low), (-wide, low), (-wide, high), (wide, high)]
        points, self.faces = sheet(np.concatenate([resample([a, b], step)[:-1] for a, b in zip(rim, rim[1:])]), step)
        seam = {z: i for i, (x, z) in enumerate(points.round(6).tolist()) if x > wide - 1e-6}
        keep, name = np.ones(len(points), bool), np.arange(len(points))
        for i, (x, z) in enumerate(points.round(6).tolist()):
            if x < 1e-6 - wide:
                keep[i], name[i] = False, seam[z]
        new = np.cumsum(keep) - 1
        self.uv = points[self.faces]
        self.faces = new[name[self.faces]]
        self.flat, self.cut, self.side = points[keep], cut, np.full(keep.sum(), -1)
        self.edge = self.mouth = np.zeros((2, 2))
        x, z = self.flat.T
        share = np.mod(0.75 + x / (2 * wide), 1)  # its middle is in front, its seam behind
        pleat = 0.006 * np.sin(share * 2 * np.pi * 42 + 2 * np.sin(share * 19))
        out = 0.013 + 0.003 * layer + pleat + 0.10 * np.maximum(high - 0.03 - z, 0)
        self.v = waist(share, np.maximum(z, waist.levels[0]), out)
        self.v[:, 2] = z
        a = x / wide * np.pi
        self.apart = np.column_stack([np.sin(a) * wide / np.pi, np.cos(a) * wide / np.pi + 5 * layer, z])
        self.belt, self.unfolded = z > high - 0.035, self.apart


def gathered(robe, waist, layer):
    """The girdle gathers the cloth: its part of the robe goes around the waist in small folds."""
    cut = robe.cut
    part = np.abs(robe.flat[:, 1] - cut["waist"]) < cut["girdle"] / 2
    part &= np.abs(robe.flat[:, 0]) < cut["slim"] + 0.06
    h = robe.flat[part, 1]
    wide = np.where(h > cut["waist"], np.interp(h, [cut["waist"], cut["root"]], [cut["slim"], cut["side"]]),
                    np.interp(h, [cut["hem"], cut["waist"]], [cut["skirt"], cut["slim"]]))
    share = (1 - np.clip(robe.flat[part, 0] / wide, -1, 1)) / 4  # the way around, from the left side over the back
    share = np.where(robe.side[part] <= 0, 1 - share, share)
    fold = 0.006 + 0.003 * layer + 0.004 * np.sin(share * 2 * np.pi * 34 + 2 * np.sin(share * 23 + layer))
    out = robe.v.copy()
    out[part] = waist(share, h, fold)
    return part, out


class Waist:
    """Places around the spread body's waist, as a taut string would find them."""

    def __init__(self, tree, low=-0.02, high=0.21):
        ways = np.linspace(0, 2 * np.pi, 97)[:-1]
        self.levels = np.linspace(low, high, 15)
        self.lines = []
        for z in self.levels:
            r = []
            for a in ways:
                way = Vector((np.cos(a), np.sin(a), 0))
                p = tree.ray_cast(Vector((0, 0, z)) + way * 0.5, -way)[0]
                r.append(np.hypot(p.x, p.y))
            r = np.max([np.roll(r, s) for s in range(-4, 5)], 0)
            for _ in range(20):
                r = (np.roll(r, 1) + np.roll(r, -1) + r) / 3
            line = np.stack([r * np.cos(ways), r * np.sin(ways)], 1)
            line = np.concatenate([line, line[:1]])
            far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(line, axis=0), axis=1))])
            self.lines.append(np.stack([np.interp(np.linspace(0, 1, 201), far / far[-1], line[:, i]) for i in (0, 1)], 1))
        self.lines = np.array(self.lines)

    def __call__(self, share, z, out):
        """`share` of the way around, from the left side over the back."""
        k = np.clip((z - self.levels[0]) / (self.levels[1] - self.levels[0]), 0, 13.999)
        s = np.clip(share * 200, 0, 199.999)
        i, j = k.astype(int), s.astype(int)
        a, b = (k - i)[:, None], (s - j)[:, None]
        p = (self.lines[i, j] * (1 - b) + self.lines[i, j + 1] * b) * (1 - a) \
            + (self.lines[i + 1, j] * (1 - b) + self.lines[i + 1, j + 1] * b) * a
        p *= 1 + (out / np.linalg.norm(p, axis=1))[:, None]
        return np.column_stack([p, z])


# ---- draping

_ptr, _int, _num = ctypes.c_void_p, ctypes.c_int, ctypes.c_double


class _Cloth(ctypes.Structure):
    _fields_ = [(k, _int) for k in ("points", "threads", "faces")] + [
        (k, _ptr) for k in ("x", "v", "apart", "loose", "thread", "rest", "soft", "face")]


class _Body(ctypes.Structure):
    _fields_ = [("spots", _int)] + [(k, _ptr) for k in ("before", "after", "way")]


class _Air(ctypes.Structure):
    _fields_ = [("wind", _num * 3)] + [(k, _num) for k in ("drag", "still", "grip", "thick", "gap", "fall", "time")] + [
        ("steps", _int)]


class Cloth:
    """Points joined by threads, as long as in the cloth when it was cut: `flat`. `apart` tells which are neighbours."""

    def __init__(self, x, faces, flat, apart, bend, hold):
        edge = {}
        for f in faces.tolist():
            for i in range(3):
                a, b, c = f[i], f[(i + 1) % 3], f[(i + 2) % 3]
                edge.setdefault((min(a, b), max(a, b)), []).append(c)
        pairs = [(a, b, 0.0) for a, b in edge]
        pairs += [(c[0], c[1], bend) for c in edge.values() if len(c) == 2 and c[0] != c[1]]
        ends = np.array([p[:2] for p in pairs], np.int32)
        soft = np.array([p[2] for p in pairs])
        self.x = np.ascontiguousarray(x, float).copy()
        self.held = [np.zeros_like(self.x), np.ascontiguousarray(apart, float), 1.0 - hold, ends,
                     np.linalg.norm(flat[ends[:, 0]] - flat[ends[:, 1]], axis=1), soft,
                     np.ascontiguousarray(faces, np.int32)]
        self.c = _Cloth(len(x), len(ends), len(faces), self.x.ctypes.data, *(a.ctypes.data for a in self.held))
        self.solve = native.built("cloth").cloth_frame

    def hold(self, which):
        self.held[2][:] = 1 - which

    def frame(self, bodies, pins, wind, **air):
        """A film's picture later. `bodies`: middles of their faces, before and after, and where these look to."""
        kept = [[np.ascontiguousarray(a, float) for a in body] for body in bodies]
        pins = np.ascontiguousarray(pins, float)
        below = (_Body * len(kept))(*(_Body(len(k[0]), *(a.ctypes.data for a in k)) for k in kept))
        how = dict(drag=3.0, still=0.002, grip=0.5, thick=0.006, gap=0.005, fall=9.8, time=1 / 24, steps=50)
        how.update(air)
        self.solve(ctypes.byref(self.c), below, len(kept), _ptr(pins.ctypes.data),
                   ctypes.byref(_Air((_num * 3)(*wind), **how)))


def outward(v, faces):
    n = np.cross(v[faces[:, 2]] - v[faces[:, 0]], v[faces[:, -1]] - v[faces[:, 1]])
    return n / np.maximum(np.linalg.norm(n, axis=1, keepdims=True), 1e-12)


class Stand:
    """The spread body: what robes are put upon, and how they follow it."""

    def __init__(self, person):
        self.person, self.skin = person, person.corners()
        self.pose = spread(person.rest)
        self.v, self.frames = self.pose.corners(), self.pose.frames()
        self.faces = np.array([f[0] for f in H.FACES if f[2] == H.PARTS.index("body")])
        self.tree = BVHTree.FromPolygons(self.v.tolist(), self.faces.tolist())

    def follow(self, points):
        return Skin((self.v, self.frames), self.skin, points)


def held(r, stand, waist, layer, below):
    """Where the girdle brings the robe, and which corners are held: while it is put on, and when it is worn."""
    cut = r.cut
    for _ in range(3):  # nothing starts inside the body or what it wears
        for tree, least in [(stand.tree, 0.007 + 0.004 * layer)] + [(b, 0.006) for b in below]:
            for k, p in enumerate(r.v):
                q, n, _, d = tree.find_nearest(Vector(p))
                if (Vector(p) - q).dot(n) < least and d < 0.08:
                    r.v[k] = q + n * (least + 0.001)
    belt, belted = gathered(r, waist, layer)
    if cut.get("open"):
        belt, belted = np.zeros(len(r.v), bool), r.v
    high = r.edge[0][1]
    nape = (np.abs(r.flat[:, 0]) < cut["neck"]) & (r.side > 0) & (r.flat[:, 1] > high - 0.01)
    edge = r.near_edge(cut["step"] * 0.7) & (r.flat[:, 1] > cut["deep"] - 0.01)
    cuff = np.abs(r.flat[:, 0]) > cut["cuff"] - 0.012 if cut.get("fit") else np.zeros(len(r.v), bool)
    return (belted, belt | nape & (np.abs(r.flat[:, 0]) < 0.04) | edge & (r.flat[:, 1] < high - 0.05),
            belt | nape | edge | cuff)


def drape(person, cuts, gather=10, rest=8, move=45, settle=25, wind=(0, 0, 0)):
    """The robes, the innermost first, and where their corners hang on the posed body."""
    stand = Stand(person)
    waist = Waist(stand.tree)
    shares = [np.clip((f - gather - rest) / move, 0, 1) for f in range(gather + rest + move + settle + 1)]
    poses = [between(stand.pose, person.pose, s * s * (3 - 2 * s)) for s in shares]
    corners = [stand.v if s == 0 else p.corners() for s, p in zip(shares, poses)]
    films = [(stand.faces, corners)]  # what lies below: the body, then each robe
    robes = []
    for layer, cut in enumerate(cuts):
        step = cut["step"]
        if "top" in cut:
            r = Skirt(waist, cut, step, layer)
            belted, first = r.v, r.belt
            later = first
        else:
            r = Robe(stand.v, stand.skin, cut, step, layer)
            below = [BVHTree.FromPolygons(v[0].tolist(), f.tolist()) for f, v in films[1:]] if cut.get("open") else []
            belted, first, later = held(r, stand, waist, layer, below)
        cloth = Cloth(r.v, r.faces, r.unfolded, r.apart, cut["bend"], first.astype(float))
        film, follow = [cloth.x.copy()], None
        for f in range(1, len(shares)):
            if shares[f] > 0 and not follow:  # the collar stays where it has come to lie
                follow = stand.follow(cloth.x)
                cloth.hold(later.astype(float))
            t = min(f / gather, 1)
            goal = follow(poses[f].frames()) if follow else r.v * (1 - t) + belted * t
            bodies = [(v[f - 1][k].mean(1), v[f][k].mean(1), outward(v[f - 1], k)) for k, v in films]
            cloth.frame(bodies, goal, wind, thick=step * 0.95, still=0.001 if shares[f] < 1 else 0.003)
            film.append(cloth.x.copy())
        films.append((r.faces, film))
        robes.append(r)
    return robes, [film[-1] for _, film in films[1:]]
