quenby.act "idle2"
wait(12)
quenby.think("A rake with a motor..." "모터 달린 갈퀴라...",
             "The bucket could be bigger." "양동이가 더 커도 되겠는데.")
wait(9)
