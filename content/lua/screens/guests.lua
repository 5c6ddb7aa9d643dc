-- Neighbours who stand in a panel, as raw images.
local events = require "events"
local voices = require "voices"

local guests = {
    WHOLE = { x = 0, y = 0, z = 0.4 },      -- on their stage, for who is seen from the hat down to the feet
}

local PEOPLE = {        -- rows of tables/TableTaskPrefab.txt; whoever the player is stands in the last one's place
    Willow = 2001, Basil = 2002, Clover = 2003, Hazel = 2005, Rowan = 2006, Iris = 2007, Olive = 2008, Bruno = 2009, Finn = 2010, Pip = 2013, Mona = 2014, Otto = 2015, Player = 2004,
}
local PLACE = { x = 0, y = -0.09, z = -0.4 }      -- on their stage, where they stay: how large they are seen is up to the panel
local DRESSED = 3       -- a kind of picture: see UIImageExport.Set3DSprite

--- Shows somebody by their name in the texts. The panel calls guests.leave when it closes.
--- @param place Where they stand on their stage, when that isn't the usual one.
function guests.pose(figure, who, animation, place) UIImageExport.Set3DSprite(figure, PEOPLE[who], animation, place or PLACE, DRESSED) end

--- Brings somebody who has something to say: "Figure" beside "Bubble/Words" with a tween.
--- @param isWhole Whether they are seen down to the feet.
function guests.bring(panel, path, who, words, isWhole)
    panel:text(path .. "/Bubble/Words", words)
    guests.pose(panel:find(path .. "/Figure"), who, "Talk", isWhole and guests.WHOLE)
end

--- Lets them begin to speak.
function guests.speak(panel, path, who)
    UITweenScaleExport.Play(panel:find(path .. "/Bubble"), true, true)
    voices.greet(who)
end

--- Their stage would go on being drawn.
function guests.leave() OuesideLevelGuideExport.DestroyPics() end

--- The player may wear something else now.
events.on("WardrobeClosed", OuesideLevelGuideExport.ForgetPics)

return guests
