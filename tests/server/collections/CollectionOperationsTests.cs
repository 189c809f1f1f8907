using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CollectionOperationsTests : OperationsTest
{
    CollectionsData CollectionSettings => settings.Get<SettingsCollectionsScriptable>().Data;

    [Fact]
    public void Every_completion_of_every_collection_raises_the_net_worth()
    {
        var playerBuildingId = OpenBuilding("collection_path");
        var gameCollections = new RuntimeCollectionScriptableData();
        foreach (var collection in CollectionSettings.collections)
        {
            var times = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collection.collectionId)!.Data.rewardStatue.Length;
            Assert.Equal(collection.GetMaxCompletionAmount(), times);
            for (var time = 1; time <= times; time++)
            {
                foreach (var slot in collection.slotsData)
                {
                    GiveItem(slot.itemConfigId);
                    Rises(() => SendRequest<ResponsePostAddItem>(PostCollectionAddItem,
                        new { playerBuildingId, collection.collectionId, slot.slotNumber }).collectionData);
                }
                var coins = Player.Wallet.sc;
                Rises(() => SendRequest<ResponsePostCollectReward>(PostCollectionCollectReward,
                    new { playerBuildingId, collection.collectionId }).collectionData);
                Assert.Equal(collection.rewardsData[0].value * time, Player.Wallet.sc - coins);
            }
            AssertRefused(PostCollectionCollectReward, new { playerBuildingId, collection.collectionId });
        }
        Assert.Equal(CollectionSettings.GetMaxPossibleNetworthForAll(), Player.Status.collectionNetWorth);

        void Rises(Func<CollectionSaveData> sendRequest)
        {
            var before = Player.Status.collectionNetWorth;
            // applies the response as the game does, whose net worth must be the same as the server's
            gameCollections.UpdateCollectSave(GameJson.Deserialize<CollectionSaveData>(GameJson.Serialize(sendRequest()))!);
            Assert.True(Player.Status.collectionNetWorth > before);
            Assert.Equal(Player.Status.collectionNetWorth, CollectionSettings.GetTotalNetworth(gameCollections.collectionsSaveData));
        }
    }

    [Fact]
    public void Collection_slot_is_filled_only_once_with_the_least_useful_matching_item()
    {
        var piece = new { GetBuilding("collection_path").playerBuildingId, collectionId = "garage_band", slotNumber = 1 };
        AssertRefused(PostCollectionAddItem, piece);
        OpenBuilding("collection_path");
        var experience = Player.Status.experience;
        var dear = Player.Inventory.GetByItemConfigId("acoustic_guitar")!;
        dear.price *= 3;
        // of the two cheap guitars, the collection must take the one that was already in the league
        var fresh = GiveItem("acoustic_guitar");
        GiveItem("acoustic_guitar").leagueUsed = true;
        SendRequest<ResponsePostAddItem>(PostCollectionAddItem, piece);
        Assert.Equal([dear, fresh], Player.Inventory.itemsData.Where(static item => item.itemConfigId == "acoustic_guitar"));
        Assert.Equal(CollectionSettings.rewardXpAddItem, Player.Status.experience - experience);
        GiveItem("acoustic_guitar", ItemState.BROKEN);
        AssertRefused(PostCollectionAddItem, piece);
        AssertRefused(PostCollectionCollectReward, piece);
    }

    [Fact]
    public void Collection_scout_cannot_be_hired_again_until_the_search_ends()
    {
        Player.Wallet.hc = 1000;
        var request = new { playerBuildingId = OpenBuilding("collection_path"), collectionId = "garage_band" };
        Assert.True(SendRequest<ResponsePostBuyScout>(PostCollectionBuyScout, request).scout!.IsActive(Now));
        AssertRefused(PostCollectionBuyScout, request);
        Now += CollectionSettings.GetScoutDuration() + TimeSpan.FromSeconds(1);
        SendRequest<ResponsePostBuyScout>(PostCollectionBuyScout, request);
        Assert.Equal(1000 - 2 * CollectionSettings.collectorScouts!.price, Player.Wallet.hc);
    }

    [Fact]
    public void Catalog_hides_lore_of_unappraised_items_and_pays_milestones_once()
    {
        GiveItem("top_hat");
        GiveItem("top_hat");
        GiveItem("top_hat");
        GiveItem("gold_bar");
        foreach (var kind in (string[])["teddy_bear", "rubber_duck", "pocket_watch"])
            GiveItem(kind);
        var catalog = SendRequest<ResponseGetCatalog>(GetCatalogInfo);
        Assert.Equal(2, catalog.catalogSaveData!.First(static kind => kind.itemConfigId == "top_hat").numLore);
        Assert.Equal(0, catalog.catalogSaveData!.First(static kind => kind.itemConfigId == "gold_bar").numLore);

        SendRequest<ResponsePostCollectMilestone>(PostCollectCatalogMilestone, new { milestoneId = "discovered_10" });
        var state = GameJson.Serialize(Player.Wallet);
        Assert.Equal(["discovered_10"],
            SendRequest<ResponsePostCollectMilestone>(PostCollectCatalogMilestone, new { milestoneId = "discovered_10" }).collectedMilestones);
        Assert.Equal(state, GameJson.Serialize(Player.Wallet));
        AssertRefused(PostCollectCatalogMilestone, new { milestoneId = "discovered_140" });
    }

    /// <summary>Creates the request that saves a room of the gallery with these items.</summary>
    object CreateRoomRequest(string playerBuildingId, int roomNumber, params IEnumerable<RuntimeItemData> items) => new UpdateGalleryRoomRequest
    {
        playerBuildingId = playerBuildingId,
        roomNumber = roomNumber,
        itemsData = [.. items.Select(static (item, index) => new GalleryItemRequest { itemId = item.playerItemId, itemPosition = new(index, 0.5f, 0) })],
    };

    [Fact]
    public void Gallery_items_leave_the_inventory_and_return_when_removed()
    {
        var gallery = OpenBuilding("gallery_path");
        var (guitar, bear, frame) = (Player.Inventory.itemsData.First(static item => item.itemConfigId == "acoustic_guitar"),
            GiveItem("teddy_bear"), GiveItem("roadster_frame"));
        var items = Player.Inventory.itemsData.Count;
        var response = SendRequest<GalleryResponse>(PutGallery, CreateRoomRequest(gallery, 1, guitar, bear)).playerGallery!;
        Assert.Equal((items - 2, 2), (Player.Inventory.itemsData.Count, response.rooms[0].itemsData.Count));
        Assert.Equal(new(1, 0.5f, 0), response.rooms[0].itemsData[1].itemPosition);
        Assert.Equal((response.rooms[0].roomNetworth, true), (Player.Status.galleryNetWorth, Player.Status.galleryNetWorth > guitar.networth));

        AssertRefused(PutGallery, CreateRoomRequest(gallery, 1, guitar, guitar));
        AssertRefused(PutGallery, CreateRoomRequest(gallery, 1, frame));
        AssertRefused(PutGallery, CreateRoomRequest(gallery, 2, guitar));
        AssertRefused(PutGallery, CreateRoomRequest(gallery, 1, Enumerable.Range(0, 9).Select(_ => GiveItem("teddy_bear"))));

        Player.Inventory.itemsLimitCount = 0;
        SendRequest<GalleryResponse>(PutGallery, CreateRoomRequest(gallery, 1, bear));
        Assert.Single(Player.Inventory.itemsData, item => item.playerItemId == guitar.playerItemId);
    }

    [Fact]
    public void Gallery_room_requires_building_level_2_and_is_charged_once()
    {
        GiveLevelAndMoney();
        var playerBuildingId = OpenBuilding("gallery_path");
        AssertRefused(PostGalleryBuyRoom, new { playerBuildingId, roomNumber = 2 });
        GetBuilding("gallery_path").level = 2;
        var coins = Player.Wallet.sc;
        SendRequest<GalleryResponse>(PostGalleryBuyRoom, new { playerBuildingId, roomNumber = 2 });
        SendRequest<GalleryResponse>(PostGalleryBuyRoom, new { playerBuildingId, roomNumber = 2 });
        Assert.Equal(6000, coins - Player.Wallet.sc);
    }

    [Fact]
    public void Gallery_of_a_bot_player_is_the_same_on_each_visit()
    {
        var first = SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId = "neighbour_velvet" }).galleryList[0];
        Assert.Equal(GameJson.Serialize(first),
            GameJson.Serialize(SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId = "neighbour_velvet" }).galleryList[0]));
        Assert.True(first.visitedGalleryNetworth > 0 && first.rooms.All(static room => room.itemsData.Count > 5));
        Assert.Empty(SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId = "nobody" }).galleryList);
        Assert.Equal(3, SendRequest<OthersGalleryInfoResponse>(GetOthersGallery).galleryList.DistinctBy(static gallery => gallery.userId).Count());
    }
}
