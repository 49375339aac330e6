"""The sound effects that tables/SoundConfig.csv names."""
import numpy as np

from kit.sound import BRASS, SOFT, arrange, chord, drum, fade, lowpass, noise, ogg, samples, tone


def notes(names, step=0.07, ring=0.25, harmonics=SOFT):
    """One after the other."""
    names = names.split()
    return arrange(step * len(names) + ring,
                   [(step * i, fade(chord(name, ring, harmonics), 0.004, ring)) for i, name in enumerate(names)])


def tick():
    return fade(tone(np.geomspace(900, 600, samples(0.06)), 0.06, SOFT), 0.002, 0.06)


def knocks(count):
    return arrange(0.14 * count, [(0.14 * i, drum(0.1, 520)) for i in range(count)])


def rush(seconds, brightness, attack=0.002):
    return fade(lowpass(noise(seconds), brightness), attack, seconds - attack)


SOUNDS = {
    "button": tick,
    "click_building": lambda: notes("A4 D5"),
    "click_work": lambda: notes("D5 A4"),
    "click_site": lambda: knocks(2),
    "shot": lambda: rush(0.18, 2500),
    "hit": lambda: drum(0.4, 90) + 3 * rush(0.4, 600),
    "units": lambda: notes("D4 A4 D5", 0.12, 0.4, BRASS),
    "airship": lambda: rush(1.5, 300, attack=0.5),
    "start": lambda: knocks(4),
    "place": lambda: drum(0.25, 160),
    "build": lambda: knocks(8),
    "done": lambda: notes("D5 A5 D6", 0.09, 0.5),
    "collect": lambda: notes("A5 D6 A5 D6", 0.05, 0.2),
}


def files():
    for name, sound in SOUNDS.items():
        yield f"Android/pt_audio.bd/sfx_{name}.ogg", lambda sound=sound: ogg(sound(), peak=0.3)
