return Layout "reading"
