/// <summary>Tells scripts what the rows of the task panel do: their clips raise these events.</summary>
static class TaskSystemAnimationEvent
{
    static readonly (string Name, GameEventHandler Tell)[] Events =
        [Forward("UI_Task_Panel_TAskItem_crash", 2), Forward("UI_Task_Panel_TAskItem_up", 3), Forward("UI_Task_Panel_TAskItem_birth", 4)];

    static (string, GameEventHandler) Forward(string name, int number) => (name, _ => LuaService.Instance.FireEvent("OnAnimationEventTaskSystem", number));

    public static void Listen(bool isOn)
    {
        foreach (var (name, tell) in Events) GameEventManager.Instance.Listen(isOn, name, tell);
    }
}
