namespace Tests.Game.Auction;

public sealed class TopSpaceGeneratorTests : WorldTest
{
    /// <param name="parts">
    /// The parts of the item's model. A box is described by its colour, width, height and depth. "y 2" lifts it by 2, and "bevel 0" gives it sharp edges.
    /// </param>
    /// <param name="expectedArea">The width and the depth of the area, and the height at which it lies; null if there is no such area.</param>
    [Theory]
    [InlineData("box #FFFFFF 2 1 1 bevel 0", "2 1 1")]
    [InlineData("box #FFFFFF .2 1 .2 bevel 0", null)] // the top of this box is too small
    [InlineData("box #FFFFFF 2 1 1 bevel 0\n  box #FFFFFF 2 .5 .8 y 2 bevel 0", "2 0.8 2.5")] // the second box lies above the first one
    [InlineData("ball #FFFFFF 1", null)]
    public void Largest_free_flat_area_on_top_of_an_item_is_found(string parts, string? expectedArea)
    {
        var item = new SceneObject("item");
        item.Add<ModelView>(view =>
        {
            view.Library = CreateLibrary(parts);
            view.ModelName = "thing";
        });
        var areaCorners = TopSpaceGenerator.CalculateTopSpaceForItem(item, drawLines: true);
        Assert.Equal(expectedArea, areaCorners is null ? null : DescribeArea(areaCorners));
    }

    static ModelLibrary CreateLibrary(string parts)
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", $"model thing\n  {parts}");
        return library;
    }

    static string DescribeArea(Vector3[] corners)
    {
        var width = corners.Max(static corner => corner.X) - corners.Min(static corner => corner.X);
        var depth = corners.Max(static corner => corner.Z) - corners.Min(static corner => corner.Z);
        var height = corners[0].Y;
        return FormattableString.Invariant($"{width:0.#} {depth:0.#} {height:0.#}");
    }
}
