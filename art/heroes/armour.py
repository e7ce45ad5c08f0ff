"""What the warrior wears: a general's armour of dark steel, red lacquer and gold, over red cloth."""
import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree

import beasts
import hair
import human as H
from forge import TAU, Work, ball, curve, frame, grid, horn, lathe, moved, scroll, stuff_of, tube
from ways import smoothly, unit

SPINE = ("root", "spine04", "spine03", "spine02", "spine01", "neck01")


def _limbs():
    """How much each corner of the body belongs to each arm."""
    out = {}
    for side in "LR":
        own = [i for n, i in H.BONE.items() if n.endswith("." + side) and n.startswith(("upperarm", "lowerarm", "wrist", "finger",
                                                                             "metacarpal"))]
        out[side] = (H.PULL * np.isin(H.PULLED_BY, own)).sum(1)
    return out


ARMS = _limbs()


def _tree(corners, keep):
    faces = [f[0] for f in H.FACES if f[2] == 0 and keep[f[0]].all()]
    return BVHTree.FromPolygons(corners.tolist(), [list(map(int, f)) for f in faces])


def _soft(r, n):
    for _ in range(n):
        r = (r + 0.5 * np.roll(r, 1, 1) + 0.5 * np.roll(r, -1, 1)) / 2
        e = np.concatenate([r[:1], r, r[-1:]])
        r = (e[1:-1] + 0.5 * e[:-2] + 0.5 * e[2:]) / 2
    return r


class Surface:
    """Places around a part of the body: `a` is the angle around it, `h` how far along, `off` how far out."""

    def measure(self, tree, low, high, start, way, soft=6):
        self.low, self.high, n, m = low, high, 40, 96
        r = np.full((n, m), np.nan)
        for i, h in enumerate(np.linspace(low, high, n)):
            for j, a in enumerate(np.arange(m) * TAU / m):
                hit = tree.ray_cast(Vector(start(h)), Vector(way(a, h)), 0.4)
                if hit[0] is not None:
                    r[i, j] = hit[3]
        for row in r:  # where an arm was, the way is bridged
            known = np.flatnonzero(~np.isnan(row))
            if len(known):
                x = np.concatenate([known - m, known, known + m])
                row[:] = np.interp(np.arange(m), x, np.tile(row[known], 3))
        known = np.flatnonzero(~np.isnan(r[:, 0]))
        r = r[np.clip(np.arange(n), known.min(), known.max())]
        wide = np.maximum.reduce([np.roll(r, k, 1) for k in (-2, -1, 0, 1, 2)])
        self.r = _soft(0.5 * (r + wide), soft)

    def far(self, a, h):
        n, m = self.r.shape
        y = np.clip((h - self.low) / (self.high - self.low) * (n - 1), 0, n - 1.001)
        x = np.mod(a, TAU) / TAU * m
        i, j = y.astype(int), x.astype(int) % m
        y, x, k = y - i, x - np.floor(x), (j + 1) % m
        low, high = (self.r[n, j] * (1 - x) + self.r[n, k] * x for n in (i, i + 1))
        return low * (1 - y) + high * y

    def frames(self, a, h, off=0.0):
        """Matrices there: x across, y up along the surface, z out of it."""
        a, h, off = np.broadcast_arrays(np.asarray(a, float), np.asarray(h, float), np.asarray(off, float))
        p, e = self(a, h, off), 0.004
        x = unit(self(a + e / 0.12, h, off) - self(a - e / 0.12, h, off))
        y = self(a, h + e, off) - self(a, h - e, off)
        z = unit(np.cross(x, y))
        m = np.zeros((*p.shape[:-1], 4, 4))
        m[..., :3, 0], m[..., :3, 1], m[..., :3, 2], m[..., :3, 3], m[..., 3, 3] = x, np.cross(z, x), z, p, 1
        return m


