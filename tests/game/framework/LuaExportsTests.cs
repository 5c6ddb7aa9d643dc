/*
 * Checks the bridge that lets scripts use C# classes: static methods, constants, variables and
 * enums, and the conversion of values both ways. Probe offers one small method for each kind of
 * argument or result, and StartWithProbe publishes it as a script global. Most cases run a script
 * expression and compare its text, or catch its error and look at place and message. The last test
 * goes the other way, with scripts replacing methods of a C# object and handing them back.
 */
using System.Numerics;
using Lua;
using Xunit;

namespace Tests.Framework;

public class LuaExportsTests : ScriptTest
{
    /// <summary>
    /// Kind reaches scripts through this generic base and reports Scene, while Hidden is shadowed
    /// by Probe's own version; together they give "Sceneown".
    /// </summary>
    public class ProbeBase<T>
    {
        public static string Kind() => typeof(T).Name;
        public static string Hidden() => "base";
    }

    public class Probe : ProbeBase<Scene>
    {
        public enum Way { Left = 3, Right }

        public const uint INVALID_ID = 4294967295;
        /// <summary>
        /// Static and therefore shared by the tests: one case expects Right + way to be 4 + 3 = 7,
        /// so whoever changes it has to put Left back.
        /// </summary>
        public static Way way = Way.Left;

        public static new string Hidden() => "own";
        /// <summary>
        /// The overloads differ in the number and type of their arguments: 5 picks the int form,
        /// '5' the string form, and ('a', 2.5) the form with two parameters.
        /// </summary>
        public static string Of(int number) => "int " + number;
        public static string Of(string text) => "string " + text;
        public static string Of(string text, float number) => $"string {text} float {number}";
        public static string Of(SceneObject thing) => "object " + thing.Name;
        /// <summary>
        /// A script's -1 arrives as 4294967295, and adding 1 wraps round to 0.
        /// </summary>
        public static uint Next(uint id) => id + 1;
        public static long Same(long id) => id;
        public static SceneObject Same(SceneObject thing) => thing;
        public static SceneObject? Find(string name) => Scenes.FindObject(name);
        public static Vector2 Half(Vector2 size) => size / 2;
        /// <summary>
        /// Data with a zero byte and a byte above 127 must survive both ways: 97 98 0 255 comes
        /// back as 255 0 98 97.
        /// </summary>
        public static byte[] Reverse(byte[] data) => [.. data.Reverse()];
        public static List<int> Sorted(int[] numbers) => [.. numbers.Order()];
        public static string Greet(string name = "you", int times = 2) => string.Join(' ', Enumerable.Repeat(name, times));
        public static void Fill(LuaTable table) => table.Set("long", long.MaxValue);
        /// <summary>
        /// Calls back into the script while the script's own call is still running: 20 * 2 + 1 =
        /// 41.
        /// </summary>
        public static int Call(LuaFunction function) => Lua.Call(function).With(20).Run<int>() + 1;
        public static void Fail() => throw new InvalidOperationException("no such garden");
    }

    void StartWithProbe()
    {
        Start();
        // Has to follow Start, which creates the environment that the global is put into.
        Lua.LuaEnv!.Environment["Probe"] = LuaExports.Open(typeof(Probe));
    }

    [Theory]
    [InlineData("Probe.Of(5)", "int 5")]
    [InlineData("Probe.Of('5')", "string 5")]
    [InlineData("Probe.Of('a', 2.5)", "string a float 2.5")]
    [InlineData("Probe.Of(Probe.Find('Tree'))", "object Tree")]
    [InlineData("Probe.Find('Tree') == Probe.Same(Probe.Find('Tree'))", "true")]
    [InlineData("Probe.Find('Nothing')", "nil")]
    [InlineData("Probe.Kind() .. Probe.Hidden()", "Sceneown")]
    [InlineData("Probe.INVALID_ID", "4294967295")]
    [InlineData("Probe.Next(4294967294) == Probe.INVALID_ID", "true")]
    [InlineData("Probe.Next(-1)", "0")]
    [InlineData("Probe.Same(9007199254740991)", "9007199254740991")]
    [InlineData("Probe.Half({ x = 3, y = 4 }).x", "1.5")]
    [InlineData("Probe.Reverse('ab\\0\\255'):byte(1, 2)", "255")]
    [InlineData("table.concat(Probe.Sorted({ 3, 1, 2 }), ' ')", "1 2 3")]
    [InlineData("Probe.Greet() .. Probe.Greet('me', 1)", "you youme")]
    [InlineData("Probe.Call(function(x) return x * 2 end)", "41")]
    [InlineData("Probe.Way.Right + Probe.way", "7")]
    [InlineData("Probe.ReferenceEquals or Probe.GetType or System or luanet", "nil")]
    public void Operations_are_called_by_number_and_types(string call, string expected)
    {
        StartWithProbe();
        // Made before the script runs, since Find searches the scenes for it by name.
        _ = new SceneObject("Tree");
        // The inner parentheses cut several results down to the first, so byte(1, 2), which yields
        // 255 and 0, is compared as "255".
        Assert.Equal(expected, Run<string>($"return tostring(({call}))"));
    }

