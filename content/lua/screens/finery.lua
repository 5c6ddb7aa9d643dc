-- Things to wear that only a neighbour can give. Each has one, and may part with it when they have seen on the player what they wanted to see: see admirers.lua.
local events = require "events"
local guests = require "guests"
local host = require "host"
local panels = require "panels"
local rewards = require "rewards"
local texts = require "texts"

local PIECES = {        -- items of tables/ItemBase.txt, what each unlocks, and whether nobody wears it, but has it with them
    Willow = { item = 8041, thing = 25107, isCarried = true },
    Basil = { item = 8042, thing = 25108, isCarried = true },
    Clover = { item = 8043, thing = 25109, isCarried = true },
    Hazel = { item = 8044, thing = 25205 },
    Rowan = { item = 8045, thing = 25305 },
    Iris = { item = 8046, thing = 25407 },
    Olive = { item = 8047, thing = 25110, isCarried = true },
    Bruno = { item = 8048, thing = 25306 },
    Finn = { item = 8049, thing = 25408 },
}
local FAMED = {         -- what somebody brings with a level of fame; whoever had reached that before it was to be had gets it as thanks
    Clover = { item = 8064, thing = 25113, level = 6, isCarried = true },
    Olive = { item = 8060, thing = 25111, level = 14, isCarried = true },
    Willow = { item = 8061, thing = 25206, level = 19 },
    Finn = { item = 8062, thing = 25409, level = 23 },
    Basil = { item = 8063, thing = 25112, level = 25, isCarried = true },
}
local GROUPS = 30000        -- from an item to the row of tables/TableRewardGroup.txt that brings it
local ONE_IN = 2            -- after the first piece: in between they thank with chests

local finery = {}

local Finery = panels.dialog { name = "Finery", sound = "Reward", back = function(self) self:answer(false) end }

--- The wardrobe's own list comes from the server when it opens.
local function isOwned(piece) return LuaGamePlayExport.GetItemsCountWithID(piece.item) > 0 or MakeUpExport.CheckIsHave(piece.thing) end

--- Who can give a thing; nil when nobody can.
function finery.giver(thing)
    for _, pieces in ipairs { PIECES, FAMED } do
        for who, piece in pairs(pieces) do
            if piece.thing == thing then return who end
        end
    end
end

--- The next level of fame with which somebody brings something to wear; nil after the last.
function finery.famedAfter(level)
    local next
    for _, piece in pairs(FAMED) do
        if piece.level > level and (not next or piece.level < next) then next = piece.level end
    end
    return next
end

--- The reward group with what somebody gives to wear; nil when it is to be something else this time.
function finery.draw(who)
    local piece, famed, hasAny = PIECES[who], FAMED[who], false
    if famed and not isOwned(famed) and PopularityExport.GetCurLevel() > famed.level then return famed.item + GROUPS end
    for _, other in pairs(PIECES) do hasAny = hasAny or isOwned(other) end
    if piece and not isOwned(piece) and (not hasAny or math.random(ONE_IN) == 1) then return piece.item + GROUPS end
end

--- Shows what somebody has given, if that is something to wear. Returns whether it is.
--- @param taken Called when the player has answered: a scene or another place may close it before.
function finery.show(who, items, taken)
    for number, pieces in ipairs { PIECES, FAMED } do
        local piece = pieces[who]
        if piece and items[1].item_id == piece.item then
            Finery:open(who, piece, "Finery_" .. who .. (number > 1 and "_" .. number or ""), taken)
            return true
        end
    end
    return false
end

--- The player sees themselves with it on, and may keep it on.
function Finery:opened(who, piece, words, taken)
    self.piece, self.taken, self.isWorn, self.isAnswered = piece, taken, false, false
    self:text("Sheet/Heading/Title", texts.of("News_Worn_Present", { who = who }))
    self:text("Sheet/Name", rewards.name(piece.item, 1))
    self:text("Sheet/Wear/Label", piece.isCarried and "Finery_Carry" or "Finery_Wear")
    guests.bring(self, "Host/Guest", who, words)
    guests.dress(self:find("Sheet/Player"), piece.thing, "Happy")
    host.stand(self, "Idle_head1")
    guests.speak(self, "Host/Guest", who)
end

--- The player keeps things on, and neighbours may have a word about them, as about what comes from the wardrobe.
--- @param isGift Whether somebody has just given them.
function finery.wear(things, isGift)
    local names, worn, new, kinds = {}, {}, {}, {}
    MakeUpExport.Wear(things)
    TaskExport.LookAtClothes(things)        -- in the wardrobe they wouldn't be marked as new
    MakeUpExport.GetWornNames(names)
    for _, thing in ipairs(things) do
        new[#new + 1], kinds[#kinds + 1] = names[thing]:match("^(%S+) (.+)$")
    end
    for _, both in pairs(names) do
        for name in both:gmatch("%S+") do worn[name] = true end
    end
    events.raise("Dressed", table.concat(new, " ") .. " " .. table.concat(kinds, " "), worn, isGift)
end

--- What the player doesn't put on at once is marked as new on the way to the dressing room.
function finery.keep(item) TaskExport.SetHasNewMakeFree(item + GROUPS, false) end

function Finery:closed()
    guests.leave()
    if self.isWorn then finery.wear({ self.piece.thing }, true) else finery.keep(self.piece.item) end
end

function Finery:gone()
    OuesideLevelGuideExport.ForgetPics()
    if self.isAnswered then self.taken() end
end

function Finery:answer(isWorn)
    self.isWorn, self.isAnswered = isWorn, true
    self:close()
end

Finery.clicks = {
    ["Sheet/Wear"] = function(self) self:answer(true) end,
    ["Sheet/Later"] = Finery.back,
}

return finery
