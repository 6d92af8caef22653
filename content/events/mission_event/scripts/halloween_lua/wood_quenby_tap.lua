together(quenby.act "wave1",
         quenby.mutter("I have oil, if you squeak." "삐걱거리면 말해. 기름 있어.", "I ate the eyes. Of the pumpkin!" "눈은 내가 먹었어. 호박 눈!"))
