-- What the neighbours have for a new player, once, after the first task that he has done by himself.
local events = require "events"
local rewards = require "rewards"
local texts = require "texts"

local FIRST_TASK, LAST_TASK, GIFT_TASK, GIFT_LEVEL = 10001, 300068, 10002, 1    -- the level counts where that task is missing
local PRESENT = 19001   -- in tables/TableRewardGroup.txt

TaskExport.SetFirstLastAndNewUserGiftTaskId(FIRST_TASK, LAST_TASK, GIFT_TASK, GIFT_LEVEL)

--- It is the player's before he sees it: whoever leaves now has lost nothing.
events.on("OpenNewUserGiftPanel", function()
    local gifts = {}
    LuaRewardExport.GetRewardGroupInfo(PRESENT, gifts)
    LuaRewardExport.ReqLevelReward(PRESENT, {}, true)
    DataSyncExport.AcceptNewUserGift()
    rewards.showItems(gifts, nil, texts.of("Welcome_Gift"))
end)
