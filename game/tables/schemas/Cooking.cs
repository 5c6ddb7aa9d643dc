using Engine.Drawing;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>A cooking step within a task.</summary>
public sealed class TableFoodTask
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(TableFoodMaterial))] public List<int> food_list { get; } = [];   // on offer
    [Column(3)] public int food_num { get; set; }   // how many go in
}

public sealed class TableFoodTask_Tbl : GameTable<TableFoodTask>;
public sealed class TableFoodTaskUtility : TableAccessor<TableFoodTaskUtility, int, TableFoodTask, TableFoodTask_Tbl>;

/// <summary>An ingredient.</summary>
public sealed class TableFoodMaterial
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
    [Column(3), Asset(typeof(Sprite))] public string texture_path { get; set; }
}

public sealed class TableFoodMaterial_Tbl : GameTable<TableFoodMaterial>;
public sealed class TableFoodMaterialUtility : TableAccessor<TableFoodMaterialUtility, int, TableFoodMaterial, TableFoodMaterial_Tbl>;

/// <summary>A dish and what makes it.</summary>
public sealed class TableFoodRecipe
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
    [Column(3), Asset(typeof(SceneObject), byPath: true)] public string mode_path { get; set; }   // the dish's model
    [Column(4), Asset(typeof(Sprite))] public string texture_path { get; set; }
    [Column(5), RowOf(typeof(TableFoodMaterial))] public List<int> food_list { get; } = [];   // in any order
}

public sealed class TableFoodRecipe_Tbl : GameTable<TableFoodRecipe>;
public sealed class TableFoodRecipeUtility : TableAccessor<TableFoodRecipeUtility, int, TableFoodRecipe, TableFoodRecipe_Tbl>
{
    /// <summary>The first dish that takes exactly these ingredients, in any order; null when there is none.</summary>
    public TableFoodRecipe Find(IEnumerable<int> chosen)
    {
        List<int> wanted = [.. chosen.Order()];
        return wanted.Count == 0 ? null : Data.Values.FirstOrDefault(recipe => recipe.food_list.Order().SequenceEqual(wanted));
    }
}
