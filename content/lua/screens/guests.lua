-- Neighbours who stand in a panel, as raw images.
local clock = require "clock"
local events = require "events"
local voices = require "voices"

local guests = {
    WHOLE = { x = 0, y = 0, z = 0.4 },      -- on their stage, for who is seen from the hat down to the feet
}

local PEOPLE = { Willow = 2001, Basil = 2002, Clover = 2003, Hazel = 2005, Rowan = 2006, Iris = 2007, Olive = 2008, Bruno = 2009, Finn = 2010, Pip = 2013, Mona = 2014, Otto = 2015, Player = 2004,
    Tom = 2017, Wanda = 2019, Gus = 2020, Sam = 2023, Tilda = 2024, Suvi = 2025, Ylva = 2026, Fritz = 2027 }        -- rows of tables/TableTaskPrefab.txt; whoever the player is stands in the last one's place
local PLACE = { x = 0, y = -0.09, z = -0.4 }      -- on their stage, where they stay: how large they are seen is up to the panel
local FREE_HANDS = -1   -- in place of one more thing: see UIImageExport.SetDressed
local DRESSED = 3       -- a kind of picture: see UIImageExport.Set3DSprite
local SAYS = 5          -- seconds after which somebody's words give way to the sky
local TAIL = 8          -- height of the tail of what is said

--- Shows somebody by their name in the texts. The panel calls guests.leave when it closes.
--- @param place Where they stand on their stage, when that isn't the usual one.
function guests.pose(figure, who, animation, place) UIImageExport.Set3DSprite(figure, PEOPLE[who], animation, place or PLACE, DRESSED) end

--- Shows the player's character with one more thing on: a row of tables/ClothingConfig.txt. Nobody else sees it so.
function guests.dress(figure, thing, animation) UIImageExport.SetDressed(figure, PEOPLE.Player, animation, guests.WHOLE, thing) end

--- Shows the player's character without what it carries, where a picture has no room for a balloon.
function guests.poseFree(figure, animation, place) UIImageExport.SetDressed(figure, PEOPLE.Player, animation, place or PLACE, FREE_HANDS) end

--- The picture of their face.
function guests.face(who) return "face_" .. PEOPLE[who] end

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

--- Somebody in a picture of the panel leaps up and says what stands in the picture's bubble. Returns what has to be cancelled when the panel closes.
function guests.say(panel, picture, seat, who)
    UIWindowExport.SetAnchoredPosition(panel:find(picture .. "/Bubble/Tail"), UIWindowExport.GetAnchoredPosX(panel:find(seat)), TAIL)
    UITweenScaleExport.Play(panel:find(seat .. "/Figure"), true, true)
    if who then voices.greet(who) end
    return guests.show(panel:find(picture .. "/Bubble"))
end

--- Shows what is said for as long as it takes to read it. Returns the same.
function guests.show(bubble)
    UITweenAlphaExport.Play(bubble, true, true)
    UITweenScaleExport.Play(bubble, true, true)
    return clock.after(SAYS, function() UITweenAlphaExport.Play(bubble, false, false) end)
end

--- Their stage would go on being drawn.
function guests.leave() OuesideLevelGuideExport.DestroyPics() end

--- The player may wear something else now.
events.on("WardrobeClosed", OuesideLevelGuideExport.ForgetPics)

return guests
