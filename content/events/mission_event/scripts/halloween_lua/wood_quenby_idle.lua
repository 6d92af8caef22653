quenby.act "idle2"
wait(12)
quenby.think("A pumpkin on wheels..." "바퀴 달린 호박이라...",
             "Mushrooms. Soup. Mushroom soup." "버섯. 수프. 버섯 수프.")
wait(9)
