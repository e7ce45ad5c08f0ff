"""What is counted a million times is written in C++ and built when it changed."""
import ctypes
import hashlib
import os
import subprocess
import tempfile

STORE = os.environ.get("HERO_CACHE", os.path.join(tempfile.gettempdir(), "heroes"))


def built(name):
    source = os.path.join(os.path.dirname(os.path.abspath(__file__)), f"{name}.cpp")
    os.makedirs(STORE, exist_ok=True)
    with open(source, "rb") as f:
        library = os.path.join(STORE, f"{name}-{hashlib.sha1(f.read()).hexdigest()[:10]}.so")
    if not os.path.exists(library):
        part = f"{library}.{os.getpid()}"
        subprocess.run(["g++", "-std=c++17", "-O3", "-march=native", "-ffast-math", "-fopenmp", "-shared", "-fPIC", source,
                        "-o", part], check=True)
        os.replace(part, library)
    return ctypes.CDLL(library)
