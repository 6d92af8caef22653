wendel.act "idle2"
wait(12)
wendel.think("Um." "음.",
             "Was that left or right?" "왼쪽이었나, 오른쪽이었나?")
wait(57)
