together(pibbo.act "wave1",
         pibbo.mutter("Boo! No? Nothing?" "왁! 안 놀랐어?", "Follow the pumpkins!" "호박을 따라가!"))
