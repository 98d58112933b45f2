#!/usr/bin/env bash
# Publishes the game for Linux and tests it in a clean environment: with a display and an empty home folder, but without .NET.
# Starts it a second time with a link, which the running game must open. In parallel, plays the features outside the normal
# levels, because code that only they use could be missing from the native program.
#
# Usage: try-published.sh [prepare|prepared]
# "prepare" only restores the packages, "prepared" skips that. Use both if other builds run at the same time as the second call.
set -e
cd "$(dirname "$0")/../.."
. tools/scripts/setup.sh

[ -n "$1" ] || build tools/WindowPlayer

# Skip ReadyToRun compilation, which would take longer than everything else.
how="-r $machine -p:PublishReadyToRun=false"
if [ "$(nproc)" -lt 8 ]; then
    # Native compilation would take as long as all tests.
    echo "This machine has fewer than 8 cores, so the game is published with the .NET runtime instead of as a native program."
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

# Wait for the game, which saves its data when it is ended.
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
    echo "Timeout: the log of the published game doesn't contain: $1"
    exit 1
}

(play --log >"$log" 2>&1) &
game=$!
wait_for "[ServicesController]"

# On a busy machine the running game may not respond in time. The second one then opens its own window, so retry.
for _ in {1..5}; do
    (play "com.orrerygames.lexora://offers") &
    second=$!
    timeout 10 tail --pid=$second -f /dev/null && break
    kill $second
done
wait_for "[DeepLink] The game was opened again, with a link"

# Wait for the first popup.
wait_for "[TimerService] OnTimeReceived"
sleep 3
if grep -F " failed on '" "$log"; then
    echo "The published game is missing a file."
    exit 1
fi

for way in "${ways[@]}"; do
    wait "$way"
done

echo "The published game starts in a clean environment and opens the link of a second start."
