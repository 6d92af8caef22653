pipwick.act "idle2"
wait(15)
pipwick.think("Four lamps. All mine." "가로등 넷. 전부 제 거예요.",
              "It's windy for a candle." "양초한텐 바람이 세네요.")
wait(33)
