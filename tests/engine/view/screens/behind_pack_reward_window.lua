return Layout "composed_shop_window"
