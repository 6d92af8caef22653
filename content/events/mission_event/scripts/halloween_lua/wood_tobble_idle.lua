tobble.act "idle2"
wait(6)
tobble.think("That was a twig. Surely a twig." "나뭇가지였어. 분명 나뭇가지야.",
             "One, two, three lamps. Phew." "등불 하나, 둘, 셋. 휴.")
wait(15)
