"""Sounds and music: arrays of samples from -1 to 1, and files made of them.

    shot = fade(lowpass(noise(0.4), 1800), 0.002, 0.4) + fade(tone(np.geomspace(160, 40, samples(0.4)), 0.4), 0.002, 0.4)
"""
import pathlib
import subprocess
import tempfile

import numpy as np

RATE = 32000
SINE, SOFT, BRASS = (1,), (1, 0.35, 0.12), (1, 0.7, 0.5, 0.35, 0.22, 0.12, 0.06)  # strengths of the harmonics


def samples(seconds):
    return round(seconds * RATE)


def pitch(note):
    """The frequency of a note such as "A4", "F#2" or "Bb3"."""
    step = "C D EF G A B".index(note[0]) + note.count("#") - note.count("b")
    return 440 * 2 ** ((step - 9) / 12 + int(note[-1]) - 4)


def tone(frequency, seconds, harmonics=SINE):
    """The frequency is a number, or one for each sample."""
    phase = np.cumsum(np.broadcast_to(frequency, samples(seconds))) * 2 * np.pi / RATE
    return sum(strength * np.sin(phase * (i + 1)) for i, strength in enumerate(harmonics)) / sum(harmonics)


def chord(notes, seconds, harmonics=SOFT):
    """Notes such as "D3 F3 A3", each a little out of tune with itself, which makes them wide."""
    voices = [tone(pitch(note) * detune, seconds, harmonics) for note in notes.split() for detune in (0.998, 1.002)]
    return sum(voices) / len(voices)


def noise(seconds, seed=0):
    return np.random.default_rng(seed).uniform(-1, 1, samples(seconds))


def lowpass(sound, frequency):
    return np.fft.irfft(np.fft.rfft(sound) / (1 + (np.fft.rfftfreq(len(sound), 1 / RATE) / frequency) ** 4), len(sound))


def fade(sound, attack, release):
    """It swells for so many seconds, and dies away over so many at its end."""
    time = np.arange(len(sound)) / RATE
    return sound * np.minimum(time / attack, 1) * np.minimum(time[::-1] / release, 1) ** 2


def drum(seconds=0.5, frequency=110):
    return fade(tone(np.geomspace(frequency, frequency / 3, samples(seconds)), seconds), 0.003, seconds)


def arrange(seconds, events):
    """Mixes sounds given as (start, sound). What passes the end comes in at the start, so that music can loop."""
    mixed = np.zeros(samples(seconds))
    for start, sound in events:
        mixed[(samples(start) + np.arange(len(sound))) % len(mixed)] += sound
    return mixed


def echo(sound, delay, strength=0.35):
    """Wraps around like `arrange`."""
    return sum(np.roll(sound, samples(delay * i)) * strength ** i for i in range(4))


def _ffmpeg(sound, peak, name, options, piped=None):
    with tempfile.TemporaryDirectory() as folder:
        raw, file = pathlib.Path(folder, "sound"), pathlib.Path(folder, name)
        raw.write_bytes((sound * peak / np.abs(sound).max()).astype("<f4").tobytes())
        subprocess.run(["ffmpeg", "-v", "error", "-f", "f32le", "-ar", str(RATE), "-i", raw, *options.split(),
                        "-bitexact", file], input=piped or b"", check=True)
        return file.read_bytes()


def ogg(sound, peak=0.7):
    return _ffmpeg(sound, peak, "sound.ogg", "-c:a libvorbis")


def mp4(frames, rate, sound, peak=0.7):
    """A film of RGB pictures, so many a second."""
    width, height = frames[0].size
    return _ffmpeg(sound, peak, "film.mp4", f"-f rawvideo -pix_fmt rgb24 -s {width}x{height} -r {rate} -i - "
                   "-c:v libx264 -preset veryfast -crf 20 -threads 2 -pix_fmt yuv420p -c:a aac",
                   b"".join(frame.tobytes() for frame in frames))
