together(ferrow.act "wave1",
         ferrow.mutter("You never saw this place." "너는 여기를 못 본 거다.", "I'm on holiday. Hmph." "나는 휴가 중이다. 흥."))
