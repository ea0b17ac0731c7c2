-- The tabs have a canvas of their own, over the pages of the menu. Pages keep 176 units free below. A tab whose window isn’t
-- there is missing.
return Window { TabBar { on = 1 } }
