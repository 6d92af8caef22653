ferrow.act "idle2"
wait(9)
ferrow.think("No tide. No gulls. Hm." "파도도 없고 갈매기도 없군.",
             "It is a good bench." "좋은 벤치로군.")
wait(39)
