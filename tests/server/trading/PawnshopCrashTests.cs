using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class PawnshopCrashTests : ServerCrashTest
{
    [Fact]
    public async Task Pawnshop_requests_take_effect_once_if_the_server_restarts()
    {
        var player = await SignInNewPlayer();
        (player.playerWallet.sc, player.playerWallet.hc) = (1000, 100);
        var building = player.playerCity.buildingsData.Find(static building => building.buildingConfigId == "pawnshop_path")!;
        (building.cityBuildingStatus, building.level) = (BuildingStatus.NORMAL, 2);
        player.playerInventory.itemsData =
            [.. ((string[])["pocket_watch", "top_hat"]).Select(static kind => new RuntimeItemData { playerItemId = kind, itemConfigId = kind, price = 100 })];
        await SavePlayer(player);

        var shop = building.playerBuildingId;
        Assert.Equal(3, (await SendWithServerCrash<GetPawnshopResponse>("POST", PostPawnshopBuySlot,
            new { playerBuildingId = shop })).playerPawnshop!.pawnshopSlots!.Length);
        await SendWithServerCrash<GetPawnshopResponse>("POST", PostPawnshopAddItem,
            new { playerBuildingId = shop, slotNumber = 1, playerItemId = "pocket_watch" });
        await SendWithServerCrash<GetPawnshopResponse>("POST", PostPawnshopAddItem, new { playerBuildingId = shop, slotNumber = 2, playerItemId = "top_hat" });
        await SendWithServerCrash<GetPawnshopResponse>("POST", PostPawnshopRemoveItem,
            new { playerBuildingId = shop, slotNumber = 2, currencySubType = CurrencyType.SC });
        var gems = (await GetResponse<PlayerData>(GetPlayerGameState)).playerWallet.hc;
        var offer = (await SendWithServerCrash<GetPawnshopResponse>("POST", PostPawnshopHurryUpOffer,
            new { playerBuildingId = shop, slotNumber = 1 })).playerPawnshop!.pawnshopSlots![0].offer!;
        var sold = await SendWithServerCrash<ResponsePostAcceptOfferPawnshop>("POST", PostPawnshopAcceptOffer,
            new { playerBuildingId = shop, slotNumber = 1, offer.offerId });

        var after = await GetResponse<PlayerData>(GetPlayerGameState);
        Assert.Equal("top_hat", Assert.Single(after.playerInventory.itemsData).playerItemId);
        Assert.All(sold.playerPawnshop!.pawnshopSlots!, static slot => Assert.Null(slot.item));
        Assert.Equal(1000 - 400 - 25 + offer.value, after.playerWallet.sc);
        Assert.InRange(gems - after.playerWallet.hc, 1, 3);
    }
}
