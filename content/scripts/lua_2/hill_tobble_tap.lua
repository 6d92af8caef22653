together(tobble.act "wave1",
         tobble.mutter("It's very high up here." "여긴 너무 높아.", "Stir it. Keep stirring." "저어. 계속 저어."))
