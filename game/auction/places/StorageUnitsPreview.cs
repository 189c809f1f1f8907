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
        const float cellMargin = 0.3f, middlePart = 0.4f;

        var floor = storageUnit.ItemArea;
        for (var row = 0; row < Rows; row++)
            for (var column = 0; column < Columns; column++)
            {
                // in each row, every fourth item is a box
                var isBox = (column + row) % 4 == 1;
                var item = AddRandomItem(storageUnit, isBox);

                // the item stands at a random point in the middle part of its cell
                var x = (column + cellMargin + middlePart * World.Random.NextSingle()) / Columns;
                var z = (row + cellMargin + middlePart * World.Random.NextSingle()) / Rows;
                item.LocalPosition = floor.LocalBounds.Min with { Y = 0 } + new Vector3(x, 0, z) * floor.Size;
            }
    }

    SceneObject AddRandomItem(AuctionSpaceView storageUnit, bool isBox)
    {
        const string boxModel = "box_toys";
        const float boxLength = 0.85f;

        var itemConfigs = GameData.Items.items;
        var itemConfig = itemConfigs[World.Random.Next(itemConfigs.Count)].Data;
        var modelName = isBox ? boxModel : itemConfig.id;
        var length = isBox ? boxLength : ItemModelFactory.GetStoredItemLengthInMetres(itemConfig.size);

        var item = ItemModelFactory.BuildItemModel(storageUnit.Object, modelName);
        ItemModelFactory.ScaleAndRandomlyTurnItem(item, length);
        return item;
    }

    /// <summary>Shows each storage unit from outside, opens its door, and flies into it.</summary>
    IEnumerator ShowUnits()
    {
        const float startPauseSeconds = 1, shutDoorSeconds = 1.5f, itemsSeconds = 3;

        yield return new WaitSeconds(startPauseSeconds);
        foreach (var storageUnit in storageUnitViews)
        {
            // the storage unit's cameras first show its shut door
            var cameras = storageUnit.thisCamera.Object;
            cameras.SetActive(true);
            yield return new WaitSeconds(shutDoorSeconds);

            yield return storageUnit.DoDoorAnimation(doOpen: true);
            yield return storageUnit.DoCameraAnimation();
            yield return new WaitSeconds(itemsSeconds);
            cameras.SetActive(false);
        }
    }
}
