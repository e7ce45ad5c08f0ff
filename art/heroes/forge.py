"""What smiths need: curved sheets, horns, wires and cast shapes of metal and jade, as meshes of the renderer."""
import bpy
import numpy as np

from ways import smoothly, spline, unit

TAU = 2 * np.pi


def curve(points, n):
    """`n` places on the smooth way through all points, evenly spread."""
    q = spline(points, max(8 * (len(points) + 2), 2 * n))
    far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(q, axis=0), axis=1))])
    s = np.linspace(0, far[-1], n)
    return np.stack([np.interp(s, far, q[:, k]) for k in range(q.shape[1])], 1)


def grid(p, around=False):
    """Faces of places in rows, `around`: the first follows on the last of each row."""
    n, m = p.shape[:2]
    i = np.arange(n * m).reshape(n, m)
    if around:
        i = np.concatenate([i, i[:, :1]], 1)
    f = np.stack([i[:-1, :-1], i[:-1, 1:], i[1:, 1:], i[1:, :-1]], -1).reshape(-1, 4)
    return p.reshape(-1, 3), f


def tube(way, radius, around=10, face=None, flat=1.0):
    """`radius` along the way, one number or many; `flat` is how thick it is toward `face`, in shares of its breadth."""
    way = np.asarray(way, float)
    along = unit(np.gradient(way, axis=0))
    if face is None:
        face = np.zeros(3)
        face[np.argmin(np.abs(along).mean(0))] = 1
    out = np.broadcast_to(np.asarray(face, float), way.shape)
    side = unit(np.cross(along, out))
    out = np.cross(side, along)
    r = np.broadcast_to(np.asarray(radius, float), (len(way),))[:, None, None]
    a = np.linspace(0, TAU, around, endpoint=False)[None, :, None]
    v, f = grid(way[:, None] + r * (side[:, None] * np.cos(a) + flat * out[:, None] * np.sin(a)), True)
    return v, f[:, ::-1]


def horn(points, wide, deep=1.0, face=None, n=28, around=12, blunt=0.12):
    """A horn, leaf or flame: thickest before its middle, ending in a point."""
    v = np.linspace(0, 1, n)
    return tube(curve(points, n), wide * np.sin(np.pi * (blunt + (1 - blunt) * v ** 0.75)) + 1e-5, around, face, deep)


def outward(shape):
    """Its faces look away from its middle."""
    v, f = shape
    away = np.cross(v[f[:, 2]] - v[f[:, 0]], v[f[:, 3]] - v[f[:, 1]])
    return (v, f) if np.sum(away * (v[f].mean(1) - v.mean(0))) > 0 else (v, f[:, ::-1])


def lathe(outline, around=40, n=None):
    """Turned on a wheel about z: pairs of radius and height."""
    o = curve(outline, n) if n else np.asarray(outline, float)
    a = np.linspace(0, TAU, around, endpoint=False)[None]
    r, z = o[:, :1], o[:, 1:]
    return outward(grid(np.stack([r * np.cos(a), r * np.sin(a), z + 0 * a], -1), True))


