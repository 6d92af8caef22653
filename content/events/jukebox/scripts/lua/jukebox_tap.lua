-- A tap puts the record on again.
music "BGM_Jukebox"
pibbo.mutter("This one is my favourite." "이 노래 제일 좋아.")
