using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Gardens;

/// <summary>Characters on pictures of the interface.</summary>
public class PortraitTests : GameTest
{
    [Fact]
    public void One_character_at_a_time_stands_for_its_picture()
    {
        var portraits = GetPicsService.Instance;
        var first = Await(portraits.NameGetTex(2004, "Idle", Vector3.Zero));
        Assert.NotSame(first, Await(portraits.NameGetTex(2002, "Wave", Vector3.Zero)));
        var (tansy, basil) = (portraits.GetGameObject("Tansy")!, portraits.GetGameObject("Basil")!);
        Assert.Equal((false, true), (tansy.ActiveSelf, basil.ActiveSelf));
        Assert.Same(first, Await(portraits.NameGetTex(2004, "Idle", Vector3.Zero)));
        Assert.Same(tansy, portraits.GetGameObject("Tansy"));

        portraits.DestroyGetPics();
        Assert.Null(Await(portraits.NameGetTex(99999, "Idle", Vector3.Zero)));
        Assert.Equal(["TableTask is null id: 99999"], Errors);
    }

    static Texture? Await(Task<Texture?> picture)
    {
        Person.WaitUntil("the picture is taken", () => picture.IsCompleted);
        return picture.Result;
    }
}
