/*
 * Checks the helpers that search, show and name objects in a tree, and the one that cleans paths.
 * Tree builds the objects from a short string and Shown reads back which children are active, so
 * each case fits in a line.
 */
using Tests.Engine;
using Xunit;

namespace Tests.Framework;

public class UtilTests : WorldTest
{
    /// <summary>Builds "A(B(C)C)": objects in brackets lie below the one before.</summary>
    static Transform Tree(string shape)
    {
        // The next letter goes below this one. A bracket opens below the letter made last, and
        // closing the outermost sets it to null again.
        Transform? at = null;
        Transform last = null!;
        foreach (var letter in shape)
        {
            if (letter == '(') at = last;
            else if (letter == ')') at = at!.Parent;
            else last = new SceneObject(letter.ToString(), at).Transform;
        }
        return last.Root;
    }

    static string Shown(Transform parent) => string.Concat(parent.Children.ToArray().Where(child => child.Object.ActiveSelf).Select(child => child.Object.Name));

    /// <summary>
    /// The search goes level by level, A, BD, CEC, AF. FindFirstChild passes over the root, while
    /// FindAllChilds counts it in.
    /// </summary>
    [Fact]
    public void The_shallowest_match_is_found_first()
    {
        var root = Tree("A(B(C)D(E(A)C(F)))");
        Assert.Equal("D/E/A", TransformUtil.GetPathUpwards(TransformUtil.FindFirstChild(root, "A")!, root));
        Assert.Equal("B/C", TransformUtil.GetPathUpwards(TransformUtil.FindFirstChild(root, "C")!, root));
        Assert.Null(TransformUtil.FindFirstChild(root, "G"));
        Assert.Equal([root, root.Find("D/E/A")!], TransformUtil.FindAllChilds(root, "A"));
        Assert.Equal("ABDCECAF", string.Concat(TransformUtil.FindAllChilds(root).Select(at => at.Object.Name)));
        Assert.Equal(@"A\D\C", UITools.GetHierarchy(root.Find("D/C")!.Object));
    }

    /// <summary>
    /// A name that no child has hides them all and logs one error.
    /// </summary>
    [Theory]
    [InlineData("A", false, "A", 0)]
    [InlineData("A", true, "AA", 0)]
    [InlineData("C", false, "", 1)]
    public void One_child_or_all_of_its_name_are_shown(string name, bool multiple, string shown, int errors)
    {
        var root = Tree("R(ABA)");
        TransformUtil.SetChildExclusiveVisible(root, name, multiple);
        Assert.Equal(shown, Shown(root));
        Assert.Equal(errors, Errors.Count);
    }

    /// <summary>
    /// With all hidden the turn starts at A, and after C it wraps round.
    /// </summary>
    [Fact]
    public void Children_take_turns()
    {
        var root = Tree("R(ABC)");
        var seen = "";
        TransformUtil.SetChildrenVisible(root, false);
        for (var i = 0; i < 4; i++)
        {
            TransformUtil.SetChildExclusiveVisibleInTurn(root);
            seen += Shown(root);
        }
        Assert.Equal("ABCA", seen);
    }

    /// <summary>
    /// "/./" is shortened in one pass: in "a/././b" the second would share a slash with the first,
    /// so it stays.
    /// </summary>
    [Theory]
    [InlineData(@"A\B//C.TXT", "a/b/c.txt")]
    [InlineData("/a/./b", "/a/b")]
    [InlineData("a/././b", "a/./b")]
    [InlineData("./a", "./a")]
    [InlineData(null, "")]
    public void Paths_have_one_form(string? path, string expected) => Assert.Equal(expected, PathUtil.NormalizePath(path));
}
