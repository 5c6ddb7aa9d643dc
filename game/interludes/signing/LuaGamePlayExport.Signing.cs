using static WindowParts;

public static partial class LuaGamePlayExport
{
    /// <inheritdoc cref="SignatureCom.OpenPanel"/>
    public static void SignatureOpenPanel(uint windowId) => On<SignatureCom>(windowId)?.OpenPanel();

    /// <summary>The player may sign now.</summary>
    public static void InitSignatureComplete(uint windowId) => On<SignatureCom>(windowId)?.InitComplete();

    /// <summary>Ends it, signed or not.</summary>
    public static void SignatureSkip(uint windowId) => On<SignatureCom>(windowId)?.SkipBtn();
}
