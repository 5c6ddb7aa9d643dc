-- Those who live beside the road of levels: they look out when something is tapped, say a word, and hand over what lies there for the player.
local clock = require "clock"
local finds = require "finds"
local layers = require "layers"
local level = require "level"
local popups = require "popups"
local scenery = require "scenery"

local APPEARS, TWINKLES, GLITTERS = 10001, 10002, 10213       -- in tables/CommonEffectConfig.txt
local OVER_HEAD, UNDER, BELOW = 166, -212, 496       -- heights of what somebody says, and how far from the window's upper edge it stands over their head
local FOOT, ROOF = 15, 170           -- where its tail is then: at its lower edge or at its upper one
local BESIDE = 300          -- from the middle of what somebody says to the window's edge
local WORDS = { middle = 92, x = 262, y = 66 }      -- from its height to its middle, and from there to its sides
local GUEST = { middle = 80, x = 90, y = 80 }       -- the same for who says it,
local PRESENT = { middle = 149, x = 74, y = 70 }    -- and for the sign of what lies there, which leans so far at most:
local TILT, TILTS = 80, 20
local TOLD = { middle = 324, x = 212, y = 105 }     -- for what is said of that sign, over it
local LEANS, LEAN = 200, 40     -- so far aside it stands at most to leave levels free, and the steps in which a place is looked for
local DEAR, DEARER = 0.05, 30       -- what it costs, beside what it hides, to stand aside by a unit, and to stand under somebody
local SIGN = 60             -- so far a find's sign reaches over where the land is free
local GONE = 0.7            -- seconds until nothing is seen of who leaves
local LOOKS, SPEAKS = 2.6, 0.3      -- seconds that somebody looks out of what was tapped, and until they speak
local SHOWN, COMES, NEAR = 0.7, 0.6, 1.9    -- seconds until it is held up, and in which it then comes to the player, who sees it so much larger
local ADMIRED = 1.3         -- seconds in which the player sees what a ground is known for before somebody comes out beside it,
local ASIDE, BEFORE, FRONT, LAMP = 220, 160, 330, 130       -- how far to the side and before it, or right in front, and the height of what shines there

--- What the panel "Map" can do with them.
local roadside = {}

--- Today's find begins in view of who comes.
function roadside:bringFind()
    local bottom, top, side = self:free()
    finds.bring(self.land, bottom, top - SIGN, side)
end

--- Today's find glitters where it is.
function roadside:showFind()
    local find, home = self:find("Road/Land/Find"), finds.place()
    self.trail = home
    self:show("Road/Land/Find", home ~= nil)
    self:showTrail()
    if not home then return end
    self:picture("Road/Land/Find/Aside/Sign/Icon", finds.picture())
    self:leanSign()
    UIWindowExport.SetAnchoredPosition(find, home.x, home.y)
    UIEffectExport.PlayByID(find, GLITTERS, 0, true, "")
end

--- Says something of the find, unless the words would cover a level or what waits there.
function roadside:tell(words)
    if self:wouldHide(self.trail.x, self.trail.y + TOLD.middle, TOLD) == 0 then popups.tip(self:find("Road/Land/Find/Aside/Sign"), words) end
end

--- The sign of the find stands so far to its side that what waits at levels can be seen.
function roadside:leanSign()
    local lean, least = 0, math.huge
    for aside = -TILT, TILT, TILTS do
        local cost = self:wouldHide(self.trail.x + aside, self.trail.y + PRESENT.middle, PRESENT) + DEAR * math.abs(aside)
        if cost < least then lean, least = aside, cost end
    end
    UIWindowExport.SetAnchoredPosition(self:find("Road/Land/Find/Aside"), lean, 0)
    UIWindowExport.SetAnchoredPosition(self:find("Road/Land/Find/Aside/Sign/Tail"), -lean / 2, FOOT)
end

--- A button leads back to the player's level while that can't be seen, and else to the find.
function roadside:showTrail()
    local isLost, isAway = not self:sees(self:next()), false
    if self.trail and not isLost then
        local bottom, top = self:free()
        isAway = self.trail.y < bottom or self.trail.y > top
    end
    self.goal = isLost and self:next() or isAway and self.trail.y / scenery.STEP - 0.5
    local isUp = self.goal and self:positionOf(self.goal) > UIScrollViewExport.GetPositionY(self:find("Road"))
    if isLost == self.isLost and isAway == self.isTrailSeen and isUp == self.isTrailUp then return end
    self.isLost, self.isTrailSeen, self.isTrailUp = isLost, isAway, isUp
    self:show("Trail", isLost or isAway)
    if not (isLost or isAway) then return end
    self:picture("Trail/Icon", isLost and "node_now" or finds.picture())
    self:text("Trail/Icon/Number", isLost and not level.areAllWon() and self.now or "")
    self:show("Trail/Up", isUp)
    self:show("Trail/Down", not isUp)
