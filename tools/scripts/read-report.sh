#!/usr/bin/env bash
# Tells the file and line behind each method of the game in a crash report of a published native program: last-error.txt in the
# player's data folder. The symbols must come from the same publishing as the program.
# Usage: read-report.sh REPORT [SYMBOLS]
set -e
symbols=${2:-$(echo "$(dirname "$0")"/../../src/Game/bin/Published/net10.0/linux-*/native/Lexora.dbg)}
methods=$(mktemp)
trap 'rm -f "$methods"' EXIT
nm -S "$symbols" | grep " t Lexora_" >"$methods"

# Where a method goes on after a wait, code belongs to no line, and seems to be of the last one of the method before: then the next one
# of its own is meant.
find_line() {
    local before=$(($1 - 1))
    addr2line -e "$symbols" $(printf '%x ' $before $(seq "$2" 4 "$3")) | awk 'NR == 1 { before = $0 } $0 != before { print "      " $0; exit }'
}

while IFS= read -r line || [ -n "$line" ]; do
    echo "$line"
    [[ $line =~ ^\ +at\ ([^\(\[]+).*\ \+\ (0x[0-9a-f]+)$ ]] || continue

    # A symbol begins with its library, and has "_" for every other sign. Methods of one name are told apart by a number alone.
    offset=${BASH_REMATCH[2]}
    name=$(sed 's/[^A-Za-z0-9]\+/_+/g' <<<"${BASH_REMATCH[1]}")
    while read -r start size _; do
        ((offset > 16#$size)) || find_line $((16#$start)) $((16#$start + offset - 1)) $((16#$start + 16#$size))
    done < <(grep -E " Lexora_([A-Za-z]+_)?$name(_[0-9]+)?(<.*>)?$" "$methods")
done <"$1"
