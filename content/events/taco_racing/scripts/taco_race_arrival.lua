-- While the taco race runs, Quenby greets the player at each arrival.
quenby.act "wave1"
