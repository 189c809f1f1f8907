namespace Vantor;

/// <summary>Opens the units of a place one after another, for looking at the place without an auction.</summary>
sealed class AuctionPlacePreview : Component
{
    const int Columns = 5, Rows = 3;

    public List<AuctionSpaceView> spaces = [];

    protected override void OnStarted()
    {
        spaces.ForEach(Fill);
        StartRoutine(Show());
    }

    /// <summary>Puts random items and some boxes into a unit, side by side.</summary>
    void Fill(AuctionSpaceView space)
    {
        var floor = space.GetColliders()[0];
        var kinds = DataContainers.Get<DatabaseItemsScriptable>().items;
        for (var place = 0; place < Columns * Rows; place++)
        {
            var (column, row) = (place % Columns, place / Columns);
            var kind = kinds[World.Random.Next(kinds.Count)].Data;
            var isBox = (column + row) % 4 == 1;
            var item = ItemModelFactory.Build(space.Object, isBox ? "box_toys" : kind.id);
            ItemModelFactory.ScaleAndTurn(item, isBox ? 0.85f : ItemModelFactory.GetLengthInUnit(kind.size));
            item.LocalPosition = floor.LocalBounds.Min with { Y = 0 }
                + new Vector3((column + 0.3f + 0.4f * World.Random.NextSingle()) / Columns, 0,
                    (row + 0.3f + 0.4f * World.Random.NextSingle()) / Rows) * floor.Size;
        }
    }

    IEnumerator Show()
    {
        yield return new WaitSeconds(1);
        foreach (var space in spaces)
        {
            space.thisCamera.Object.SetActive(true);
            yield return new WaitSeconds(1.5f);
            yield return space.DoDoorAnimation(true);
            yield return space.DoCameraAnimation();
            yield return new WaitSeconds(3);
            space.thisCamera.Object.SetActive(false);
        }
    }
}
