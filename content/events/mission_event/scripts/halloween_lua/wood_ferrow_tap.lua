together(ferrow.act "wave1",
         ferrow.mutter("I'm not scared. I'm seasick." "무서운 게 아니다. 멀미다.", "That pumpkin is nobody I know." "저 호박은 모르는 사람이다."))
