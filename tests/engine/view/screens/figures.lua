-- The picture layers of the characters on the other screens in this folder.
local figures = {}
for name, layers in pairs {
    adam = { "adam_male_white", "coat_camel", "front_adam_short" },
    noah = { "noah_male_black", "waistcoat", "front_noah_curls" },
    mia = { "mia_female_asian", "jacket_yellow", "front_mia_short" },
    ida = { "ida_female_white", "coat_long", "front_ida_silver" },
} do
    figures[name] = function(mood)
        return ("%s %s_%s %s_%s %s"):format(layers[1], name, mood, name, layers[2], layers[3]):gsub("%S+", "hero_" .. name .. "/%0") .. ""
    end
end
function figures.main(looks)
    local skin, hair = looks.skin or "white", looks.hair or "waves"
    return (("back_main_%s main_female_%s main_%s_%s %s main_%s front_main_%s"):format(hair, skin, skin, looks.mood or "smile",
        looks.extra or "", looks.garment or "casual", hair):gsub("%S+", "hero_main/%0"))
end
return figures
