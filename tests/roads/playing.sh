# Sourced by the scripts of this folder, from the top of the tree: builds the game, and plays roads side by side.
source cmake/setup.sh

# start_playing FOLDER SCRIPT [ARGUMENT...]: pictures and logs go to that folder of the build.
start_playing() {
  prepare "${@:2}"
  build "$game_preset" rezuriv rezuriv-dev localserver || exit 1
  export game=$BUILD/$game_preset/rezuriv out=$BUILD/$1${CHECKED:+-checked} TZ=UTC
  rm -rf "$out"
  mkdir -p "$out"
}

# roads_matching [PART]: those whose "folder/name" holds it, or one of its lines.
roads_matching() {
  find tests/roads -mindepth 2 -name '*.road' | sed 's|^tests/roads/||; s|\.road$||' | grep -F -- "${1:-}" | sort
}

# play NAME FILE [OPTION...]: against a server and with data of its own. Says "ok" or "FAILED".
# A road named dev-* is played in the development build.
play() {
  local name=$1 program=$game data
  [[ $name != */dev-* ]] || program+=-dev
  data=$(mktemp -d)
  mkdir -p "$(dirname "$out/$name")"
  if timeout 900 "$program" --headless --fast --data "$data" --road "$2" --shots "$out/$name" "${@:3}" >"$out/$name.log" 2>&1
  then echo "ok      $name"; else echo "FAILED  $name"; fi
  rm -rf "$data"
}
export -f play

# telling_choices ROAD: the file of a road that plays that one and ends with all that it asked the server for.
telling_choices() {
  mkdir -p "$(dirname "$out/$1")"
  printf 'include %s\nshake choices\n' "$1.road" >"$out/$1.road"
  echo "$out/$1.road"
}

# Reads the arguments of `play`, a line each. When one of its shells is killed, xargs leaves out the rest.
play_all() {
  xargs -r -L 1 -P "$CORES" bash -c 'play "$@"' play 2>"$out/xargs.log" || [ $? -eq 123 ] || echo "FAILED  xargs"
}

# report WHAT LINES: sums up $out/results, with the last lines of each log that tells of a failure.
report() {
  local name failed passed
  for name in $(awk '/^FAILED/ {print $2}' "$out/results" | sort); do
    printf '\n%s (%s):\n' "$name" "$out/$name.log"
    tail -n "$2" "$out/$name.log"
  done
  failed=$(grep -c '^FAILED' "$out/results")
  passed=$(grep -c '^ok' "$out/results")
  echo "$1: $passed passed, $failed failed"
  [ "$failed" -eq 0 ] && [ "$passed" -gt 0 ]
}
