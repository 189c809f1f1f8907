using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Tests a new player's first visit to the collections building, with two items that can be placed there.</summary>
public sealed class FirstCollectionTests : CityGameTest
{
    [Fact]
    public void First_items_can_be_placed_immediately_and_their_pedestals_stay_lit()
    {
        StartInCity();
        var state = GameJson.Deserialize<PlayerData>(WaitForTask(SendAsStaff($"full-game-state/{Player.id}")))!;
        state.playerStatus.level = 2;
        state.playerInventory.itemsData.Add(new() { playerItemId = "drum", itemConfigId = "snare_drum" });
        state.playerCity.buildingsData.Find(static building => building.buildingConfigId == "collection_path")!.cityBuildingStatus = BuildingStatus.NORMAL;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();

        HelperCity.GoDirectlyTo(BuildingType.COLLECTION, true, true);
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSeconds(1);
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        for (var placed = 0; placed < 2; placed++)
        {
            var kind = menu.TryGetAnyItemPlacebleOnCollections()!;
            var piece = kind.Data;
            if (placed > 0)
            {
                menu.JumpTo(kind);
                RunSeconds(1);
            }

            var cell = menu.GetCollectionView(piece.GetCollection()!.collectionId)!;
            Assert.True(cell.GetCollectionButton().CanBeTapped, "the list must be scrolled to the collection of the item");
            Press(cell.GetCollectionButton());
            var controller = menu.collectionSelectedMenu.collection3DController;
            RunUntil(() => menu.GetPinCollection(piece.id)?.GetAddItemObject().IsActiveInHierarchy == true);
            RunSeconds(1);
            var pin = menu.GetPinCollection(piece.id)!;
            Press(pin.GetAddItemObject().GetInBranch<Button>()!);
            RunUntil(() => controller.GetCollectionPositionByIndex(pin.GetSlotNumber())!.pedestalModel.ModelStateName == "lit");
            RunSteps(400);
            GoBack();
            Assert.Equal("lit", controller.GetCollectionPositionByIndex(pin.GetSlotNumber())!.pedestalModel.ModelStateName);
            Assert.DoesNotContain(Player.playerInventory.itemsData, item => item.itemConfigId == piece.id);
            GoBack();
            RunSeconds(1);
        }
    }
}
