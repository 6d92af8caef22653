together(pipwick.act "wave1", pipwick.mutter("Announcing: me!" "알립니다! 접니다!", "Please don't blow." "불지 말아 주세요."))
