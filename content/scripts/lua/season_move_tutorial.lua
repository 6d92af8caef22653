-- Leave is taken of Saffron Quay, before the first ride to Orchard Hill.
camera.to(pibbo)
tobble.sad "Oven off, windows shut, key under the mat. Was the oven off?" "오븐 껐고, 창문 닫았고, 열쇠는 깔개 밑에. 오븐 껐던가?"
pibbo.cheer "It's only up the hill, Tobble. We can be home for supper!" "바로 언덕 위잖아, 토블. 저녁 먹기 전에 올 수 있어!"
together(pibbo.act "wave1", tobble.act "wave1")
