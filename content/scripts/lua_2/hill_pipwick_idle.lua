pipwick.act "idle2"
wait(15)
pipwick.think("Four lamps. All mine." "가로등 넷. 전부 내 거야.",
              "It's windy for a candle." "양초한텐 바람이 세네.")
wait(6)
