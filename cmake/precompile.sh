#!/usr/bin/env bash
# precompile.sh OUTPUT COMPILER ARGUMENTS...: compiles a header. OUTPUT.sum, which ccache takes for the content of
# OUTPUT, follows from the arguments and the included text alone, so it is the same in every work tree.
set -euo pipefail
output=$1
folder=${PWD// /\\ } # as makefiles write it
shift
"$@" -Xclang -fno-pch-timestamp -fpch-instantiate-templates -MD -MF "$output.d" -MT "$folder/$output" -o "$output"
# CMake reads relative names from another folder, and would precompile at every build.
sed -i -E "s#(^|[[:space:]])\.\./#\1${folder//\\/\\\\}/../#g" "$output.d"
{ echo "$@"; "$1" --version; "$@" -E -dD; } | sha1sum >"$output.sum"
