return Layout "chapter_end"
