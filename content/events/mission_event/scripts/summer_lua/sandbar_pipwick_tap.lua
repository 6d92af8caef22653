together(pipwick.act "wave1",
         pipwick.mutter("Announcing: warm feet!" "알립니다! 발이 따뜻합니다!", "Please don't splash." "물은 튀기지 말아 주세요."))