class Trunk(Surface):
    """`a` is 0 in front and grows to his left, `h` is the height at rest."""

    def __init__(self, person):
        self.person = person
        free = 1 - ARMS["L"] - ARMS["R"]
        self.measure(_tree(person.rest, free > 0.35), -0.16, 0.56, lambda h: (0, 0.0, h),
                     lambda a, h: (np.sin(a), -np.cos(a), 0), 4)
        frames = person.pose.frames()
        self.heights = [person.at_rest(b)[2] for b in SPINE[1:]] + [0.60]
        self.heights = np.array([0.0] + [0.5 * (a + b) for a, b in zip(self.heights[:-1], self.heights[1:])])
        self.bones = np.stack([frames[H.BONE[b]] for b in SPINE])

    def __call__(self, a, h, off=0.0):
        a, h, off = np.broadcast_arrays(np.asarray(a, float), np.asarray(h, float), np.asarray(off, float))
        r = self.far(a, h) + off
        return self.carry(np.stack([r * np.sin(a), -r * np.cos(a), h], -1))

    def carry(self, p):
        """From the resting body to the posed one."""
        k = np.clip(np.interp(p[..., 2], self.heights, np.arange(len(SPINE))), 0, len(SPINE) - 1.001)
        i = k.astype(int)
        t = (k - i)[..., None, None]
        m = self.bones[i] * (1 - t) + self.bones[i + 1] * t
        return np.einsum("...ij,...j->...i", m[..., :3, :3], p) + m[..., :3, 3]


class Limb(Surface):
    """Around a posed bone of an arm: `a` is 0 outside and grows to the front, `h` runs from 0 to 1 along it."""

    def __init__(self, person, side, start, end):
        self.side = 1 if side == "L" else -1
        self.p, self.q = person.joint(start), person.joint(end)
        along = unit(self.q - self.p)
        out = person.joint("upperarm01." + side) - person.joint("spine01")
        out = unit(out * (1, 1, 0) + (0, 0, 0.04))
        self.out = unit(out - along * (out @ along))
        self.front = np.cross(self.out, along) * -self.side
        self.along = along
        way = lambda a, h: np.cos(a) * self.out + np.sin(a) * self.front
        self.measure(_tree(person.v, ARMS[side] > 0.5), 0.0, 1.0, lambda h: self.p + h * (self.q - self.p), way, 4)

    def __call__(self, a, h, off=0.0):
        a, h, off = np.broadcast_arrays(np.asarray(a, float), np.asarray(h, float), np.asarray(off, float))
        r = (self.far(a, np.clip(h, 0.02, 0.98)) + off)[..., None]
        return (self.p + h[..., None] * (self.q - self.p) +
                r * (np.cos(a)[..., None] * self.out + np.sin(a)[..., None] * self.front))

    def frames(self, a, h, off=0.0):
        m = super().frames(a, h, off)
        flip = np.sign(np.einsum("...i,...i->...", m[..., :3, 2], self(a, h, np.asarray(off) + 0.01) - self(a, h, off)))
        m[..., :3, 0] *= flip[..., None]  # y runs to the hand; z out of the arm on both sides
        m[..., :3, 2] *= flip[..., None]
        return m


class Mantle(Surface):
    """What lies over both shoulders: `a` is 0 in front and grows to his left, `h` is how far from the neck, negative."""
    STEP = 0.004

    def __init__(self, person):
        tree, neck = _tree(person.v, person.rest[:, 2] < person.at_rest("neck01")[2] + 0.03), person.joint("neck01")
        self.turned = np.arctan2(*(person.pose.frame("spine01")[:2, 1] * (-1, 1)))
        far, n = np.arange(0.050, 0.30, self.STEP), 96
        ways = np.stack([self.way(a) for a in np.arange(n) * TAU / n])
        z = np.full((len(far), n), neck[2] - 0.4)
        z[0] = neck[2]
        for i, d in enumerate(far):
            for j, way in enumerate(ways):
                hit = tree.ray_cast(Vector(neck + d * way + (0, 0, 0.06)), Vector((0, 0, -1.0)), 0.4)[0]
                z[i, j] = hit[2] if hit else z[i, j]
        z = np.minimum(z, neck[2] + 0.010 - 0.020 * np.cos(np.arange(n) * TAU / n))  # the throat stays free
        for i in range(1, len(far)):  # leather and steel fall no steeper
            z[i] = np.maximum(z[i], z[i - 1] - 0.012)
        p = neck * (1, 1, 0) + far[:, None, None] * ways + _soft(z, 6)[..., None] * (0, 0, 1)
        gone = np.concatenate([np.zeros((1, n)), np.linalg.norm(np.diff(p, axis=0), axis=2).cumsum(0)])
        s = np.arange(0, 0.26, self.STEP)
        self.p = np.stack([np.stack([np.interp(s, gone[:, j], p[:, j, k]) for k in range(3)], 1) for j in range(n)], 1)
        around = np.roll(self.p, -1, 1) - np.roll(self.p, 1, 1)
        self.out = unit(np.cross(np.gradient(self.p, axis=0), around))

    def way(self, a):
        return np.array([np.sin(a + self.turned), -np.cos(a + self.turned), 0])

    def __call__(self, a, h, off=0.0):
        a, h, off = np.broadcast_arrays(np.asarray(a, float), np.asarray(h, float), np.asarray(off, float))
        n, m = self.p.shape[:2]
        y, x = np.clip(-h / self.STEP, 0, n - 1.001), np.mod(a, TAU) / TAU * m
        i, j = y.astype(int), x.astype(int) % m
        y, x, k = (y - i)[..., None], (x - np.floor(x))[..., None], (j + 1) % m
        at = lambda g: (g[i, j] * (1 - x) + g[i, k] * x) * (1 - y) + (g[i + 1, j] * (1 - x) + g[i + 1, k] * x) * y
        return at(self.p) + at(self.out) * off[..., None]


