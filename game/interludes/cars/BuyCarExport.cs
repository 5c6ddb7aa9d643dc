using Lua;
using tbl;

/// <summary>The choice of a car for scripts. They show it on the stage of portraits. Nobody keeps a book of who owns which car.</summary>
public static class BuyCarExport
{
    /// <inheritdoc cref="GetPicsService.RotateGameobj"/>
    public static void RotateGameobj(string objName, int Direction, float angleSpeed) => GetPicsService.Instance.RotateGameobj(objName, Direction, angleSpeed);

    /// <summary>Fills in the three paints, each with name, material, id and index, then "pos" and "cost".</summary>
    public static void LuaGetCarMaterial(int CarID, LuaTable newTable)
    {
        if (CarOf(CarID) is not { } car) return;
        string[] paints = [car.material_1, car.material_2, car.material_3];
        for (var i = 0; i < paints.Length; i++)
            newTable[i + 1] = new LuaTable { ["name"] = car.model_path, ["material"] = paints[i], ["id"] = CarID, ["index"] = i + 1 };
        if (car.car_pos is [var x, var y, var z]) newTable["pos"] = new LuaTable { ["x"] = x, ["y"] = y, ["z"] = z };
        newTable["cost"] = car.cost;
    }

    /// <summary>Takes the price of a car. False when the player has too little.</summary>
    public static bool CanBuyCar(int carID)
    {
        if (CarOf(carID) is not { } car) return false;
        if (PlayerController.Instance.Money < car.cost)
        {
            PlayerController.Instance.DoWhenMoneyIsNotEnough();
            return false;
        }
        PlayerController.Instance.AddMoney(-car.cost, PlayerDataOpType.AccTask);
        return true;
    }

    public static void AddBuyingCar(int carId, int index) => CarOf(carId);

    /// <summary>Always -1: unknown.</summary>
    public static int IsHaveCar(int carId) => -1;

    /// <summary>Cars keep the paint that their model has.</summary>
    public static void SwitchCarMaterial(int carId, int index, string name) { }

    /// <summary>Turns a model on the stage as its row says.</summary>
    public static void SetCarInitialRot(int CarID, string name)
    {
        if (CarOf(CarID) is { car_roa: [var x, var y, var z] } && GetPicsService.Instance.GetGameObject(name) is { } model) model.Transform.Euler = new(x, y, z);
    }

    public static void ResumeMainCinema() => GameCinematicExport.ResumeMain();

    public static void DestroyChooseCar() => GetPicsService.Instance.SetGetPicsEnable(false);

    static TableCarSkin? CarOf(int id)
    {
        var car = TableCarSkinUtility.Instance.Get(id);
        if (car is null) VXDebug.LogError("[BuyCarService][AddBuyingCa]找不到对应id的车:" + id);
        return car;
    }
}
