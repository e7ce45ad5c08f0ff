"""What the two ladies wear: silk and gauze in layers (cloth.py drapes them), embroidered, with collars, girdle, jade."""
import hashlib
import inspect
import os
from collections import Counter

import bmesh
import bpy
import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree
from PIL import Image

import cloth
import embroidery as E
from cloth import Robe, Stand, Waist, resample
from forge import Work, ball, curve, frame, moved, tube
from native import STORE
from ways import smoothly, spline, unit

# ---- how each robe is cut: metres of flat cloth, over the body with its arms spread

_ROBE = dict(kind="robe", step=0.0072, bend=2e-5, neck=0.085, deep=0.292, nape=0.015, cuff=0.60, hang=0.46, flare=0.05,
             belly=0.75, root=0.275, side=0.208, waist=0.135, girdle=0.09, slim=0.205, skirt=0.205, hem=0.115, band=0.046)
_SHIRT = dict(_ROBE, kind="shirt", step=0.012, neck=0.066, deep=0.318, cuff=0.575, hang=0.086, flare=0.0, belly=0.95,
              root=0.29, side=0.190, slim=0.155, skirt=0.155, fit=True, band=0.03)
_SKIRT = dict(kind="skirt", step=0.010, bend=2e-5, top=0.165, hem=-0.24, wide=1.15)
_SILK = dict(_ROBE, neck=0.072, deep=0.295, cuff=0.578, hang=0.088, belly=0.95, flare=0.0, root=0.285, fit=True)
_GAUZE = dict(_ROBE, kind="gauze", step=0.0085, neck=0.105, deep=0.26, open=0.11, cuff=0.60, hang=0.46, side=0.215, slim=0.215,
              skirt=0.27, hem=-0.20, band=0.026)
CUTS = {
    "muse": [_SHIRT, _SKIRT, _ROBE],
    "maiden": [dict(_SHIRT, neck=0.056, deep=0.325, cuff=0.530), _SKIRT,  # her shoulders are narrow, and her hands are free
               dict(_SILK, side=0.190, slim=0.190, cuff=0.532),
               dict(_GAUZE, step=0.0072, bend=8e-5, neck=0.098, side=0.195, slim=0.195, narrow=0.10, cuff=0.545)],
}
# closed at the throat, over an `undercollar`
CUTS["wrap"] = [dict(_SILK, step=0.009, neck=0.050, deep=0.372, band=0.029)]
CUTS["gown"] = [dict(_ROBE, step=0.009, neck=0.050, deep=0.372, band=0.031)]
CUTS["mantle"] = [*CUTS["wrap"], dict(_GAUZE, step=0.010, neck=0.080, band=0.030)]
CUTS["coat"] = [dict(_SILK, step=0.009, rise=0.10, neck=0.064, deep=0.490, root=0.365, side=0.250, slim=0.235, skirt=0.24,
                     cuff=0.68, hang=0.105, band=0.036)]  # men's shoulders are higher
GIRDLE = {"muse": 0.09}  # others' are narrower
WIND = {"muse": (2.4, 0.6, 0.5), "maiden": (0.3, 0.2, 0.0)}

# ---- what is painted on the flat cloth: its colour, and masks of gold thread and how dense it is

LOW, HIGH, FINE = np.array((-0.70, -0.25)), np.array((0.70, 0.47)), 2900


def ease(a, b, x):
    t = np.clip((x - a) / (b - a), 0, 1)
    return t * t * (3 - 2 * t)


def tint(*shares):
    """Dyes that run into each other: pairs of colour and how much of it there is."""
    out = 0
    for colour, much in shares:
        out = out * (1 - much[..., None]) + np.array(colour, float) * much[..., None]
    return out


def cuffs(s, robe, wide, step):
    """A border along the mouth of each sleeve and the hem."""
    top, low = robe.mouth[0], robe.mouth[-1]
    along = unit(low - top)
    into = np.array((along[1], -along[0])) * (1 if along[1] < 0 else -1)
    for side in (1, -1):
        place = lambda p: (top + p[:, :1] * along + p[:, 1:] * into) * (side, 1)
        long = np.linalg.norm(low - top)
        s.fill(place(np.array([(0, 0), (long, 0), (long, wide), (0, wide)])), 0)
        E.scroll(s, place, long, wide, step)
    return s


def scattered(s, draw, places):
    for x, z, size, angle in places:
        for side in (1, -1):
            draw(s, (x * side, z), size, angle * side, flip=side < 0)


def stitched(dye, sheet, fill):
    """Thick lines are gold; what they enclose is stitched in `fill`."""
    tone = np.asarray(sheet.done(), float) / 255
    gold = ease(0.55, 0.85, tone)
    much = (ease(0.10, 0.33, tone) * (1 - gold) * 0.85)[..., None]
    return dye * (1 - much) + np.array(fill, float) * much, Image.fromarray((gold * 255).astype("u1"))


def yoke(s, robe, ground):
    """A collar of clouds beside the lapels, widest on the shoulders."""
    line = resample(robe.edge, 0.004)
    way = np.gradient(line, axis=0)
    away = unit(np.stack([-way[:, 1], way[:, 0]], 1))
    lobes = []
    for share, out, r in ((0.52, 0.010, 0.030), (0.28, 0.018, 0.036), (0.0, 0.034, 0.050)):
        i = int(share * (len(line) - 1))
        lobes.append((line[i] + away[i] * (robe.cut["band"] + out), r))
    for rim, tone in ((0, 255), (0.0024, ground), (0.0054, 255), (0.0066, ground)):
        for p, r in lobes:
            for side in (1, -1):
                s.disc(p * (side, 1), r - rim, tone)
    for p, r in lobes:
        for side in (1, -1):
            E.flower(s, p * (side, 1), r * 0.36, tone=170)
            for k in range(8):
                a = k * np.pi / 4 + 0.3
                at = p * (side, 1) + 0.62 * r * np.array((np.cos(a), np.sin(a)))
                s.line(E.spiral(r * 0.17, 1.3, a, side) + at, 0.0009)