end

--- Who has it hands it over.
function roadside:ask(home)
    self:peep(home, home.who, finds.words(home.who))
    self:give(home, finds.picture(), finds.take())
end

--- What the road has promised behind a brook is worth the way: whoever lives there has waited, and has something for the player.
--- @param met Called when it is the player's.
function roadside:welcome(ground, met)
    local _, _, side = self:free()
    local sign = scenery.sign(self.land, ground, side)
    if not sign then return met() end
    self:lead(sign.y / scenery.STEP - 0.5, function()
        self:hop(sign)
        local sound, effect = scenery.answer(self.land, sign, sign.name)
        SoundEngineAudioServiceExport.Play(sound)
        self:emit(effect, { x = sign.x, y = sign.y + LAMP })
        self:keepStill()
        clock.cancel(self.leaving)
        self.leaving = clock.after(ADMIRED, function()
            if layers.front("back") ~= self then return end
            self.admired = { x = sign.x, y = sign.y + LAMP, half = LAMP }
            local beside = self:besideSign(sign)
            self:peep(beside, sign.who, "Ground_" .. ground .. "_Met")
            self.admired = nil
            met()
            self:give(beside, finds.picture(ground), finds.welcome(ground))
        end)
    end)
end

--- Where somebody comes out who hides neither that nor what waits at a level: towards the road, or before it.
function roadside:besideSign(sign)
    local best, least
    for _, place in ipairs { { ASIDE, BEFORE }, { ASIDE, FRONT }, { ASIDE / 2, FRONT }, { 0, FRONT } } do
        local x, y = sign.x - (sign.x > 0 and place[1] or -place[1]), sign.y - place[2]
        local cost = self:wouldHide(x, y + GUEST.middle, GUEST)
        if not least or cost < least then best, least = { x = x, y = y }, cost end
    end
    return best
end

--- Whoever looks out holds something up, and it comes to the player, whose it is already.
--- @param show Shows what it is, and calls what it gets when that was seen.
function roadside:give(at, picture, show)
    self.gift, self.isHeldUp, self.handing = { at = at, picture = picture, show = show }, false, self.bringGift
    self.speaking = clock.after(SHOWN, function() self:holdUp() end)
end

--- Goes on when the words are read.
function roadside:hand()
    local goOn = self.handing
    self.handing = nil
    goOn(self)
end

