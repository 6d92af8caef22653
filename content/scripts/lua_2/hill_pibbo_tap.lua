together(pibbo.act "wave1",
         pibbo.mutter("What a view!" "경치 좋다!", "Race you to the tram!" "전차까지 달리기!"))
