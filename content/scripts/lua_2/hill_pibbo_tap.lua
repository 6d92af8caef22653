together(pibbo.act "wave1",
         pibbo.mutter("What a view!" "경치 좋다!", "Race you to the tram!" "트램까지 누가 먼저 가나!"))