def ball(at, half, around=20):
    a = np.linspace(0, TAU, around, endpoint=False)[None]
    b = np.linspace(0.001, np.pi - 0.001, around // 2 + 1)[:, None]
    p = np.stack([np.sin(b) * np.cos(a), np.sin(b) * np.sin(a), np.cos(b) + 0 * a], -1)
    return outward(grid(np.asarray(at) + p * half, True))


def moved(shape, m):
    """A shape brought to its place by a 4×4 matrix."""
    v, f = shape
    m = np.asarray(m, float)
    return v @ m[:3, :3].T + m[:3, 3], f


def frame(at, x, y, z):
    m = np.eye(4)
    m[:3, 0], m[:3, 1], m[:3, 2], m[:3, 3] = x, y, z, at
    return m


def scroll(turns=1.4, n=40, size=1.0, hand=1):
    """A curl of cloud or vine in the plane: it starts at the origin, runs to +x and rolls up."""
    a = np.linspace(0, TAU * turns, n)
    r = 0.5 * (1 - 0.80 * a / a[-1])
    p = np.stack([r * np.sin(a), hand * (0.5 - r * np.cos(a))], 1)
    return p * size


class Clay:
    """Shapes that flow into each other, cast in one piece. What is made at one side is there on the other too."""

    def __init__(self, low, high, cell):
        self.low, self.cell = np.array([0.5 * cell, low[0], low[1]]), cell
        high = np.asarray(high, float)
        self.axes = [np.arange(a, b + cell, cell) for a, b in zip(self.low, high)]
        self.d = np.full([len(a) for a in self.axes], 1.0)

    def _mix(self, low, high, how, soft, dig):
        part, at = [], []
        for k, axis in enumerate(self.axes):
            a, b = np.searchsorted(axis, (low[k] - 2.5 * soft - 2 * self.cell, high[k] + 2.5 * soft + 2 * self.cell))
            part.append(slice(a, b))
            at.append(axis[a:b].reshape([-1 if i == k else 1 for i in range(3)]))
        old = self.d[tuple(part)]
        if not old.size:
            return self
        new = how(*at)
        if dig:
            old, new = -old, new
        h = np.clip(0.5 + 0.5 * (old - new) / soft, 0, 1)
        mix = old * (1 - h) + new * h - soft * h * (1 - h)
        self.d[tuple(part)] = -mix if dig else mix
        return self

    def ball(self, at, half, soft=0.002, dig=False, turn=None):
        at, half = np.asarray(at, float), np.broadcast_to(np.asarray(half, float), 3)
        far = half.max() if turn is not None else half

        def how(x, y, z):
            x, y, z = x - at[0], y - at[1], z - at[2]
            if turn is not None:
                x, y, z = (turn[0, i] * x + turn[1, i] * y + turn[2, i] * z for i in range(3))
            k = np.sqrt((x / half[0]) ** 2 + (y / half[1]) ** 2 + (z / half[2]) ** 2)
            return (k - 1) * k / np.maximum(
                np.sqrt((x / half[0] ** 2) ** 2 + (y / half[1] ** 2) ** 2 + (z / half[2] ** 2) ** 2), 1e-6)
        return self._mix(at - far, at + far, how, soft, dig)

    def rope(self, points, radii, soft=0.002, dig=False, n=16):
        """Round, along a way; its thickness changes from each radius to the next."""
        p = curve(points, n)
        r = np.interp(np.linspace(0, 1, n), np.linspace(0, 1, len(radii)), radii)

        def how(x, y, z):
            best = None
            for a, b, ra, rb in zip(p[:-1], p[1:], r[:-1], r[1:]):
                ab = b - a
                t = np.clip(((x - a[0]) * ab[0] + (y - a[1]) * ab[1] + (z - a[2]) * ab[2]) / max(ab @ ab, 1e-12), 0, 1)
                d = np.sqrt((x - a[0] - t * ab[0]) ** 2 + (y - a[1] - t * ab[1]) ** 2 + (z - a[2] - t * ab[2]) ** 2)
                d -= ra + t * (rb - ra)
                best = d if best is None else np.minimum(best, d)
            return best
        return self._mix((p - r[:, None]).min(0), (p + r[:, None]).max(0), how, soft, dig)

    def cast(self):
        d = np.concatenate([self.d[::-1], self.d])
        low = self.low - (len(self.axes[0]) * self.cell, 0, 0)
        d = np.pad(d, 1, constant_values=1.0)
        return _skin(d, low - self.cell, self.cell)


def _skin(d, low, cell):
    """The surface where a field on a lattice is 0: a corner in each cell that it crosses."""
    inside = d < 0
    n = np.array(d.shape) - 1
    part = [[slice(0, -1), slice(1, None)][k] for k in (0, 1)]
    total, count = np.zeros((*n, 3)), np.zeros(n)
    for axis in range(3):
        for j in (0, 1):
            for k in (0, 1):
                a, b = [0, 0, 0], [0, 0, 0]
                others = [i for i in range(3) if i != axis]
                a[others[0]] = b[others[0]] = j
                a[others[1]] = b[others[1]] = k
                b[axis] = 1
                da, db = (d[tuple(part[i] for i in c)] for c in (a, b))
                cross = (da < 0) != (db < 0)
                t = np.where(cross, da / np.where(cross, da - db, 1), 0)
                for i in range(3):
                    total[..., i] += cross * (t if i == axis else a[i])
                count += cross
    cells = count > 0
    index = np.full(n, -1)
    index[cells] = np.arange(cells.sum())
    p = (np.argwhere(cells) + total[cells] / count[cells][:, None]) * cell + low
    faces = []
    for axis in range(3):
        o = [i for i in range(3) if i != axis]
        a, b = [slice(1, -1)] * 3, [slice(1, -1)] * 3
        a[axis], b[axis] = slice(0, -1), slice(1, None)
        first, second = inside[tuple(a)], inside[tuple(b)]
        for way in (0, 1):
            where = np.argwhere((first & ~second) if way == 0 else (~first & second))
            where[:, o[0]] += 1
            where[:, o[1]] += 1
            quad = []
            for j, k in ((0, 0), (1, 0), (1, 1), (0, 1)):
                c = where.copy()
                c[:, o[0]] -= j
                c[:, o[1]] -= k
                quad.append(index[tuple(c.T)])
            quad = np.stack(quad, 1)
            faces.append(quad[:, ::-1] if (way == 0) == (axis == 1) else quad)
    return p, np.concatenate(faces)


class Work:
    """Shapes of several materials that make one thing."""

    def __init__(self, name):
        self.name, self.parts = name, []

    def add(self, shape, stuff, woven=None):
        """`stuff` is a material, or one for each face; `woven`: where each corner lies in the pattern of its cloth."""
        self.parts.append((np.asarray(shape[0], float), np.asarray(shape[1], int), stuff, woven))
        return self

    def put(self, other, m=np.eye(4), scale=1.0):
        """Another work, at its place."""
        m = np.asarray(m, float) @ np.diag([scale] * 3 + [1])
        for v, f, stuff, woven in other.parts:
            self.parts.append((*moved((v, f), m), stuff, woven))
        return self

    def many(self, other, places):
        """The same work at many places, told by an array of matrices."""
        places = np.asarray(places, float)
        for v, f, stuff, _ in other.parts:
            p = np.einsum("nij,vj->nvi", places[:, :3, :3], v) + places[:, None, :3, 3]
            faces = f[None] + len(v) * np.arange(len(places))[:, None, None]
            self.parts.append((p.reshape(-1, 3), faces.reshape(-1, f.shape[1]), stuff, None))
        return self

    def done(self, smooth=0):
        """The finished object; `smooth`: how often its faces are divided."""
        kinds = list(dict.fromkeys(k for _, _, s, _ in self.parts for k in ([s] if isinstance(s, str) else sorted(set(s)))))
        mesh = bpy.data.meshes.new(self.name)
        start, corners, loops, sizes, which, places = 0, [], [], [], [], []
        for v, f, stuff, woven in self.parts:
            corners.append(v)
            loops.append((f + start).ravel())
            sizes.append(np.full(len(f), f.shape[1]))
            which.append(np.full(len(f), kinds.index(stuff)) if isinstance(stuff, str) else
                         np.array([kinds.index(k) for k in stuff]))
            places.append(np.zeros((f.size, 2)) if woven is None else np.asarray(woven)[f.ravel()])
            start += len(v)
        corners, loops, sizes, which = (np.concatenate(a) for a in (corners, loops, sizes, which))
        mesh.vertices.add(len(corners))
        mesh.vertices.foreach_set("co", corners.astype("f4").ravel())
        mesh.loops.add(len(loops))
        mesh.loops.foreach_set("vertex_index", loops.astype("i4"))
        mesh.polygons.add(len(sizes))
        mesh.polygons.foreach_set("loop_start", np.concatenate([[0], np.cumsum(sizes)[:-1]]).astype("i4"))
        mesh.polygons.foreach_set("loop_total", sizes.astype("i4"))
        mesh.polygons.foreach_set("material_index", which.astype("i4"))
        mesh.polygons.foreach_set("use_smooth", np.ones(len(sizes), bool))
        if any(p[3] is not None for p in self.parts):
            mesh.uv_layers.new(name="UVMap").data.foreach_set("uv", np.concatenate(places).astype("f4").ravel())
        mesh.update(calc_edges=True)
        mesh.use_auto_smooth, mesh.auto_smooth_angle = True, 0.75
        for k in kinds:
            mesh.materials.append(stuff_of(k))
        o = bpy.data.objects.new(self.name, mesh)
        bpy.context.scene.collection.objects.link(o)
        if smooth:
            s = o.modifiers.new("smooth", "SUBSURF")
            s.levels = s.render_levels = smooth
        return o


# ---------------------------------------------------------------------------------------------------------------------
# Materials: colour, and what else the shader knows. "deep": the colour of what no hand reaches; "spots": of what
# the years have done to it.
STUFF = {
    "gold": dict(colour=(0.95, 0.60, 0.22), metal=1, rough=0.24, deep=(0.16, 0.055, 0.015), grain=0.06),
    "steel": dict(colour=(0.62, 0.64, 0.68), metal=1, rough=0.22, grain=0.08),
    "darksteel": dict(colour=(0.130, 0.125, 0.140), metal=1, rough=0.30, spots=(0.060, 0.050, 0.050), grain=0.12),
    "lacquer": dict(colour=(0.24, 0.007, 0.006), rough=0.28, coat=1.0, spots=(0.13, 0.003, 0.003), grain=0.05),
    "blacklacquer": dict(colour=(0.020, 0.012, 0.016), rough=0.30, coat=1.0, grain=0.05),
    "leather": dict(colour=(0.060, 0.022, 0.014), rough=0.50, grain=0.25, spots=(0.035, 0.012, 0.008)),
    "redsilk": dict(colour=(0.30, 0.007, 0.009), rough=0.42, sheen=0.6, weave=1400, thin=(0.14, 0.006, 0.004),
                    deep=(0.045, 0.001, 0.002)),
    "redwool": dict(colour=(0.20, 0.007, 0.007), rough=0.85, sheen=0.3, weave=520, thin=(0.30, 0.015, 0.008)),
    "darksilk": dict(colour=(0.135, 0.004, 0.010), rough=0.60, sheen=0.1, weave=1400, pattern=(0.40, 0.15, 0.035)),
    "brocade": dict(colour=(0.42, 0.21, 0.06), rough=0.36, metal=0.7, weave=700),
    "darkcloth": dict(colour=(0.10, 0.004, 0.006), rough=0.6, sheen=0.1, weave=1200),
    "cord": dict(colour=(0.42, 0.012, 0.010), rough=0.65, sheen=0.6),
    "violetsilk": dict(colour=(0.14, 0.05, 0.42), rough=0.5, sheen=0.6),
    "shawl": dict(colour=(0.085, 0.06, 0.34), rough=0.45, sheen=0.7, thin=(0.16, 0.13, 0.60)),
    "lining": dict(colour=(0.020, 0.014, 0.085), rough=0.6, sheen=0.3),
    "greensilk": dict(colour=(0.20, 0.52, 0.38), rough=0.5, sheen=0.6),
    "jade": dict(colour=(0.24, 0.62, 0.42), rough=0.14, coat=0.6, inside=0.25),
    "whitejade": dict(colour=(0.74, 0.84, 0.74), rough=0.16, coat=0.6, inside=0.25),
    "kingfisher": dict(colour=(0.012, 0.095, 0.34), rough=0.28, coat=0.8, sheen=0.5),
    "violetenamel": dict(colour=(0.090, 0.030, 0.30), rough=0.24, coat=0.8),
    "pearl": dict(colour=(0.90, 0.84, 0.80), rough=0.16, coat=1.0, inside=0.15),
    "peony": dict(colour=(0.80, 0.20, 0.34), rough=0.4, inside=0.25),
    "redpetal": dict(colour=(0.62, 0.025, 0.03), rough=0.4, inside=0.2),
    "leaf": dict(colour=(0.07, 0.20, 0.05), rough=0.5, inside=0.2),
    "whitepetal": dict(colour=(0.88, 0.84, 0.78), rough=0.45, inside=0.25),
    "fansilk": dict(colour=(0.80, 0.72, 0.58), rough=0.6, sheen=0.5, weave=900),
    "gourd": dict(colour=(0.56, 0.27, 0.075), rough=0.3, coat=0.5, spots=(0.42, 0.16, 0.035), grain=0.1),
    "wood": dict(colour=(0.16, 0.07, 0.03), rough=0.4, grain=0.2),
    "ruby": dict(colour=(0.38, 0.003, 0.010), rough=0.05, coat=1.0, glow=((1.0, 0.02, 0.03), 0.10)),
    "amethyst": dict(colour=(0.26, 0.07, 0.62), rough=0.05, coat=1.0, glow=((0.40, 0.16, 1.0), 0.15)),
    "amber": dict(colour=(0.75, 0.34, 0.02), rough=0.05, coat=1.0, glow=((1.0, 0.50, 0.05), 0.5)),
    "ember": dict(colour=(0.1, 0.02, 0.0), glow=((1.0, 0.26, 0.05), 9.0)),
    "kerchief": dict(colour=(0.20, 0.014, 0.010), rough=0.7, sheen=0.4, weave=900),
    "scar": dict(colour=(0.50, 0.17, 0.12), rough=0.34, inside=0.3),
    "warpaint": dict(colour=(0.24, 0.008, 0.006), rough=0.55),
    "rouge": dict(colour=(0.62, 0.010, 0.018), rough=0.5),
    "ink": dict(colour=(0.012, 0.006, 0.006), rough=0.5),
    "glint": dict(colour=(1, 1, 1), glow=((1, 1, 1), 2.5)),
    "moonlight": dict(colour=(0.1, 0.1, 0.3), glow=((0.45, 0.52, 1.0), 4.0)),
    "petalrim": dict(colour=(0.1, 0.1, 0.3), glow=((0.62, 0.66, 1.0), 2.2)),
    "dawnlight": dict(colour=(0.1, 0.3, 0.2), glow=((0.35, 1.0, 0.72), 5.0)),
}


def stuff_of(name):
    if name in bpy.data.materials:
        return bpy.data.materials[name]
    m = bpy.data.materials.new(name)
    m.use_nodes = True
    if name in SPECIAL:
        SPECIAL[name](m)
        return m
    s = STUFF[name]
    nodes, links = m.node_tree.nodes, m.node_tree.links
    shader = nodes["Principled BSDF"]
    last = (*s["colour"], 1)

    def mix(share, a, b):
        node = nodes.new("ShaderNodeMixRGB")
        links.new(share, node.inputs[0])
        for i, c in ((1, a), (2, b)):
            if isinstance(c, tuple):
                node.inputs[i].default_value = c
            else:
                links.new(c, node.inputs[i])
        return node.outputs[0]

    def ramp(value, low, high, to=(0, 1)):
        node = nodes.new("ShaderNodeMapRange")
        node.interpolation_type = "SMOOTHSTEP"
        node.inputs[1].default_value, node.inputs[2].default_value = low, high
        node.inputs[3].default_value, node.inputs[4].default_value = to
        links.new(value, node.inputs[0])
        return node.outputs[0]

    def noise(scale, detail=4):
        where = nodes.new("ShaderNodeTexCoord")
        n = nodes.new("ShaderNodeTexNoise")
        n.inputs["Scale"].default_value, n.inputs["Detail"].default_value = scale, detail
        links.new(where.outputs["Object"], n.inputs["Vector"])
        return n.outputs["Fac"]

    if "deep" in s:  # dirt and shade where it is hollow
        hollow = nodes.new("ShaderNodeNewGeometry")
        last = mix(ramp(hollow.outputs["Pointiness"], 0.46, 0.50), (*s["deep"], 1), last)
    if "pattern" in s:
        image = nodes.new("ShaderNodeTexImage")
        image.image = flowers()
        last = mix(image.outputs["Color"], last, (*s["pattern"], 1))
        links.new(image.outputs["Color"], shader.inputs["Metallic"])
    if "spots" in s:  # where the polish has gone
        last = mix(ramp(noise(38, 6), 0.50, 0.72), last, (*s["spots"], 1))
    if isinstance(last, tuple):
        shader.inputs["Base Color"].default_value = last
    else:
        links.new(last, shader.inputs["Base Color"])
    shader.inputs["Metallic"].default_value = s.get("metal", 0)
    shader.inputs["Roughness"].default_value = s.get("rough", 0.5)
    shader.inputs["Clearcoat"].default_value = s.get("coat", 0)
    shader.inputs["Clearcoat Roughness"].default_value = 0.06
    shader.inputs["Sheen"].default_value = s.get("sheen", 0)
    if "grain" in s:  # no two places of metal are equally smooth
        r = s["rough"]
        links.new(ramp(noise(55, 6), 0.25, 0.75, (r * 0.75, r * 1.35)), shader.inputs["Roughness"])
        bump = nodes.new("ShaderNodeBump")
        bump.inputs["Strength"].default_value, bump.inputs["Distance"].default_value = s["grain"], 0.002
        links.new(noise(260, 3), bump.inputs["Height"])
        links.new(bump.outputs[0], shader.inputs["Normal"])
    if "weave" in s:
        where, bump = nodes.new("ShaderNodeTexCoord"), nodes.new("ShaderNodeBump")
        cloth = nodes.new("ShaderNodeTexNoise")
        cloth.inputs["Scale"].default_value = s["weave"]
        links.new(where.outputs["Object"], cloth.inputs["Vector"])
        links.new(cloth.outputs["Fac"], bump.inputs["Height"])
        bump.inputs["Strength"].default_value, bump.inputs["Distance"].default_value = 0.25, 0.0006
        links.new(bump.outputs[0], shader.inputs["Normal"])
    if "inside" in s:
        shader.inputs["Subsurface"].default_value = s["inside"]
        shader.inputs["Subsurface Radius"].default_value = (0.003, 0.005, 0.004)
        if isinstance(last, tuple):
            cloud = mix(ramp(noise(70, 3), 0.35, 0.75), last, tuple(min(1, c * 1.5 + 0.08) for c in last[:3]) + (1,))
            links.new(cloud, shader.inputs["Base Color"])
            links.new(cloud, shader.inputs["Subsurface Color"])
    if "thin" in s:  # light comes through from behind
        through, both = nodes.new("ShaderNodeBsdfTranslucent"), nodes.new("ShaderNodeMixShader")
        through.inputs["Color"].default_value = (*s["thin"], 1)
        both.inputs[0].default_value = 0.16
        links.new(shader.outputs[0], both.inputs[1])
        links.new(through.outputs[0], both.inputs[2])
        links.new(both.outputs[0], nodes["Material Output"].inputs["Surface"])
    if "glow" in s:
        colour, power = s["glow"]
        shader.inputs["Emission"].default_value = (*colour, 1)
        shader.inputs["Emission Strength"].default_value = power
    return m


def flowers(side=512):
    """A pattern woven of gold thread: round flowers, and small ones between them."""
    if "flowers" in bpy.data.images:
        return bpy.data.images["flowers"]
    x, y = np.meshgrid(*[(np.arange(side) + 0.5) / side] * 2)
    lit = np.zeros((side, side))
    for cx, cy, size, n in ((0, 0, 0.30, 8), (0.5, 0.5, 0.30, 8), (0.5, 0, 0.11, 4), (0, 0.5, 0.11, 4)):
        dx, dy = (np.mod(x - cx + 0.5, 1) - 0.5) / size, (np.mod(y - cy + 0.5, 1) - 0.5) / size
        r, a = np.hypot(dx, dy), np.arctan2(dy, dx)
        petal = np.abs(np.cos(0.5 * n * a))
        for line in (r - 0.26, r - 0.40 - 0.20 * petal, r - 0.52 - 0.26 * petal, r - 0.96 + 0.05 * petal):
            lit = np.maximum(lit, 1 - smoothly(0.035, 0.065, np.abs(line)))
        lit = np.maximum(lit, 1 - smoothly(0.09, 0.13, r))
    lit *= 0.75 + 0.25 * np.sin(x * TAU * 128)  # thread beside thread
    image = bpy.data.images.new("flowers", side, side, float_buffer=False)
    image.colorspace_settings.name = "Non-Color"
    image.pixels.foreach_set(np.repeat(lit[:, :, None], 4, 2).astype("f4").ravel())
    image.pack()
    return image


def surroundings(world, key, land, air):
    """What metal mirrors: a bright sky over the land's horizon, dark ground, a window on the lamp's side. Everything
    else is lit by the air alone."""
    world.use_nodes = True
    nodes, links = world.node_tree.nodes, world.node_tree.links
    back = nodes["Background"]
    where, parts, path = (nodes.new("ShaderNode" + n) for n in ("TexCoord", "SeparateXYZ", "LightPath"))
    links.new(where.outputs["Generated"], parts.inputs[0])
    sky = nodes.new("ShaderNodeValToRGB")
    up = nodes.new("ShaderNodeMapRange")
    up.inputs[1].default_value, up.inputs[2].default_value = -1, 1
    links.new(parts.outputs["Z"], up.inputs[0])
    links.new(up.outputs[0], sky.inputs[0])
    e = sky.color_ramp.elements
    e[0].position, e[0].color = 0.30, (*(0.15 * c for c in air), 1)
    e[1].position, e[1].color = 1.0, (*(1.2 * c for c in air), 1)
    for at, colour in ((0.49, [0.3 * c for c in air]), (0.53, [0.55 * c + 0.25 for c in land]),
                       (0.66, [0.14 * c + 1.5 * a for c, a in zip(land, air)])):
        n = e.new(at)
        n.color = (*colour, 1)
    window = nodes.new("ShaderNodeVectorMath")
    window.operation = "DOT_PRODUCT"
    window.inputs[1].default_value = (0.80, -0.55, 0.25)
    links.new(where.outputs["Generated"], window.inputs[0])
    pane = nodes.new("ShaderNodeMapRange")
    pane.interpolation_type = "SMOOTHSTEP"
    pane.inputs[1].default_value, pane.inputs[2].default_value = 0.62, 0.92
    links.new(window.outputs["Value"], pane.inputs[0])
    lit, seen = nodes.new("ShaderNodeMixRGB"), nodes.new("ShaderNodeMixRGB")
    links.new(pane.outputs[0], lit.inputs[0])
    links.new(sky.outputs[0], lit.inputs[1])
    lit.inputs[2].default_value = (*(0.9 * c for c in key), 1)
    links.new(path.outputs["Is Glossy Ray"], seen.inputs[0])
    seen.inputs[1].default_value = (*air, 1)
    links.new(lit.outputs[0], seen.inputs[2])
    links.new(seen.outputs[0], back.inputs["Color"])


SPECIAL = {}


def special(make):
    """A material that is made by its own function."""
    SPECIAL[make.__name__] = make
    return make
