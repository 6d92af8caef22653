together(tamsin.act "wave1",
         tamsin.mutter("Button up, dear." "단추 잠그렴, 얘야.", "There's always one more bowl." "한 그릇은 늘 남아 있단다."))
