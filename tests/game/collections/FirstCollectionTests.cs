using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Tests a new player's first visit to the collections building, with two items that can be placed there.</summary>
public sealed class FirstCollectionTests : CityGameTest
{
    [Fact]
    public void First_items_can_be_placed_immediately_and_their_pedestals_stay_lit()
    {
        StartInCity();
        GiveSecondItemAndCollectionsBuilding();
        EnterBuilding(BuildingType.COLLECTION);
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSeconds(1);
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;

        // the page opens at the collection of the first item
        PlaceItemAndReturnToList(menu, menu.TryGetAnyItemPlacebleOnCollections()!);

        // scrolls the list to the collection of the second item
        var secondItem = menu.TryGetAnyItemPlacebleOnCollections()!;
        menu.JumpTo(secondItem);
        RunSeconds(1);
        PlaceItemAndReturnToList(menu, secondItem);
    }

    /// <summary>Changes the player's data on the server, and starts the game again.</summary>
    void GiveSecondItemAndCollectionsBuilding()
    {
        var state = ServerPlayer;
        state.playerStatus.level = 2;
        state.playerInventory.itemsData.Add(new() { playerItemId = "drum", itemConfigId = "snare_drum" });
        FindSavedBuilding(state, "collection_path").cityBuildingStatus = BuildingStatus.NORMAL;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        ReopenGame();
        RunUntilCityIsIdle();
    }

    void PlaceItemAndReturnToList(CollectionsBuildingMenu menu, SettingsItemScriptable item)
    {
        var itemId = item.Data.id;
        var cell = menu.GetCollectionView(item.Data.GetCollection()!.collectionId)!;
        Assert.True(cell.GetCollectionButton().CanBeTapped, "the list must be scrolled to the collection of the item");
        Press(cell.GetCollectionButton());
        RunUntil(() => menu.GetPinCollection(itemId)?.GetAddItemObject().IsActiveInHierarchy == true);
        RunSeconds(1);

        var pin = menu.GetPinCollection(itemId)!;
        var pedestal = menu.collectionSelectedMenu.collection3DController.GetCollectionPositionByIndex(pin.GetSlotNumber())!.pedestalModel;
        Press(pin.GetAddItemObject().GetInBranch<Button>()!);
        RunUntil(() => pedestal.ModelStateName == "lit");

        // waits for the item's page, which opens by itself, and returns to the collection's room
        RunSteps(400);
        GoBack();
        Assert.Equal("lit", pedestal.ModelStateName);
        Assert.DoesNotContain(Player.playerInventory.itemsData, stored => stored.itemConfigId == itemId);
        GoBack();
        RunSeconds(1);
    }
}
