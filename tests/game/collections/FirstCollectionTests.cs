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
        var menu = EnterCollections();

        // the list of collections must open at the one to which the first item belongs
        var firstItem = menu.TryGetAnyItemPlacebleOnCollections()!;
        PlaceItemAndCheckThatPedestalStaysLit(menu, firstItem);

        // the collection for the other item lies further down in the list
        var secondItem = menu.TryGetAnyItemPlacebleOnCollections()!;
        menu.JumpTo(secondItem);
        RunSeconds(1);
        PlaceItemAndCheckThatPedestalStaysLit(menu, secondItem);
    }

    CollectionsBuildingMenu EnterCollections()
    {
        EnterBuilding(BuildingType.COLLECTION);
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSeconds(1);
        return World.Scenes.Find<CollectionsBuildingMenu>()!;
    }

    /// <summary>Changes the player on the server, and restarts the game, which then loads the changes.</summary>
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

    /// <summary>Places an item in its collection, and returns to the list of collections. Checks the pedestal on which the item stands.</summary>
    void PlaceItemAndCheckThatPedestalStaysLit(CollectionsBuildingMenu menu, SettingsItemScriptable item)
    {
        OpenRoomForItem(menu, item);

        // presses the plus button above the pedestal
        var itemId = item.Data.id;
        var pin = menu.GetPinCollection(itemId)!;
        Press(pin.GetAddItemObject().GetInBranch<Button>()!);
        RunUntil(() => GetPedestal().ModelStateName == "lit");

        // waits until the page of the placed item has opened by itself, and closes it
        RunSteps(400);
        GoBack();
        Assert.Equal("lit", GetPedestal().ModelStateName);
        Assert.DoesNotContain(Player.playerInventory.itemsData, stored => stored.itemConfigId == itemId);

        // leaves the room
        GoBack();
        RunSeconds(1);

        // the room gets new pedestals whenever it is loaded, so the shown one is looked up each time
        ModelView GetPedestal() =>
            menu.collectionSelectedMenu.collection3DController.GetCollectionPositionByIndex(pin.GetSlotNumber())!.pedestalModel;
    }

    /// <summary>Opens the room of the collection to which an item belongs, and waits until the item can be placed there.</summary>
    void OpenRoomForItem(CollectionsBuildingMenu menu, SettingsItemScriptable item)
    {
        var collectionButton = menu.GetCollectionView(item.Data.GetCollection()!.collectionId)!.GetCollectionButton();
        Assert.True(collectionButton.CanBeTapped, "the list must be scrolled to the collection of the item");
        Press(collectionButton);
        RunUntil(() => menu.GetPinCollection(item.Data.id)?.GetAddItemObject().IsActiveInHierarchy == true);
        RunSeconds(1);
    }
}
