#!/bin/sh
# What the stand-in phone said in the driven runs: its tokens, messages and account. The protected store and the log's own
# words prove that there was something to find.
said='-token-|login_succ#|onLogin#'
grep -qrE -e "$said" phone-scan.profile/secrets || { echo "no run left a token where it belongs"; exit 1; }
cat phone-*.log | grep -q 'the phone did not answer' || { echo "the runs left no log"; exit 1; }
grep -nE -e "$said|fengling" phone-*.log && exit 1
grep -rnE -e "$said" --exclude-dir=secrets phone-*.profile && exit 1
exit 0