def plate(work, surface, where, n, m, stuff, off, rim=0.0028, edge="gold", beads=None):
    """`where` takes u and v from 0 to 1 to angle and height. A plate with a rolled edge of gold around it."""
    u, v = np.meshgrid(np.linspace(0, 1, n), np.linspace(0, 1, m))
    a, h = where(u, v)
    work.add(grid(surface(a, h, off)), stuff)
    if rim:
        t, o = np.linspace(0, 1, 60), np.zeros(60)
        for uu, vv in ((t, o), (t, o + 1), (o, t), (o + 1, t)):
            a, h = where(uu, vv)
            p = surface(a, h, off)
            work.add(tube(p, rim, 8), edge)
            if beads:
                b = curve(p, max(3, int(np.linalg.norm(np.diff(p, axis=0), axis=1).sum() / beads)))
                work.many(Work("bead").add(ball((0, 0, 0), rim * 1.35, 8), edge), [frame(q, *np.eye(3)) for q in b])


def wire(work, surface, a, h, off, radius, stuff="gold", flat=0.7):
    """Gold that was soldered on, along a way over the surface."""
    m = surface.frames(a, h, off)
    work.add(tube(m[:, :3, 3], radius, 8, m[:, :3, 2], flat), stuff)


def vine(work, surface, line, n, size, off, radius=0.0020, hand=1):
    """A stem that winds along a way, with curls and leaves at each of its turns. `line` takes 0 to 1 to angle and height;
    `size` in metres."""
    t = np.linspace(0, 1, 24 * n)
    m = surface.frames(*line(t), off)
    p, out = m[:, :3, 3], m[:, :3, 2]
    side = unit(np.cross(out, np.gradient(p, axis=0)))
    p = p + side * (hand * 0.22 * size * np.sin(np.pi * n * t))[:, None]
    work.add(tube(p, radius * np.linspace(1.15, 0.75, len(t)), 8, out, 0.8), "gold")
    for i in range(n):
        k = int((i + 0.15) / n * len(t))
        way = hand * (1 if i % 2 else -1)
        x = unit(p[min(k + 1, len(p) - 1)] - p[k])
        y = np.cross(out[k], x)
        curl = scroll(1.45, 34, size * (1 - 0.25 * i / n), way)
        q = p[k] + curl[:, :1] * x + curl[:, 1:] * y
        work.add(tube(q, radius * np.linspace(1.0, 0.85, 34), 8, out[k], 0.8), "gold")
        work.add(ball(q[-1], radius * 1.7, 10), "gold")
        for far, long in ((5, 0.42), (10, 0.36), (15, 0.28)):  # leaves grow out of the curl
            ahead = unit(q[far + 1] - q[far])
            away = unit(np.cross(ahead, out[k])) * way
            tip = q[far] + size * long * (0.75 * ahead + 0.8 * away)
            bend = q[far] + size * long * (0.25 * ahead + 0.62 * away)
            work.add(horn([q[far], bend, tip], radius * 1.25, 0.7, out[k], 12, 8, 0.3), "gold")


def scale(wide, high, body="darksteel", edge="gold", keel=0.0015, cord=True, blunt=0.45):
    """One scale: its upper end is at the origin, it hangs to -y and looks to z; its lower end is round, so much of it."""
    w = Work("scale")
    v = 1 - np.linspace(1, 0, 9)[:, None] ** 1.8
    u = np.linspace(-1, 1, 7)[None]
    half = 0.5 * wide * np.sqrt(np.clip(1 - np.clip((v - 1 + blunt) / blunt, 0, 1) ** 2.6, 0, 1))
    half = np.maximum(half, 0.0004)
    p = np.stack([u * half, -high * v + 0 * u, keel * (1 - np.abs(u)) + 0.0022 * v + 0.001 * (1 - u * u)], -1)
    w.add(grid(p[:, ::-1]), body)
    border = np.concatenate([p[2:, 0], p[::-1][:-2, -1]])
    w.add(tube(border, 0.00085, 6, (0, 0, 1)), edge)
    if cord:
        w.add(tube([(-0.22 * wide, -0.36 * high, 0.0030), (0, -0.36 * high, 0.0046), (0.22 * wide, -0.36 * high, 0.0030)],
                   0.0011, 6), "cord")
    return w


