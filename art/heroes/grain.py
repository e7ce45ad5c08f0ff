"""Takes the grain out of a photograph: a small net that learned it from many, best if told what
each spot is made of and where it looks."""
import functools
import os

import numpy as np

HOME = os.environ["GRAIN_DATA"]


def _weights(path):
    """Reads the net's tensors: a table at the file's end says what lies where."""
    with open(path, "rb") as f:
        data = f.read()
    at = int(np.frombuffer(data, "<u8", 1, 4)[0])

    def take(kind, n=1):
        nonlocal at
        out = np.frombuffer(data, kind, n, at)
        at += out.nbytes
        return out

    tensors = {}
    for _ in range(take("<u4")[0]):
        name = take("u1", take("<u2")[0]).tobytes().decode()
        axes = take("u1")[0]
        shape = take("<u4", axes)
        take("u1", axes)
        kind = {b"f": "<f4", b"h": "<f2"}[take("u1").tobytes()]
        start = int(take("<u8")[0])
        tensors[name] = np.frombuffer(data, kind, int(np.prod(shape)), start).reshape(shape).astype("f4")
    return tensors


@functools.lru_cache
def net(kind):
    return Net(kind)


class Net:
    def __init__(self, kind):
        self.w = {k: np.ascontiguousarray(v.transpose(2, 3, 1, 0)) if v.ndim == 4 else v
                  for k, v in _weights(os.path.join(HOME, kind + ".tza")).items()}

    def _layer(self, name, *parts, last=False):
        w = self.w[name + ".weight"]
        wide, deep, n = parts[0].shape[1], sum(p.shape[2] for p in parts), w.shape[3]
        a = np.zeros((len(parts[0]) + 2, wide + 2, deep), "f4")
        np.concatenate(parts, 2, out=a[1:-1, 1:-1])
        out = np.empty((len(a) - 2, wide, n), "f4")
        around = np.empty((16, wide, 9, deep), "f4")
        for top in range(0, len(out), 16):  # some rows at a time stay near the processor
            rows = out[top:top + 16]
            for i in range(9):
                y, x = top + i // 3, i % 3
                around[:len(rows), :, i] = a[y:y + len(rows), x:x + wide]
            np.matmul(around[:len(rows)].reshape(-1, 9 * deep), w.reshape(-1, n), out=rows.reshape(-1, n))
            rows += self.w[name + ".bias"]
        return out if last else np.maximum(out, 0, out)

    def __call__(self, a):
        h, w = a.shape[:2]
        edge = 32  # mirrored: next to nothing at all, grain would stay
        a = np.pad(a, ((edge, edge + -h % 16), (edge, edge + -w % 16), (0, 0)), "reflect").astype("f4")
        half = lambda b: np.maximum(np.maximum(b[::2, ::2], b[1::2, ::2]), np.maximum(b[::2, 1::2], b[1::2, 1::2]))
        twice = lambda b: b.repeat(2, 0).repeat(2, 1)
        do = self._layer
        one = half(do("enc_conv1", do("enc_conv0", a)))
        two = half(do("enc_conv2", one))
        three = half(do("enc_conv3", two))
        b = do("enc_conv5b", do("enc_conv5a", half(do("enc_conv4", three))))
        b = do("dec_conv4b", do("dec_conv4a", twice(b), three))
        b = do("dec_conv3b", do("dec_conv3a", twice(b), two))
        b = do("dec_conv2b", do("dec_conv2a", twice(b), one))
        b = do("dec_conv1b", do("dec_conv1a", twice(b), a))
        return do("dec_conv0", b, last=True)[edge:edge + h, edge:edge + w]


def removed(picture, made_of=None, normal=None):
    if normal is None:
        return np.clip(net("rt_ldr")(picture), 0, 1)
    return np.clip(net("rt_ldr_alb_nrm")(np.concatenate([picture, np.clip(made_of, 0, 1), normal * 0.5 + 0.5], 2)), 0, 1)
