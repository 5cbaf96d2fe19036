"""Keeps a resource root up to date.

Sources are read into jobs. A job names its `outputs` and makes them with `run(folder)`; its repr holds
everything they depend on, so a job whose repr is the same as last time is skipped.
"""
import fcntl
import hashlib
import json
import os

from . import ROOT, SourceError

SOURCE_FOLDERS = ("art", "sound", "resources", "tools/content")


def update(folder):
    folder.mkdir(parents=True, exist_ok=True)
    # The record lies beside the resource root, which holds nothing but what the game ships.
    with open(folder.with_name(folder.name + ".json"), "a+") as record_file:
        fcntl.flock(record_file, fcntl.LOCK_EX)
        record_file.seek(0)
        try:
            record = json.load(record_file)
        except ValueError:
            record = {"stamp": "", "outputs": {}}  # There is none yet, or its build was killed while writing it.
        built = {name: digest for name, digest in record["outputs"].items() if (folder / name).exists()}
        stamp = source_stamp()
        if stamp == record["stamp"] and built == record["outputs"]:
            return

        jobs = plan()
        wanted = digests_by_output(jobs)
        for name in built.keys() - wanted.keys():
            (folder / name).unlink()
        try:
            for job in run([job for job in jobs if any(built.get(name) != wanted[name] for name in job.outputs)], folder):
                built.update({name: wanted[name] for name in job.outputs})
        except BaseException:
            # Whatever is still due may be half made.
            stamp, wanted = "", {name: digest if built.get(name) == digest else "" for name, digest in wanted.items()}
            raise
        finally:
            record_file.truncate(0)
            json.dump({"stamp": stamp, "outputs": wanted}, record_file)


def source_stamp():
    stamps = []
    for source in SOURCE_FOLDERS:
        for parent, folders, files in os.walk(ROOT / source):
            folders[:] = [name for name in folders if name != "__pycache__"]
            stamps += [(parent, name, os.stat(f"{parent}/{name}").st_mtime_ns) for name in files]
    return digest_of(repr(sorted(stamps)))


def plan():
    # Imported here, so that a build with nothing to do doesn't pay for them.
    from . import art, files, sounds
    return sounds.jobs() + art.jobs() + files.jobs()


def digests_by_output(jobs):
    tools = digest_of("".join(path.read_text() for path in sorted((ROOT / "tools/content").glob("*.py"))))
    digests = {}
    for job in jobs:
        digest = digest_of(tools + repr(job))
        for name in job.outputs:
            if name in digests:
                raise SourceError(f"two sources make {name}")
            digests[name] = digest
    return digests


def digest_of(text):
    return hashlib.sha1(text.encode()).hexdigest()


def run(jobs, folder):
    """Yields each job when its outputs are made."""
    from concurrent.futures import ProcessPoolExecutor, as_completed
    for job in jobs:
        for name in job.outputs:
            (folder / name).parent.mkdir(parents=True, exist_ok=True)
            (folder / name).unlink(missing_ok=True)
    if not jobs:
        return
    pool = ProcessPoolExecutor(min(len(jobs), os.cpu_count(), 4))
    try:
        results = {pool.submit(job.run, folder): job for job in jobs}
        for result in as_completed(results):
            result.result()
            yield results[result]
    finally:
        pool.shutdown(cancel_futures=True)  # After Ctrl+C or a mistake nobody waits for the rest.
