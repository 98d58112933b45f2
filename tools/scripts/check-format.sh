#!/usr/bin/env bash
# Verifies the formatting with CSharpier, and the code style and analyzer rules of .editorconfig.
# To fix what it reports: dotnet csharpier format . && dotnet format style && dotnet format analyzers
set -e
cd "$(dirname "$0")/../.."
dotnet csharpier check .
dotnet format style --verify-no-changes --no-restore --exclude src/Protocol
dotnet format analyzers --verify-no-changes --no-restore --exclude src/Protocol