def muse(robe, x, z, kind):
    """Night that pales to moonlight at the sleeves' ends, with clouds of gold and lotus."""
    gold = E.Sheet(LOW, HIGH, FINE)
    a = np.abs(x)
    if kind == "shirt":
        return tint(((236, 234, 246), 1 + 0 * x)), gold.done(), None
    if kind == "skirt":
        for i in range(-5, 6):
            E.lotus(gold, (i * 0.11, -0.02 - 0.05 * (i % 2)), 0.036)
            E.cloud(gold, (i * 0.11 + 0.05, -0.12 + 0.05 * (i % 2)), 0.026)
        dye = tint(((206, 206, 240), 1 + 0 * x), ((92, 84, 190), ease(0.06, -0.20, z)))
        dye, thread = stitched(dye, gold, (250, 240, 255))
        return dye, thread, None
    dawn = ease(0.24, 0.62, a + 0.3 * ease(0.30, -0.10, z) * (a > 0.26))
    dye = tint(((44, 30, 112), 1 + 0 * x), ((66, 50, 158), ease(0.12, 0.34, a)), ((112, 104, 208), ease(0, 0.55, dawn)),
               ((172, 172, 234), ease(0.45, 1, dawn)))
    scattered(gold, E.cloud, [(0.53, 0.20, 0.036, 0.1), (0.43, 0.15, 0.028, -0.1), (0.57, 0.03, 0.034, 0.0),
                              (0.36, 0.27, 0.024, 0.2), (0.145, 0.215, 0.022, 0.0), (0.45, 0.35, 0.022, 0.1),
                              (0.47, -0.02, 0.03, 0.0), (0.32, 0.385, 0.02, 0.2)])
    for side in (1, -1):
        for px, pz, size in ((0.49, 0.265, 0.050), (0.50, 0.08, 0.058), (0.385, 0.325, 0.036),
                             (0.59, -0.07, 0.058), (0.41, 0.20, 0.036)):
            E.lotus(gold, (px * side, pz), size)
    if kind == "robe":  # plum blossoms fall over her breast
        for i, (px, pz, size) in enumerate(((0.050, 0.318, 0.0115), (0.090, 0.345, 0.0140), (0.132, 0.318, 0.0120),
                                            (0.102, 0.290, 0.0100), (0.062, 0.272, 0.0130), (0.142, 0.268, 0.0125),
                                            (0.098, 0.242, 0.0105), (0.215, 0.345, 0.0115), (0.262, 0.372, 0.0090),
                                            (0.250, 0.325, 0.0095))):
            for side in (1, -1):
                E.flower(gold, (px * side, pz - 0.006 * (side < 0)), size, tone=120, angle=0.7 * i + 0.3 * side)
    yoke(gold, robe, 60)
    cuffs(gold, robe, 0.042, 0.04)
    dye, thread = stitched(dye, gold, (226, 220, 250))
    return dye, thread, None


def maiden(robe, x, z, kind):
    """Silk of jade; over it white gauze that takes the colour of a lake, where cranes fly."""
    gold = E.Sheet(LOW, HIGH, FINE)
    a = np.abs(x)
    if kind == "shirt":
        return tint(((246, 246, 240), 1 + 0 * x)), gold.done(), None
    if kind == "skirt":
        for i in range(-5, 6):
            E.cloud(gold, (i * 0.11, -0.02 - 0.08 * (i % 2)), 0.028)
        dye = tint(((104, 168, 146), 1 + 0 * x), ((16, 78, 66), ease(0.14, -0.08, z)))
        dye, thread = stitched(dye, gold, (240, 250, 244))
        return dye, thread, None
    if kind == "robe":
        scattered(gold, E.cloud, [(0.13, 0.21, 0.024, 0.0), (0.09, 0.15, 0.022, 0.0), (0.22, 0.33, 0.024, 0.0),
                                  (0.47, 0.31, 0.024, 0.0)])
        cuffs(gold, robe, 0.034, 0.034)
        dye = tint(((46, 120, 98), 1 + 0 * x), ((158, 198, 182), ease(0.19, 0.27, a)), ((78, 150, 126), ease(0.42, 0.56, a)))
        dye, thread = stitched(dye, gold, (214, 238, 226))
        return dye, thread, None
    scattered(gold, E.cloud, [(0.53, 0.16, 0.034, 0.0), (0.42, 0.30, 0.026, 0.1), (0.56, -0.06, 0.034, 0.0),
                              (0.30, 0.34, 0.024, 0.1), (0.16, 0.05, 0.028, 0.0), (0.18, -0.12, 0.03, 0.0),
                              (0.15, 0.20, 0.030, 0.0), (0.24, 0.385, 0.026, 0.2)])
    cuffs(gold, robe, 0.034, 0.034)
    dye = tint(((140, 202, 178), 1 + 0 * x), ((48, 146, 119), ease(0.12, 0.34, a)), ((8, 86, 73), ease(0.36, 0.58, a)),
               ((10, 88, 74), 0.85 * ease(0.20, -0.04, z) * ease(0.34, 0.28, a)))
    dye, thread = stitched(dye, gold, (250, 252, 248))
    birds = E.Sheet(LOW, HIGH, FINE)
    scattered(birds, E.crane, [(0.46, 0.20, 0.062, 0.5), (0.33, 0.30, 0.050, 0.8), (0.57, 0.05, 0.066, 0.9),
                               (0.21, 0.30, 0.045, 0.6), (0.17, -0.03, 0.05, 0.7)])
    birds = np.asarray(birds.done())
    white = birds[..., None] / 255
    dense = np.maximum(birds, (ease(0.08, 0.3, np.asarray(gold.done()) / 255) * 235).astype("u1"))
    return dye * (1 - white) + 253 * white, thread, dense


