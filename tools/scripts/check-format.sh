#!/usr/bin/env bash
# Verifies the formatting with CSharpier, and the code style and analyzer rules of .editorconfig.
# To fix what it reports: dotnet csharpier format . && dotnet format style && dotnet format analyzers
#
# Usage: check-format.sh [prepared]
# "prepared" skips restoring the packages. Use it if other builds run at the same time.
set -e
cd "$(dirname "$0")/../.."
if [ "$1" != prepared ]; then
    dotnet tool restore
    dotnet restore -v quiet
fi

# Without this option, CSharpier also searches the build output, and fails if another build deletes a folder there.
dotnet csharpier check --no-msbuild-check .
dotnet format style --verify-no-changes --no-restore --exclude src/Protocol
dotnet format analyzers --verify-no-changes --no-restore --exclude src/Protocol
