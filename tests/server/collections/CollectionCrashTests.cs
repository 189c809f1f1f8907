using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CollectionCrashTests : ServerCrashTest
{
    static readonly string[] bandItemIds = ["acoustic_guitar", "snare_drum", "alto_saxophone", "stage_microphone", "squeezebox"];

    [Fact]
    public async Task Collection_and_gallery_requests_take_effect_once_if_the_server_restarts()
    {
        var player = await SignInNewPlayer();
        (player.playerStatus.level, player.playerWallet.sc) = (30, 50_000);
        foreach (var building in player.playerCity.buildingsData)
            (building.cityBuildingStatus, building.level) = (BuildingStatus.NORMAL, building.buildingConfigId == "gallery_path" ? 2 : building.level);
        var collections = player.playerCity.buildingsData.Find(static building => building.buildingConfigId == "collection_path")!.playerBuildingId;
        var gallery = player.playerCity.buildingsData.Find(static building => building.buildingConfigId == "gallery_path")!.playerBuildingId;
        player.playerInventory.itemsData =
            [.. bandItemIds.Append("teddy_bear")
                .Select(static kind => new RuntimeItemData { playerItemId = kind, itemConfigId = kind, state = ItemState.NORMAL })];
        await SavePlayer(player);

        for (var slotNumber = 1; slotNumber <= bandItemIds.Length; slotNumber++)
            await SendWithServerCrash<ResponsePostAddItem>("POST", PostCollectionAddItem,
                new { playerBuildingId = collections, collectionId = "garage_band", slotNumber });
        var reward = (await SendWithServerCrash<ResponsePostCollectReward>("POST", PostCollectionCollectReward,
            new { playerBuildingId = collections, collectionId = "garage_band" })).collectionData;
        await SendWithServerCrash<GalleryResponse>("POST", PostGalleryBuyRoom, new { playerBuildingId = gallery, roomNumber = 2 });
        await SendWithServerCrash<GalleryResponse>("PUT", PutGallery,
            new UpdateGalleryRoomRequest { playerBuildingId = gallery, roomNumber = 2, itemsData = [new() { itemId = "teddy_bear" }] });

        var after = await GetResponse<PlayerData>(GetPlayerGameState);
        Assert.Equal(1, reward.timesCompleted);
        Assert.Empty(after.playerInventory.itemsData);
        Assert.Equal(50_000 + 1000 - 6000, after.playerWallet.sc);
        var rooms = (await GetResponse<GalleryResponse>(GetGallery, ("playerBuildingId", gallery))).playerGallery!.rooms;
        Assert.Equal("teddy_bear", Assert.Single(rooms.SelectMany(static room => room.itemsData)).itemData.playerItemId);
        Assert.Equal([1, 2], rooms.Where(static room => room.bought).Select(static room => room.roomNumber));
    }
}
