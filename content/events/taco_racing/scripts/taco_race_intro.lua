-- A new taco race is announced, by Tobble, since Quenby may not have come to town yet.
camera.to(tobble)
tobble.cheer "The taco car is ready. Who loads the most tacos?" "타코 자동차가 준비됐어. 누가 타코를 제일 많이 실을까?"
