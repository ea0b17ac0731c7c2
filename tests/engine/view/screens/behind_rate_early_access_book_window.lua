return Layout "library"
