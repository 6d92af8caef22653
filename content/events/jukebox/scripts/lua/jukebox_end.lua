-- After its days on the square the jukebox goes on tour.
camera.to("JUKEBOX", 1)
quenby.sad "The other harbours want to dance too. I promised." "다른 항구에서도 춤추고 싶대. 약속했거든."
music "BGM_Town"
remove "JUKEBOX"
quenby.happy "It will be back. With new records!" "다시 올 거야. 새 레코드랑 같이!"