    [Theory]
    [InlineData("UIWindowExport", typeof(UIWindowExport))]
    [InlineData("QmTableLoader", typeof(QmCore.Data.QmTableLoader))]
    [InlineData("NobodyExport", null)]
    public void A_class_is_found_in_any_namespace(string name, Type? expected) => Assert.Equal(expected, LuaExports.Find(name));

    [Fact]
    public void Numbers_beyond_the_scripts_own_come_back_unchanged()
    {
        StartWithProbe();
        Run("wide = {} Probe.Fill(wide)");
        // A double cannot hold long.MaxValue exactly, so getting this value back shows that it was
        // not squeezed into one.
        Assert.Equal(long.MaxValue, Run<long>("return wide.long"));
        // Equal values must also find the same table entry, even when they crossed the bridge
        // separately.
        Assert.True(Run<bool>("return wide.long == Probe.Same(wide.long) and ({ [wide.long] = true })[Probe.Same(wide.long)]"));
        Assert.Equal("9223372036854775807", Run<string>("return tostring(wide.long)"));
        // As a double, taking 5 away would be lost in rounding and the difference would be 0, not
        // 5.
        Assert.True(Run<bool>("local before = wide.long - 5 return wide.long - before == 5 and before + 5 == wide.long and before < wide.long and 7 <= before"));
        Assert.Equal(ulong.MaxValue, Run<LuaTable>("return {}") is var table ? With(table!, ulong.MaxValue) : 0);

        static ulong With(LuaTable table, ulong value)
        {
            table.Set(1, value);
            return table.Get<ulong>(1);
        }
    }

    [Theory]
    [InlineData("Probe.Fail()", "test.lua:2: ", "no such garden")]
    [InlineData("Probe.Next('x')", "test.lua:2: ", "bad argument #1 to 'Next' (number expected, got string)")]
    [InlineData("Probe.Next()", "test.lua:2: ", "number expected, got nil")]
    [InlineData("Probe.Call({})", "test.lua:2: ", "function expected, got table")]
    [InlineData("Probe.Of(true, 1, 2)", "test.lua:2: ", "No form of Probe.Of takes (boolean, number, number).")]
    [InlineData("Probe.Nothing()", "test.lua:2: ", "attempt to call a nil value")]
    [InlineData("Probe.Nothing = 1", "test.lua:2: ", "Probe has no variable \"Nothing\".")]
    public void A_failing_call_is_an_error_that_the_script_can_catch(string call, string place, string what)
    {
        StartWithProbe();
        var error = Run<string>($"local ok, error = pcall(function()\n {call}\n end) return ok and 'fine' or error");
        Assert.StartsWith(place, error);
        Assert.Contains(what, error);
    }

    [Fact]
    public void Variables_are_read_and_written()
    {
        StartWithProbe();
        Run("Probe.way = Probe.Way.Right");
        Assert.Equal(Probe.Way.Right, Probe.way);
        // Puts the shared static back for the other tests, and shows that scripts read its current
        // value, not a copy taken at the start.
        Probe.way = Probe.Way.Left;
        Assert.Equal(3, Run<int>("return Probe.way"));
    }

    /// <summary>
    /// Its members are virtual and the class carries the attribute; GameEventManager.RaiseEvent,
    /// tried further down, is refused.
    /// </summary>
    [LuaReplaceable]
    public class Purse : TSingleton<Purse>
    {
        public virtual int Money { get; set; } = 5;
        public virtual int Add(int count, string why) => Money += count;
        public virtual void Empty() => Money = 0;
    }

    [Fact]
    public void Scripts_take_over_operations_until_they_give_them_back()
    {
        // The purse exists before the scripts do: 5 + 2 = 7. The replacements below therefore act
        // on an object already made.
        Assert.Equal(7, Purse.Instance.Add(2, "found"));
        Start();
        Run("OperationExport.Replace('Purse', 'Add', function(count, why) Note(count, why) return 100 end)");
        Run("OperationExport.Replace('Purse', 'Empty', function() error('never') end)");
        Assert.Equal(100, Purse.Instance.Add(3, "gift"));
        // The script answered 100 in place of the C# body, so the 3 was never added.
        Assert.Equal(7, Purse.Instance.Money);
        Assert.ThrowsAny<Exception>(Purse.Instance.Empty);
        Assert.EndsWith("3 gift", Heard());

        Run("OperationExport.Replace('Purse', 'get_Money', function() return 1 end)");
        Run("OperationExport.Replace('Purse', 'Add', nil)");
        // Add is C# again but reads Money through the script's getter: 1 + 3 = 4, which the
        // untouched setter stores.
        Assert.Equal(4, Purse.Instance.Add(3, "gift"));
        Assert.False(Run<bool>("return (pcall(OperationExport.Replace, 'Purse', 'Steal', print))"));
        Assert.False(Run<bool>("return (pcall(OperationExport.Replace, 'GameEventManager', 'RaiseEvent', print))"));

        Lua.Object.DestroyNow();
        // With the script service gone the getter is C# again and shows the stored 4, not the
        // script's 1.
        Assert.Equal(4, Purse.Instance.Money);
    }
}