def scales(work, surface, one, wide, rows, off, lean=0.0):
    """`rows`: from which angle to which, and at what height each row hangs; `wide` is a scale's breadth."""
    for k, (a0, a1, h) in enumerate(rows):
        t = np.linspace(a0, a1, 200)
        p = surface(t, np.full(200, h), off)
        far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(p, axis=0), axis=1))])
        n = max(2, int(far[-1] / wide))
        s = (np.arange(n) + (0.5 if k % 2 else 0.0) + 0.25) / n * far[-1]
        a = np.interp(s[s < far[-1]], far, t)
        m = surface.frames(a, np.full(len(a), h), off)
        if isinstance(surface, Limb):  # there y runs down
            m[..., :3, 1] *= -1
            m[..., :3, 0] *= -1
        if lean:
            y, z = m[..., :3, 1].copy(), m[..., :3, 2].copy()
            m[..., :3, 1], m[..., :3, 2] = y * np.cos(lean) - z * np.sin(lean), z * np.cos(lean) + y * np.sin(lean)
        work.many(one, m)


def coat(person):
    """Dark cloth under the steel: the body itself, a little wider."""
    kind = H.PARTS.index("body")
    neck = person.at_rest("neck01")[2]
    far = np.zeros(len(person.rest))
    for side in "LR":
        a, b = person.at_rest("lowerarm01." + side), person.at_rest("wrist." + side)
        far = np.maximum(far, np.where(ARMS[side] > 0.5, (person.rest - a) @ (b - a) / ((b - a) @ (b - a)), 0))
    keep = (person.rest[:, 2] < neck - 0.012) & (person.rest[:, 2] > -0.30) & (far < 0.93)
    faces = [f for f in H.FACES if f[2] == kind and keep[f[0]].all()]
    o, used = H.mesh("coat", person.v, faces, H.UVS)
    o.data.materials.append(stuff_of("darkcloth"))
    normals = np.empty(3 * len(used), "f4")
    o.data.vertices.foreach_get("normal", normals)
    o.data.vertices.foreach_set("co", (person.v[used] + 0.004 * normals.reshape(-1, 3)).astype("f4").ravel())
    s = o.modifiers.new("smooth", "SUBSURF")
    s.levels = s.render_levels = 2
    return o


def strap(work, surface, a, h, off, half=0.0085, studs=0.02):
    """Leather over the steel, with studs of gold."""
    m = surface.frames(a, h, off)
    p = m[:, :3, 3]
    work.add(tube(p, half, 12, m[:, :3, 2], 0.28), "leather")
    side = unit(np.cross(np.gradient(p, axis=0), m[:, :3, 2]))
    for k in (-1, 1):
        work.add(tube(p + k * half * side, 0.0011, 8), "gold")
    n = max(2, int(np.linalg.norm(np.diff(p, axis=0), axis=1).sum() / studs))
    i = ((np.arange(n) + 0.5) / n * len(p)).astype(int)
    work.many(Work("stud").add(ball((0, 0, 0.0022), (0.0036, 0.0036, 0.0024), 12), "gold"), m[i])


def cuirass(trunk, mirrored=True):
    """Plates of dark steel, laced with red cord; over his heart a beast guards the mirror."""
    w = Work("cuirass")
    scales(w, trunk, scale(0.0300, 0.0390, blunt=0.16), 0.0285,
           [(-np.pi, np.pi, h) for h in np.arange(0.478, 0.130, -0.0262)], 0.014, 0.10)

    def neckline(u, v):
        a = 1.05 * (2 * u - 1)
        return a, 0.484 + 0.024 * smoothly(0.10, 0.60, np.abs(a)) - 0.030 * smoothly(0.65, 1.05, np.abs(a)) - 0.026 * v
    plate(w, trunk, neckline, 100, 8, "lacquer", 0.0225, rim=0.0030)
    studs = trunk.frames(*neckline(np.linspace(0.03, 0.97, 23), 0.5), 0.0235)
    w.many(Work("stud").add(ball((0, 0, 0), (0.0038, 0.0038, 0.0026), 12), "gold"), studs)
    if mirrored:
        w.put(mirror(), trunk.frames(np.array([0.0]), np.array([0.372]), 0.0285)[0])
    t = np.linspace(0, 1, 40)
    for k in (-1, 1):
        strap(w, trunk, k * (0.34 + 0.28 * t), 0.415 + 0.075 * t, 0.0265)
        strap(w, trunk, k * (0.40 + 1.02 * t), 0.366 - 0.024 * t, 0.0265)
    return w