--- Now one sees what it is.
function roadside:holdUp()
    local present = self:find("Road/Land/Guest/Present")
    self.isHeldUp = true
    self:picture("Road/Land/Guest/Present", self.gift.picture)
    UITweenPositionExport.ResetToBeginning(present)
    UITweenScaleExport.Reset(present, COMES / 2, 0, 0, 1, 1, 1, 1)
    self:show("Road/Land/Guest/Present", true)
    UITweenScaleExport.Play(present, true, true)
    UIEffectExport.PlayByID(present, APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Collect")
end

--- It comes to the player, into the middle of the view. Who has given it goes: it would hide them.
function roadside:bringGift()
    clock.cancel(self.leaving)
    clock.cancel(self.speaking)
    if not self.isHeldUp then self:holdUp() end
    self:appear(false)
    local present, bottom, top = self:find("Road/Land/Guest/Present"), self:reach()
    UITweenPositionExport.SetTo(present, -self.gift.at.x, (bottom + top) / 2 - self.gift.at.y, 0)
    UITweenPositionExport.Play(present, true, true)
    UITweenScaleExport.Reset(present, COMES, 1, 1, 1, NEAR, NEAR, 1)
    UITweenScaleExport.Play(present, true, true)
    UIEffectExport.PlayByID(present, TWINKLES, 0, false, "")
    SoundEngineAudioServiceExport.Play("Whoosh")
    self.handing = self.takeGift
    self:stay(COMES)
end

function roadside:takeGift()
    self:showGift()
    self:sendAway()
end

--- The player sees what they have got, also if they are about to leave the road.
function roadside:showGift()
    self.gift.show(function()
        if not self.isOpen then return end
        self:showAhead()
        self:lead(self:next())
    end)
end

--- How much of the levels, of what waits at them, and of what the player has just come to see would be hidden by something around a point of the land.
--- @param room How far it reaches from there to its sides.
function roadside:wouldHide(x, y, room)
    local hidden = 0
    local function add(sign)
        local across, up = room.x + sign.half - math.abs(sign.x - x), room.y + sign.half - math.abs(sign.y - y)
        if across > 0 and up > 0 then hidden = hidden + math.min(across, 2 * sign.half) * math.min(up, 2 * sign.half) / sign.half end
    end
    for _, bend in ipairs(self.bends) do
        for _, view in ipairs(bend.levels) do
            for _, sign in ipairs(view.signs) do add(sign) end
        end
    end
    if self.admired then add(self.admired) end
    return hidden
end

--- Where somebody's words stand so that the road can be read: how far to their side, and how high.
function roadside:placeWords(at)
    local bottom = self:free()
    local side, away, height, least = UIWindowExport.GetWidth(self:find("Road")) / 2 - BESIDE, 0, OVER_HEAD, math.huge
    local function try(high, extra)
        for lean = -LEANS, LEANS, LEAN do
            local x = math.max(-side, math.min(side, at.x + lean))
            local cost = self:wouldHide(x, at.y + high + WORDS.middle, WORDS) + DEAR * math.abs(lean) + extra
            if cost < least then away, height, least = x - at.x, high, cost end
        end
    end
    local _, top = self:reach()
    local isHigh = at.y > top - BELOW       -- the counters would cover what is said over their head
    if not isHigh then try(OVER_HEAD, 0) end
    if isHigh or at.y + UNDER > bottom then try(UNDER, DEARER) end
    return away, height
end

--- What lies ahead would cover what is said as low as that, also when the road has scrolled meanwhile.
function roadside:makeRoom()
    if self.said then self:show("Ahead", self.said > self:free()) end
end

--- Somebody has lived in it all the time: they look out, say a word, and are gone.
function roadside:peep(at, who, words)
    clock.cancel(self.leaving)
    local guest = self:find("Road/Land/Guest")
    local away, height = self:placeWords(at)
    local isUnder, tail = height == UNDER, self:find("Road/Land/Guest/Bubble/Tail")
    self.said = at.y + (isUnder and UNDER or 0)
    self:makeRoom()
    UIWindowExport.SetAnchoredPosition(guest, at.x, at.y)
    UIWindowExport.SetAnchoredPosition(self:find("Road/Land/Guest/Bubble"), away, height)
    UIWindowExport.SetAnchoredPosition(tail, -away, isUnder and ROOF or FOOT)
    UIWindowExport.SetLocalScale(tail, 1, isUnder and -1 or 1, 1)
    self:picture("Road/Land/Guest/Edge/Look", "sights/" .. who)
    self:text("Road/Land/Guest/Bubble/Words", words)
    UIWindowExport.SetVisible(guest, true)
    self:show("Road/Land/Guest/Present", false)
    self:show("Road/Land/Find", false)          -- it would glitter over what is said
    self:appear(true)
    self:stay()
end

--- They go when one has had time to read it. Who has something for the player waits until they look, and have nothing else open.
--- @param seconds Until then; nil for the usual time.
function roadside:stay(seconds)
    self.leaving = clock.after(seconds or LOOKS, function()
        if not self.handing then return self:sendAway() end
        if layers.front("back") == self then self:hand() else self:stay() end
    end)
end

function roadside:sendAway()
    clock.cancel(self.leaving)
    self.handing = nil
    self:appear(false)
    self:showFind()
    self.leaving = clock.after(GONE, function()
        self.said = nil
        self:show("Ahead", true)
        UIWindowExport.SetVisible(self:find("Road/Land/Guest"), false)
        self:show("Road/Land/Guest/Present", false)
    end)
end

function roadside:appear(isComing)
    UITweenPositionExport.Play(self:find("Road/Land/Guest/Edge/Look"), isComing, isComing)
    local bubble = self:find("Road/Land/Guest/Bubble")
    UITweenScaleExport.SetDelay(bubble, isComing and SPEAKS or 0)       -- nothing is said where nobody is seen
    UITweenScaleExport.Play(bubble, isComing, isComing)
    UITweenScaleExport.Play(self:find("Road/Land/Guest/Grass"), isComing, isComing)
end

return roadside
