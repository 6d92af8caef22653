-- Pipwick tidies up after himself.
wait(0)