def plain(robe, x, z, kind, dyes, sewn, thread, clouds, over, hem):
    """What people of the city wear: a dye that runs into another, and a few things sewn on; `hem`: the colour of its edge."""
    gold = E.Sheet(LOW, HIGH, FINE / 2)
    if kind == "gauze" and over:
        dyes = over
    dye = tint((dyes[0], 1 + 0 * x), (dyes[1], ease(0.16, 0.50, np.abs(x))))
    if kind == "robe":  # it may look out beside its collar
        edge = E.Sheet(LOW, HIGH, FINE / 2)
        for side in (1, -1):
            edge.line(robe.edge * (side, 1), 0.5 * robe.cut["band"])
        dye = tint((dye, 1 + 0 * x), (hem, np.asarray(edge.done()) / 255))
    if kind != "shirt":
        if clouds and kind == "robe":
            yoke(gold, robe, 60)
        elif sewn and kind == "robe":
            if robe.cut.get("rise"):
                for a, h, size, angle in ((0.12, 0.22, 0.024, 0.0), (0.20, 0.30, 0.026, 0.2), (0.27, 0.37, 0.020, 0.4),
                                          (0.15, 0.36, 0.018, 0.1), (0.23, 0.21, 0.020, 0.6), (0.34, 0.30, 0.022, 0.3)):
                    for side in (1, -1):
                        getattr(E, sewn)(gold, (a * side, h), size, angle=angle * side)
            else:  # a woman's silk has them in its weave: gold all over it would be a print
                woven = E.Sheet(LOW, HIGH, FINE / 2)
                for k in range(60):
                    a, h = 0.036 * (k % 10) + 0.018 * (k // 10 % 2), 0.285 + 0.031 * (k // 10)
                    for side in (1, -1):
                        getattr(E, sewn)(woven, (a * side, h), 0.0095, angle=0.9 * k, thread=0.0007)
                dye = tint((dye, 1 + 0 * x), (dyes[1], 0.6 * np.asarray(woven.done()) / 255))
        dye, gold = stitched(dye, gold, thread)
        return dye, gold, None
    return dye, gold.done(), None


def look(dyes, lapel, sewn=None, thread=(250, 240, 220), inner=(240, 236, 226), fine=True, clouds=False, over=None,
         border=None, under=None):
    """How somebody of the city is dressed: colours of the cloth at breast and sleeve, of collar and shirt; `fine`: gold on it;
    `clouds`: a collar of them; `over`: the gauze above all, with its `border`; `under`: the shirt's collar around the neck."""
    shine = [0.25 + 0.75 * c / 255 for c in dyes[1]]
    return dict(paint=plain, how=(dyes, sewn, thread, clouds, over, lapel), lining=shine, glance=shine, sash=lapel, fine=fine,
                cloth=dict(rough=0.66 if fine else 0.85, creased=0.10), under=under,
                lapels=dict(shirt=inner, robe=lapel, gauze=border or lapel))


def border(ground, fine=True):
    """A strip of embroidered silk, as often repeated as it needs to be."""
    s = E.Sheet((0, 0), (0.16, 0.046), 6000)
    if fine:
        E.scroll(s, lambda p: p, 0.16, 0.046, 0.04, 0.0009)
    gold = s.done()
    return np.broadcast_to(np.array(ground, float), (*gold.size[::-1], 3)), gold, None


def painted(name, paint, *args, **inputs):
    """Draws once and keeps the pictures: (colour, masks)."""
    with open(E.__file__) as f:
        code = f.read() + "".join(map(inspect.getsource, (paint, cuffs, yoke, stitched))) + repr((LOW, HIGH, FINE, inputs))
    key = hashlib.sha1(code.encode()).hexdigest()[:10]
    paths = [os.path.join(STORE, f"{name}-{key}-{k}.png") for k in ("dye", "thread")]
    if not all(map(os.path.exists, paths)):
        dye, gold, dense = paint(*args)
        gold = np.asarray(gold)
        masks = gold, np.full_like(gold, 255) if dense is None else dense, gold
        Image.fromarray(np.clip(dye, 0, 255).astype("u1")).save(paths[0])
        Image.fromarray(np.stack(masks, -1).astype("u1")).save(paths[1])
    return paths


def painted_robe(garb, paint, robe, *how):
    size = ((HIGH - LOW) * FINE / (2 if paint is plain else 1)).round().astype(int)
    x, z = np.meshgrid(np.linspace(LOW[0], HIGH[0], size[0]), np.linspace(HIGH[1], LOW[1], size[1]))
    return painted(f"{garb}-{robe.cut['kind']}", paint, robe, x, z, robe.cut["kind"], *how, at=repr((robe.cut, *how)))


def silk(name, pictures, lining=None, gauze=0.0, rough=0.42, creased=0.3, glance=(0.75, 0.78, 1.0),
         thread=(0.93, 0.64, 0.27)):
    """Silk with gold thread. `gauze`: how much it hides where nothing is stitched, 0 for dense cloth;
    `glance`: what it takes on where one looks along it."""
    m = bpy.data.materials.new(name)
    m.use_nodes = True
    nodes, links = m.node_tree.nodes, m.node_tree.links
    shader = nodes["Principled BSDF"]

    def node(kind, *inputs, **settings):
        n = nodes.new("ShaderNode" + kind)
        for k, v in settings.items():
            setattr(n, k, v)
        for i, v in enumerate(inputs):
            if isinstance(v, bpy.types.NodeSocket):
                links.new(v, n.inputs[i])
            elif v is not None:
                n.inputs[i].default_value = v
        return n.outputs

    math = lambda how, a, b: node("Math", a, b, operation=how)[0]
    dye, marks = (node("TexImage", image=bpy.data.images.load(p)) for p in pictures)
    marks[0].node.image.colorspace_settings.name = "Non-Color"
    gold, dense, _ = node("SeparateRGB", marks[0])
    facing = node("LayerWeight", 0.35)["Facing"]
    colour = node("MixRGB", math("MULTIPLY", facing, 0.22), dye[0], (*glance, 1))[0]
    fold = node("Attribute", attribute_name="fold")["Fac"]  # -1 in the depth of a fold, 1 on its back
    deep = node("Gamma", colour, 1.9)[0]
    colour = node("MixRGB", math("MULTIPLY", math("MAXIMUM", math("MULTIPLY", fold, -1.0), 0.0), 0.9), colour, deep)[0]
    colour = node("MixRGB", math("MULTIPLY", math("MAXIMUM", fold, 0.0), 0.22), colour, (*glance, 1))[0]
    if lining:
        behind = node("NewGeometry")["Backfacing"]
        inside = node("MixRGB", 0.45, colour, (*lining, 1))[0]
        colour = node("MixRGB", behind, colour, inside)[0]
        gold = math("MULTIPLY", gold, math("SUBTRACT", 1.0, behind))
        links.new(inside, shader.inputs["Emission"])  # light shines through a sleeve: it is no dark hole
        links.new(math("MULTIPLY", behind, 0.35), shader.inputs["Emission Strength"])
    links.new(node("MixRGB", gold, colour, (*thread, 1))[0], shader.inputs["Base Color"])
    links.new(math("MULTIPLY", gold, 0.85), shader.inputs["Metallic"])
    links.new(node("MixRGB", gold, (rough, rough, rough, 1), (0.34, 0.34, 0.34, 1))[0], shader.inputs["Roughness"])
    shader.inputs["Sheen"].default_value, shader.inputs["Sheen Tint"].default_value = 0.35, 0.6
    where = node("TexCoord")
    creases = node("TexNoise", where["Object"], None, 26.0, 3.0, 0.55)[0]
    weave = node("TexNoise", where["Object"], None, 900.0, 1.0)[0]
    bump = node("Bump", creased, 0.004, creases)[0]
    bump = node("Bump", 0.12, 0.0006, weave, bump)[0]
    bump = node("Bump", 0.7, 0.0007, gold, bump)[0]
    links.new(bump, shader.inputs["Normal"])
    if gauze:
        hides = math("ADD", gauze, math("MULTIPLY", math("POWER", facing, 2.0), 0.8 - gauze))
        links.new(math("MAXIMUM", hides, math("MULTIPLY", dense, 0.95)), shader.inputs["Alpha"])
    return m


# ---- what lies upon the draped robes

def thing(name, v, faces, uv, material):
    m = bpy.data.meshes.new(name)
    m.from_pydata(np.asarray(v).tolist(), [], np.asarray(faces).tolist())
    m.uv_layers.new(name="UVMap").data.foreach_set("uv", np.asarray(uv, "f4").ravel())
    m.polygons.foreach_set("use_smooth", [True] * len(m.polygons))
    m.materials.append(material)
    o = bpy.data.objects.new(name, m)
    bpy.context.scene.collection.objects.link(o)
    return o


class Draped:
    """A robe as it hangs: finds the place of any point of its front."""

    def __init__(self, robe, x):
        self.x, self.faces = x, robe.faces[robe.side[robe.faces].sum(1) < 0]
        self.flat = np.column_stack([robe.flat, np.zeros(len(x))])
        self.tree = BVHTree.FromPolygons(self.flat.tolist(), self.faces.tolist())

    def __call__(self, points):
        out = []
        for p in points:
            q, _, k, _ = self.tree.find_nearest(Vector((*p, 0)))
            a, b, c = (self.flat[i, :2] for i in self.faces[k])
            u, v = np.linalg.solve(np.array([b - a, c - a]).T, np.array(q)[:2] - a)
            a, b, c = (self.x[i] for i in self.faces[k])
            out.append(a + (b - a) * u + (c - a) * v)
        return np.array(out)


def calm(grid, times):
    """A band is stiffer than the cloth below it."""
    for _ in range(times):
        grid[1:-1] = grid[1:-1] * 0.4 + (grid[:-2] + grid[2:]) * 0.3
    return grid


def lifted(grid, much):
    n = np.cross(np.gradient(grid, axis=0), np.gradient(grid, axis=1))
    return grid + unit(n) * much


def weave(grid):
    n, m = grid.shape[:2]
    i = np.arange(n * m).reshape(n, m)
    return np.stack([i[:-1, :-1], i[1:, :-1], i[1:, 1:], i[:-1, 1:]], -1).reshape(-1, 4)


def band(name, grid, long, material, thick=0.002, tile=0.16):
    """A strip from a grid of points: its picture is repeated along it."""
    n, m = grid.shape[:2]
    faces = weave(grid)
    uv = np.stack(np.meshgrid(np.linspace(0, long / tile, n), np.linspace(0, 1, m), indexing="ij"), -1).reshape(-1, 2)
    o = thing(name, grid.reshape(-1, 3), faces, uv[faces], material)
    solid = o.modifiers.new("thick", "SOLIDIFY")
    solid.thickness, solid.offset = thick, -1
    fine = o.modifiers.new("fine", "SUBSURF")
    fine.levels = fine.render_levels = 1
    return o


def neighbours(mesh, n):
    """What draws each corner to the middle of those beside it."""
    ends = np.empty(len(mesh.edges) * 2, "i4")
    mesh.edges.foreach_get("vertices", ends)
    a, b = ends.reshape(-1, 2).T
    i, j = np.concatenate([a, b]), np.concatenate([b, a])
    many = np.maximum(np.bincount(i, minlength=n), 1)[:, None]
    return lambda v: np.column_stack([np.bincount(i, v[j, k], n) for k in range(3)]) / many


def eased(mesh, v, much, times=24):
    """Cloth without dents, where `much` is 1."""
    middle = neighbours(mesh, len(v))
    for _ in range(times):
        v = v + 0.6 * much[:, None] * (middle(v) - v)
    return v


def within(mesh, n):
    """0 for corners on a hem or an open edge, 1 for all others."""
    many = Counter(e for p in mesh.polygons for e in p.edge_keys)
    out = np.ones(n)
    out[[i for e, faces in many.items() if faces == 1 for i in e]] = 0
    return out


def deepened(mesh, v, wide=40, more=0.5):
    """Folds a little deeper than they fell, as painters have them; each corner learns if it lies low or high in one."""
    middle, flat = neighbours(mesh, len(v)), v
    for _ in range(wide):
        flat = 0.2 * flat + 0.8 * middle(flat)
    n = np.empty(len(v) * 3, "f4")
    mesh.vertices.foreach_get("normal", n)
    n = n.reshape(-1, 3)
    high = ((v - flat) * n).sum(1)
    mesh.attributes.new("fold", "FLOAT", "POINT").data.foreach_set("value", np.tanh(high / 0.0032).astype("f4"))
    return v + n * np.clip(high * more, -0.005, 0.005)[:, None]


# Folds that silk throws when arms hang, most of them from the armpit: their ways in the cut, how wide and how high
FOLDS = [(((0.142, 0.298), (0.112, 0.345), (0.060, 0.400)), 0.0070, 0.0080),
         (((0.140, 0.305), (0.130, 0.365), (0.092, 0.435)), 0.0065, 0.0075),
         (((0.146, 0.305), (0.156, 0.360), (0.140, 0.435)), 0.0070, 0.0080),
         (((0.150, 0.300), (0.182, 0.345), (0.190, 0.415)), 0.0075, 0.0075),
         (((0.155, 0.295), (0.205, 0.315), (0.260, 0.365)), 0.0080, 0.0070),
         (((0.138, 0.290), (0.100, 0.312), (0.035, 0.355)), 0.0070, 0.0070),
         (((0.135, 0.275), (0.095, 0.280), (0.025, 0.310)), 0.0075, 0.0070),
         (((0.135, 0.255), (0.095, 0.248), (0.020, 0.262)), 0.0080, 0.0070),
         (((0.215, 0.420), (0.180, 0.395), (0.168, 0.330)), 0.0060, 0.0060)]
# and where a girdle gathers it: long ones rise from there, others are drawn from the breast to the armpit
GATHERED = [(((x, 0.172), (0.97 * x + 0.004 * np.sin(5 * i), 0.225),
              (0.85 * x + 0.010 * np.sin(3 * i), 0.290 + 0.030 * np.sin(7 * i))), 0.0062, 0.0040)
            for i, x in enumerate(np.linspace(0.010, 0.166, 8))]
DRAWN = [(((0.186, 0.292), (0.5 * (0.186 + x), 0.5 * (0.286 + z) + 0.006), (x, z)), 0.0062, 0.0045)
         for x, z in ((0.060, 0.338), (0.050, 0.302), (0.040, 0.268), (0.070, 0.236), (0.110, 0.212))]

# and gauze over it: around the upper arm, down from the elbow into the wide sleeve, and from the armpit to the hem
FALLING = [(((x, 0.420 - 0.10 * x), (x + 0.085, 0.362 + 0.008 * np.sin(4 * i)), (x + 0.165, 0.300)), 0.0085, 0.0050)
           for i, x in enumerate((0.118, 0.152, 0.190, 0.232, 0.278))]
FALLING += [(((0.36 + 0.3 * (x - 0.36), 0.365), (0.5 * (x + 0.36), 0.260), (x, 0.085 + 0.02 * np.sin(5 * i))), 0.0095, 0.0058)
            for i, x in enumerate((0.385, 0.425, 0.470, 0.510, 0.550))]
FALLING += [(((0.168, 0.315), (x + 0.012 * np.sin(3 * i), 0.200), (x, -0.02)), 0.0080, 0.0050)
            for i, x in enumerate((0.140, 0.160, 0.184))]


def unfolded(mesh, n):
    """Where each corner lies in the cut."""
    uv, corner = np.empty(len(mesh.loops) * 2, "f4"), np.empty(len(mesh.loops), "i4")
    mesh.uv_layers[0].data.foreach_get("uv", uv)
    mesh.loops.foreach_get("vertex_index", corner)
    flat = np.zeros((n, 2))
    flat[corner] = uv.reshape(-1, 2) * (HIGH - LOW) + LOW
    return flat


def folded(mesh, v, skin, cut):
    """Silk lies close to shoulders and arms, and in `FOLDS`, which are drawn for a woman's."""
    lady = CUTS["wrap"][0]
    fit, low = (cut["side"] / lady["side"], 1), (0, lady["root"] - cut["root"] + cut.get("rise", 0))
    folds = [(np.array(places) * fit - low, wide, lift) for places, wide, lift in FOLDS]
    flat = unfolded(mesh, len(v))
    hand, flat[:, 0] = np.sign(flat[:, 0]), np.abs(flat[:, 0])
    much, close = ease(0.04, 0.09, flat[:, 0]) * ease(0.24, 0.30, flat[:, 1]), v.copy()
    for k in np.where(much > 0)[0]:
        q, _, _, far = skin.find_nearest(Vector(v[k]), 0.2)
        if q is not None:
            close[k] += (np.array(q) - v[k]) * 0.9 * much[k] * max(1 - 0.008 / max(far, 1e-6), 0)
    return creased(mesh, eased(mesh, close, much, 14), folds, much)


def creased(mesh, v, folds, much=0):
    """Throws `folds`; `much`: how far those it fell in are gone."""
    flat = unfolded(mesh, len(v))
    hand, flat[:, 0] = np.sign(flat[:, 0]), np.abs(flat[:, 0])
    mesh.vertices.foreach_set("co", v.astype("f4").ravel())
    mesh.update()
    n, high = np.empty(len(v) * 3, "f4"), np.zeros(len(v))
    mesh.vertices.foreach_get("normal", n)
    for i, (places, wide, lift) in enumerate(folds):
        way = spline(np.array(places), 40)
        along = unit(np.gradient(way, axis=0))
        for side in (1, -1):  # no side is like the other
            p = flat - (0, 0.006 * side * np.sin(3 * i))
            near = np.linalg.norm(p[:, None] - way, axis=2).argmin(1)
            past, across = (p - way[near]) / wide, np.stack([-along[near, 1], along[near, 0]], 1)
            past, across = (past * along[near]).sum(1), (past * across).sum(1)
            ridge = np.exp(-across ** 2) - 0.7 * np.exp(-((across - 1.5) / 0.8) ** 2)
            high += (hand == side) * lift * ridge * np.exp(-past ** 2) * smoothly(0, 8, near) * smoothly(41, 25, near)
    fold = np.empty(len(v), "f4")
    shade = mesh.attributes["fold"].data
    shade.foreach_get("value", fold)
    shade.foreach_set("value", np.clip(fold * (1 - much) + np.tanh(high / 0.004), -1, 1).astype("f4"))
    return v + n.reshape(-1, 3) * high[:, None]


def press(v, grids, below=0.003, reach=0.02):
    """Cloth under a band stays under it."""
    for grid in grids:
        tree = BVHTree.FromPolygons(grid.reshape(-1, 3).tolist(), weave(grid).tolist())
        low, high = grid.reshape(-1, 3).min(0) - reach, grid.reshape(-1, 3).max(0) + reach
        for k in np.where(((v > low) & (v < high)).all(1))[0]:
            q, n, _, _ = tree.find_nearest(Vector(v[k]), reach)
            if q is None:
                continue
            way = Vector(v[k]) - q
            up = way.dot(n)
            if up > -below and (way - n * up).length < 0.004:
                v[k] -= np.array(n) * (up + below)
    return v


def clear(v, skin, least=0.0045):
    """No skin shows through."""
    for k, p in enumerate(v):
        q, n, _, _ = skin.find_nearest(Vector(p), 0.04)
        if q is not None and (Vector(p) - q).dot(n) < least:
            v[k] = np.array(q + n * least)
    return v


def snug(robe, x, skin):
    """Narrow sleeves end close to the wrist."""
    tight = ease(robe.cut["cuff"] - 0.04, robe.cut["cuff"] - 0.008, np.abs(robe.flat[:, 0]))
    x = x.copy()
    for k in np.where(tight > 0)[0]:
        q, n, _, _ = skin.find_nearest(Vector(x[k]))
        x[k] += (np.array(q + n * 0.0065) - x[k]) * tight[k]
    return x


def lapel(robe, hand, past):
    """One side's edge in the cut, from the shoulder over the breast and `past` where both sides cross."""
    line = robe.edge * (hand, 1)
    if past:
        way = unit(line[-1] - line[-8])
        line = np.concatenate([line, [line[-1] + way * past * 0.5 + (0, 0.004)],
                               [line[-1] + way * past + (-0.01 * hand, 0.01)]])
    return resample(line, 0.008)


def kept(name, make, *parts):
    """What `make` gives, computed once for these parts."""
    code = b""
    for file in ("cloth.py", "cloth.cpp"):
        with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), file), "rb") as f:
            code += f.read()
    for p in parts:
        code += p.round(4).tobytes() if isinstance(p, np.ndarray) else repr(p).encode()
    path = os.path.join(STORE, f"{name}-{hashlib.sha1(code).hexdigest()[:12]}.npz")
    if not os.path.exists(path):
        os.makedirs(STORE, exist_ok=True)
        np.savez(path, **make())
    return np.load(path)


