#!/usr/bin/env bash
# Adds the source file and line to each method in a crash report of the published native program. The report is
# last-error.txt in the player's data folder. The symbols must be from the same build as the program.
# Usage: read-report.sh REPORT [SYMBOLS]
set -e
symbols=${2:-$(echo "$(dirname "$0")"/../../src/Game/bin/Published/net10.0/linux-*/native/Lexora.dbg)}
methods=$(mktemp)
trap 'rm -f "$methods"' EXIT
nm -S "$symbols" | grep " t Lexora_" >"$methods"

# Code after an "await" may have no line of its own. addr2line then reports the last line of the previous method, so use the
# next line that differs from it.
find_line() {
    local before=$(($1 - 1))
    addr2line -e "$symbols" $(printf '%x ' $before $(seq "$2" 4 "$3")) | awk 'NR == 1 { before = $0 } $0 != before { print "      " $0; exit }'
}

while IFS= read -r line || [ -n "$line" ]; do
    echo "$line"
    [[ $line =~ ^\ +at\ ([^\(\[]+).*\ \+\ (0x[0-9a-f]+)$ ]] || continue

    # Symbols start with the name of the assembly and use "_" for all special characters. Overloads differ only by a number.
    offset=${BASH_REMATCH[2]}
    name=$(sed 's/[^A-Za-z0-9]\+/_+/g' <<<"${BASH_REMATCH[1]}")
    while read -r start size _; do
        ((offset > 16#$size)) || find_line $((16#$start)) $((16#$start + offset - 1)) $((16#$start + 16#$size))
    done < <(grep -E " Lexora_([A-Za-z]+_)?$name(_[0-9]+)?(<.*>)?$" "$methods") | sort -u
done <"$1"
