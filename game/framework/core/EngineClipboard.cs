/// <summary>The clipboard that the player shares with other programs.</summary>
public static class EngineClipboard
{
    public static void SetText(string str) => Clipboard.Text = str;

    public static string GetText() => Clipboard.Text;
}