def stored(person, garb):
    """The draped robes, each with the places of its corners."""
    cuts, wind = CUTS[garb], WIND.get(garb, (0, 0, 0))

    def make():
        robes, x = cloth.drape(person, cuts, wind=wind)
        return {**{f"x{i}": a for i, a in enumerate(x)},
                **{f"{k}{i}": getattr(r, k) for i, r in enumerate(robes) for k in Robe.KEPT}}

    d = kept(garb, make, cuts, wind, person.v, person.rest)
    out = []
    for i, cut in enumerate(cuts):
        robe = Robe.__new__(Robe)
        robe.__dict__.update({k: d[f"{k}{i}"] for k in Robe.KEPT}, cut=cut)
        out.append((robe, d[f"x{i}"]))
    return out


def cross(a, b):
    return a[..., 0] * b[..., 1] - a[..., 1] * b[..., 0]


def taut(far, ways):
    """How far cloth lies in each of these ways, counterclockwise, if it is drawn tight over what reaches so far."""
    p = far[:, None] * ways
    held = [0]
    for k in range(1, len(p)):
        while len(held) > 1 and cross(p[held[-1]] - p[held[-2]], p[k] - p[held[-1]]) <= 0:
            held.pop()
        held.append(k)
    out = far.copy()
    for a, b in zip(held, held[1:]):
        way = p[b] - p[a]
        out[a + 1:b] = cross(p[a], way) / cross(ways[a + 1:b], way)
    return out


