together(pipwick.act "wave1",
         pipwick.mutter("Announcing: whoo-hoo!" "알립니다! 부엉부엉!", "I'm afraid of the dark. Bit late." "저 어두운 거 무서워요. 이제 와서요."))
