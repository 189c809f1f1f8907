namespace Vantor;

/// <summary>Shows an auction place without an auction: fills its storage units with random items and opens them one after another.</summary>
sealed class StorageUnitsPreview : Component
{
    const int Columns = 5, Rows = 3;

    public List<AuctionSpaceView> storageUnitViews = [];

    protected override void OnStarted()
    {
        storageUnitViews.ForEach(AddRandomItems);
        StartRoutine(ShowUnits());
    }

    /// <summary>Puts random items and some boxes side by side into a storage unit.</summary>
    void AddRandomItems(AuctionSpaceView storageUnit)
    {
        var floor = storageUnit.GetColliders()[0];
        var itemConfigs = GameData.Items.items;
        for (var index = 0; index < Columns * Rows; index++)
        {
            var column = index % Columns;
            var row = index / Columns;
            var itemConfig = itemConfigs[World.Random.Next(itemConfigs.Count)].Data;
            var isBox = (column + row) % 4 == 1;
            var item = ItemModelFactory.BuildItemModel(storageUnit.Object, isBox ? "box_toys" : itemConfig.id);
            ItemModelFactory.ScaleAndRandomlyTurnItem(item, isBox ? 0.85f : ItemModelFactory.GetStoredItemLengthInMetres(itemConfig.size));
            item.LocalPosition = floor.LocalBounds.Min with { Y = 0 }
                + new Vector3((column + 0.3f + 0.4f * World.Random.NextSingle()) / Columns, 0,
                    (row + 0.3f + 0.4f * World.Random.NextSingle()) / Rows) * floor.Size;
        }
    }

    IEnumerator ShowUnits()
    {
        yield return new WaitSeconds(1);
        foreach (var space in storageUnitViews)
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
