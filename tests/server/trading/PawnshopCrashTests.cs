using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class PawnshopCrashTests : ServerCrashTest
{
    const int InitialCoins = 1000;

    string shopId = "";

    /// <summary>Signs in a player who owns only a watch and a hat, and whose pawnshop has level 2.</summary>
    async Task PreparePlayer()
    {
        var player = await SignInNewPlayer();
        player.playerWallet.Coins = InitialCoins;
        player.playerWallet.Gems = 100;
        player.playerInventory.itemsData = [CreateItem("pocket_watch"), CreateItem("top_hat")];

        var building = player.playerCity.buildingsData.Find(static building => building.buildingConfigId == "pawnshop_path")!;
        building.cityBuildingStatus = BuildingStatus.NORMAL;
        building.level = 2;
        shopId = building.playerBuildingId;
        await SavePlayer(player);
    }

    /// <summary>Creates an item whose id is the name of its kind.</summary>
    static RuntimeItemData CreateItem(string itemConfigId) => new() { playerItemId = itemConfigId, itemConfigId = itemConfigId, price = 100 };

    Task<PlayerData> GetPlayer() => GetResponse<PlayerData>(GetPlayerGameState);

    /// <summary>Sends a request about the pawnshop, and returns the new state of its slots.</summary>
    async Task<PawnShopSlotData[]> ChangePawnshop(OperationPath operation, object request) =>
        (await SendWithServerCrash<GetPawnshopResponse>(operation, request)).playerPawnshop!.pawnshopSlots!;

    [Fact]
    public async Task Pawnshop_requests_take_effect_once_if_the_server_restarts()
    {
        const int slotPrice = 400;
        const int withdrawalPrice = 25;

        // at level 2, the player can buy a third slot
        await PreparePlayer();
        var slots = await ChangePawnshop(PostPawnshopBuySlot, new { playerBuildingId = shopId });
        Assert.Equal(3, slots.Length);

        // puts both items up for sale, and takes the hat back
        await ChangePawnshop(PostPawnshopAddItem, new { playerBuildingId = shopId, slotNumber = 1, playerItemId = "pocket_watch" });
        await ChangePawnshop(PostPawnshopAddItem, new { playerBuildingId = shopId, slotNumber = 2, playerItemId = "top_hat" });
        await ChangePawnshop(PostPawnshopRemoveItem, new { playerBuildingId = shopId, slotNumber = 2, currencySubType = CurrencyType.SC });

        // pays gems for a buyer, and sells the watch
        var gemsBefore = (await GetPlayer()).playerWallet.Gems;
        slots = await ChangePawnshop(PostPawnshopHurryUpOffer, new { playerBuildingId = shopId, slotNumber = 1 });
        var offer = slots[0].offer!;
        slots = await ChangePawnshop(PostPawnshopAcceptOffer, new { playerBuildingId = shopId, slotNumber = 1, offer.offerId });
        Assert.All(slots, static slot => Assert.Null(slot.item));

        // only the hat is left, and each price was paid once
        var after = await GetPlayer();
        Assert.Equal("top_hat", Assert.Single(after.playerInventory.itemsData).playerItemId);
        Assert.Equal(InitialCoins - slotPrice - withdrawalPrice + offer.value, after.playerWallet.Coins);

        // the buyer has cost a few gems, once
        Assert.InRange(gemsBefore - after.playerWallet.Gems, 1, 3);
    }
}
