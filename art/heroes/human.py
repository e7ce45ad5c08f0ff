"""People: the base body of the human package, shaped by its targets, as meshes of the renderer."""
import json
import os

import bpy
import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree

from ways import smoothly

HOME = os.environ["HUMAN_DATA"]
DATA = HOME + "/public/data/"


def _read(name):
    with open(name) as f:
        return json.load(f)


def _faces(flat):
    """Corners and texture corners of each face; its material."""
    out, i = [], 0
    while i < len(flat):
        kind = flat[i]
        n = 4 if kind & 1 else 3
        corners = flat[i + 1:i + 1 + n]
        i += 1 + n
        mat = -1
        if kind & 2:
            mat = flat[i]; i += 1
        uv = None
        if kind & 8:
            uv = flat[i:i + n]; i += n
        if kind & 16: i += 1
        if kind & 32: i += n
        if kind & 64: i += 1
        if kind & 128: i += n
        out.append((corners, uv, mat))
    return out


_base = _read(DATA + "models/human_full_size.json")
BASE = np.array(_base["vertices"], float).reshape(-1, 3)
PARTS = [m["DbgName"] for m in _base["materials"]]
FACES = _faces(_base["faces"])
UVS = np.array(_base["uvs"][0], float).reshape(-1, 2)
JOINTS = _base["metadata"]["joint_pos_idxs"]
BONES = _base["bones"]
PULLED_BY = np.array(_base["skinIndices"], int).reshape(-1, 4)  # the bones that move each corner, and how much
PULL = np.array(_base["skinWeights"], float).reshape(-1, 4)
PULL /= np.maximum(PULL.sum(1, keepdims=True), 1e-9)
BONE = {b["name"][:-8]: i for i, b in enumerate(BONES) if b["name"].endswith("____head")}  # its number
LASHLINE = (7769, 7768, 7767, 7766, 7765, 7748, 7747, 7749, 7750, 7751)  # the left upper lid's edge, from the nose outwards
MOUTH = (7435, 712)  # its corners, the left one first
NOSE_END = np.linalg.norm(BASE - (0, 6.789, 1.563), axis=1).argmin()
_names = sorted(_read(HOME + "/src/json/targets/target-list.json")["targets"])
_deltas = np.memmap(DATA + "targets/targets.bin", dtype="<i2", mode="r").reshape(len(_names), -1, 3)
_index = {n.split("targets/")[1][:-7]: i for i, n in enumerate(_names)}


def target(name):
    return np.asarray(_deltas[_index[name]], float) * 1e-3


def body(sex, traits, muscle="averagemuscle", weight="averageweight", asian=1.0, old=0.0):
    """`traits`: how much of which target; a name without side means both sides."""
    v = BASE.copy()
    v += asian * target(f"macrodetails/asian-{sex}-young") + (1 - asian) * target(f"macrodetails/caucasian-{sex}-young")
    v += target(f"macrodetails/universal-{sex}-young-{muscle}-{weight}")
    v += 0.8 * target(f"macrodetails/proportions/{sex}-young-{muscle}-{weight}-idealproportions")
    if old:  # his head alone: clothes are cut for one figure
        aged = sum(target(f"macrodetails/{kind.format('old')}") - target(f"macrodetails/{kind.format('young')}")
                   for kind in (f"asian-{sex}-{{}}", f"universal-{sex}-{{}}-{muscle}-{weight}"))
        y = BASE[:, 1]
        aged -= aged[(y > 5.6) & (y < 5.9)].mean(0)
        v += old * smoothly(5.6, 6.1, y)[:, None] * aged
    for name, much in traits.items():
        found = [n for n in (name, name.replace("/", "/l-"), name.replace("/", "/r-")) if n in _index]
        if not found:
            raise KeyError(name)
        for n in found:
            v += much * target(n)
    return v


def smoothed(v, share, rounds):
    """Corners of the skin drawn toward the middle of their neighbours, each by its `share`."""
    skin = [f[0] for f in FACES if f[2] == PARTS.index("body")]
    edges = np.unique(np.sort([(a, b) for f in skin for a, b in zip(f, f[1:] + f[:1])], axis=1), axis=0)
    count = np.bincount(edges.ravel(), minlength=len(v))[:, None]
    moving = (share > 0) & (count[:, 0] > 0)
    for _ in range(rounds):
        near = np.zeros_like(v)
        for a, b in (edges.T, edges[:, ::-1].T):
            np.add.at(near, a, v[b])
        v = v.copy()
        v[moving] += share[moving, None] * (near[moving] / count[moving] - v[moving])
    return v