def yoke(trunk):
    """Scales over his shoulders, from the neck to the lions."""
    w = Work("yoke")
    h = np.linspace(0.555, 0.44, 120)  # rows lie equally far from each other over his shoulder
    p = trunk(np.full(120, 1.15), h, 0.013)
    far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(p, axis=0), axis=1))])
    rows = [(-np.pi, np.pi, np.interp(d, far, h)) for d in np.arange(0, 0.066, 0.0190)]
    scales(w, trunk, scale(0.0225, 0.034), 0.0205, rows, 0.008, 0.06)
    return w


def cape(person):
    """Scales from the neck over the whole shoulder."""
    w, mantle = Work("cape"), Mantle(person)
    rows = [(k * (1.20 - 3.4 * s), k * 2.75, -s) for s in np.arange(0.020, 0.235, 0.0205) for k in (-1, 1)]
    scales(w, mantle, scale(0.0245, 0.036), 0.0225, rows, 0.012, 0.08)
    return w


def mirror(r=0.066):
    """The bright mirror over his heart: polished steel, and the beast that guards it."""
    w = Work("mirror")
    w.add(lathe([(0.0001, 0.0145), (r * 0.40, 0.0130), (r * 0.70, 0.0075), (r * 0.78, 0.003)], 64, 24), "steel")
    w.add(lathe([(r * 0.76, 0.0), (r * 0.77, 0.0055), (r * 0.80, 0.0072), (r * 0.83, 0.0055), (r * 0.84, 0.003),
                 (r * 0.96, 0.003), (r * 0.97, 0.0070), (r * 1.01, 0.0080), (r * 1.05, 0.0055), (r * 1.06, -0.008)], 72),
          "gold")
    a = np.linspace(0, TAU, 44, endpoint=False)
    w.many(Work("bead").add(ball((0, 0, 0), 0.0024, 8), "gold"),
           [frame((r * 0.90 * np.cos(b), r * 0.90 * np.sin(b), 0.0044), *np.eye(3)) for b in a])
    w.put(beasts.lion(horns=False), frame((0, 0.002, 0.022), (1, 0, 0), (0, 0, -1), (0, 1, 0)), 0.74)
    return w


def belt(trunk):
    w = Work("belt")
    a = np.linspace(-np.pi, np.pi, 160)
    plate(w, trunk, lambda u, v: (TAU * (u - 0.5), 0.092 + 0.052 * v), 160, 8, "leather", 0.020, rim=0.0030)
    for h in (0.101, 0.135):
        wire(w, trunk, a, 0 * a + h, 0.0212, 0.0011)
    m = trunk.frames(np.concatenate([k * np.arange(0.62, 3.0, 0.30) for k in (-1, 1)]), 0.118, 0.0205)
    w.many(Work("boss").add(moved(lathe([(0.0150, -0.001), (0.0148, 0.002), (0.0125, 0.0034), (0.0105, 0.0022),
                                         (0.0070, 0.0045), (0.0001, 0.0058)], 8), np.eye(4)), "gold"), m)
    m = trunk.frames(np.array([0.0]), np.array([0.116]), 0.030)[0]
    x, y, z = m[:3, 0], m[:3, 1], m[:3, 2]
    w.put(beasts.lion(horns=False), frame(m[:3, 3], x, -z, y), 0.92)
    return w


def skirt(trunk):
    """Rows of lacquered plates over his thighs."""
    w = Work("skirt")
    one = scale(0.030, 0.048, "lacquer")
    for k in (-1, 1):
        rows = [(k * 0.18, k * 2.7, h) for h in np.arange(0.098, -0.13, -0.030)]
        scales(w, trunk, one, 0.0275, rows, 0.018, 0.30)
    return w


