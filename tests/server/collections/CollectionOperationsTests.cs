using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CollectionOperationsTests : OperationsTest
{
    static CollectionsData CollectionSettings => settings.Get<SettingsCollectionsScriptable>().Data;

    /// <summary>The collections as the client knows them from the server's responses.</summary>
    readonly RuntimeCollectionScriptableData clientCollections = new();

    string HallId => GetBuilding("collection_path").playerBuildingId;

    CollectionSaveData FillSlot(CollectionData collection, int slotNumber) => SendRequest<ResponsePostAddItem>(PostCollectionAddItem,
        new { playerBuildingId = HallId, collection.collectionId, slotNumber }).collectionData;

    CollectionSaveData CollectReward(CollectionData collection) => SendRequest<ResponsePostCollectReward>(PostCollectionCollectReward,
        new { playerBuildingId = HallId, collection.collectionId }).collectionData;

    [Fact]
    public void Every_completion_of_every_collection_raises_the_net_worth()
    {
        OpenBuilding("collection_path");
        foreach (var collection in CollectionSettings.collections)
        {
            // each completion raises the level of the collection's statue
            var statue = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collection.collectionId)!.Data;
            Assert.Equal(collection.GetMaxCompletionAmount(), statue.rewardStatue.Length);
            for (var completionNumber = 1; completionNumber <= collection.GetMaxCompletionAmount(); completionNumber++)
                CompleteCollection(collection, completionNumber);

            // after the last completion, there is no further reward
            Assert.Throws<ApiException>(() => CollectReward(collection));
        }

        Assert.Equal(CollectionSettings.GetMaxPossibleNetworthForAll(), Player.Status.collectionNetWorth);
    }

    /// <summary>Fills all slots of a collection, and collects its reward. Checks that each step raises the net worth.</summary>
    /// <param name="completionNumber">How often the player has then completed this collection.</param>
    void CompleteCollection(CollectionData collection, int completionNumber)
    {
        foreach (var slot in collection.slotsData)
        {
            GiveItem(slot.itemConfigId);
            AssertNetWorthRises(() => FillSlot(collection, slot.slotNumber));
        }

        var coinsBefore = Player.Wallet.Coins;
        AssertNetWorthRises(() => CollectReward(collection));

        // the second completion pays twice as much as the first, and the third one three times as much
        var firstReward = collection.rewardsData[0].value;
        Assert.Equal(coinsBefore + firstReward * completionNumber, Player.Wallet.Coins);
    }

    /// <summary>Changes a collection, and checks that the net worth rises on the server, and to the same value on the client.</summary>
    void AssertNetWorthRises(Func<CollectionSaveData> changeCollection)
    {
        var netWorthBefore = Player.Status.collectionNetWorth;
        var changedCollection = changeCollection();
        Assert.True(Player.Status.collectionNetWorth > netWorthBefore);

        // the client receives the collection as JSON, and calculates the net worth itself
        var receivedCollection = GameJson.Deserialize<CollectionSaveData>(GameJson.Serialize(changedCollection))!;
        clientCollections.UpdateCollectSave(receivedCollection);
        var netWorthOnClient = CollectionSettings.GetTotalNetworth(clientCollections.collectionsSaveData);
        Assert.Equal(Player.Status.collectionNetWorth, netWorthOnClient);
    }

    [Fact]
    public void Collection_slot_is_filled_only_once_with_the_least_useful_matching_item()
    {
        // the first slot of this collection is for a guitar, but it can't be filled while the building is a ruin
        var request = new { GetBuilding("collection_path").playerBuildingId, collectionId = "garage_band", slotNumber = 1 };
        AssertRefused(PostCollectionAddItem, request);
        OpenBuilding("collection_path");

        // the player has an expensive guitar and two cheap ones, of which only one can still be used in the league
        var expensiveGuitar = Player.Inventory.GetByItemConfigId("acoustic_guitar")!; // belongs to every new player
        expensiveGuitar.price *= 3;
        var guitarForLeague = GiveItem("acoustic_guitar");
        var leastUsefulGuitar = GiveItem("acoustic_guitar");
        leastUsefulGuitar.leagueUsed = true;

        // the collection takes the least useful guitar, and the player receives experience
        var experienceBefore = Player.Status.experience;
        SendRequest<ResponsePostAddItem>(PostCollectionAddItem, request);
        var remainingGuitars = Player.Inventory.itemsData.Where(static item => item.itemConfigId == "acoustic_guitar");
        Assert.Equal([expensiveGuitar, guitarForLeague], remainingGuitars);
        Assert.Equal(experienceBefore + CollectionSettings.rewardXpAddItem, Player.Status.experience);

        // the slot is full now, but the collection isn't complete
        AssertRefused(PostCollectionAddItem, request);
        AssertRefused(PostCollectionCollectReward, request);
    }

    [Fact]
    public void Collection_scout_cannot_be_hired_again_until_the_search_ends()
    {
        Player.Wallet.Gems = 1000;
        var request = new { playerBuildingId = OpenBuilding("collection_path"), collectionId = "garage_band" };
        Assert.True(SendRequest<ResponsePostBuyScout>(PostCollectionBuyScout, request).scout!.IsActive(Now));
        AssertRefused(PostCollectionBuyScout, request);

        // after the search, the player can hire the scout again, for the same price
        Now += CollectionSettings.GetScoutDuration() + TimeSpan.FromSeconds(1);
        SendRequest<ResponsePostBuyScout>(PostCollectionBuyScout, request);
        Assert.Equal(1000 - 2 * CollectionSettings.collectorScouts!.price, Player.Wallet.Gems);
    }

    [Fact]
    public void Catalog_hides_stories_about_unappraised_items()
    {
        // there are only two stories about top hats, so the third hat adds none
        GiveItem("top_hat");
        GiveItem("top_hat");
        GiveItem("top_hat");

        // a gold bar adds its story only after it is appraised
        GiveItem("gold_bar");

        var catalog = SendRequest<ResponseGetCatalog>(GetCatalogInfo).catalogSaveData!;
        Assert.Equal(2, CountStories("top_hat"));
        Assert.Equal(0, CountStories("gold_bar"));

        int CountStories(string itemConfigId) => catalog.First(entry => entry.itemConfigId == itemConfigId).numLore;
    }

    [Fact]
    public void Catalog_milestone_is_paid_once()
    {
        // with these five items and those of a new player, the catalog contains ten different ones
        foreach (var itemConfigId in (string[])["top_hat", "gold_bar", "teddy_bear", "rubber_duck", "pocket_watch"])
            GiveItem(itemConfigId);
        CollectMilestone("discovered_10");
        var walletAfterReward = GameJson.Serialize(Player.Wallet);
        Assert.Equal(["discovered_10"], CollectMilestone("discovered_10").collectedMilestones);
        Assert.Equal(walletAfterReward, GameJson.Serialize(Player.Wallet));

        // the player hasn't discovered 140 different items
        Assert.Throws<ApiException>(() => CollectMilestone("discovered_140"));

        ResponsePostCollectMilestone CollectMilestone(string milestoneId) =>
            SendRequest<ResponsePostCollectMilestone>(PostCollectCatalogMilestone, new { milestoneId });
    }

    /// <summary>Replaces the items in a room of the gallery with these, which stand side by side.</summary>
    GalleryData SaveRoom(int roomNumber, params IEnumerable<RuntimeItemData> items)
    {
        var request = new UpdateGalleryRoomRequest
        {
            playerBuildingId = GetBuilding("gallery_path").playerBuildingId,
            roomNumber = roomNumber,
            itemsData = [.. items.Select(static (item, index) => new GalleryItemRequest { itemId = item.playerItemId, itemPosition = new(index, 0.5f, 0) })],
        };
        return SendRequest<GalleryResponse>(PutGallery, request).playerGallery!;
    }

    void AssertRoomRefused(int roomNumber, params IEnumerable<RuntimeItemData> items) =>
        Assert.Throws<ApiException>(() => SaveRoom(roomNumber, items));

    [Fact]
    public void Gallery_items_leave_the_inventory_and_return_when_removed()
    {
        // the player moves a guitar and a teddy bear from the storage to the first room
        OpenBuilding("gallery_path");
        var guitar = Player.Inventory.itemsData.First(static item => item.itemConfigId == "acoustic_guitar");
        var bear = GiveItem("teddy_bear");
        var itemCountBefore = Player.Inventory.itemsData.Count;
        var room = SaveRoom(1, guitar, bear).rooms[0];
        Assert.Equal(itemCountBefore - 2, Player.Inventory.itemsData.Count);
        Assert.Equal(2, room.itemsData.Count);
        Assert.Equal(new(1, 0.5f, 0), room.itemsData[1].itemPosition); // where SaveRoom puts the second item

        // both items add to the net worth of the gallery
        Assert.Equal(room.roomNetworth, Player.Status.galleryNetWorth);
        Assert.True(Player.Status.galleryNetWorth > guitar.networth);

        // the server refuses rooms that break the rules
        AssertRoomRefused(1, guitar, guitar); // the same item can't be there twice
        AssertRoomRefused(1, GiveItem("roadster_frame")); // vehicle frames can't be exhibited
        AssertRoomRefused(2, guitar); // the player hasn't bought this room
        var nineBears = Enumerable.Range(0, 9).Select(_ => GiveItem("teddy_bear"));
        AssertRoomRefused(1, nineBears); // the room has fewer than nine places

        // the guitar returns to the storage, even if it is full
        Player.Inventory.itemsLimitCount = 0;
        SaveRoom(1, bear);
        Assert.Single(Player.Inventory.itemsData, item => item.playerItemId == guitar.playerItemId);
    }

    [Fact]
    public void Gallery_room_requires_building_level_2_and_is_charged_once()
    {
        const int roomPrice = 6000;

        GiveLevelAndMoney();
        var request = new { playerBuildingId = OpenBuilding("gallery_path"), roomNumber = 2 };
        AssertRefused(PostGalleryBuyRoom, request);

        // at level 2, the player can buy the room; the repeated request must not cost anything
        GetBuilding("gallery_path").level = 2;
        var coinsBefore = Player.Wallet.Coins;
        SendRequest<GalleryResponse>(PostGalleryBuyRoom, request);
        SendRequest<GalleryResponse>(PostGalleryBuyRoom, request);
        Assert.Equal(coinsBefore - roomPrice, Player.Wallet.Coins);
    }

    [Fact]
    public void Gallery_of_a_bot_player_is_the_same_on_each_visit()
    {
        const string botId = "neighbour_velvet";

        var gallery = Assert.Single(VisitGalleries(botId));
        Assert.True(gallery.visitedGalleryNetworth > 0);
        Assert.All(gallery.rooms, static room => Assert.True(room.itemsData.Count > 5));

        var galleryOnSecondVisit = Assert.Single(VisitGalleries(botId));
        Assert.Equal(GameJson.Serialize(gallery), GameJson.Serialize(galleryOnSecondVisit));

        // there is no player with this id
        Assert.Empty(VisitGalleries("nobody"));

        // without an id, the server chooses three different galleries
        var chosenGalleries = SendRequest<OthersGalleryInfoResponse>(GetOthersGallery).galleryList;
        Assert.Equal(3, chosenGalleries.DistinctBy(static chosen => chosen.userId).Count());

        List<GalleryData> VisitGalleries(string playerId) =>
            SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId }).galleryList;
    }
}
