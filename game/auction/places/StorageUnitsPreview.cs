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
        for (var row = 0; row < Rows; row++)
            for (var column = 0; column < Columns; column++)
            {
                // in each row, every fourth item is a box
                var isBox = (column + row) % 4 == 1;
                var item = AddRandomItem(storageUnit, isBox);

                // the item stands at a random point near the middle of its cell
                var x = (column + 0.3f + 0.4f * World.Random.NextSingle()) / Columns;
                var z = (row + 0.3f + 0.4f * World.Random.NextSingle()) / Rows;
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
        const float startPauseSeconds = 1, doorSeconds = 1.5f, itemsSeconds = 3;

        yield return new WaitSeconds(startPauseSeconds);
        foreach (var storageUnit in storageUnitViews)
        {
            // the camera in front of the door is switched on together with this one
            storageUnit.thisCamera.Object.SetActive(true);
            yield return new WaitSeconds(doorSeconds);
            yield return storageUnit.DoDoorAnimation(doOpen: true);
            yield return storageUnit.DoCameraAnimation();
            yield return new WaitSeconds(itemsSeconds);
            storageUnit.thisCamera.Object.SetActive(false);
        }
    }
}
