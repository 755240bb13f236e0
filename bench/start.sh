#!/usr/bin/env bash
# From the start of the process to the first drawn frame and to the first view, beside a bare window with one cleared
# frame. Then where it goes: time of the main thread alone, ours and that of the graphics driver.
#   bench/start.sh [build folder]
set -eu
cd "$(dirname "$0")/.."
build=${1:-build/play}
export SDL_VIDEODRIVER=${SDL_VIDEODRIVER:-offscreen}

# The best of twenty. In turn, so that what else runs on the machine slows all of them.
for _ in {1..20}; do
  for what in bare first view; do
    from=$(date +%s%N)
    "$build/start_time" $what >/dev/null 2>&1
    echo $what $((($(date +%s%N) - from) / 1000))
  done
done | awk '
  !($1 in least) || $2 < least[$1] { least[$1] = $2 }
  END {
    bare = least["bare"] / 1000; first = least["first"] / 1000 - bare; view = least["view"] / 1000 - bare
    printf "| %s | From the start of the process to the first drawn frame | 50 ms more | %.0f ms more | %.0f ms |\n",
      first <= 50 ? "✓" : "✗", first, bare
    printf "| | … to the first view, its pictures still fading in | | %.0f ms more | |\n\n", view
  }'
for _ in {1..10}; do "$build/start_time" parts 2>/dev/null; done | awk '
  { for (i = 1; i <= NF; ++i) if (NR == 1 || $i < least[i]) least[i] = $i }
  END {
    print "The start up to the first view, on the main thread:"
    printf "%.0f ms to load the program and its libraries, %.0f ms for the window,\n", least[1], least[2]
    printf "%.0f ms for the first frame and to make the view, %.1f ms for its draw list, %.0f ms to draw it\n",
      least[3], least[4], least[5]
  }'
