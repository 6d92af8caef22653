together(tobble.act "wave1",
         tobble.mutter("Don't creep up on me!" "몰래 다가오지 마!", "I'm brave. Just quietly." "난 용감해. 조용히 용감해."))