def pendant(ring, below, stone, dye):
    """A knot on the girdle's front, a ring of jade below it, and a tassel that hangs over the skirt."""
    from things import tassel
    cord = bpy.data.materials.new("cord of the girdle")
    cord.use_nodes = True
    shader = cord.node_tree.nodes["Principled BSDF"]
    shader.inputs["Base Color"].default_value, shader.inputs["Roughness"].default_value = (*dye, 1), 0.45
    shader.inputs["Sheen"].default_value = 0.6
    w = Work("pendant")
    k = 85  # a little to her right of the middle
    at, up = ring[k, 4], unit(ring[k, -1] - ring[k, 0])
    out = unit(np.cross(ring[k + 1, 4] - ring[k - 1, 4], up))
    out *= -1 if out[1] > 0 else 1
    right = np.cross(up, out)
    place = frame(at + out * 0.006, right, -out, up)

    def string(thick, *points):
        w.add(moved(tube(curve(points, 60), thick, 10), place), cord.name)

    for hand in (-1, 1):
        string(0.0026, (0, 0, 0), (hand * 0.016, -0.003, 0.012), (hand * 0.034, -0.002, 0.010), (hand * 0.036, 0, -0.006),
               (hand * 0.018, -0.003, -0.008), (0, -0.002, 0))
        string(0.0018, (0, -0.002, 0), (hand * 0.006, -0.004, -0.020), (hand * 0.003, -0.006, -0.045))
    w.add(moved(ball((0, -0.004, 0), (0.0085, 0.006, 0.0085), 24), place), "gold")

    def over(drop):
        p = at - np.array((0, 0, drop))
        hit = below.ray_cast(Vector(p + out * 0.2), Vector(-out))[0]
        return p + out * 0.01 if hit is None else np.array(hit) + out * 0.010

    hang, end = over(0.064), over(0.19)
    a = np.linspace(0, 2 * np.pi, 60)
    w.add(moved(tube(np.stack([0.017 * np.cos(a), 0 * a, 0.017 * np.sin(a)], 1), 0.0052, 16, (0, 1, 0), 0.6),
                frame(hang, right, -out, up)), stone)
    w.put(tassel(hang - up * 0.020, 0.11, cord.name, (end - hang) * (1, 1, 0)))
    return w.done()


