-- A moment to take leave of Saffron Quay, before the first ride to Orchard Hill.
wait(0.5)
