-- The player has started the game, and sees the map for the first time since.
wait(0.3)
