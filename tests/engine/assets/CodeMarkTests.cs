/*
 * Checks when the marks that CodeMark makes of code stay equal and when they change. Each test
 * compiles a piece of C# in memory, once as it stands and once with a text replaced, and compares
 * the two marks. There are three kinds: of a delegate and what it calls, of the bytes of a whole
 * assembly, and of what content can set on components. Built does the compiling for all of them,
 * and Mark loads the result and takes the delegate of Step.Run.
 */
using System.Reflection;
using ContentBuild;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Xunit;

namespace Tests.Engine.Content;

public class CodeMarkTests
{
    /// <summary>
    /// Run reaches its code in several ways: a list filled by a static initializer, a lambda, an
    /// abstract method that Box overrides, and a generic class. Other is not called by Run, so a
    /// change there must leave the mark alone.
    /// </summary>
    const string Code = """
        using System.Collections.Generic;
        using System.Linq;
        public static class Step
        {
            public static int Run() => Shapes.All.Sum(static shape => shape.Size()) + Generic<Box>.Twice(1);
            public static int Other() => 1;
        }
        static class Shapes { public static readonly List<Shape> All = [new Box()]; }
        static class Generic<T> { public static int Twice(int x) => x * 2; }
        abstract class Shape { public abstract int Size(); }
        class Box : Shape { int side = 3; public override int Size() => side; }
        """;

    /// <summary>What the code needs and no more: each file stays in memory for as long as the process runs.</summary>
    static readonly MetadataReference[] References =
        [.. new[] { typeof(object).Assembly, Assembly.Load("System.Runtime"), Assembly.Load("System.Collections"), typeof(Enumerable).Assembly, typeof(global::Engine.Component).Assembly }.Select(static file => MetadataReference.CreateFromFile(file.Location))];

    /// <summary>
    /// The second row adds a method and a string ahead of the rest, which moves the numbers by
    /// which compiled code refers to its parts. The mark must not depend on those numbers. The last
    /// three rows change a field's initial value, an override and the list, none of which Run names
    /// directly.
    /// </summary>
    [Theory]
    [InlineData("public static int Other() => 1;", "// a comment\n", true)]
    [InlineData("public static int Other() => 1;", "public static string New() => \"new\"; public static int Other() => 2;", true)]
    [InlineData("x * 2", "x * 3", false)]
    [InlineData("=> side;", "=> side + 1;", false)]   // only called by way of what it overrides
    [InlineData("side = 3", "side = 4", false)]
    [InlineData("[new Box()]", "[new Box(), new Box()]", false)]
    public void A_step_is_another_one_when_code_changes_that_it_calls(string old, string changed, bool isSame) =>
        Assert.Equal(isSame, Mark(Code) == Mark(Code.Replace(old, changed)));

    /// <summary>
    /// Here Other counts, though Run doesn't call it. The compiler isn't asked for repeatable
    /// output, so two builds of one text get different module ids; the first row holds only because
    /// the mark passes over that.
    /// </summary>
    [Theory]
    [InlineData("class Box", "// a comment\nclass Box", true)]
    [InlineData("Other() => 1", "Other() => 2", false)]
    [InlineData("int Other()", "long Other()", false)]
    public void A_whole_assembly_is_another_one_when_anything_but_comments_changes(string old, string changed, bool isSame) =>
        Assert.Equal(isSame, CodeMark.Of(Built(Code)) == CodeMark.Of(Built(Code.Replace(old, changed))));

    /// <summary>
    /// What counts is the names of components, members and enum values, and the code that takes a
    /// value in: the setter of Size and the Parse of Word. The body of OnUpdate does not.
    /// </summary>
    [Theory]
    [InlineData("width = 1", "width = 2", true)]   // content sets nothing there
    [InlineData("int Size", "int Width", false)]
    [InlineData("value < 0", "value < 1", false)]
    [InlineData("class Other", "class Another", false)]
    [InlineData("Left, Right", "Left, Up", false)]
    [InlineData("text.Trim()", "text", false)]   // called by its name alone
    public void What_content_can_set_is_another_one_when_components_take_something_else(string old, string changed, bool isSame)
    {
        const string code = """
            using Engine;
            public enum Side { Left, Right }
            public record struct Word(string Text) { public static Word Parse(string text) => new(text.Trim()); }
            public class Thing : Component
            {
                [Authored] public Side[] sides;
                [Authored] public Word word;
                int size;
                [Authored] public int Size { get => size; set => size = value < 0 ? throw new System.ArgumentException() : value; }
                protected override void OnUpdate() { var width = 1; size += width; }
            }
            public class Other : Component;
            """;
        Assert.Equal(isSame, CodeMark.OfAuthored(Assembly.Load(Built(code))) == CodeMark.OfAuthored(Assembly.Load(Built(code.Replace(old, changed)))));
    }

    /// <summary>
    /// Assemblies loaded from bytes stay apart, even though all of them are called "Made".
    /// </summary>
    static string Mark(string code) => CodeMark.Of(Assembly.Load(Built(code)).GetType("Step")!.GetMethod("Run")!.CreateDelegate<Func<int>>());

    static byte[] Built(string code)
    {
        using var built = new MemoryStream();
        var result = CSharpCompilation.Create("Made", [CSharpSyntaxTree.ParseText(code)], References, new(OutputKind.DynamicallyLinkedLibrary)).Emit(built);
        // A replacement that breaks the code fails here, with the compiler's errors, and not later
        // as a puzzling difference of marks. Warnings are let through.
        Assert.Empty(result.Diagnostics.Where(static found => found.Severity == DiagnosticSeverity.Error));
        return built.ToArray();
    }
}
