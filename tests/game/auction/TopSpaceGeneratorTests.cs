namespace Tests.Game.Auction;

public sealed class TopSpaceGeneratorTests : WorldTest
{
    [Theory]
    [InlineData("box #FFFFFF 2 1 1 bevel 0", "2 1 1")]
    [InlineData("box #FFFFFF .2 1 .2 bevel 0", null)]
    [InlineData("box #FFFFFF 2 1 1 bevel 0\n  box #FFFFFF 2 .5 .8 y 2 bevel 0", "2 0.8 2.5")]
    [InlineData("ball #FFFFFF 1", null)]
    public void Largest_free_flat_area_on_top_of_an_item_is_found(string text, string? expected)
    {
        var view = new SceneObject("item").Add<ModelView>(view => (view.Library, view.ModelName) = (CreateLibrary(text), "thing"));
        var corners = TopSpaceGenerator.CalculateTopSpaceForItem(view.Object, drawLines: true);
        var found = corners is null ? null : FormattableString.Invariant(
            $"{corners.Max(corner => corner.X) - corners.Min(corner => corner.X):0.#} {corners.Max(corner => corner.Z) - corners.Min(corner => corner.Z):0.#} {corners[0].Y:0.#}");
        Assert.Equal(expected, found);
    }

    static ModelLibrary CreateLibrary(string text)
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", $"model thing\n  {text}");
        return library;
    }
}