LOOKS = {
    "muse": dict(paint=muse, lining=(0.46, 0.44, 0.80), glance=(0.55, 0.58, 1.0), sash=(44, 32, 112),
                 charm=("whitejade", (0.80, 0.76, 0.92)),
                 lapels=dict(shirt=(228, 224, 240), robe=(222, 218, 238)), folds=dict(robe=GATHERED + DRAWN)),
    "maiden": dict(paint=maiden, cloth=dict(rough=0.60, creased=0.10), lining=(0.90, 0.92, 0.84), glance=(0.86, 0.95, 0.88), sash=(30, 100, 80),
                   charm=("jade", (0.86, 0.82, 0.62)),
                   lapels=dict(robe=(24, 92, 78), gauze=(36, 116, 98)), folds=dict(robe=GATHERED, gauze=FALLING)),
}


def uncovered(robe):
    """Which faces of a robe are seen: nothing stands behind the neck, and its edge lies under its collar."""
    p, top, cut = np.abs(robe.flat * (1, 0)) + robe.flat * (0, 1), robe.edge[0], robe.cut
    below = np.linalg.norm(p[:, None] - resample(robe.edge, 0.004), axis=2).min(1) < 0.8 * cut["band"]
    if not cut.get("open"):  # where both sides cross, one sees what is below them
        below &= (robe.side <= 0) & (p[:, 1] > cut["deep"] + 0.03)
    hidden = below | (robe.side > 0) & (p[:, 0] < top[0] + 0.03) & (p[:, 1] > top[1] - 0.04)
    return ~hidden[robe.faces].any(1)


