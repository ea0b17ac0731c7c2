return Window { fill = "paper" }
