"""The heroes' hair: strands that grow from the scalp, are combed over it and bound, and flow with the wind."""
import functools

import bpy
import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree

import human as H
from people import at
from ways import smoothly, spline, unit

WIND = unit((-1.0, 0.25, 0.10))  # to the viewer's left


def drift(p, size, seed):
    """A soft field of ways: neighbours drift alike over about `size` metres."""
    rng = np.random.default_rng(seed)
    out = np.zeros(p.shape)
    for k in range(4):
        wave = rng.normal(0, 1, (3, 3)) * 2.2 / size
        out += np.sin(p @ wave.T + rng.uniform(0, 6.3, 3))
    return out / 2


def _tree(corners, faces):
    return BVHTree.FromPolygons(corners.tolist(), [f[0] for f in faces])


class Scalp:
    """The resting skull without ears as a distance for each way from its middle, and where hair grows on it."""

    # the hairline by azimuth from the front (degrees) and height above the eyes (shares of eyes to crown)
    LINES = {
        "female": [(0, .59), (12, .605), (24, .59), (33, .52), (39, .42), (44, .26), (49, .08), (55, -.12), (64, -.22), (75, -.12),
                   (80, .10), (87, .30), (100, .32), (110, .16), (118, -.10), (128, -.38), (150, -.52), (180, -.56)],
        "male": [(0, .60), (5, .615), (11, .66), (17, .65), (23, .59), (27, .46), (30, .32), (33, .17), (38, .03), (48, -.10),
                 (58, -.20), (74, -.16), (79, .08), (87, .30), (100, .32), (110, .16), (118, -.10), (128, -.34), (150, -.46),
                 (180, -.50)],
    }

    def __init__(self, person):
        rest = person.rest
        self.eye = (person.at_rest("eye.L") + person.at_rest("eye.R")) / 2
        faces = [f for f in H.FACES if f[2] == H.PARTS.index("body") and rest[f[0], 2].min() > self.eye[2] - 0.13]
        top = rest[person.corners("body"), 2].max()
        self.size = top - self.eye[2]
        near = rest[person.corners("body")]
        near = near[np.abs(near[:, 2] - self.eye[2] - 0.3 * self.size) < 0.1 * self.size]
        self.mid = np.array([0, (near[:, 1].min() + near[:, 1].max()) / 2, self.eye[2] + 0.12 * self.size])
        ears = sum(np.linalg.norm(H.target(f"ears/{s}-ear-size-big"), axis=1) for s in "lr") > 1e-4
        tree = _tree(rest, [f for f in faces if not ears[f[0]].any()])
        self.far = np.full((61, 120), np.nan)
        for i in range(61):
            for j in range(120):
                hit = tree.ray_cast(Vector(self.mid), Vector(self.way(i * np.pi / 60, j * np.pi / 60)))
                if hit[0]:
                    self.far[i, j] = hit[3]
        hole = np.isnan(self.far)
        self.far[hole] = np.nanmean(self.far)
        for _ in range(300):  # ears leave holes: their surroundings close them
            around = (np.roll(self.far, 1, 1) + np.roll(self.far, -1, 1) +
                      np.vstack([self.far[:1], self.far[:-1]]) + np.vstack([self.far[1:], self.far[-1:]])) / 4
            self.far[hole] = around[hole]
        whole = _tree(rest, faces)
        self.over = np.zeros(self.far.shape)  # how far ears stand out: hair may lie over them
        for i, j in np.argwhere(hole | np.roll(hole, 2, 1) | np.roll(hole, -2, 1)):
            if 18 < i < 42:
                way = self.way(i * np.pi / 60, j * np.pi / 60)
                hit = whole.ray_cast(Vector(self.mid + way * 0.25), Vector(-way))
                self.over[i, j] = max(0.25 - hit[3] - self.far[i, j], 0) if hit[0] else 0
        for _ in range(3):
            wide = np.max([np.roll(self.over, by, (0, 1)) for by in ((0, 0), (1, 0), (-1, 0), (0, 1), (0, -1))], 0)
            self.over = wide * 0.6 + self.over * 0.4
        line = []
        for azimuth, height in self.LINES[person.sex]:
            a = np.radians(azimuth)
            tilt = np.linspace(0.1, 2.6, 200)
            ways = self.way(tilt, a)
            z = self.mid[2] + ways[:, 2] * self.skull(ways)
            tilt = tilt[np.argmin(np.abs(z - self.eye[2] - height * self.size))]
            line.append((tilt * np.cos(a), tilt * np.sin(a)))
        line = np.array(line)
        self.line = np.concatenate([line, line[-2:0:-1] * (1, -1)])

    @staticmethod
    def way(tilt, azimuth):
        """Tilt from the crown, azimuth from the face to the person's left."""
        tilt, azimuth = np.broadcast_arrays(np.asarray(tilt, float), azimuth)
        return np.stack([np.sin(tilt) * np.sin(azimuth), -np.sin(tilt) * np.cos(azimuth), np.cos(tilt)], -1)

    def skull(self, ways, far=None):
        far = self.far if far is None else far
        tilt = np.arccos(np.clip(ways[..., 2], -1, 1)) / np.pi * 60
        azimuth = np.arctan2(ways[..., 0], -ways[..., 1]) % (2 * np.pi) / np.pi * 60
        i, j = np.minimum(tilt.astype(int), 59), azimuth.astype(int) % 120
        a, b = tilt - i, azimuth - np.floor(azimuth)
        k = (j + 1) % 120
        return (far[i, j] * (1 - a) * (1 - b) + far[i + 1, j] * a * (1 - b) +
                far[i, k] * (1 - a) * b + far[i + 1, k] * a * b)

    def inside(self, ways):
        """How many metres a way lies within the hairline."""
        tilt = np.arccos(np.clip(ways[:, 2], -1, 1))
        azimuth = np.arctan2(ways[:, 0], -ways[:, 1])
        p = np.stack([tilt * np.cos(azimuth), tilt * np.sin(azimuth)], 1)
        best = np.full(len(p), 9.0)
        odd = np.zeros(len(p), bool)
        for a, b in zip(self.line, np.roll(self.line, -1, 0)):
            d = b - a
            t = np.clip((p - a) @ d / (d @ d), 0, 1)
            best = np.minimum(best, np.linalg.norm(p - a - t[:, None] * d, axis=1))
            cross = (a[1] > p[:, 1]) != (b[1] > p[:, 1])
            odd ^= cross & (p[:, 0] < d[0] * (p[:, 1] - a[1]) / (d[1] if d[1] else 1e-9) + a[0])
        return np.where(odd, best, -best) * 0.085

    def roots(self, n, rng, edge=0.010):
        """Ways from the middle to `n` roots; they thin out over the `edge` metres next to the hairline."""
        out = np.zeros((0, 3))
        while len(out) < n:
            w = unit(rng.normal(0, 1, (4 * n, 3)))
            deep = self.inside(w) + drift(w * 0.09, 0.012, 5)[:, 0] * 0.0028
            out = np.concatenate([out, w[rng.uniform(0, 1, len(w)) < smoothly(-0.001, edge, deep) ** 1.3]])
        return out[:n]

    def comb(self, ways, field, length, steps=18, goal=None):
        """Ways of combed strands: `field` tells where hair at a way lies down to, `length` is in radians; it ends at `goal`."""
        path = [ways]
        step = np.broadcast_to(np.asarray(length, float).reshape(-1, 1) / (steps - 1), (len(ways), 1))
        stray = drift(ways, 0.35, 4) * 0.10
        for i in range(steps - 1):
            d = path[-1]
            f = field(d) + stray
            f = unit(f - d * (f * d).sum(1, keepdims=True))
            left = step if goal is None else np.minimum(step, np.arccos(np.clip(d @ goal, -1, 1))[:, None])
            path.append(unit(d + f * left))
        return np.stack(path, 1)

    def place(self, ways, lift):
        return self.mid + ways * (self.skull(ways) - 0.001 + lift)[..., None]


