"""People: the base body of the human package, shaped by its targets, as meshes of the renderer."""
import json
import os

import bpy
import numpy as np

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
_names = sorted(_read(HOME + "/src/json/targets/target-list.json")["targets"])
_deltas = np.memmap(DATA + "targets/targets.bin", dtype="<i2", mode="r").reshape(len(_names), -1, 3)
_index = {n.split("targets/")[1][:-7]: i for i, n in enumerate(_names)}


def target(name):
    return np.asarray(_deltas[_index[name]], float) * 1e-3


def body(sex, traits, muscle="averagemuscle", weight="averageweight", asian=1.0, young=1.0):
    """`traits`: how much of which target; a name without side means both sides."""
    v = BASE.copy()
    v += asian * target(f"macrodetails/asian-{sex}-young") + (1 - asian) * target(f"macrodetails/caucasian-{sex}-young")
    v += target(f"macrodetails/universal-{sex}-young-{muscle}-{weight}")
    v += 0.8 * target(f"macrodetails/proportions/{sex}-young-{muscle}-{weight}-idealproportions")
    for name, much in traits.items():
        found = [n for n in (name, name.replace("/", "/l-"), name.replace("/", "/r-")) if n in _index]
        if not found:
            raise KeyError(name)
        for n in found:
            v += much * target(n)
    return v


def to_scene(v):
    """Ours are metres, z up, looking to -y."""
    return np.stack([v[:, 0], -v[:, 2], v[:, 1]], 1) * 0.1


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