def pauldron(person, side, lion=True):
    """A lion swallows the arm; under his chin hang rows of lacquered plates. Without him a cape lies over them."""
    w = Work("pauldron")
    arm = Limb(person, side, "upperarm01." + side, "lowerarm01." + side)
    long = np.linalg.norm(arm.q - arm.p)
    one = scale(0.029, 0.046, "lacquer")
    low = 0.150 / long
    top = -0.10 if lion else 0.10
    plate(w, arm, lambda u, v: (3.3 * (u - 0.5), top + (low + 0.02 - top) * v), 40, 10, "leather", 0.016, rim=0.0030)
    rows = [(-1.62, 1.62, h / long) for h in (-0.022, 0.006, 0.034, 0.062, 0.090, 0.118)[0 if lion else 2:]]
    scales(w, arm, one, 0.0262, rows, 0.020, 0.20)
    if not lion:
        return w
    far = side == "L"  # its lion would turn away, and hide behind the scales
    look = unit(arm.out + (2.0 if far else 0.85) * arm.front)
    look = unit(look * (1, 1, 0) + (0, 0, -0.12))
    x = unit(np.cross(-look, (0, 0, 1.0)))
    z = np.cross(x, -look)
    at = arm(np.array(0.60), np.array(-0.04), 0.002) + (0.044 if far else 0.022) * z + 0.014 * far * look
    w.put(beasts.lion(), frame(at, x, -look, z), 1.05)
    return w


def bracer(person, side):
    w = Work("bracer")
    arm = Limb(person, side, "lowerarm01." + side, "wrist." + side)
    plate(w, arm, lambda u, v: (TAU * u, 0.40 + 0.52 * v), 64, 24, "darksteel", 0.011, rim=0.0034)
    for h in (0.455, 0.865):
        a = np.linspace(0, TAU, 64)
        wire(w, arm, a, 0 * a + h, 0.0125, 0.0014)
    for a0 in np.arange(5) * TAU / 5:
        vine(w, arm, lambda t: (a0 + 0 * t, 0.49 + 0.33 * t), 3, 0.026, 0.0125, 0.0017)
    return w


def crest(x):
    """Folds of cloth: sharp above, round below; one from each number to the next."""
    return 1 - np.abs(np.sin(np.pi * x)) ** 0.75


def sleeve(person, side):
    """Wide between the lion and the bracer, where it is gathered; it wrinkles at the elbow."""
    up, low = (Limb(person, side, *(b + side for b in ends)) for ends in (("upperarm01.", "lowerarm01."),
                                                                          ("lowerarm01.", "wrist.")))
    n, m = 190, 150
    a, t = np.meshgrid(np.pi + np.linspace(0, TAU, m, endpoint=False), np.linspace(0.25, 1.44, n))
    shift = 2.0 * (side == "L")
    # around a way that bends as softly as cloth does, not around both bones
    s = t[:, :1]
    k = smoothly(0.72, 1.28, s)
    way = np.where(s < 1, up.p + s * (up.q - up.p), low.p + (s - 1) * (low.q - low.p))
    bent = _soft(way[:, None], 160)[:, 0]
    way += (bent - way) * smoothly(0.25, 0.45, s) * smoothly(1.44, 1.30, s)
    along = unit(np.gradient(way, axis=0))[:, None]
    out = sum((np.cos(a)[..., None] * limb.out + np.sin(a)[..., None] * limb.front) * share[..., None]
              for limb, share in ((up, 1 - k), (low, k)))
    out = unit(out - along * (out * along).sum(-1, keepdims=True))
    r = up.far(a, np.clip(t, 0.02, 0.85)) * (1 - k) + low.far(a, np.clip(t - 1, 0.15, 0.98)) * k
    full = smoothly(0.25, 0.60, t) * smoothly(1.40, 1.12, t)
    elbow, cuff = np.exp(-((t - 0.98) / 0.24) ** 2), np.exp(-((t - 1.30) / 0.13) ** 2)
    ring = 3.4 * t + 0.55 * np.sin(a + 1 + shift) + 0.30 * np.sin(2 * a + 3 * t + shift)
    long = 4 / TAU * a + 0.60 * np.sin(5 * t + shift) + 0.25 * np.sin(3 * a + 4 * t)
    fold = lambda x: 0.5 + 0.5 * np.cos(TAU * x + 0.5 * np.sin(TAU * x))  # round: light lies calmly on them
    off = 0.009 + full * (0.014 + 0.004 * smoothly(0.6, 1.0, t) + 0.0095 * elbow * fold(ring) + 0.0050 * fold(long)) + \
        0.0040 * cuff * fold(2 * long) * smoothly(1.40, 1.32, t)
    bend = np.gradient(along, axis=0) / np.linalg.norm(np.gradient(way, axis=0), axis=1)[:, None, None]
    tight = 1.1 * np.maximum((out * bend).sum(-1), 0)  # inside the elbow it is pressed together
    p = way[:, None] + ((r + off) ** -6 + tight ** 6)[..., None] ** (-1 / 6) * out
    p[..., 2] -= 0.014 * full * smoothly(0.5, 1.0, t)  # its weight
    return Work("sleeve").add(grid(p, True), "darksilk", np.stack([(a * 6 / TAU).ravel(), (t * 4.9).ravel()], 1))


