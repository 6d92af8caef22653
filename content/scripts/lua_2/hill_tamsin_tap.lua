together(tamsin.act "wave1",
         tamsin.mutter("Mind the windfalls, dear." "떨어진 사과 조심하렴.", "I learnt to walk here." "여기서 걸음마를 뗐단다."))
