/// <summary>Gives scripts the texts that players read.</summary>
public static class TextsExport
{
    /// <summary>The text under the key, or the key itself where the catalogue has none.</summary>
    public static string Of(string key) => Texts.Of(key);
}
