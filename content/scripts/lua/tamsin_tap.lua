together(tamsin.act "wave1", tamsin.mutter("Stand up straight, dear." "허리 펴렴, 얘야.", "I remember you." "난 널 기억한단다."))
