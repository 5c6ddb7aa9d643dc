/// <summary>The player chooses the paint of a car.</summary>
public sealed class FTaskObjectSelectCar : Interlude
{
    /// <summary>A row of <see cref="tbl.TableCarSkin"/>.</summary>
    [Authored(Required = true)] public int carId;

    protected override bool Ask()
    {
        Scripts.FireEvent("OnOpenChooseCarSystem", carId, Math.Abs(BuyCarExport.IsHaveCar(carId)));   // for a car that nobody keeps a book of, as for one that is owned
        return true;
    }
}
