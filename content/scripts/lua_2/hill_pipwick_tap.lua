together(pipwick.act "wave1",
         pipwick.mutter("Announcing: the next tram!" "알립니다! 다음 트램입니다!", "Announcing: me!" "알립니다! 접니다!"))
