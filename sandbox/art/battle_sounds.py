"""The shots and hits of the four kinds of units, and the music of a battle."""
import numpy as np

from kit.sound import BRASS, arrange, chord, drum, echo, fade, ogg, samples, tone
from sounds import rush

BEAT = 0.42
CHORDS = "D3 A3 D4", "D3 A3 F4", "Bb2 F3 D4", "A2 E3 C#4"
CALL = [(0, "D4", 1), (1, "D4", 0.5), (1.5, "F4", 0.5), (2, "A4", 2), (4, "G4", 1), (5, "F4", 1), (6, "A4", 2),
        (8, "Bb4", 1.5), (9.5, "A4", 0.5), (10, "F4", 2), (12, "E4", 1), (13, "G4", 1), (14, "A4", 2)]  # beat, note, beats


def sweep(start, end, seconds):
    return fade(tone(np.geomspace(start, end, samples(seconds)), seconds, BRASS), 0.003, seconds)


SOUNDS = {
    "shot_tank": lambda: sweep(1400, 160, 0.25) + rush(0.25, 1500),
    "hit_tank": lambda: drum(0.3, 160) + 2 * rush(0.3, 1400),
    "shot_infantry": lambda: arrange(0.24, [(0.07 * i, rush(0.08, 3500)) for i in range(3)]),
    "hit_infantry": lambda: rush(0.08, 1200),
    "shot_armor": lambda: drum(0.5, 130) + 2 * rush(0.5, 900, attack=0.06),
    "hit_armor": lambda: drum(0.8, 70) + 5 * rush(0.8, 400),
    "shot_plane": lambda: sweep(2400, 700, 0.14),
    "hit_plane": lambda: drum(0.5, 95) + 3 * rush(0.5, 700),
}


def fight():
    """Four driving bars that loop."""
    length, band = 4 * BEAT * len(CHORDS), []
    for bar, notes in enumerate(CHORDS):
        start, bass = 4 * BEAT * bar, notes.split()[0][:-1] + "2"
        band += [(start, 0.35 * fade(chord(notes, 4.5 * BEAT), 0.1, 0.6))]
        band += [(start + i * BEAT / 2, 0.3 * fade(chord(bass, BEAT / 2, BRASS), 0.005, BEAT / 2)) for i in range(8)]
        band += [(start + beat * BEAT, 0.6 * drum(0.35, 95)) for beat in (0, 0.75, 1.5, 2, 3)]
        band += [(start + beat * BEAT, 0.18 * rush(0.12, 5000)) for beat in (1, 2.5, 3, 3.5, 3.75)]
    horn = [(beat * BEAT, fade(chord(note, beats * BEAT + 0.1, BRASS), 0.03, 0.25)) for beat, note, beats in CALL]
    return arrange(length, band) + 0.4 * echo(arrange(length, horn), 0.75 * BEAT)


def files():
    for name, sound in SOUNDS.items():
        yield f"Android/pt_audio.bd/sfx_{name}.ogg", lambda sound=sound: ogg(sound(), peak=0.3)
    yield "Android/pt_audio.bd/bgm_fight.ogg", lambda: ogg(fight(), peak=0.4)
