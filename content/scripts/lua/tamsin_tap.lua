together(tamsin.act "wave1", tamsin.mutter("Stand up straight, dear." "허리 펴렴, 얘야.", "Back again, dear?" "또 왔구나, 얘야."))
