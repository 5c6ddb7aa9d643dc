/// <summary>The player signs something.</summary>
public sealed class FTaskObjectSignature : Interlude
{
    /// <summary>Seconds from the first stroke until it is done.</summary>
    [Authored] public int signature_time = 3;

    protected override bool Ask()
    {
        Scripts.FireEvent("OpenSignaturePanel", signature_time);
        return true;
    }
}
