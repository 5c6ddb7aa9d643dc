using System.Numerics;
using Engine.Drawing;
using Tests.Login;
using Xunit;

namespace Tests.Homes;

/// <summary>A test at the player's home, with the server that keeps it.</summary>
public abstract class HomeTest : LoginTest
{
    protected const int Chair = 9101, Lamp = 9104, Vase = 9105;   // items,
    protected const int Bed = 2, Table = 3, OnTable = 6;          // and pieces of the home that everybody begins with

    protected static HomeScene Home => HomeScene.Instance!;

    /// <param name="presents">Groups of rewards that are in the player's bag there.</param>
    protected void GoHome(params ReadOnlySpan<int> presents)
    {
        BeginAndLogIn();
        foreach (var present in presents) LuaRewardExport.ReqLevelReward(present, new(), needSend: true);
        Until("the server has heard of everything", static () => !DataSyncController.Instance.AnyValidationData());
        HomeExport.GetBagItemInfoReq(0, 0);
        for (var tries = 0; tries < 5 && !Await(HomeService.Instance.EnterHome()); tries++) { }   // a busy machine may not answer in time
        Until("the home is there", static () => HomeService.Instance.CurrentState == HomeService.HomeState.Normal && !Person.Sees("Cover"));
    }

    protected static T Await<T>(Task<T> task)
    {
        Until("it is done", () =>
        {
            Thread.Sleep(8);   // frames that pass too fast leave the server no time to answer
            return task.IsCompleted;
        });
        return task.Result;
    }

    protected static void Return()
    {
        var back = HomeService.Instance.BackHome();
        Until("the player is home", () => back.IsCompleted);
    }

    protected static void Furnish()
    {
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera shows the home above the bag
    }

    /// <summary>Lets something out of the bag stand there.</summary>
    protected static FurnitureInfo Put(int item, int x, int y)
    {
        Assert.True(Await(HomeScene.PutFurniture(item, (x, y), 0)));
        return Home.GetFurnitureInfos().Values.Last();
    }

    protected static void Select(int index)
    {
        var selected = Home.SetSelected(Home.GetFurnitureInfos()[index]);
        Until("the piece is in hand", () => selected.IsCompleted);
    }

    protected static void Drag(float x, float z)
    {
        Home.StartMove();
        Home.Move(new Vector3(x, 0, z));
        for (var i = 0; i < 40; i++) Home.Move(default);
    }

    /// <summary>Carries a piece to where its first cell is there, as near as the floor reaches.</summary>
    protected static Task<bool> Move(FurnitureInfo piece, int x, int y)
    {
        Select(piece.itemIndex);
        Home.MoveTo(Home.GetWorldPos(Footprint.Of((x, y), piece.Size, piece.Degree)));
        return Home.ConfirmChanges();
    }

    /// <summary>Where a place in the home is on the screen.</summary>
    protected static Vector2 Seen(Vector3 place) => Camera.Main!.WorldToScreen(place).AsVector2();
}
