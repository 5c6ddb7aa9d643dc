/// <summary>The road of levels for scripts. They are counted from 1, in the order of play.</summary>
public static class LevelsExport
{
    public static int Count() => GameHelper.GetLastLevelIndex();

    /// <summary>The level that comes next: the highest that may be played, or one more than there are when all are won.</summary>
    public static int Current() => GameHelper.GetMapIndexByID(PlayerController.Instance.CurrentLevel) is > 0 and var number ? number : Count() + 1;

    /// <summary>The level is played next.</summary>
    public static void Choose(int number) => PlayerController.Instance.StartGameLevel = GameHelper.GetIDByIndex(number);
}
