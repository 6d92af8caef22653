together(quenby.act "wave1",
         quenby.mutter("Vanilla is a vegetable." "바닐라도 채소야.", "I dug until I found the sea." "바다가 나올 때까지 팠어."))
