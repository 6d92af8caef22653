together(ferrow.act "wave1", ferrow.mutter("Hmph." "흥.", "I am not sour. I am a lemon." "시큰둥한 게 아니다. 레몬일 뿐이다."))
