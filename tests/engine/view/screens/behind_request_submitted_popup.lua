return Layout "get_help"
