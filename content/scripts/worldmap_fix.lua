-- Plays at every arrival on the map, and what it changes is saved: the place to repair the towns of players that an
-- earlier script has left in a wrong state. Nothing needs that now.
wait(0)