def behind(grid, person, skin, hand, n=16):
    """The way of a collar's strip around the nape, where it stands."""
    at, r = person.joint("neck01"), person.pose.frame("spine01")[:3, :3]
    x, y, z = ((grid[0] - at) @ r).T
    k = np.linspace(0, 1, len(z))
    high = 0.016 - 0.030 * k
    far = np.array([skin.ray_cast(Vector(at + r @ (0, 0, h)), Vector(r[:, 1]), 0.2)[3] or 0.06 for h in high]) + 0.004 + 0.004 * k
    t = smoothly(0, 1, np.linspace(1, 0, n))[:-1, None]
    mix = lambda a, b, t=t: a + (b - a) * t
    angle, away = mix(np.arctan2(x * hand, -y), np.pi), mix(np.hypot(x, y), far, t ** 0.5)
    way = np.stack([np.sin(angle) * away * hand, -np.cos(angle) * away, mix(z, high)], -1)
    return np.concatenate([way @ r.T + at, grid])


def collar(robe, x, ring, person=None, skin=None):
    """Both edges of a robe as strips, right over left as the living wear it: pairs of points and length."""
    draped, cut = Draped(robe, x), robe.cut
    for hand, past, lift in ((-1, (0.2 if person else 0.48) * cut["band"], 0.004), (1, 0.15, 0.011 if person else 0.007)):
        past = past if cut["kind"] == "robe" else 0  # a shirt's edges end under the robe
        line = lapel(robe, hand, past)
        way = np.gradient(line, axis=0)
        away = unit(np.stack([-way[:, 1], way[:, 0]], 1) * hand)
        k = np.arange(len(line))[:, None]  # both ends of a shirt's are narrow: no corner stands off or pokes through
        share = smoothly(-1, 4, np.minimum(k, len(line) - 1 - k)) if cut["kind"] == "shirt" else 1
        grid = calm(np.stack([draped(line + away * r * share) for r in np.linspace(0, cut["band"], 7)], 1), 25)
        grid[:, 0] -= (grid[:, 1] - grid[:, 0]) * 0.5  # it hides the cloth's own edge
        if person:
            grid = calm(behind(grid[6:], person, skin, hand), 14)
        grid = lifted(grid[:, ::hand], lift + (0.005 if cut.get("open") else 0))
        if not cut.get("open"):
            grid = press(grid.reshape(-1, 3), [ring], 0.004).reshape(grid.shape)
        yield grid, np.linalg.norm(np.diff(line, axis=0), axis=1).sum()


def undercollar(who, skin):
    """Of a shirt, closed around the neck: right over left, too."""
    at, r = who.joint("neck01"), who.pose.frame("spine01")[:3, :3]
    side, front, up = r[:, 0], -r[:, 1], r[:, 2]
    for hand, lift in ((-1, 0.0016), (1, 0.0030)):
        a = np.linspace(np.pi, -0.55, 60)
        down = -0.55 * np.cos(a) + 0.35 * np.sin(a) - 1.1 * smoothly(0.25, -0.55, a)
        grid = np.zeros((len(a), 6, 3))
        for k in range(6):
            ways = unit(np.outer(np.sin(a) * hand, side) + np.outer(np.cos(a), front) + np.outer(down - 0.085 * k, up))
            for i, way in enumerate(ways):
                hit, _, _, far = skin.ray_cast(Vector(at), Vector(way), 0.2)
                grid[i, k] = at + way * ((far if hit else 0.06) + lift)
        for times in 30, 8, 3:  # smooth, and nowhere under her skin: collarbones cut it into scraps
            grid = clear(calm(grid, times).reshape(-1, 3), skin, lift).reshape(grid.shape)
        yield grid[:, ::hand]