def fairer(v, eyes=1.0, lower=1.0, skull=1.0, slim=1.0, nose=1.0):
    """A face as it is painted, which targets don't reach: how large its eyes are, how long it is from them to the chin and how
    much of that is `nose`, how broad the `skull` behind it and how `slim` its lower half."""
    v = v.copy()
    at = lambda bone, end="head": v[JOINTS[f"{bone}____{end}"]].mean(0)
    lids = [at("eye.L"), at("eye.R")]
    line = (lids[0] + lids[1]) / 2
    head = smoothly(-1.9, -1.1, v[:, 2] - line[2]) * (np.abs(v[:, 0]) < 1.2)
    for centre in lids:
        away = (v - centre)[:, :2]
        d = np.linalg.norm(away, axis=1)
        front = smoothly(-0.45, -0.2, v[:, 2] - centre[2])
        fixed = (np.sign(centre[0]) * 0.09, 0)  # eyes grow away from the nose
        v[:, :2] += (smoothly(0.48, 0.17, d) * front)[:, None] * (away + fixed) * (eyes - 1)
    for c in lids:  # no crease runs from the eye down beside the nose
        inner = c - (np.sign(c[0]) * 0.20, 0.06, 0)
        d = np.linalg.norm((v - inner)[:, :2] * (1, 0.6), axis=1)
        where = smoothly(0.15, 0.05, d) * smoothly(0.150, 0.185, np.linalg.norm((v - c)[:, :2], axis=1)) * (v[:, 2] > c[2] - 0.1)
        v = smoothed(v, 0.8 * where, 6)
    # its planes run into each other: no bridge with edges, no box below
    x, y, z = BASE.T
    v = smoothed(v, 0.6 * smoothly(0.24, 0.12, np.abs(x)) * smoothly(6.70, 6.78, y) * smoothly(7.25, 7.10, y) * (z > 1.0), 3)
    v[:, 0] *= 1 - (1 - skull) * smoothly(-0.2, -0.6, v[:, 2] - line[2]) * smoothly(-1.2, -0.4, v[:, 1] - line[1])
    v[:, 0] *= 1 - (1 - slim) * head * smoothly(0.2, -0.35, v[:, 1] - line[1]) * smoothly(-2.2, -1.5, v[:, 1] - line[1])
    below = line[1] - 0.12 - v[:, 1]
    chin = 1.15
    v[:, 1] += head * (1 - lower) * np.clip(below, 0, chin) * smoothly(2.6, chin, np.maximum(below, chin))
    below = line[1] - v[:, 1]
    end, mouth = below[NOSE_END], below[MOUTH[0]]
    v[:, 1] += head * (1 - nose) * end * np.interp(below, (0.1, end, mouth, 1.5 * mouth), (0, 1, 1, 0.1))
    return v


def to_scene(v):
    """Ours are metres, z up, looking to -y."""
    return np.stack([v[:, 0], -v[:, 2], v[:, 1]], 1) * 0.1


def surface(corners):
    """The skin, for who asks where on it something lies."""
    return BVHTree.FromPolygons(corners.tolist(), [f[0] for f in FACES if f[2] == PARTS.index("body")])


def onto(skin, places, above=0.0):
    """Places in front of a resting face, moved back onto it."""
    out = np.array(places, float)
    for p in out.reshape(-1, 3):
        hit = skin.ray_cast(Vector((p[0], p[1] - 0.2, p[2])), Vector((0, 1, 0)))[0]
        if hit:
            p[1] = hit[1] - above
    return out


def mesh(name, vertices, faces, uvs, smooth=True):
    used = np.unique(np.concatenate([f[0] for f in faces]))
    new = np.full(len(vertices), -1); new[used] = np.arange(len(used))
    m = bpy.data.meshes.new(name)
    m.from_pydata(vertices[used].tolist(), [], [[int(new[c]) for c in f[0]] for f in faces])
    if uvs is not None and faces[0][1] is not None:
        layer = m.uv_layers.new(name="UVMap")
        flat = np.concatenate([uvs[f[1]] for f in faces]).astype("f4")
        layer.data.foreach_set("uv", flat.ravel())
    m.polygons.foreach_set("use_smooth", [smooth] * len(m.polygons))
    m.update()
    o = bpy.data.objects.new(name, m)
    bpy.context.scene.collection.objects.link(o)
    return o, used


def part(corners, name="body"):
    """A part of the body whose corners stand in the scene."""
    kind = PARTS.index(name)
    return mesh(name, corners, [f for f in FACES if f[2] == kind], UVS)


def proxy(corners, where):
    """Eyes, lashes, brows: they follow the body's corners."""
    d = _read(DATA + "proxies/" + where + ".json")
    refs, w, off = (np.array(d[k], float) for k in ("ref_vIdxs", "weights", "offsets"))
    p = (corners[refs.astype(int)] * w[:, :, None]).sum(1) + to_scene(off)
    return mesh(where.split("/")[-1], p, _faces(d["faces"]), np.array(d["uvs"][0], float).reshape(-1, 2))[0]
