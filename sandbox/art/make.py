#!/usr/bin/python3
"""Runs the generators beside this file, and keeps a content folder up to date with what they make.

A generator is a module with a function `files()`, which yields `(path, function, arguments...)`. The function gives
the file's content: bytes, a text, a picture, a model, or a dictionary for JSON. For a path that ends in
"/" it gives a dictionary of such contents by their names. A generator runs again when it or a module that it imports
has changed, and a file is written only when it differs."""
import argparse
import ast
import ctypes
import hashlib
import importlib
import io
import json
import multiprocessing
import os
import pathlib
import sys

sys.dont_write_bytecode = True
os.environ["OPENBLAS_NUM_THREADS"] = "1"  # the jobs already take all cores

# Drawing takes half the time when the memory of large arrays stays in the process.
M_TRIM_THRESHOLD, M_MMAP_THRESHOLD = -1, -3
ctypes.CDLL(None).mallopt(M_TRIM_THRESHOLD, 512 << 20)
ctypes.CDLL(None).mallopt(M_MMAP_THRESHOLD, 32 << 20)

HERE = pathlib.Path(__file__).resolve().parent
jobs = []  # the workers inherit them, so that functions and arguments need not be pickled


def add_sources(file, found):
    """Adds the file and those of ours that it imports, however indirectly."""
    if file in found or not file.exists():
        return found
    found.add(file)
    for node in ast.walk(ast.parse(file.read_text())):
        modules = []
        if isinstance(node, ast.Import):
            modules = [name.name for name in node.names]
        elif isinstance(node, ast.ImportFrom):
            modules = [node.module] + [f"{node.module}.{name.name}" for name in node.names]
        for module in modules:
            add_sources(HERE / (module.replace(".", "/") + ".py"), found)
    return found


def fingerprint(generator):
    sources = add_sources(generator, {HERE / "make.py"})
    return hashlib.sha256(b"".join(file.read_bytes() for file in sorted(sources))).hexdigest()


def encode(content):
    if isinstance(content, bytes):
        return content
    if isinstance(content, (dict, list)):
        return json.dumps(content).encode()
    if hasattr(content, "save"):
        png = io.BytesIO()
        content.save(png, "PNG", compress_level=3)
        return png.getvalue()
    return content.encode()


def run(index):
    """Does one job. Gives the name of its generator and the paths of its files."""
    generator, target, path, function, arguments = jobs[index]
    made = function(*arguments)
    contents = {path + name: each for name, each in made.items()} if path.endswith("/") else {path: made}
    contents |= {name + ".json": each.settings for name, each in contents.items() if getattr(each, "settings", None)}
    for name, content in contents.items():
        file, data = target / name, encode(content)
        if not file.exists() or file.read_bytes() != data:
            file.parent.mkdir(parents=True, exist_ok=True)
            file.write_bytes(data)
    return generator, list(contents)


def remove_others(target, paths):
    for file in sorted(target.rglob("*"), reverse=True):
        if file.is_dir():
            if not any(file.iterdir()):
                file.rmdir()
        elif str(file.relative_to(target)) not in paths:
            file.unlink()


def make(folder):
    target, record = folder / "content", folder / "made.json"
    try:
        before = json.loads(record.read_text())
    except (FileNotFoundError, ValueError):  # a full disk leaves it empty
        before = {}
    current, outdated = {}, {}
    for file in sorted(set(HERE.glob("*.py")) - {HERE / "make.py"}):
        known, sources = before.get(file.stem), fingerprint(file)
        if known and known["sources"] == sources and all((target / path).exists() for path in known["files"]):
            current[file.stem] = known
            continue
        outdated[file.stem] = {"sources": sources, "files": []}
        for path, function, *arguments in importlib.import_module(file.stem).files():
            jobs.append((file.stem, target, path, function, arguments))

    target.mkdir(parents=True, exist_ok=True)
    record.write_text(json.dumps(current))  # a run that fails leaves the others outdated
    with multiprocessing.get_context("fork").Pool() as pool:
        for generator, paths in pool.imap_unordered(run, range(len(jobs))):
            outdated[generator]["files"] += paths

    makers, errors = {}, []
    for generator, made in (current | outdated).items():
        for path in made["files"]:
            if path in makers:
                errors.append(f"{path} is made twice, by {makers[path]}.py and {generator}.py")
                (target / path).unlink(missing_ok=True)  # its maker runs again
            makers[path] = generator
    if errors:
        sys.exit("\n".join(errors))
    remove_others(target, makers)
    record.write_text(json.dumps(current | outdated))
    print(f"{len(outdated)} of {len(current) + len(outdated)} generators run")


if __name__ == "__main__":
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("folder", type=pathlib.Path, help="gets the folder `content`, and a record of what is in it")
    make(parser.parse_args().folder)
