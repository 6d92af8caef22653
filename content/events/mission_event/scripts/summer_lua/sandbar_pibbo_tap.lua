together(pibbo.act "wave1",
         pibbo.mutter("The water's lovely!" "물 정말 시원해!", "Eight o'clock is ages away." "여덟 시는 아직 멀었어."))
