together(ferrow.act "wave1",
         ferrow.mutter("I am not enjoying myself." "즐거운 거 아니다.", "Marmalade? Never mention it." "마멀레이드 얘기는 꺼내지 마라."))
