using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CollectionCrashTests : ServerCrashTest
{
    /// <summary>The items of the collection that the test completes.</summary>
    static readonly string[] bandItemIds = ["acoustic_guitar", "snare_drum", "alto_saxophone", "stage_microphone", "squeezebox"];

    const int InitialCoins = 50_000;

    string collectionHallId = "";
    string galleryId = "";

    /// <summary>Signs in a player who owns only the items of the collection, and a teddy bear for the gallery.</summary>
    async Task PreparePlayer()
    {
        var player = await SignInNewPlayer();
        player.playerStatus.level = 30;
        player.playerWallet.Coins = InitialCoins;
        collectionHallId = OpenBuilding("collection_path", level: 1);
        galleryId = OpenBuilding("gallery_path", level: 2); // from this level on, the player can buy a second room

        var itemKinds = bandItemIds.Append("teddy_bear");
        player.playerInventory.itemsData =
            [.. itemKinds.Select(static kind => new RuntimeItemData { playerItemId = kind, itemConfigId = kind, state = ItemState.NORMAL })];
        await SavePlayer(player);

        string OpenBuilding(string buildingConfigId, int level)
        {
            var building = player.playerCity.buildingsData.Find(building => building.buildingConfigId == buildingConfigId)!;
            building.cityBuildingStatus = BuildingStatus.NORMAL;
            building.level = level;
            return building.playerBuildingId;
        }
    }

    [Fact]
    public async Task Collection_and_gallery_requests_take_effect_once_if_the_server_restarts()
    {
        const int collectionReward = 1000;
        const int roomPrice = 6000;

        // completes the collection, and collects its reward
        await PreparePlayer();
        for (var slotNumber = 1; slotNumber <= bandItemIds.Length; slotNumber++)
            await SendWithServerCrash<ResponsePostAddItem>(PostCollectionAddItem,
                new { playerBuildingId = collectionHallId, collectionId = "garage_band", slotNumber });
        var rewardResponse = await SendWithServerCrash<ResponsePostCollectReward>(PostCollectionCollectReward,
            new { playerBuildingId = collectionHallId, collectionId = "garage_band" });
        Assert.Equal(1, rewardResponse.collectionData.timesCompleted);

        // buys the second room, and exhibits the teddy bear there
        await SendWithServerCrash<GalleryResponse>(PostGalleryBuyRoom, new { playerBuildingId = galleryId, roomNumber = 2 });
        await SendWithServerCrash<GalleryResponse>(PutGallery,
            new UpdateGalleryRoomRequest { playerBuildingId = galleryId, roomNumber = 2, itemsData = [new() { itemId = "teddy_bear" }] }, method: "PUT");

        // the reward is paid once, the room is charged once, and no item is left in the storage
        var after = await GetResponse<PlayerData>(GetPlayerGameState);
        Assert.Empty(after.playerInventory.itemsData);
        Assert.Equal(InitialCoins + collectionReward - roomPrice, after.playerWallet.Coins);

        // the teddy bear stands in the gallery only once
        var rooms = (await GetResponse<GalleryResponse>(GetGallery, ("playerBuildingId", galleryId))).playerGallery!.rooms;
        Assert.Equal([1, 2], rooms.Where(static room => room.bought).Select(static room => room.roomNumber));
        Assert.Equal("teddy_bear", Assert.Single(rooms.SelectMany(static room => room.itemsData)).itemData.playerItemId);
    }
}
