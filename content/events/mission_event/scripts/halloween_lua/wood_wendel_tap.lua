together(wendel.act "wave1",
         wendel.mutter("Um." "음.", "Um. Hello." "음. 안녕."))
