using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CollectionCrashTests : ServerCrashTest
{
    /// <summary>The items of the collection that the test completes.</summary>
    static readonly string[] bandItemIds = ["acoustic_guitar", "snare_drum", "alto_saxophone", "stage_microphone", "squeezebox"];

    [Fact]
    public async Task Collection_and_gallery_requests_take_effect_once_if_the_server_restarts()
    {
        const int collectionReward = 1000;
        const int roomPrice = 6000;

        // a gallery of level 2 has room for a second room
        var player = await SignInNewPlayer();
        player.playerStatus.level = 30;
        player.playerWallet.Coins = 50_000;
        var collectionHallId = OpenBuilding("collection_path", level: 1);
        var galleryId = OpenBuilding("gallery_path", level: 2);

        // the player owns only the items of the collection, and a teddy bear for the gallery
        player.playerInventory.itemsData = [.. bandItemIds.Append("teddy_bear")
            .Select(static kind => new RuntimeItemData { playerItemId = kind, itemConfigId = kind, state = ItemState.NORMAL })];
        await SavePlayer(player);

        // completes the collection, and collects its reward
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
        Assert.Equal(50_000 + collectionReward - roomPrice, after.playerWallet.Coins);

        // the teddy bear stands in the gallery only once
        var rooms = (await GetResponse<GalleryResponse>(GetGallery, ("playerBuildingId", galleryId))).playerGallery!.rooms;
        Assert.Equal([1, 2], rooms.Where(static room => room.bought).Select(static room => room.roomNumber));
        Assert.Equal("teddy_bear", Assert.Single(rooms.SelectMany(static room => room.itemsData)).itemData.playerItemId);

        string OpenBuilding(string buildingConfigId, int level)
        {
            var building = player.playerCity.buildingsData.Find(building => building.buildingConfigId == buildingConfigId)!;
            building.cityBuildingStatus = BuildingStatus.NORMAL;
            building.level = level;
            return building.playerBuildingId;
        }
    }
}