def scarf(person):
    """Red wool, wound twice around his neck."""
    w = Work("scarf")
    up = unit(person.joint("neck03") - person.joint("neck01"))
    mid = person.joint("neck02") - 0.028 * up
    face = person.head[:3, :3] @ (0, -1, 0)
    y = unit(-face - up * (-face @ up))
    m = frame(mid, np.cross(y, up), y, up)
    a = np.linspace(0, TAU, 440, endpoint=False)[None]
    v = np.linspace(0, 1, 150)[:, None]
    for r, high, low, out, seed in ((0.064, 0.018, -0.050, 0.044, 0.0), (0.070, 0.000, -0.080, 0.056, 2.1)):
        front = 0.5 + 0.5 * np.cos(a + 0.25)  # it hangs lower there
        roll = np.sin(np.pi * np.clip(v, 0, 1) ** 0.8)
        fold = 3.4 * v + 0.55 * np.sin(a + seed) + 0.35 * np.sin(2 * a + 1.3 * seed) + 0.16 * np.sin(5 * a + seed)
        lap = np.mod(fold, 1)  # each hangs over the next, which lies in its shadow
        far = r + out * (0.25 * v + 0.62 * roll) * (0.75 + 0.35 * front)
        far = far + (0.0130 * lap * smoothly(1.0, 0.66, lap) +
                     0.0032 * crest(2.4 * fold + 0.9 * np.sin(2 * a + seed))) * roll ** 0.5
        for _ in range(8):  # ridges that run aslant would be jagged
            far = (np.roll(far, 1, 1) + 2 * far + np.roll(far, -1, 1)) / 4
            far[1:-1] = (far[:-2] + 2 * far[1:-1] + far[2:]) / 4
        z = high + (low - high) * v - 0.030 * front * v + 0.006 * np.sin(2 * a + seed)
        p = np.stack([far * np.sin(a), -far * np.cos(a) * 1.04, z + 0 * a], -1)
        w.add(moved(grid(p, True), m), "redwool")
    return w


def gorget(person):
    """A high collar of lacquer that opens in front, lined with silk."""
    w = Work("gorget")
    up = unit(person.joint("neck03") - person.joint("neck01"))
    turned = person.pose.frame("spine01")[:3, :3] @ (0, 1, 0)
    y = unit(turned - up * (turned @ up))
    m = frame(person.joint("neck02") - 0.030 * up, np.cross(y, up), y, up)
    v = np.linspace(0, 1, 14)[:, None]
    a = np.linspace(0, TAU, 160, endpoint=False)[None]
    r = 0.0670 + 0.004 * np.sin(np.pi * v) + 0.0012 * crest(3 * v + 0.2 * np.sin(3 * a))  # the shirt's
    w.add(moved(grid(np.stack([r * np.sin(a), -1.10 * r * np.cos(a), -0.056 + 0.062 * v + 0 * a], -1), True), m), "darksilk")
    a = np.linspace(0.34, TAU - 0.34, 160)[None]
    r = 0.079 + 0.010 * (1 - v) ** 2 + 0.016 * v ** 2
    z = -0.040 + (0.071 - 0.015 * np.cos(a)) * v  # highest behind
    lining, p = (np.stack([far * np.sin(a), -1.05 * far * np.cos(a), z], -1) for far in (r - 0.0035, r))
    w.add(moved(grid(lining), m), "redsilk").add(moved(grid(p), m), "lacquer")
    w.add(moved(tube(np.concatenate([p[:, 0], p[-1], p[::-1, -1]]), 0.0026, 8), m), "gold")
    studs = [m @ frame(q, *np.eye(3)) for q in curve(p[8], 26)[1:-1]]
    return w.many(Work("stud").add(ball((0, 0, 0), 0.0030, 10), "gold"), studs)


