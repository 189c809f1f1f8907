using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class PawnshopCrashTests : ServerCrashTest
{
    [Fact]
    public async Task Pawnshop_requests_take_effect_once_if_the_server_restarts()
    {
        const int slotPrice = 400;
        const int withdrawalPrice = 25;

        var player = await SignInNewPlayer();
        player.playerWallet.Coins = 1000;
        player.playerWallet.Gems = 100;
        player.playerInventory.itemsData = [CreateItem("pocket_watch"), CreateItem("top_hat")];

        // at level 2, the player can buy a third slot
        var building = player.playerCity.buildingsData.Find(static building => building.buildingConfigId == "pawnshop_path")!;
        building.cityBuildingStatus = BuildingStatus.NORMAL;
        building.level = 2;
        var shopId = building.playerBuildingId;
        await SavePlayer(player);

        var shop = (await SendWithServerCrash<GetPawnshopResponse>(PostPawnshopBuySlot, new { playerBuildingId = shopId })).playerPawnshop!;
        Assert.Equal(3, shop.pawnshopSlots!.Length);

        // puts both items up for sale, and takes the hat back
        await SendWithServerCrash<GetPawnshopResponse>(PostPawnshopAddItem,
            new { playerBuildingId = shopId, slotNumber = 1, playerItemId = "pocket_watch" });
        await SendWithServerCrash<GetPawnshopResponse>(PostPawnshopAddItem, new { playerBuildingId = shopId, slotNumber = 2, playerItemId = "top_hat" });
        await SendWithServerCrash<GetPawnshopResponse>(PostPawnshopRemoveItem,
            new { playerBuildingId = shopId, slotNumber = 2, currencySubType = CurrencyType.SC });

        // pays gems for a buyer, and sells the watch
        var gemsBefore = (await GetResponse<PlayerData>(GetPlayerGameState)).playerWallet.Gems;
        shop = (await SendWithServerCrash<GetPawnshopResponse>(PostPawnshopHurryUpOffer, new { playerBuildingId = shopId, slotNumber = 1 })).playerPawnshop!;
        var offer = shop.pawnshopSlots![0].offer!;
        shop = (await SendWithServerCrash<ResponsePostAcceptOfferPawnshop>(PostPawnshopAcceptOffer,
            new { playerBuildingId = shopId, slotNumber = 1, offer.offerId })).playerPawnshop!;
        Assert.All(shop.pawnshopSlots!, static slot => Assert.Null(slot.item));

        // only the hat is left, and each price was paid once
        var playerAfterwards = await GetResponse<PlayerData>(GetPlayerGameState);
        Assert.Equal("top_hat", Assert.Single(playerAfterwards.playerInventory.itemsData).playerItemId);
        Assert.Equal(1000 - slotPrice - withdrawalPrice + offer.value, playerAfterwards.playerWallet.Coins);

        // the buyer has cost a few gems, once
        Assert.InRange(gemsBefore - playerAfterwards.playerWallet.Gems, 1, 3);
    }

    /// <summary>Creates an item whose id is the name of its kind.</summary>
    static RuntimeItemData CreateItem(string itemConfigId) => new() { playerItemId = itemConfigId, itemConfigId = itemConfigId, price = 100 };
}
