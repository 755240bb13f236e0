#!/usr/bin/python3
"""How loud a recording is: as a whole, and each second. For what a road has recorded."""
import subprocess
import sys

sys.dont_write_bytecode = True
import numpy as np

from make import db, loudness, true_peak
from synth import RATE

for file in sys.argv[1:]:
    data = subprocess.run(['sox', '-V1', file, '-t', 'f32', '-r', str(RATE), '-c', '2', '-'], stdout=subprocess.PIPE, check=True).stdout
    heard = np.frombuffer(data, '<f4').reshape(-1, 2).T
    rounded = (np.abs(heard) > .8).mean()
    print(f'{file}: {loudness(heard, None):.1f} LUFS, peak {true_peak(heard):.1f}, {rounded:.3%} rounded')
    for second in range(heard.shape[1] // RATE):
        part = heard[:, second * RATE:(second + 1) * RATE]
        print(f'{second:4} s {db(np.sqrt((part ** 2).mean())):7.1f} {db(np.abs(part).max()):7.1f}')
