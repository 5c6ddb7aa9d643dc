-- Guides of menus: a panel offers what its table rows say, once each. A guide is over when the player has pressed what it points at.
local chats = require "chats"
local panels = require "panels"

local guides = {}

local OUTSIDE_LEVELS = 2
local Guide = panels.screen { name = "OutsideGuide" }
local running           -- the guide that is shown

--- What a guide points at: a control of the panel, or what its function "pointed" finds. Nil as long as that isn't seen.
local function targetOf(panel, row)
    local target = panel.pointed and panel:pointed(row.control_path) or panel:has(row.control_path)
    return target and UIWindowExport.GetVisible(target) and target or nil
end

--- Whoever has come so far without a guide needs it no more, once there is what it points at.
local function skip(panel, id)
    local row = {}
    OuesideLevelGuideExport.LuaGetOutSideLevelSystem(id, row)
    if targetOf(panel, row) then OuesideLevelGuideExport.AddLevelGuide(id, OUTSIDE_LEVELS, true) end
end

--- Begins the newest guide that the panel still has to give, and returns whether there is one.
--- @param path Only one that points there; nil for any.
function guides.offer(panel, path)
    if OuesideLevelGuideExport.SkipGuide then return false end
    local ids = {}
    OuesideLevelGuideExport.GetOutsideLevelGuideToLua(ids, panel.name)
    for i = #ids, 1, -1 do
        local row = {}
        OuesideLevelGuideExport.LuaGetOutSideLevelSystem(ids[i], row)
        if (not path or row.control_path == path) and OuesideLevelGuideExport.CheckOutLevelGuide(ids[i]) and guides.start(panel, ids[i]) then
            for earlier = 1, i - 1 do skip(panel, ids[earlier]) end
            return true
        end
    end
    return false
end

--- Lets what shows guides be read in the background, if the panel has any left to give.
function guides.expect(panel)
    local ids = {}
    OuesideLevelGuideExport.GetOutsideLevelGuideToLua(ids, panel.name)
    if #ids > 0 then Guide:readAhead() end
end

--- Returns false when there is nothing to point at: another time there may be.
function guides.start(panel, id)
    local row = {}
    OuesideLevelGuideExport.LuaGetOutSideLevelSystem(id, row)
    local target = targetOf(panel, row)
    if not target then return false end
    running = { panel = panel, id = id, next = row.next_id }
    Guide:open()
    Guide:inEveryWindow(function()      -- the hole is as large as what it shows
        local size = panels.buttonSize()
        UIWindowExport.SetLocalScale(Guide:find("Guide/Mask"), size, size, 1)
    end)
    chats.hush(true)
    OuesideLevelGuideExport.StartInitOutsideLevelGuide(Guide.id, id, target)
    return true
end

--- Nobody in the world is heard meanwhile.
function guides.isShown() return running ~= nil end

--- The player has done what the panel's guide asks for.
function guides.done(panel)
    if not running or running.panel ~= panel then return end
    local last = running
    OuesideLevelGuideExport.AddLevelGuide(last.id, OUTSIDE_LEVELS, true)
    guides.stop(panel)
    if last.next > 0 then guides.start(panel, last.next) end
end

--- The player does already what a guide of the panel would point at: nobody has to tell of it any more.
function guides.pass(panel, path)
    local ids = {}
    OuesideLevelGuideExport.GetOutsideLevelGuideToLua(ids, panel.name)
    for _, id in ipairs(ids) do
        local row = {}
        OuesideLevelGuideExport.LuaGetOutSideLevelSystem(id, row)
        if row.control_path == path then OuesideLevelGuideExport.AddLevelGuide(id, OUTSIDE_LEVELS, true) end
    end
end

--- The panel goes, and its guide with it; it comes again another time.
function guides.stop(panel)
    if not running or running.panel ~= panel then return end
    running = nil
    Guide:close()
    chats.hush(false)
end

return guides
