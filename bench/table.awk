# Reads results of benchmarks, then bench/goals.txt, and prints a table of both.
# The second best of all runs counts: other programs make them slower, and at times a clock is wrong.
function keep(key, value) {
  if (!(key in best) || value < best[key]) {
    second[key] = key in best ? best[key] : value
    best[key] = value
  } else if (value < second[key] || second[key] == best[key]) {
    second[key] = value
  }
}
function text(value, isTime) {
  if (value == "") return "not measured"
  if (!isTime) return sprintf("%.0f", value)
  return value < 1e3 ? sprintf("%.3g ns", value) : value < 1e6 ? sprintf("%.3g µs", value / 1e3) : sprintf("%.3g ms", value / 1e6)
}
BEGIN { unit["ns"] = 1; unit["us"] = 1e3; unit["ms"] = 1e6 }

FILENAME ~ /json$/ {
  if (!match($0, /^ *"[^"]*": /)) next
  field = substr($0, RSTART, RLENGTH - 2)
  gsub(/^ *"|"$/, "", field)
  value = substr($0, RSTART + RLENGTH)
  gsub(/^"|"?,?$/, "", value)
  if (field == "name") {
    # Time of the thread counts, unless the benchmark goes by a clock: other threads may help.
    byClock = value ~ /\/(manual_time|real_time)/
    sub(/\/(iterations:|process_time|real_time|manual_time).*/, "", value)
    name = value
    hasFailed = 0
  } else if (field == "error_occurred") {
    hasFailed = value == "true"
  } else if (hasFailed) {
    next
  } else if (field == (byClock ? "real_time" : "cpu_time")) {
    time = value
  } else if (field == "time_unit") {
    keep(name, time * unit[value])
  } else if (value ~ /^[0-9.e+-]+$/) {
    keep(name ": " field, value + 0)
  }
  next
}

FNR == 1 {
  print "| | What | At most | Measured | Beside |\n|---|---|---|---|---|"
  next
}
{
  split($0, part, / *\| */)
  measured = second[part[2]]
  beside = part[4] == "" ? "" : second[part[4]]
  split(part[3], limit, " ")
  isTime = part[2] !~ /: /
  shown = text(measured, isTime)
  if (limit[2] == "x" && beside > 0) {
    most = limit[1] * beside
    shown = shown sprintf(", %.2f x", measured / beside)
  } else {
    most = limit[1] * (limit[2] in unit ? unit[limit[2]] : 1)
  }
  printf "| %s | %s | %s | %s | %s |\n", measured != "" && measured <= most ? "✓" : "✗", part[1], part[3], shown, part[4] == "" ? "" : text(beside, isTime)
}
