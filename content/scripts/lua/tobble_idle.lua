tobble.act "idle2"
wait(6)
tobble.think("Did I leave the oven on?" "오븐을 켜 두고 왔나?", "More salt? Less salt?" "소금을 더? 덜?")
wait(15)
