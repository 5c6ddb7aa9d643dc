-- Lists of any length, made of the template interface/List. Only the rows in view exist.
local clock = require "clock"
local views = require "views"

local List = {}
List.__index = List

local FIRST_ROW, NEXT_ROW = 0.1, 0.045     -- seconds until the first row comes in, and from one to the next
local ARRIVAL = 0.5                         -- seconds in which rows still come in with the others

local lists = {}

--- @param fill Called with a row, which is a view, and the thing that it shows from now on.
--- @param click Called with the thing whose row is clicked, and the row. For buttons in the row: a table of such functions by path.
function lists.of(id, fill, click)
    local list = setmetatable({ id = id, fill = fill, clicks = type(click) == "function" and { [""] = click } or click or {}, rows = {}, things = {} }, List)
    views.listen(id, "OnListViewUpdate", function() list:fillAll() end)
    views.listen(id, "OnListItemUpdate", function(window, index) list:fillRow(window, index) end)
    return list
end

--- The sheet around the list is only as high as the rows need, from now on. The template says how high it gets before they scroll.
function List:within(sheet)
    self.sheet, self.highest = sheet, UIWindowExport.GetHeight(sheet)
    return self
end

--- Shows a table of things, one in each row. To be called again when they have changed.
function List:show(things)
    self.things = things
    if self.sheet then
        local needed = EasyListViewExport.GetListViewHeight(self.id, math.max(#things, 1)) - UIWindowExport.GetHeight(UIWindowExport.GetChildByName(self.id, "View"))
        UIWindowExport.SetHeight(self.sheet, math.min(UIWindowExport.GetHeight(self.sheet) + needed, self.highest))
    end
    EasyListViewExport.SetDataSource(self.id, #things)
end

--- Goes to where the list begins.
function List:begin() EasyListViewExport.SetScrollValue(self.id, 0) end

--- Goes to where a list from left to right begins, or only so far on that the thing at that place is in view.
function List:from(place)
    self:begin()
    EasyListViewExport.ScrollToIndexReverse(self.id, place - 1)
end

--- Lets the rows in view come in one after another. Panels do it when they open.
function List:arrive()
    self.arrived, self.arrives = {}, true
    self:bringIn()
    clock.cancel(self.rest)
    self.rest = clock.after(ARRIVAL, function() self.arrives = false end)
end

--- Rows that the list gains meanwhile come last.
function List:bringIn()
    local delay = FIRST_ROW
    self:each(function(window)
        if self.arrived[window] then return end
        self.arrived[window] = true
        UITweenAlphaExport.SetDelay(window, delay)
        UITweenScaleExport.SetDelay(window, delay)
        UITweenAlphaExport.Play(window, true, true)
        UITweenScaleExport.Play(window, true, true)
        delay = delay + NEXT_ROW
    end)
end

function List:each(act)
    local content = UIWindowExport.GetChildByName(self.id, "View/Rows")
    for i = 0, UIWindowExport.GetChildCount(content) - 1 do
        local window = UIWindowExport.GetChildAt(content, i)
        local index = EasyListViewExport.GetListItemIndex(window)
        if index >= 0 then act(window, index) end
    end
end

function List:fillAll()
    self:each(function(window, index) self:fillRow(window, index) end)
    if self.arrives then self:bringIn() end
end

function List:fillRow(window, index)
    local row = self.rows[window] or self:makeRow(window)
    row.thing = self.things[index + 1]
    if row.thing then self.fill(row, row.thing) end
end

function List:makeRow(window)
    local row = views.of(window)
    row:enable("", self.clicks[""] ~= nil)      -- what leads nowhere doesn't give way
    for path, click in pairs(self.clicks) do row:listen(path, "OnClick", function() click(row.thing, row) end) end
    self.rows[window] = row
    return row
end

return lists
