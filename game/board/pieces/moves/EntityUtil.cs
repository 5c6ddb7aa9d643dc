/// <summary>What can be done to the looks of any view.</summary>
public static class EntityUtil
{
    /// <summary>Makes a piece transparent; its shadow goes with it.</summary>
    public static void SetAlpha(QMEntityController controller, float alpha)
    {
        if (controller.Graphic is { } skeleton) skeleton.Color = skeleton.Color.WithAlpha(alpha);
    }
}
