using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class PawnshopOperationsTests : OperationsTest
{
    readonly string shopId;

    public PawnshopOperationsTests() => shopId = OpenBuilding("pawnshop_path");

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    PawnShopSlotData[] GetSlots() =>
        SendRequest<GetPawnshopResponse>(GetPawnshopInfo, headers: new { playerBuildingId = shopId }).playerPawnshop!.pawnshopSlots!;

    /// <summary>Returns a copy of the offer in a slot. If a buyer is due, the server first creates the buyer's offer.</summary>
    PawnshopOfferData GetOffer(int slotNumber = 1) => GameJson.Deserialize<PawnshopOfferData>(GameJson.Serialize(GetSlots()[slotNumber - 1].offer!))!;

    /// <summary>Lets the time of the current offer run out, or the wait for the first one, and returns the next buyer's offer.</summary>
    PawnshopOfferData WaitForNextOffer()
    {
        Now = GetOffer().endTime!.Value;
        return GetOffer();
    }

    ResponsePostAddItemPawnshop PutUpForSale(RuntimeItemData item, int slotNumber = 1) =>
        SendRequest<ResponsePostAddItemPawnshop>(PostPawnshopAddItem, new { playerBuildingId = shopId, slotNumber, item.playerItemId });

    /// <summary>Pays gems for the next buyer, who comes at once.</summary>
    void BuyNextOffer() => SendRequest<ResponsePostHurryUpPawnshop>(PostPawnshopHurryUpOffer, new { playerBuildingId = shopId, slotNumber = 1 });

    ResponsePostAcceptOfferPawnshop AcceptOffer(string offerId, int slotNumber = 1) =>
        SendRequest<ResponsePostAcceptOfferPawnshop>(PostPawnshopAcceptOffer, new { playerBuildingId = shopId, slotNumber, offerId });

    PlayerPawnshopSaveDate BuySlot() => SendRequest<ResponsePostBuySlotPawnshop>(PostPawnshopBuySlot, new { playerBuildingId = shopId }).playerPawnshop!;

    [Fact]
    public void Pawnshop_item_waits_for_a_buyer_and_sells_for_the_offered_price()
    {
        const float waitFactor = 1; // a pawnshop of level 1 doesn't shorten any waiting times

        // the watch leaves the storage, and waits for its first buyer
        var watch = GiveItem("pocket_watch");
        PutUpForSale(watch);
        var offerBeforeFirstBuyer = GetOffer();
        Assert.False(offerBeforeFirstBuyer.HasBuyer);
        Assert.Equal(Now + Rules.GetTimeByItemData(watch, waitFactor), offerBeforeFirstBuyer.endTime);
        Assert.DoesNotContain(watch, Player.Inventory.itemsData);

        // five hours later, the player looks at the pawnshop again, and the first buyer makes an offer
        Now = Now.AddHours(5);
        var offer = GetOffer();
        Assert.Equal(Now + Rules.GetOfferDuration(watch, waitFactor), offer.endTime);
        var offeredPrice = watch.price + watch.price * offer.priceDiff;
        Assert.Equal((int)MathF.Floor(offeredPrice), offer.value);

        // an hour later, the offer has run out, but the player can accept it as long as there is no new one
        Now = Now.AddHours(1);
        var coinsBefore = Player.Wallet.Coins;
        var experienceBefore = Player.Status.experience;
        var response = AcceptOffer(offer.offerId);
        Assert.Equal(offer.offerId, response.pawnshopOfferSlot!.offerId);
        Assert.Null(response.playerPawnshop!.pawnshopSlots![0].item);
        Assert.Equal(coinsBefore + offer.value, Player.Wallet.Coins);
        var receivedExperience = Player.Status.experience - experienceBefore;
        Assert.InRange(receivedExperience, 1, 3);
        Assert.DoesNotContain(watch, Player.Inventory.itemsData);
    }

    [Fact]
    public void Outdated_pawnshop_requests_change_nothing_and_cost_nothing()
    {
        var watch = GiveItem("pocket_watch");
        PutUpForSale(watch);

        // the player wants to pay for a buyer half a second before that buyer comes anyway
        Player.Wallet.Gems = 100;
        Now = GetOffer().endTime!.Value.AddSeconds(-0.5);
        BuyNextOffer();
        Assert.Equal(100, Player.Wallet.Gems);

        // the player accepts an offer that a new one has replaced, or names the wrong slot for it
        var replacedOffer = WaitForNextOffer();
        var currentOffer = WaitForNextOffer();
        Assert.NotEqual(replacedOffer.offerId, currentOffer.offerId);
        var acceptedOffer = SendWithoutEffect(() => AcceptOffer(replacedOffer.offerId)).pawnshopOfferSlot;
        Assert.Null(acceptedOffer);
        SendWithoutEffect(() => AcceptOffer(replacedOffer.offerId, slotNumber: 2));

        // the player puts the watch up for sale a second time
        var itemForSale = SendWithoutEffect(() => PutUpForSale(watch, slotNumber: 2)).addedItem!;
        Assert.Equal(watch.playerItemId, itemForSale.playerItemId);

        // the player puts another item into the slot of the watch, or into a slot that the pawnshop doesn't have
        var bear = GiveItem("teddy_bear");
        SendWithoutEffect(() => PutUpForSale(bear, slotNumber: 1));
        var addedItem = SendWithoutEffect(() => PutUpForSale(bear, slotNumber: 3)).addedItem;
        Assert.Null(addedItem);

        // the player has no such item
        AssertRefused(PostPawnshopAddItem, new { playerBuildingId = shopId, slotNumber = 2, playerItemId = "nobody's" });
    }

    /// <summary>Sends a request, and checks that it changes neither the player's wallet and items nor the pawnshop.</summary>
    T SendWithoutEffect<T>(Func<T> sendRequest)
    {
        var stateBefore = SerializeState();
        var response = sendRequest();
        Assert.Equal(stateBefore, SerializeState());
        return response;
    }

    string SerializeState() => GameJson.Serialize(new { Player.Wallet, Player.Inventory, shop = Player.Get<PawnshopsRecord>() });

    [Fact]
    public void Pawnshop_offers_exceed_the_item_price_until_the_tutorial_is_completed()
    {
        Player.Get<PlayerTutorialData>().GetTutorialStageData(TutorialStageType.Pawnshop).hasComplete = false;
        PutUpForSale(GiveItem("pocket_watch"));
        for (var buyer = 0; buyer < 12; buyer++)
            Assert.True(WaitForNextOffer().priceDiff > 0);
    }

    [Fact]
    public void Next_pawnshop_buyer_costs_gems_and_offers_more_than_the_last_one()
    {
        // each bought offer is 10 % higher than the one before, and the best one is 20 % above the item's price
        const float offerStep = 0.1f;
        const float bestPriceDifference = 0.2f;

        MarkAllAdsWatched();
        Player.Wallet.Gems = 100;
        PutUpForSale(GiveItem("pocket_watch"));

        // the first buyer comes at once for gems, but not for an ad, because the player has watched all ads
        BuyNextOffer();
        Assert.True(Player.Wallet.Gems < 100);
        Assert.True(GetOffer().HasBuyer);
        AssertRefused(PostPawnshopHurryUpOffer, new { playerBuildingId = shopId, slotNumber = 1, boughtAD = true });

        var priceDifference = GetOffer().priceDiff;
        Assert.True(priceDifference < bestPriceDifference);
        while (priceDifference < bestPriceDifference)
        {
            // the next offer can be bought even after the current one has run out, because the player may have had to buy gems first
            Now = Now.AddMinutes(30);
            var gemsBefore = Player.Wallet.Gems;
            BuyNextOffer();
            Assert.Equal(priceDifference + offerStep, GetOffer().priceDiff, tolerance: 0.01f);
            Assert.True(Player.Wallet.Gems < gemsBefore);
            priceDifference = GetOffer().priceDiff;
        }

        // there is no better offer than this one, so the request changes nothing and costs nothing
        var remainingGems = Player.Wallet.Gems;
        BuyNextOffer();
        Assert.Equal(priceDifference, GetOffer().priceDiff);
        Assert.Equal(remainingGems, Player.Wallet.Gems);
    }

    [Fact]
    public void Withdrawing_a_pawnshop_item_costs_coins_once()
    {
        const int withdrawalPrice = 25;

        MarkAllAdsWatched();
        Player.Wallet.Coins = 100;
        var watch = GiveItem("pocket_watch");
        PutUpForSale(watch);

        // the player has no ad left to pay with, and can't withdraw the item for free
        AssertRefused(PostPawnshopRemoveItem, CreateRequest(CurrencyType.AD_WATCH));
        AssertRefused(PostPawnshopRemoveItem, CreateRequest(CurrencyType.FREE));

        // the second request finds an empty slot, and must not cost anything
        SendRequest<ResponsePostRemoveItemPawnshop>(PostPawnshopRemoveItem, CreateRequest(CurrencyType.SC));
        SendRequest<ResponsePostRemoveItemPawnshop>(PostPawnshopRemoveItem, CreateRequest(CurrencyType.SC));
        Assert.Equal(100 - withdrawalPrice, Player.Wallet.Coins);
        Assert.Single(Player.Inventory.itemsData, watch);

        object CreateRequest(CurrencyType payment) => new { playerBuildingId = shopId, slotNumber = 1, currencySubType = payment };
    }

    [Fact]
    public void Each_pawnshop_level_allows_the_purchase_of_one_more_slot()
    {
        const int initialSlots = 2;
        const int coinsForFirstSlot = 400;
        const int gemsForOtherSlots = 35 + 70 + 130;

        MarkAllAdsWatched();
        Assert.Equal(initialSlots, GetSlots().Length);

        Player.Wallet.Coins = coinsForFirstSlot;
        Player.Wallet.Gems = 1000;
        for (var level = 1; level <= 5; level++)
        {
            // at level 1, the player can't buy any slot; each higher level allows one more
            GetBuilding("pawnshop_path").level = level;
            var allowedSlots = initialSlots + (level - 1);
            Assert.Equal(allowedSlots, BuySlot().pawnshopSlots!.Length);

            // a second request, as after a double tap, must not buy another slot
            Assert.Equal(allowedSlots, BuySlot().pawnshopSlots!.Length);
        }

        // the player has bought one slot with coins, and three with gems
        Assert.Equal(0, Player.Wallet.Coins);
        Assert.Equal(1000 - gemsForOtherSlots, Player.Wallet.Gems);

        // another slot can be rented for an ad, but the player has already watched all ads
        AssertRefused(PostPawnshopRentSlot, new { playerBuildingId = shopId, adControlId = "Pawnshop~Slot" });
    }

    /// <summary>Buys the four slots that the pawnshop doesn't have from the start, and puts a watch up for sale in each of its six slots.</summary>
    void PutSixWatchesUpForSale()
    {
        GetBuilding("pawnshop_path").level = 5;
        Player.Wallet.Coins = 400;
        Player.Wallet.Gems = 1000;
        for (var boughtSlots = 0; boughtSlots < 4; boughtSlots++)
            BuySlot();
        for (var slotNumber = 1; slotNumber <= 6; slotNumber++)
            PutUpForSale(GiveItem("pocket_watch"), slotNumber);
    }

    [Fact]
    public void Pawnshop_slots_have_different_buyers_that_change_with_each_offer()
    {
        const int slotCount = 6;

        PutSixWatchesUpForSale();
        var previousBuyers = Enumerable.Repeat(-1, slotCount).ToArray(); // -1 is no buyer
        var priceDifferences = new List<float>();
        for (var time = 0; time < 500; time++)
        {
            // ten minutes later, each slot has a new offer
            Now = Now.AddMinutes(10);
            var offers = Array.ConvertAll(GetSlots(), static slot => slot.offer!);

            // no two slots have the same buyer, and no slot has the same buyer as before
            var buyers = Array.ConvertAll(offers, static offer => offer.character);
            Assert.Equal(slotCount, buyers.Distinct().Count());
            Assert.All(buyers.Zip(previousBuyers), static pair => Assert.NotEqual(pair.First, pair.Second));

            // Ava is the pawnshop's manager, so she doesn't buy anything
            Assert.DoesNotContain(CharacterType.AVA, buyers.Select(settings.Get<SettingsPawnshopScriptable>().GetCharacterByIndex));

            previousBuyers = buyers;
            priceDifferences.AddRange(offers.Select(static offer => offer.priceDiff));
        }

        // all kinds of offers must appear, and on average pay slightly less than the item's price
        Assert.Equal(Rules.offerTaxRate.Length, priceDifferences.Distinct().Count());
        Assert.InRange(priceDifferences.Average(), -0.02, 0);
    }

    [Fact]
    public void Broken_pawnshop_cannot_be_used()
    {
        GetBuilding("pawnshop_path").cityBuildingStatus = BuildingStatus.BROKEN;
        Assert.Throws<ApiException>(GetSlots);
    }
}
