-- Wendel has made something out of snow.
gatherRoundTree(wendel, tamsin, quenby)
wendel "Um. I made lanterns. Out of snow." "음. 등불을 만들었어. 눈으로."
tamsin "Won't they melt, dear?" "녹지 않겠니, 얘야?"
wendel "Not if nobody hugs them." "안 껴안으면 안 녹아요."
quenby.sad "Oh." "아."
wendel.happy "I made some spare ones." "여분도 만들었어."
sound "Story_Fanfare"
