#!/usr/bin/env bash
# From the start of the process to the first drawn frame, beside a bare window with one cleared frame. Then where it
# goes: time of the main thread alone, ours and that of the graphics driver.
#   bench/start.sh [build folder]
set -eu
cd "$(dirname "$0")/.."
build=${1:-build/play}
export SDL_VIDEODRIVER=${SDL_VIDEODRIVER:-offscreen}

# The best of ten. In turn, so that what else runs on the machine slows both.
for _ in 1 2 3 4 5 6 7 8 9 10; do
  for what in bare first; do
    from=$(date +%s%N)
    "$build/start_time" $what >/dev/null 2>&1
    echo $what $((($(date +%s%N) - from) / 1000))
  done
done | awk '
  !($1 in least) || $2 < least[$1] { least[$1] = $2 }
  END {
    bare = least["bare"] / 1000; first = least["first"] / 1000
    printf "bare window %.0f ms, first frame %.0f ms: %.0f ms more\n", bare, first, first - bare
  }'
for _ in 1 2 3 4 5 6 7 8 9 10; do "$build/start_time" parts 2>/dev/null; done | awk '
  { for (i = 1; i <= NF; ++i) if (NR == 1 || $i < least[i]) least[i] = $i }
  END {
    printf "ours:   %.1f ms to read and make the first view, %.1f ms for its draw list\n", least[3], least[4]
    printf "driver: %.1f ms for the window, %.1f ms to take the pictures, translate the shaders and draw\n", least[2], least[5]
    printf "system: %.1f ms to load the program and its libraries\n", least[1]
  }'
