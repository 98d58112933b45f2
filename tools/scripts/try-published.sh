#!/usr/bin/env bash
# Publishes the game for Linux and starts it as somebody who got it does: with a screen and an empty home, and nothing else. Then it is
# started again with a link, which the first one must follow. Meanwhile others play what there is beside the levels, each once: a native
# program can lack code that only one way through the game needs. Who runs this beside others that read the lists of packages calls it
# with "prepare" before, and then with "prepared".
set -e
cd "$(dirname "$0")/../.."
. tools/scripts/setup.sh

[ -n "$1" ] || build tools/WindowPlayer

# Where there is no compiler for a native program, to compile it ahead would take longer than all the rest.
how="-r $machine -p:PublishReadyToRun=false"
if [ "$(nproc)" -lt 8 ]; then
    # The native program alone would take as long as all tests.
    echo "With fewer than 8 cores the game is published and played with .NET's runtime, and not as a native program."
    how="$how -p:PublishAot=false"
fi
[ "$1" = prepared ] || dotnet restore src/Game $how -p:_IsPublishing=true -p:Configuration=Release -v quiet
[ "$1" != prepare ] || exit 0

folder=$PWD/artifacts/published
rm -rf "$folder"
dotnet publish src/Game -c Release --no-restore $how -o "$folder" --nologo -clp:ErrorsOnly
home=$(mktemp -d)
log=$home/log
exec 3< <(exec Xvfb -displayfd 1 -screen 0 800x1000x16 2>/dev/null)
screen=$!

# A game that is ended still saves.
trap 'kill $game $screen $(jobs -p) 2>/dev/null; wait $game $screen || true; rm -rf "$home"' EXIT
read -r display <&3

ways=()
for way in "daily purchase" "small-game level" event; do
    tools/WindowPlayer/bin/Release/net10.0/$machine/Lexora.WindowPlayer "$folder/game/Lexora" artifacts ways ar $way &
    ways+=($!)
done

play() {
    exec env -i DISPLAY=":$display" HOME="$home" "$folder/Lexora" "$@"
}

wait_for() {
    for _ in {1..600}; do
        grep -qF "$1" "$log" 2>/dev/null && return
        sleep 0.1
    done
    cat "$log"
    echo "The published game never says: $1"
    exit 1
}

(play --log >"$log" 2>&1) &
game=$!
wait_for "[ServicesController]"

# On a busy machine the game may not answer in time, and the second start then shows a window of its own.
for _ in {1..5}; do
    (play "com.orrerygames.lexora://offers") &
    second=$!
    timeout 10 tail --pid=$second -f /dev/null && break
    kill $second
done
wait_for "[DeepLink] The game was opened again, with a link"

# The first question has come by now.
wait_for "[TimerService] OnTimeReceived"
sleep 3
if grep -F " failed on '" "$log"; then
    echo "Something that the game needs did not travel with it."
    exit 1
fi

for way in "${ways[@]}"; do
    wait "$way"
done

echo "The published game starts with nothing but a screen, and follows the link of a second start."
