-- A new taco race is announced.
camera.to(quenby)
quenby.cheer "My taco car is ready. Who loads the most tacos?" "내 타코 자동차가 준비됐어. 누가 타코를 제일 많이 실을까?"
