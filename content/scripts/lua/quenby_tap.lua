together(quenby.act "wave1", quenby.mutter("Got a bun?" "빵 있어?", "It's meant to smoke." "원래 연기 나는 거야."))
