together(pibbo.act "wave1", pibbo.mutter("Let's bake!" "빵 굽자!", "I have a plan. Nearly." "계획이 있어. 거의."))
