return Layout "book_pass_v7_window"
