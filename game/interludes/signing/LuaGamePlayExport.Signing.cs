using static WindowParts;

public static partial class LuaGamePlayExport
{
    /// <inheritdoc cref="SignatureCom.OpenPanel"/>
    public static void SignatureOpenPanel(uint windowId) => On<SignatureCom>(windowId)?.OpenPanel();

    /// <summary>The player may sign now.</summary>
    /// <inheritdoc cref="SignatureCom.InitComplete"/>
    public static void InitSignatureComplete(uint windowId, float seconds = 0) => On<SignatureCom>(windowId)?.InitComplete(seconds);

    /// <summary>Ends it, signed or not.</summary>
    public static void SignatureSkip(uint windowId) => On<SignatureCom>(windowId)?.SkipBtn();
}
