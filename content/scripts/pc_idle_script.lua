-- The player's characters rest for so long before they look for something to do.
wait(9)
