-- Neighbours who stand in a panel, as raw images.
local voices = require "voices"

local guests = {}

local PEOPLE = { Willow = 2001, Basil = 2002, Clover = 2003, Hazel = 2005, Rowan = 2006, Iris = 2007, Olive = 2008, Bruno = 2009, Finn = 2010 }      -- rows of tables/TableTaskPrefab.txt
local NEAR, GROWN, CHILD = -2.5, -0.3, 0.1        -- how far before the stage they stand for their picture, and how high
local DRESSED = 3       -- a kind of picture: see UIImageExport.Set3DSprite

--- Shows somebody by their name in the texts. The panel calls guests.leave when it closes.
--- @param place Where the camera that takes their picture sees them.
function guests.pose(figure, who, animation, place) UIImageExport.Set3DSprite(figure, PEOPLE[who], animation, place, DRESSED) end

--- Brings somebody who has something to say: "Figure" beside "Bubble/Words" with a tween.
function guests.bring(panel, path, who, words)
    panel:text(path .. "/Bubble/Words", words)
    guests.pose(panel:find(path .. "/Figure"), who, "Talk", { x = 0, y = who == "Clover" and CHILD or GROWN, z = NEAR })
end

--- Lets them begin to speak.
function guests.speak(panel, path, who)
    UITweenScaleExport.Play(panel:find(path .. "/Bubble"), true, true)
    voices.greet(who)
end

--- Their stage would go on being drawn.
function guests.leave() OuesideLevelGuideExport.DestroyPics() end

return guests
