together(quenby.act "wave1",
         quenby.mutter("I only tasted it." "맛만 봤어.", "That lid never stood a chance." "뚜껑쯤이야."))
