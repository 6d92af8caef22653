tamsin.act "idle2"
wait(18)
tamsin.think("That was in the wet summer..." "그건 비 많던 여름이었지...", "Tea, I think." "차를 마셔야겠구나.")
wait(30)
