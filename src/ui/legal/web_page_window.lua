return Window { fill = "page", Document { "document" } }
