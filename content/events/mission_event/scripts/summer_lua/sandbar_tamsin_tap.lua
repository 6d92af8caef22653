together(tamsin.act "wave1",
         tamsin.mutter("Sit up, dear. It's only sand." "허리 펴렴, 얘야. 모래일 뿐이란다.", "I'm not stuck. I'm resting." "낀 게 아니라 쉬는 거란다."))
