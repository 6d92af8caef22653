-- While the taco race runs, Tobble greets the player at each arrival.
tobble.act "wave1"
