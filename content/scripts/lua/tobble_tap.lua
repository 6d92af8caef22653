together(tobble.act "wave1", tobble.mutter("Careful, I'm soft." "조심해, 난 말랑하다고.", "Is something burning?" "뭐 타는 냄새 안 나?"))