def pelt(person, wool=(0.036, 0.024, 0.017), tips=(0.085, 0.060, 0.044), n=8500, seed=11):
    """A wolf's fur over his shoulders: dark wool, and paler hair that stands out of it."""
    mantle, rng = Mantle(person), np.random.default_rng(seed)
    out = []
    for share, dye, long, wide in ((1.0, wool, 0.046, 0.0030), (0.6, tips, 0.060, 0.0018)):
        k = int(n * share)
        v = rng.uniform(0, 1, k) ** 0.7
        m = mantle.frames(rng.uniform(0.62, TAU - 0.62, k), -0.150 * v, 0.010 + 0.016 * np.sin(np.pi * v))
        root, y, z = m[:, :3, 3], m[:, :3, 1], m[:, :3, 2]
        way = unit(z * 0.9 - y * (0.9 * v[:, None] - 0.25) + hair.drift(root, 0.045, seed) * 0.5 + rng.normal(0, 0.16, (k, 3)))
        t = np.linspace(0, 1, 8)[None, :, None]
        length = (long * rng.uniform(0.55, 1.25, k))[:, None, None]
        strands = root[:, None] + length * (way[:, None] * t + (np.array([0, 0, -0.5]) - 0.25 * z[:, None]) * t * t)
        strands = hair.clump(strands, rng, k // 6, 0.45)
        strands = hair.frizz(hair.locks(strands, rng, 18, wide, flat=0.8, root=0.9, tip=0.10, uneven=0.4), rng, 0.0006)
        out += hair.grow("pelt", [(strands, 0.00020)], hair.material("pelt", dye, 0.5))
    return out


def cloak(person):
    """It hangs from both shoulders; the wind carries it to his right."""
    n, m = 110, 300
    t, s = np.linspace(0, 1, n)[:, None], np.linspace(-1, 1, m)[None]
    right, left = (person.joint("upperarm01." + side) + (0, 0.055, 0.055) for side in "RL")
    top = right + (left - right) * (0.5 + 0.5 * s[..., None]) + (0, 0.05, 0.03) * (1 - s[..., None] ** 2)
    windward = 0.5 - 0.5 * s
    x = 0.32 * s * t ** 0.5 - 0.16 * windward * t ** 1.1
    y = 0.06 + 0.16 * t + 0.05 * np.sin(2.5 * t + 2 * s)
    z = -0.82 * t + 0.20 * windward * t ** 2 + 0.02 * np.sin(7 * s) * t
    way = 3.1 * s + 0.45 * np.sin(2.9 * s + 0.8) + 0.35 * np.sin(2.6 * t + 2 * s) + 0.10 * np.sin(9 * s - 3 * t)
    fold = np.sin(TAU * way) + 0.42 * np.sin(TAU * (2.2 * way + 0.5 * t) + 1) + 0.5 * crest(way + 0.3)
    deep = (0.008 + 0.060 * t ** 0.8) * (1 + 0.45 * np.sin(4 * s + 1 + t))
    p = top + np.stack([x + 0.5 * deep * np.cos(TAU * way), y - deep * fold, z + 0 * s], -1)
    far = np.concatenate([np.zeros((n, 1)), np.linalg.norm(np.diff(p, axis=1), axis=2).cumsum(1)], 1)
    far = np.minimum(far, far[:, -1:] - far)  # to the nearer edge
    hem = (far[:-1, :-1] < 0.030) | (t[:-1] > 0.955)
    v, f = grid(p)
    w = Work("cloak").add((v, f[:, ::-1]), np.where(hem.ravel(), "brocade", "redsilk"))  # its inside looks at the viewer
    for half, edge in ((slice(0, m // 2), 0), (slice(m // 2, m), -1)):
        inner = p[:, half][np.arange(n), np.abs(far[:, half] - 0.030).argmin(1)]
        w.add(tube(p[:, edge], 0.0032, 10), "gold").add(tube(_soft(inner[:, None], 6)[:, 0], 0.0022, 10), "gold")
    return w


def arm(person, lions=True, caped=False, mirror=True, neck=scarf, cloaked=True):
    """All that he wears from the neck to the hips; what of it tells his rank. `neck`: what lies around it, if anything."""
    trunk = Trunk(person)
    things = [cuirass(trunk, mirror), cape(person) if caped else yoke(trunk), belt(trunk), skirt(trunk)]
    things += [made(person) for made in (cloaked and cloak, neck) if made]
    for side in "LR":
        things += [pauldron(person, side, lions), bracer(person, side), sleeve(person, side)]
    return [coat(person)] + [w.done() for w in things]
