return Layout "three_box_with_sub_window"
