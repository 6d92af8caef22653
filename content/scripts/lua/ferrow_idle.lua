ferrow.act "idle2"
wait(9)
ferrow.think("Wind from the west." "서풍이군.", "The tide is late." "물때가 늦는군.")
wait(39)