def hide(who):
    """No shoulder comes through a closed robe: there is none below it."""
    away = who.rest[who.corners()] - who.at_rest("neck01")
    body, mesh = bpy.data.objects["body"].data, bmesh.new()
    mesh.from_mesh(body)
    aside = np.abs(away[:, 0])
    neck = 0.050 if who.sex == "female" else 0.064
    covered = (away[:, 2] < -0.035 - 0.07 * (aside < 0.05)) | (aside > neck) & (away[:, 2] < 0.035)
    bmesh.ops.delete(mesh, geom=[v for v, gone in zip(mesh.verts, covered) if gone], context="VERTS")
    mesh.to_mesh(body)
    mesh.free()


def wear(person, garb, look=None, who=None):
    """`who` wears what fell on `person`, if these are two of one figure."""
    look, hung, stand = look or LOOKS[garb], stored(person, garb), Stand(person)
    out, metal, fine = [], Work("piping"), look.get("fine", True)
    edge = "gold" if fine else "leather"
    share, z = np.meshgrid(np.linspace(0, 1, 121), 0.140 + GIRDLE.get(garb, 0.075) * np.linspace(-0.5, 0.5, 9), indexing="ij")
    ring = Waist(stand.tree)(share.ravel(), z.ravel(), np.full(share.size, 0.019))
    ring = stand.follow(ring)(person.pose.frames()).reshape(121, 9, 3)
    sash = silk("girdle", painted(f"{garb}-girdle", border, look["sash"], fine, at=(look["sash"], fine)), glance=look["glance"])
    out.append(band("girdle", ring, 0.64, sash))
    for k in (0, -1):
        metal.add(tube(ring[:, k], 0.0022, 8), edge)
    skin = BVHTree.FromPolygons((who or person).v.tolist(), stand.faces.tolist())
    bands = [ring]
    closed = look.get("under")
    if closed:
        hide(who)
        stuff = silk("undercollar", painted(f"{garb}-under", border, closed, False, at=closed), glance=look["glance"])
        out += [band("undercollar", grid, 0.3, stuff, 0.0015) for grid in undercollar(who, skin)]
    for robe, x in reversed(hung):  # each lies under the bands of those above it
        kind = robe.cut["kind"]
        if robe.cut.get("fit"):
            x = snug(robe, x, skin)
        if kind in look["lapels"]:
            colour = look["lapels"][kind]
            stuff = silk("lapel", painted(f"{garb}-lapel-{kind}", border, colour, fine, at=(colour, fine)), glance=look["glance"])
            wrapped = kind == "robe" and closed is not None
            for upper, (grid, long) in enumerate(collar(robe, x, ring, *((person, skin) if wrapped else ()))):
                grid = clear(grid.reshape(-1, 3), skin, 0.006 if kind == "shirt" else 0.010).reshape(grid.shape)
                if closed or kind == "gauze":  # what the body pushed out alone would be a spike
                    grid = calm(grid, 12)
                if wrapped:
                    grid = calm(clear(grid.reshape(-1, 3), skin, 0.011).reshape(grid.shape), 3)
                if kind != "gauze":
                    bands.append(grid)
                out.append(band("lapel", grid, long, stuff))
                first = 0 if wrapped else 5  # where a collar ends on the shoulder, they would stand off like wires
                for k, hidden in ((0, 3), (-1, 1)):  # the upper one lies on the lower one's end
                    metal.add(tube(grid[first:len(grid) - hidden * (wrapped and not upper), k], 0.0012, 8), edge)
        if kind == "shirt":  # nothing else of it is seen
            continue
        thin = kind == "gauze"
        stuff = silk(f"{garb} {kind}", painted_robe(garb, look["paint"], robe, *look.get("how", ())),
                     None if thin else look["lining"], 0.70 * thin, glance=look["glance"],
                     **{"creased": 0.22 if thin else 0.3, **look.get("cloth", {})})
        seen = slice(None) if kind == "skirt" or kind == "robe" and closed else uncovered(robe)
        o = thing(kind, x, robe.faces[seen], (robe.uv[seen] - (0, robe.cut.get("rise", 0)) - LOW) / (HIGH - LOW), stuff)
        low = o.vertex_groups.new(name="low")  # no frills where a wide sleeve is folded below; gauze has few anywhere
        for i, (a, b) in enumerate(robe.flat):
            low.add([i], 1 if b < 0.16 and (thin or abs(a) > 0.28) else 0.12 * thin, "REPLACE")
        calmer = o.modifiers.new("calmer", "SMOOTH")
        calmer.vertex_group, calmer.iterations = "low", 30
        o.modifiers.new("fine", "SUBSURF").levels = 1
        mesh = bpy.data.meshes.new_from_object(o.evaluated_get(bpy.context.evaluated_depsgraph_get()))
        o.modifiers.clear()
        o.data = mesh
        v = np.empty(len(mesh.vertices) * 3, "f4")
        mesh.vertices.foreach_get("co", v)
        v = v.reshape(-1, 3).astype(float)
        folds = look.get("folds", {}).get(kind)
        if folds:  # silk has no dents, but folds of its own
            v = eased(mesh, v, within(mesh, len(v)), 110 if thin else 30)
        v = clear(deepened(mesh, v), skin)
        if not thin:
            v = clear(press(v, bands), skin, 0.002)
        if closed and not thin:  # nor any bone
            far = np.linalg.norm(v - person.joint("neck01"), axis=1)
            v = eased(mesh, v, smoothly(0.06, 0.10, far) * smoothly(0.28, 0.20, far))
            v = folded(mesh, v, skin, robe.cut)
        if folds:
            v = creased(mesh, v, folds)
            v = v if thin else press(v, bands)
        mesh.vertices.foreach_set("co", v.astype("f4").ravel())
        if thin and closed:  # no fold of what is below comes through it
            mesh.update()
            n = np.empty(v.size, "f4")
            mesh.vertices.foreach_get("normal", n)
            mesh.vertices.foreach_set("co", (v + 0.006 * n.reshape(-1, 3)).astype("f4").ravel())
        out.append(o)
    for skirt, x in hung:
        if "charm" in look and skirt.cut["kind"] == "skirt":
            out.append(pendant(ring, BVHTree.FromPolygons(x.tolist(), skirt.faces.tolist()), *look["charm"]))
    return out + [metal.done()]