def clump(strands, rng, locks, much, sizes=None):
    """Draws strands to the lock whose first strand grew next to theirs: more and more from root to tip."""
    n, k, _ = strands.shape
    chosen = rng.choice(n, min(locks, n), replace=False)
    seeds = strands[chosen, 0]
    mine = np.concatenate([((some[:, None] - seeds) ** 2).sum(2).argmin(1)
                           for some in np.array_split(strands[:, 0], n // 2000 + 1)])
    t = np.linspace(0, 1, k)
    return strands + (strands[chosen][mine] - strands) * (much * smoothly(0, 0.5, t))[None, :, None]


def frizz(strands, rng, much, size=0.02):
    """Each strand strays a little, on its own."""
    n, k, _ = strands.shape
    t = np.linspace(0, 1, k)
    length = np.linalg.norm(np.diff(strands, axis=1), axis=2).sum(1)
    turns = length[:, None, None] / size * rng.uniform(0.5, 1.3, (n, 1, 3))
    wave = np.sin(turns * t[None, :, None] + rng.uniform(0, 6.3, (n, 1, 3)))
    size = much * np.abs(rng.standard_cauchy((n, 1, 1))).clip(0, 5)
    return strands + wave * size * smoothly(0, 0.25, t)[None, :, None]


def frames(paths):
    """Two ways across each path, carried along it without twist."""
    along = unit(np.gradient(paths, axis=1))
    a = unit(np.cross(along[:, 0], (0.1, 0.2, 1.0)))
    across = [a]
    for i in range(1, paths.shape[1]):
        a = unit(a - along[:, i] * (a * along[:, i]).sum(1, keepdims=True))
        across.append(a)
    across = np.stack(across, 1)
    return across, np.cross(along, across)


def resample(strands, shares):
    """Strands cut at a share of their length."""
    n, k, _ = strands.shape
    x = np.linspace(0, 1, k)[None] * np.asarray(shares)[:, None] * (k - 1)
    i = np.minimum(x.astype(int), k - 2)
    f = (x - i)[..., None]
    row = np.arange(n)[:, None]
    return strands[row, i] * (1 - f) + strands[row, i + 1] * f


def locks(paths, rng, each, wide, flat=0.5, tip=0.12, root=0.5, uneven=0.25):
    """Fills locks with strands: `wide` metres at their widest, thin at the tip."""
    n, k, _ = paths.shape
    a, b = frames(paths)
    t = np.linspace(0, 1, k)
    shape = (root + (1 - root) * smoothly(0, 0.25, t)) * (tip + (1 - tip) * (1 - smoothly(0.35, 1.0, t)))
    r = np.sqrt(rng.uniform(0, 1, (n, each, 1)))
    angle = rng.uniform(0, 6.3, (n, each, 1))
    twist = rng.uniform(-0.8, 0.8, (n, 1, 1)) * t
    wide = np.broadcast_to(np.asarray(wide, float).reshape(-1, 1, 1), (n, 1, 1))
    x = r * np.cos(angle + twist) * wide * shape
    y = r * np.sin(angle + twist) * wide * shape * flat
    out = paths[:, None] + x[..., None] * a[:, None] + y[..., None] * b[:, None]
    out = out.reshape(n * each, k, 3)
    return resample(out, 1 - uneven * rng.uniform(0, 1, n * each) ** 2)


class Air:
    """The posed body, which hair flows around."""

    def __init__(self, person):
        faces = [f for f in H.FACES if f[2] == H.PARTS.index("body")]
        self.tree = _tree(person.v, faces)
        self.chin = person.joint("head")[2]

    def push(self, p, clear):
        """Moves places out of the body until they are `clear` of it; also tells the ways out and how deep they were."""
        out, normal, deep = p.copy(), np.zeros(p.shape), np.zeros(len(p))
        for i, q in enumerate(p):
            hit, n, _, d = self.tree.find_nearest(Vector(q), 0.12)
            if hit is None:
                continue
            way = np.array(q) - np.array(hit)
            inner = way @ np.array(n) < 0
            need = clear[i] + (d if inner else -d)
            if need > 0:
                normal[i] = np.array(n) if inner or d < 1e-5 else way / d
                deep[i] = need
                out[i] = np.array(hit) + normal[i] * clear[i]
        return out, normal, deep

    def flow(self, start, way, field, length, steps=36, clear=0.006, cloth=0.024, bend=0.16):
        """Paths from `start`; `field(places, metres gone)` is where the air and the weight draw them."""
        n = len(start)
        length = np.broadcast_to(np.asarray(length, float), n)
        step = (length / (steps - 1))[:, None]
        p, d, path = start.copy(), unit(way), [start]
        for i in range(1, steps):
            want = unit(field(p, i * step[:, 0]))
            d = unit(d + (want - d) * np.minimum(bend * step / 0.012, 1))
            p = p + d * step
            low = smoothly(-0.01, 0.06, self.chin - p[:, 2])
            room = (clear + (cloth - clear) * low) * smoothly(0, 0.02, i * step[:, 0])
            p, normal, deep = self.push(p, room)
            inward = np.minimum((d * normal).sum(1, keepdims=True), 0)
            d = unit(d - normal * inward)
            path.append(p)
        return soft(np.stack(path, 1), 3)

    def gather(self, paths, rng, into, much, clear=0.02):
        """Draws locks together into a few great ones."""
        p = clump(paths, rng, into, much)
        room = np.minimum(np.linspace(0, 4, p.shape[1]), 1) * clear * np.ones((len(p), 1))
        return soft(self.push(p.reshape(-1, 3), room.ravel())[0].reshape(p.shape), 2)


def soft(paths, rounds):
    for _ in range(rounds):
        paths[:, 1:-1] = paths[:, 1:-1] * 0.5 + (paths[:, :-2] + paths[:, 2:]) * 0.25
    return paths


def coil(path, rng, n, wide, flat=1.0, twist=2.0, hollow=0.6, across=None, grooves=7):
    """Strands that run along one smooth roll of hair; `wide` may change along it."""
    path = np.asarray(path, float)
    k = len(path)
    a, b = frames(path[None])
    if across is not None:  # a band that keeps its broad side along `across`
        along = unit(np.gradient(path, axis=0))
        a = unit(across - along * (along * across).sum(1, keepdims=True))
        b = np.cross(along, a)
    t = np.linspace(0, 1, k)
    wide = np.broadcast_to(wide, k)
    angle = rng.uniform(0, 6.283, (n, 1))
    angle = angle - np.sin(grooves * angle) * 0.6 / grooves  # it is laid of several locks
    r = rng.uniform(hollow, 1, (n, 1)) ** 0.5 * (0.90 + 0.10 * np.cos(grooves * angle))
    angle = angle + twist * t
    x, y = r * np.cos(angle) * wide, r * np.sin(angle) * wide * flat
    return path + x[..., None] * a + y[..., None] * b


def ball(rng, middle, radii, bands, n, wide, lean=0.7):
    """A knot of bands wound one over another; `middle` is its matrix."""
    out = []
    t = np.linspace(0, 2 * np.pi, 36)
    for i in range(bands):
        axis = np.array([np.sin(lean) * np.cos(i * 2.4), np.sin(lean) * np.sin(i * 2.4), np.cos(lean)])
        a = unit(np.cross(axis, (0.3, 1, 0.1)))
        ring = np.cos(t)[:, None] * a + np.sin(t)[:, None] * np.cross(axis, a) + axis * rng.uniform(-0.15, 0.35)
        ring = unit(ring) * (1 + 0.05 * i / bands)
        across = np.cross(np.gradient(ring, axis=0), ring)
        p = coil(ring * radii, rng, n, wide, flat=0.7, twist=1.0, across=across, grooves=4)
        out.append(p @ middle[:3, :3].T + middle[:3, 3])
    return np.concatenate(out)


def material(name="hair", colour=(0.007, 0.0055, 0.0055), rough=0.36, shine=1.45):
    m = bpy.data.materials.new(name)
    m.use_nodes = True
    nodes, links = m.node_tree.nodes, m.node_tree.links
    nodes.clear()
    s = nodes.new("ShaderNodeBsdfHairPrincipled")
    s.parametrization = "COLOR"
    for key, value in {"Color": (*colour, 1), "Roughness": rough, "Radial Roughness": 0.85,
                       "Random Color": 0.1, "IOR": shine, "Random Roughness": 0.1, "Coat": 0.0}.items():
        s.inputs[key].default_value = value
    info = nodes.new("ShaderNodeHairInfo")
    links.new(info.outputs["Random"], s.inputs["Random"])
    out = nodes.new("ShaderNodeOutputMaterial")
    links.new(s.outputs[0], out.inputs["Surface"])
    return m


def grow(name, groups, look):
    """Makes hair of groups of strands: (places of n strands with k corners each, thickness in metres)."""
    corners, edges, thick, first = [], [], [], 0
    for strands, width in groups:
        n, k, _ = strands.shape
        i = np.arange(n * k).reshape(n, k) + first
        edges.append(np.stack([i[:, :-1], i[:, 1:]], -1).reshape(-1, 2))
        corners.append(strands.reshape(-1, 3))
        t = np.linspace(0, 1, k)
        thick.append(np.tile(width / 2 * (1 - 0.85 * smoothly(0.55, 1, t)), n))
        first += n * k
    corners, edges, thick = (np.concatenate(x) for x in (corners, edges, thick))
    mesh = bpy.data.meshes.new(name + " lines")
    mesh.vertices.add(len(corners))
    mesh.vertices.foreach_set("co", corners.astype("f4").ravel())
    mesh.edges.add(len(edges))
    mesh.edges.foreach_set("vertices", edges.astype("i4").ravel())
    mesh.attributes.new("thick", "FLOAT", "POINT").data.foreach_set("value", thick.astype("f4"))
    lines = bpy.data.objects.new(name + " lines", mesh)
    lines.hide_render = True
    hair = bpy.data.objects.new(name, bpy.data.hair_curves.new(name))
    for o in (lines, hair):
        bpy.context.scene.collection.objects.link(o)

    tree = bpy.data.node_groups.new(name, "GeometryNodeTree")
    tree.inputs.new("NodeSocketGeometry", "Geometry")
    tree.outputs.new("NodeSocketGeometry", "Geometry")
    source = tree.nodes.new("GeometryNodeObjectInfo")
    source.inputs[0].default_value = lines
    thickness = tree.nodes.new("GeometryNodeInputNamedAttribute")
    thickness.inputs[0].default_value = "thick"
    paint = tree.nodes.new("GeometryNodeSetMaterial")
    paint.inputs["Material"].default_value = look
    radius = tree.nodes.new("GeometryNodeSetCurveRadius")
    last = source.outputs["Geometry"]
    for node in (tree.nodes.new("GeometryNodeMeshToCurve"), radius, paint, tree.nodes.new("NodeGroupOutput")):
        tree.links.new(last, node.inputs[0])
        last = node.outputs[0] if node.outputs else None
    tree.links.new(next(o for o in thickness.outputs if o.type == "VALUE"), radius.inputs["Radius"])
    hair.modifiers.new("strands", "NODES").node_group = tree
    return [hair, lines]


def _knot(scalp, tilt, azimuth, lift):
    """A matrix on the resting head: z leaves the skull, -y looks to the face."""
    way = scalp.way(np.radians(tilt), np.radians(azimuth))
    place = scalp.mid + way * (scalp.skull(way) + lift)
    back = unit(np.cross(way, (1, 0, 0)))
    return at(np.stack([np.cross(back, way), back, way], 1), place)


KNOTS = {"muse": (17, 180, 0.023), "long": (17, 180, 0.023), "maiden": (30, 180, 0.024), "victor": (34, 180, 0.013),
         "flowing": (32, 180, 0.017), "topknot": (22, 180, 0.012), "veteran": (22, 180, 0.012), "bun": (26, 180, 0.024),
         "buns": (40, 108, 0.020), "rings": (40, 108, 0.020)}


@functools.lru_cache(maxsize=1)
def scalp_of(person):
    return Scalp(person)


def rooted(person):
    """How many metres within the hairline each corner of the body lies, less a little: hair covers where it begins."""
    scalp = scalp_of(person)
    away = person.rest - scalp.mid
    return np.where(np.linalg.norm(away, axis=1) < 0.2, scalp.inside(unit(away)) - 0.003, -1)


def seat(person, style, side=1):
    """The foot of the knot: z up through it, -y to the face, x to the person's left."""
    tilt, azimuth, lift = KNOTS[style]
    return person.head @ _knot(scalp_of(person), tilt, side * azimuth, lift)


class Dresser:
    """What all styles need: scalp, air and knot, and the strands so far."""

    def __init__(self, person, style, gust):
        self.person, self.gust = person, gust  # how much the wind has to say
        self.free = False  # from locks on the left: there the wind comes from
        self.rng = np.random.default_rng(7)
        self.scalp, self.air = scalp_of(person), Air(person)
        self.knot = _knot(self.scalp, *KNOTS[style])
        self.tie = self.knot[:3, 3]
        self.goal = unit(self.tie - self.scalp.mid)  # where hair runs together
        self.groups = []
        self.tight = 0  # so many of the first lie close and shine little

    def posed(self, p):
        return p @ self.person.head[:3, :3].T + self.person.head[:3, 3]

    def ways(self, v):
        return np.asarray(v, float) @ self.person.head[:3, :3].T

    def add(self, strands, width):
        self.groups.append((strands, width))

    def bound(self, roots, field, lift, into=None, tight=0.009, length=1.0, ears=False, locks=240, width=0.00020):
        """Combs hair over the skull, `lift` metres high at the sides and on top; to a tie if `into` is given."""
        s, rng = self.scalp, self.rng
        if into is not None:
            goal = unit(into - s.mid)
            length = np.arccos(np.clip(roots @ goal, -1, 1)) * length + 0.05
        ways = s.comb(roots, field, length, goal=None if into is None else goal)
        t = np.linspace(0, 1, ways.shape[1])
        gone = np.linalg.norm(np.diff(ways, axis=1), axis=2).cumsum(1) * 0.085
        gone = np.concatenate([np.zeros((len(roots), 1)), gone], 1)
        layer = 1 - 0.7 * rng.uniform(0, 1, (len(roots), 1)) ** 1.5
        high = lift[0] + (lift[1] - lift[0]) * smoothly(0.1, 0.85, ways[..., 2])
        if ears:
            high = high + s.skull(ways, s.over)
        p = s.place(ways, high * layer * (1 - np.exp(-gone / 0.020)))
        p = clump(p, rng, locks, 0.65)
        p = clump(p, rng, locks * 6, 0.4)
        if into is not None:
            end = into + rng.normal(0, tight / 2, (len(roots), 1, 3))
            p = p + (end - p) * smoothly(0.70, 1.0, t)[None, :, None]
        p = frizz(p, rng, 0.00025)
        self.add(self.posed(p), width)
        some = len(p) // 60  # a little down over it
        off = ways[:some] * rng.uniform(0.001, 0.006, (some, 1, 1)) + drift(p[:some], 0.03, 8) * 0.003
        self.add(self.posed(p[:some] + off * smoothly(0, 0.3, t)[:, None]), 0.00010)

    def baby(self, field, n=1000):
        """Fine short hair at the hairline."""
        s, rng = self.scalp, self.rng
        w = s.roots(n * 12, rng, edge=0.004)
        deep = s.inside(w)
        w = w[(deep < 0.006) & (w[:, 2] > -0.35)][:n]
        long = rng.uniform(0.05, 0.20, len(w))
        stray = rng.normal(0, 0.3, (len(w), 3)) + np.array([0, 0.5, 0.6])
        ways = s.comb(w, lambda d: field(d) * 0.8 + stray, long, 8)
        gone = np.linspace(0, 1, 8) * long[:, None] * 0.085
        self.add(self.posed(s.place(ways, 0.0005 + gone * rng.uniform(0.05, 0.30, (len(w), 1)))), 0.00008)


def toward(goal):
    return lambda d: unit(goal - d * (d @ goal)[:, None])


def downward(d):
    return np.broadcast_to((0, 0.3, -1.0), d.shape)


def _strays(d, paths, n):
    """Single hairs that leave their locks."""
    rng = d.rng
    p = paths[rng.integers(0, len(paths), n)]
    t = np.linspace(0, 1, p.shape[1])[None, :, None]
    wave = np.sin(t * rng.uniform(3, 9, (n, 1, 1)) + rng.uniform(0, 6, (n, 1, 3)))
    d.add(p + (rng.normal(0, 0.018, (n, 1, 3)) + wave * 0.008) * t, 0.00012)


def _whiskers(d, keys, length, n=7, each=40, wide=0.0022, loose=0.006, gather=0.03):
    """Strands that frame the face: `keys` are places next to the resting face, from the middle of the eyes, as shares of the
    height from eyes to crown; beyond them the air has the hair, `length` metres of it."""
    s, rng = d.scalp, d.rng
    if d.free and keys[-1][0] > 0:
        return
    keys = s.eye + np.array(keys) * s.size
    roots = s.place(s.roots(9000, rng), 0)
    roots = roots[np.argsort(np.linalg.norm(roots - keys[0], axis=1) + rng.uniform(0, gather, len(roots)))[:n]]
    apart = np.linspace(1, 0, len(keys))[:, None]
    path = np.stack([spline(keys + (r - keys[0]) * apart, 24) for r in roots])
    t = np.linspace(0, 1, 24)[None, :, None]
    p = path + rng.normal(0, loose, (n, 1, 3)) * t + rng.normal(0, loose, (n, 1, 3)) * np.sin(t * 5)
    p = d.posed(p)
    room = (0.001 + 0.007 * smoothly(0, 0.25, t[0, :, 0])) * np.ones((n, 1))
    p = d.air.push(p.reshape(-1, 3), room.ravel())[0].reshape(p.shape)
    phase = rng.uniform(-0.4, 0.4, (n, 1))

    def field(q, gone):
        g = gone[:, None]
        return np.array([0, 0, -1.0]) + WIND * d.gust * (0.30 + 0.55 * np.sin(g * 22 + phase)) + drift(q, 0.1, 9) * 0.25

    lengths = length * rng.uniform(0.7, 1.1, n)
    rest = d.air.flow(p[:, -1], p[:, -1] - p[:, -3], field, lengths, steps=max(int(length / 0.008), 6), clear=0.008)
    p = np.concatenate([p, rest[:, 1:]], 1)
    p = soft(p, 6)
    wide = wide * rng.uniform(0.6, 1.3, n)
    strands = frizz(locks(p, rng, each, wide, flat=0.6, root=0.8, tip=0.05, uneven=0.5), rng, 0.0003)
    free = strands[:, strands.shape[1] // 5:]
    deep = d.air.push(free.reshape(-1, 3), np.zeros(free[..., 0].size))[2].reshape(free.shape[:2])
    d.add(strands[deep.max(1) <= 0], 0.00014)  # none goes through a cheek
    if d.person.sex == "male":  # over a lady's face single hairs look like scratches
        _strays(d, p, 3 * n)


def mirrored(keys):
    return [(-x, y, z) for x, y, z in keys]


# locks over a woman's right ear, and over her left one
RIGHT_EAR = [(-.58, .20, .48), (-.69, .18, .30), (-.72, .18, .0), (-.72, .12, -.40), (-.72, .02, -.85)]
LEFT_EAR = [(.46, .36, .74), (.71, .33, .38), (.76, .24, .0), (.74, .12, -.35)]


def _curtains(d):
    """From the parting to both temples, and down beside the cheeks."""
    sweep = [(-.03, .06, .97), (-.14, -.18, .84), (-.34, -.30, .62), (-.56, -.20, .34), (-.68, -.02, .02), (-.70, .04, -.38)]
    for side in sweep, mirrored(sweep):
        _whiskers(d, side, 0.05, n=12, each=90, wide=0.0030, loose=0.004, gather=0.006)


def _drawn_back(d):
    """A man's hair, close to his skull; strands of it hang at his temples."""
    s, rng, tie = d.scalp, d.rng, d.tie
    field = toward(d.goal)
    d.bound(s.roots(24000, rng), field, (0.001, 0.004), tie + d.knot[:3, 2] * 0.004)
    front = s.roots(110000, rng, edge=0.005)  # no skin shows between them, and some begin lower than others
    front = front[(front[:, 1] < -0.3) & (front[:, 2] > 0.2)]
    front = front[s.inside(front) < rng.uniform(0.004, 0.018, len(front))]
    d.bound(front, field, (0.001, 0.004), tie + d.knot[:3, 2] * 0.004)
    d.baby(field, 3600)
    d.tight = len(d.groups)
    right = [(-.10, .20, .88), (-.20, -.10, .90), (-.40, -.26, .66), (-.60, -.14, .26), (-.70, 0, -.16), (-.70, 0, -.50)]
    left = [(.08, .20, .88), (.18, -.10, .88), (.40, -.22, .62), (.62, -.08, .22), (.73, 0, -.16), (.74, 0, -.42)]
    _whiskers(d, right, 0.10)
    _whiskers(d, left, 0.06, n=5)
    behind = [(-.30, .40, .84), (-.58, .30, .62), (-.74, .28, .22), (-.76, .34, -.16), (-.70, .40, -.50)]
    for keys in behind, mirrored(behind):  # over the ears, where combed hair would end at once
        _whiskers(d, keys, 0.07, n=12, each=60, wide=0.003, gather=0.012)
    _whiskers(d, [(-.12, .10, .84), (-.18, -.16, .84), (-.26, -.34, .58), (-.33, -.32, .30)], 0.03, n=3, wide=0.0014)


def veteran(d):
    _drawn_back(d)
    _ball(d, d.knot @ at(np.eye(3), (0, 0, 0.014)), (0.021, 0.020, 0.020))


def victor(d):
    _drawn_back(d)
    _ball(d, d.knot @ at(np.eye(3), (0, 0, 0.010)), (0.022, 0.021, 0.016))
    d.tight = len(d.groups)
    _tail(d)


def _tail(d, long=1.0, gathered=0.45, high=1.0, behind=0.0, full=178, wind=1.0, against=1.0):
    """It springs up out of the tie, so `high` and `behind` the head, and flies; `against` the wind it goes no farther."""
    rng, tie = d.rng, d.tie
    n = 200  # some will go astray
    up = d.ways(d.knot[:3, 2])
    start = d.posed(tie + rng.normal(0, 0.006, (n, 3)))
    spread = rng.normal(0, 0.15, (n, 3)).clip(-0.24, 0.24)
    phase = rng.normal(0, 0.3, (n, 1)).clip(-0.5, 0.5)

    def field(p, gone):
        g = gone[:, None]
        blow = smoothly(0.05, 0.2, g)
        fall = 1.1 * smoothly(0.03 * high, 0.10 * high, g) - 1.45 * np.sin((g - 0.22) * 9 + phase) * smoothly(0.12, 0.35, g)
        return (up * 1.2 * high * (1 - smoothly(0.0, 0.06 * high, g)) + WIND * wind * (0.35 + 0.55 * blow) + np.array([0, 0, -1]) * fall +
                spread * 0.8 + drift(p, 0.16, 3) * 0.28 + np.array([0, behind, 0]) * smoothly(0.20, 0.06, g))

    tail = d.air.flow(start, up + spread * 0.5, field, long * rng.uniform(0.44, 0.62, n), clear=0.014, bend=0.22)
    astray = np.linalg.norm(tail - np.median(tail, axis=0), axis=2)[:, ::4].mean(1)
    tail = tail[np.argsort(astray)[:full]]
    tail = tail[(tail[..., 0] - tail[:, :1, 0]).max(1) < against]
    tail = d.air.gather(tail, rng, 20, gathered)
    wide = rng.uniform(0.007, 0.016, len(tail))
    d.add(frizz(locks(tail, rng, 80, wide, root=0.35, tip=0.06), rng, 0.0004, 0.05), 0.00020)
    _strays(d, tail, 300)


def parted(d):
    """From the parting down beside the forehead, over the tops of the ears and back."""
    side = np.where(d[:, 0] < 0, -1.0, 1.0)
    flat = np.maximum(np.hypot(d[:, 0], d[:, 1]), 1e-3)
    around = np.stack([-d[:, 1] * side, d[:, 0] * side, 0 * flat], 1) / flat[:, None]
    azimuth = np.degrees(np.arctan2(np.abs(d[:, 0]), -d[:, 1]))
    slope = np.interp(azimuth, [0, 15, 40, 60, 80, 110, 180], [0.35, 0.55, 0.85, 0.30, -0.15, 0.0, 0.1])
    slope = slope + 0.8 * (1 - smoothly(0.35, 0.9, np.arccos(np.clip(d[:, 2], -1, 1))))
    down = np.cross(around, d) * side[:, None]
    down *= np.where(down[:, 2:] > 0, -1, 1)
    return unit(around + down * slope[:, None])


def _beside_parting(d, end):
    """More roots along the parting, which hair leaves to both sides."""
    s, rng = d.scalp, d.rng
    line = s.roots(2500, rng) * (0, 1, 1) + rng.normal(0, 0.02, (2500, 1)) * (1, 0, 0)
    line = unit(line[(line[:, 2] > 0.3) & (line[:, 1] < end)])
    return line[s.inside(line) > 0.002]


def _free(d, roots, length, width, each=90, fall=0.06, gust=1.0, lift=0.010):
    """Hair that hangs from its roots, until the wind takes it."""
    s, rng = d.scalp, d.rng
    n = len(roots)
    start = d.posed(s.place(roots, 0.001))
    way = d.ways(unit(roots * 0.35 + np.array([0, 0.25, -1.0])))
    back = d.ways((0, 1, 0))
    phase = rng.normal(0, 0.3, (n, 1))
    spread = rng.normal(0, 0.10, (n, 3))
    light = gust * d.gust * rng.uniform(0.8, 1.25, (n, 1))

    def field(p, gone):
        g = gone[:, None]
        blow = smoothly(fall, fall + 0.24, g)
        wave = np.sin((g - fall) * 13 + phase)
        return (np.array([0, 0, -1.0]) * (1 - 0.55 * blow * light) + back * 0.5 * (1 - smoothly(0.1, 0.3, g)) +
                (WIND + np.array([0, 0, 0.80]) * wave) * light * blow + (spread + drift(p, 0.18, 3) * 0.25) * blow)

    p = d.air.gather(d.air.flow(start, way, field, length, clear=lift), rng, 26, 0.5)
    free = (p[..., 0] - p[:, :1, 0]).max(1) < 0.012  # the others were caught on her left shoulder, against the wind
    p, width, n = p[free], width[free], free.sum()
    d.add(frizz(locks(p, rng, each, width, root=0.8, tip=0.06), rng, 0.0004, 0.05), 0.00020)
    _strays(d, p, 2 * n)
    return p


def _swept(d, roots, lift=(0.011, 0.023)):
    """Hair of the forehead swings to its side and back to the knot."""
    s, tie = d.scalp, d.tie

    def field(w):  # hair at the forehead first swings to the side
        azimuth = np.degrees(np.arctan2(np.abs(w[:, 0]), -w[:, 1]))
        much = np.maximum(smoothly(42, 80, azimuth), smoothly(0.012, 0.05, s.inside(w)))[:, None]
        return unit(parted(w) * (1 - much) + toward(d.goal)(w) * much)

    d.bound(roots, field, lift, tie, length=1.3)
    d.bound(_beside_parting(d, -0.25), field, lift, tie, length=1.3)
    d.baby(field)


def _ball(d, knot, radii=(0.025, 0.023, 0.020), lean=0.42):
    d.add(d.posed(frizz(ball(d.rng, knot, radii, 8, 800, 0.0095, lean=lean), d.rng, 0.0002)), 0.00018)


def bun(d):
    _swept(d, d.scalp.roots(30000, d.rng))
    _ball(d, d.knot @ at(np.eye(3), (0, 0, 0.014)), (0.034, 0.030, 0.022))
    over = [(-.20, .12, .93), (-.42, -.02, .80), (-.62, -.04, .50), (-.72, .06, .10), (-.73, .10, -.25)]
    for side in over, mirrored(over):
        _whiskers(d, side, 0.03, n=14, each=90, wide=0.0032, loose=0.004, gather=0.010)
    _curtains(d)


def topknot(d):
    field = toward(d.goal)
    d.bound(d.scalp.roots(26000, d.rng), field, (0.001, 0.009), d.tie)
    d.baby(field)
    _ball(d, d.knot @ at(np.eye(3), (0, 0, 0.014)), (0.021, 0.020, 0.020))
    temple = [(-.40, .12, .70), (-.62, .02, .50), (-.72, .10, .16), (-.73, .24, -.16)]  # or it would sit on him like a cap
    for keys in (temple, mirrored(temple)):
        _whiskers(d, keys, 0.025, n=6, each=34, wide=0.0016, gather=0.02)


def buns(d, rings=False):
    """Two knots above the ears, and a fringe; or `rings` that hang from them."""
    s, rng = d.scalp, d.rng
    roots = s.roots(30000, rng)
    for side in (1, -1):
        knot = _knot(s, KNOTS["buns"][0], side * KNOTS["buns"][1], KNOTS["buns"][2])
        tie = knot[:3, 3]
        mine = roots[roots[:, 0] * side > 0.004]
        d.bound(mine, toward(unit(tie - s.mid)), (0.006, 0.014), tie)
        if rings:
            ring = tie + spline([(0, 0, 0), (0.022 * side, 0, 0.016), (0.046 * side, 0, 0.002), (0.052 * side, 0, -0.036),
                                 (0.038 * side, 0, -0.072), (0.022 * side, 0, -0.064), (0.020 * side, 0, -0.030),
                                 (0, 0, -0.002)], 48)
            d.add(d.posed(frizz(coil(ring, rng, 2600, 0.0105, flat=0.8, twist=1.5, across=(0, 1, 0)), rng, 0.0002)), 0.00018)
            _ball(d, knot @ at(np.eye(3), (0, 0, 0.006)), (0.015, 0.015, 0.013), 1.1)
        else:
            _ball(d, knot @ at(np.eye(3), (0, 0, 0.012)), (0.022, 0.022, 0.022), 1.1)
        lock = [(-side * x, y, z) for x, y, z in ((-.36, .14, .78), (-.58, -.10, .60), (-.70, .00, .22), (-.70, .04, -.38))]
        _whiskers(d, lock, 0.07, n=13, each=85, wide=0.003, gather=0.008)
    d.baby(toward(d.goal))
    for x in np.linspace(-0.48, 0.48, 15):  # the fringe
        _whiskers(d, [(0.8 * x, .10, .98), (0.9 * x, -.16, .90), (x, -.30 + 0.5 * x * x, .62), (1.04 * x, -.29 + 0.6 * x * x, .36)],
                  0.004, n=4, each=70, wide=0.0030, loose=0.003, gather=0.004)


def maiden(d):
    s, rng = d.scalp, d.rng
    roots = s.roots(28000, rng)
    high = (roots[:, 1] < 0.25) | (roots[:, 2] > 0.12)
    d.bound(roots[~high], downward, (0.004, 0.004), length=0.6)
    d.tight = len(d.groups)
    _swept(d, roots[high])
    low = s.roots(6000, rng, edge=0.004)
    low = low[(low[:, 2] < 0.42) & (low[:, 1] > 0.12)][:250]
    _free(d, low, rng.uniform(0.34, 0.48, len(low)), rng.uniform(0.007, 0.014, len(low)))
    _ball(d, d.knot @ at(np.eye(3), (0, 0, 0.016)))
    _whiskers(d, RIGHT_EAR, 0.15, n=14, each=90, wide=0.0035, loose=0.004, gather=0.008)
    _whiskers(d, mirrored(RIGHT_EAR), 0.10, n=14, each=90, wide=0.0035, loose=0.004, gather=0.008)
    for side in LEFT_EAR, mirrored(LEFT_EAR):
        _whiskers(d, side, 0.02, n=18, each=90, wide=0.0035, loose=0.004, gather=0.012)
    # parted over her left eye, and swept to both temples
    _whiskers(d, [(.10, .10, .99), (-.12, -.06, .95), (-.42, -.10, .74), (-.63, -.02, .42), (-.73, .08, .06), (-.74, .12, -.35)],
              0.04, n=18, each=90, wide=0.0032, loose=0.005, gather=0.010)
    _whiskers(d, [(.16, .04, .98), (.02, -.22, .88), (-.24, -.34, .66), (-.50, -.26, .40), (-.66, -.06, .06), (-.70, .04, -.38)],
              0.04, n=22, each=90, wide=0.0030, loose=0.003, gather=0.006)
    _whiskers(d, [(.20, .04, .98), (.34, -.18, .84), (.53, -.20, .56), (.66, -.06, .20), (.70, .02, -.10), (.70, .04, -.38)],
              0.04, n=12, each=90, wide=0.0030, loose=0.004, gather=0.006)


def muse(d, loops=True, before=14):
    """`before`: how many locks hang before each shoulder."""
    s, rng, m, tie, goal = d.scalp, d.rng, d.knot, d.tie, d.goal
    roots = s.roots(30000, rng)
    front = roots[:, 1] < 0.05
    d.bound(roots[~front & (roots[:, 2] < 0.25)], downward, (0.004, 0.004), length=0.6)
    d.tight = len(d.groups)
    d.bound(roots[front & (np.abs(roots[:, 0]) > 0.003)], parted, (0.009, 0.020), length=2.4, ears=True)
    d.bound(_beside_parting(d, 0.05), parted, (0.009, 0.020), length=1.2)
    d.bound(roots[~front & (roots[:, 2] > 0.2)], toward(goal), (0.010, 0.022), tie)
    d.baby(parted, 100)  # more would be scratches on her forehead
    low = s.roots(6000, rng, edge=0.004)
    low = low[(low[:, 2] < 0.35) & (low[:, 1] > 0.12)][:230]
    _free(d, low, rng.uniform(0.34, 0.50, len(low)), rng.uniform(0.007, 0.014, len(low)), gust=0.9)
    for side in (-1, 1) if loops else ():  # of a flying fairy
        for far, high, back, w in ((0.080, 0.072, 0.012, 0.0125), (0.050, 0.054, -0.006, 0.0105)):
            keys = [(0.20, 0, -0.10), (0.62, back, 0.18), (0.98, back, 0.52), (0.92, back, 0.86), (0.56, back, 1.0),
                    (0.28, back, 0.80), (0.22, back, 0.42), (0.12, 0, -0.10)]
            ring = spline(np.array(keys) * (side * far, 1, high), 48) @ m[:3, :3].T + tie
            w = w * (0.62 + 0.38 * np.sin(np.pi * np.linspace(0, 1, 48)))
            p = coil(ring, rng, 2200, w, flat=0.8, twist=1.5, across=m[:3, 1])
            d.add(d.posed(frizz(p, rng, 0.0002)), 0.00018)
    knot = m @ at(np.eye(3), (0, 0, 0.006))
    d.add(d.posed(frizz(ball(rng, knot, (0.028, 0.024, 0.015), 7, 900, 0.010, lean=0.45), rng, 0.0002)), 0.00018)
    _whiskers(d, RIGHT_EAR, 0.25, n=before, each=90, wide=0.0035, loose=0.004, gather=0.008)
    _whiskers(d, mirrored(RIGHT_EAR), 0.15, n=before, each=90, wide=0.0035, loose=0.004, gather=0.008)
    behind = [(-.46, .36, .74), (-.74, .34, .38), (-.82, .34, .0), (-.82, .36, -.40), (-.80, .38, -.85)]
    for side, long in (behind, 0.25), (mirrored(behind[:4]), 0.04):  # where combed hair would end at once
        _whiskers(d, side, long, n=18, each=90, wide=0.0036, loose=0.005, gather=0.012)
    _whiskers(d, LEFT_EAR, 0.02, n=18, each=90, wide=0.0035, loose=0.004, gather=0.012)
    _curtains(d)  # a bare forehead looks high and cold


def flowing(d):
    """Of a woman who fights: bound high, and the rest falls over her shoulders."""
    d.free = True
    muse(d, loops=False)
    _tail(d, 1.0, 0.72, high=1.0, behind=0.10, full=125, wind=0.75, against=0.03)
    d.free = False
    _whiskers(d, [(.40, -.02, .86), (.58, -.12, .56), (.66, -.06, .20), (.69, 0, -.10), (.68, .02, -.50)], 0.10, n=12, each=90,
              wide=0.003, loose=0.004, gather=0.006)


STYLES = dict(muse=functools.partial(muse, before=7), long=functools.partial(muse, loops=False), maiden=maiden, victor=victor,
              flowing=flowing, bun=bun, buns=buns, rings=functools.partial(buns, rings=True), topknot=topknot, veteran=veteran)


def dress(person, style, gust=1.0, tight=0.2, **look):
    """`tight`: how light hair is that lies close, beside what hangs."""
    d = Dresser(person, style, gust)
    STYLES[style](d)
    close = material(colour=tuple(tight * c for c in look.get("colour", (0.007, 0.0055, 0.0055))), shine=1.12)
    bound = grow("tight hair", d.groups[:d.tight], close) if d.tight else []
    return bound + grow("hair", d.groups[d.tight:], material(**look))
