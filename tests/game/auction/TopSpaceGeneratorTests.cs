namespace Tests.Game.Auction;

public sealed class TopSpaceGeneratorTests : WorldTest
{
    /// <summary>
    /// Parts of models. The numbers are the width, the height and the depth of a box, or the radius of a ball. The upper box begins at a height of 2.
    /// </summary>
    const string Box = "box #FFFFFF 2 1 1 bevel 0", NarrowBox = "box #FFFFFF .2 1 .2 bevel 0",
        UpperBox = "box #FFFFFF 2 .5 .8 y 2 bevel 0", Ball = "ball #FFFFFF 1";

    /// <param name="expectedArea">The width and the depth of the area, and the height at which it lies; null if there is no such area.</param>
    /// <param name="parts">The parts of the item's model.</param>
    [Theory]
    [InlineData("2 1 1", Box)]
    [InlineData("2 0.8 2.5", Box, UpperBox)]
    [InlineData(null, NarrowBox)]
    [InlineData(null, Ball)]
    public void Largest_free_flat_area_on_top_of_an_item_is_found(string? expectedArea, params string[] parts)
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

    /// <summary>Creates a library with the model "thing". Each of its parts has a line of its own.</summary>
    static ModelLibrary CreateLibrary(string[] parts)
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", $"model thing\n  {string.Join("\n  ", parts)}");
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
