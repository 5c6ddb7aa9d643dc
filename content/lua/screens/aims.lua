-- What the player is on the way to, as "panels/items/Aim" shows it. An aim has the item that comes, its picture, its name and its amount, the piece that it takes,
-- how many of them it needs, how many there were before and are now.
local rewards = require "rewards"

local aims = {}

local FILLS = 1.2       -- seconds that the bar takes

--- The way to a gift, as LuaRewardExport.GetRewardGroupInfo lists it.
function aims.of(gift, piece, before, now, needs)
    return { piece = piece, item = gift.item_id, picture = LuaGamePlayExport.GetItemPicture(gift.item_id), name = rewards.phrase(gift.item_id, gift.count), amount = rewards.amount(gift.item_id, gift.count), before = before, now = now, needs = needs }
end

function aims.isReached(aim) return aim.now >= aim.needs end

--- How much of the way lies behind the player when so many are there.
local function share(aim, count) return math.max(0, math.min(count / aim.needs, 1)) end

--- @param delay Seconds until the bar grows from what was there before; nil when it stands still.
function aims.show(view, aim, delay)
    local isReached, bar = aims.isReached(aim), view:find("Done")
    view:picture("Piece", aim.piece)
    view:picture("Gift/Icon", aim.picture)
    MakeUpExport.ShowPresent(view:find("Gift/Icon"), aim.item or 0)
    view:text("Gift/Count", aim.amount)
    view:text("Done/Text", isReached and "Collect_Full" or aim.now .. "/" .. aim.needs)
    view:show("Check", isReached)
    local now = share(aim, aim.now)
    UITweenSliderExport.Reset(bar, FILLS, delay and share(aim, aim.before) or now, now)
    UITweenSliderExport.SetDelay(bar, delay or 0)
    UITweenSliderExport.Play(bar, true, false)
end

--- The one that is reached first if all goes on as it has just done; nil when none is left.
function aims.nearest(all)
    local nearest, soonest = nil, math.huge
    for _, aim in ipairs(all) do
        local gained = aim.now - aim.before
        local steps = gained > 0 and (aim.needs - aim.now) / gained or math.huge
        if not aims.isReached(aim) and (not nearest or steps < soonest) then nearest, soonest = aim, steps end
    end
    return nearest
end

return aims
