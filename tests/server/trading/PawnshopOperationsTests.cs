using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class PawnshopOperationsTests : OperationsTest
{
    readonly string shopId;

    public PawnshopOperationsTests()
    {
        var building = GetBuilding("pawnshop_path");
        shopId = building.playerBuildingId;
        building.cityBuildingStatus = BuildingStatus.NORMAL;
    }

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    RuntimeItemData AddItem(string itemConfigId)
    {
        var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId }, settings, Now);
        Player.AddNewItem(item, Now);
        return item;
    }

    PlayerPawnshopSaveDate GetPawnshop() => SendRequest<GetPawnshopResponse>(GetPawnshopInfo, headers: new { playerBuildingId = shopId }).playerPawnshop!;

    PawnShopSlotData PutOnCounter(RuntimeItemData item, int slotNumber = 1) =>
        SendRequest<ResponsePostAddItemPawnshop>(PostPawnshopAddItem,
            new { playerBuildingId = shopId, slotNumber, item.playerItemId }).playerPawnshop!.pawnshopSlots![slotNumber - 1];

    ResponsePostAcceptOfferPawnshop AcceptOffer(string offerId, int slotNumber = 1) =>
        SendRequest<ResponsePostAcceptOfferPawnshop>(PostPawnshopAcceptOffer, new { playerBuildingId = shopId, slotNumber, offerId });

    PawnshopOfferData WaitForNextOffer(int slotNumber = 1)
    {
        Now = GetPawnshop().pawnshopSlots![slotNumber - 1].offer!.endTime!.Value;
        return CopyRecord(GetPawnshop().pawnshopSlots![slotNumber - 1].offer!);
    }

    /// <summary>Returns a copy of a record, as the game receives it. It stays the same when the server changes its own record.</summary>
    static T CopyRecord<T>(T record) => GameJson.Deserialize<T>(GameJson.Serialize(record))!;

    [Fact]
    public void Pawnshop_item_waits_for_a_buyer_and_sells_for_the_offered_price()
    {
        var watch = AddItem("pocket_watch");
        var laid = PutOnCounter(watch);
        Assert.False(laid.offer!.HasBuyer);
        Assert.Equal(Now + Rules.GetTimeByItemData(watch, 1), laid.offer.endTime);
        Assert.DoesNotContain(watch, Player.Inventory.itemsData);

        // looks at the shop five hours later; the buyer must arrive only then
        Now = Now.AddHours(5);
        var offer = CopyRecord(GetPawnshop().pawnshopSlots![0].offer!);
        Assert.Equal(Now + Rules.GetOfferTime(watch, 1), offer.endTime);
        Assert.Equal((int)MathF.Floor(watch.price + watch.price * offer.priceDiff), offer.value);

        // accepts the offer after its end time, which must work as long as the server hasn't sent another one
        Now = Now.AddHours(1);
        var (coins, experience) = (Player.Wallet.sc, Player.Status.experience);
        var sold = AcceptOffer(offer.offerId);
        Assert.Equal(offer.offerId, sold.pawnshopOfferSlot!.offerId);
        Assert.Null(sold.playerPawnshop!.pawnshopSlots![0].item);
        Assert.Equal(offer.value, Player.Wallet.sc - coins);
        Assert.InRange(Player.Status.experience - experience, 1, 3);
        Assert.DoesNotContain(watch, Player.Inventory.itemsData);
    }

    [Fact]
    public void Outdated_pawnshop_requests_change_nothing_and_cost_nothing()
    {
        var watch = AddItem("pocket_watch");
        var laid = PutOnCounter(watch);
        // pays for the next buyer half a second before the buyer arrives anyway, which must not cost anything
        Player.Wallet.hc = 100;
        Now = laid.offer!.endTime!.Value.AddSeconds(-0.5);
        SendRequest<ResponsePostHurryUpPawnshop>(PostPawnshopHurryUpOffer, new { playerBuildingId = shopId, slotNumber = 1 });
        Assert.Equal(100, Player.Wallet.hc);
        var first = WaitForNextOffer();
        var second = WaitForNextOffer();
        Assert.NotEqual(first.offerId, second.offerId);
        IsIdle(() => Assert.Null(AcceptOffer(first.offerId).pawnshopOfferSlot));
        IsIdle(() => Assert.Equal(watch.playerItemId, SendRequest<ResponsePostAddItemPawnshop>(PostPawnshopAddItem,
            new { playerBuildingId = shopId, slotNumber = 2, watch.playerItemId }).addedItem!.playerItemId));
        IsIdle(() => AcceptOffer(first.offerId, 2));
        var other = AddItem("teddy_bear");
        IsIdle(() => PutOnCounter(other));
        IsIdle(() => Assert.Null(SendRequest<ResponsePostAddItemPawnshop>(PostPawnshopAddItem,
            new { playerBuildingId = shopId, slotNumber = 3, other.playerItemId }).addedItem));
        AssertRefused(PostPawnshopAddItem, new { playerBuildingId = shopId, slotNumber = 2, playerItemId = "nobody's" });

        void IsIdle(Action sendRequest)
        {
            var before = SerializeState();
            sendRequest();
            Assert.Equal(before, SerializeState());
        }
    }

    string SerializeState() => GameJson.Serialize(new { Player.Wallet, Player.Inventory, shop = Player.Get<PawnshopsRecord>() });

    [Fact]
    public void Pawnshop_offers_exceed_the_item_price_until_the_tutorial_is_completed()
    {
        Player.Get<PlayerTutorialData>().GetTutorialStageData(TutorialStageType.Pawnshop).hasComplete = false;
        PutOnCounter(AddItem("pocket_watch"));
        Assert.All(Enumerable.Range(0, 12), _ => Assert.True(WaitForNextOffer().priceDiff > 0));
    }

    [Fact]
    public void Next_pawnshop_buyer_costs_gems_and_withdrawing_the_item_costs_coins()
    {
        MarkAllAdsWatched();
        (Player.Wallet.hc, Player.Wallet.sc) = (100, 100);
        var watch = AddItem("pocket_watch");
        PutOnCounter(watch);
        SendRequest<ResponsePostHurryUpPawnshop>(PostPawnshopHurryUpOffer, new { playerBuildingId = shopId, slotNumber = 1 });
        Assert.True(Player.Wallet.hc < 100);
        Assert.True(GetPawnshop().pawnshopSlots![0].offer!.HasBuyer);
        AssertRefused(PostPawnshopHurryUpOffer, new { playerBuildingId = shopId, slotNumber = 1, boughtAD = true });
        for (var next = 0; next < 12; next++)
        {
            var (priceDifference, gems) = (GetPawnshop().pawnshopSlots![0].offer!.priceDiff, Player.Wallet.hc);
            // for small offers, lets the buyer's time run out, as if the player had been in the store for gems
            Now = Now.AddMinutes(priceDifference < 0.2f ? 30 : 0);
            SendRequest<ResponsePostHurryUpPawnshop>(PostPawnshopHurryUpOffer, new { playerBuildingId = shopId, slotNumber = 1 });
            // the new offer must be one step higher and cost gems, unless the old one was above the last step; such offers can't be bought
            var newDifference = GetPawnshop().pawnshopSlots![0].offer!.priceDiff;
            Assert.True(priceDifference >= 0.2f ? (newDifference, Player.Wallet.hc) == (priceDifference, gems)
                : MathF.Abs(newDifference - priceDifference - 0.1f) < 0.01f && Player.Wallet.hc < gems,
                $"{newDifference} after {priceDifference}");
        }
        AssertRefused(PostPawnshopRemoveItem, new { playerBuildingId = shopId, slotNumber = 1, currencySubType = CurrencyType.AD_WATCH });
        AssertRefused(PostPawnshopRemoveItem, new { playerBuildingId = shopId, slotNumber = 1, currencySubType = CurrencyType.FREE });
        for (var time = 0; time < 2; time++)
            SendRequest<ResponsePostRemoveItemPawnshop>(PostPawnshopRemoveItem,
                new { playerBuildingId = shopId, slotNumber = 1, currencySubType = CurrencyType.SC });
        Assert.Equal(75, Player.Wallet.sc);
        Assert.Single(Player.Inventory.itemsData, watch);
    }

    [Fact]
    public void Each_pawnshop_level_allows_the_purchase_of_one_more_slot()
    {
        MarkAllAdsWatched();
        Assert.Equal(2, GetPawnshop().pawnshopSlots!.Length);
        (Player.Wallet.sc, Player.Wallet.hc) = (400, 1000);
        for (var (level, slotCount) = (1, 2); level <= 5; level++, slotCount++)
        {
            GetBuilding("pawnshop_path").level = level;
            // buys a slot twice, as by a double tap; the second request must not buy another one
            for (var time = 0; time < 2; time++)
                Assert.Equal(slotCount,
                    SendRequest<ResponsePostBuySlotPawnshop>(PostPawnshopBuySlot, new { playerBuildingId = shopId }).playerPawnshop!.pawnshopSlots!.Length);
        }
        Assert.Equal((0, 1000 - 35 - 70 - 130), (Player.Wallet.sc, Player.Wallet.hc));
        AssertRefused(PostPawnshopRentSlot, new { playerBuildingId = shopId, adControlId = "Pawnshop~Slot" });
    }

    [Fact]
    public void Pawnshop_slots_have_different_buyers_that_change_with_each_offer()
    {
        Player.Wallet.hc = 1000;
        GetBuilding("pawnshop_path").level = 5;
        for (var slotIndex = 0; slotIndex < 4; slotIndex++)
        {
            Player.Wallet.sc = 400;
            SendRequest<ResponsePostBuySlotPawnshop>(PostPawnshopBuySlot, new { playerBuildingId = shopId });
        }
        for (var slot = 1; slot <= 6; slot++)
            PutOnCounter(AddItem("pocket_watch"), slot);
        var (last, profits) = (new int[6], new List<float>());
        Array.Fill(last, -1);
        for (var time = 0; time < 500; time++)
        {
            Now = Now.AddMinutes(10);
            var offers = Array.ConvertAll(GetPawnshop().pawnshopSlots!, static slot => slot.offer!);
            var people = Array.ConvertAll(offers, static offer => offer.character);
            Assert.Equal(6, people.Distinct().Count());
            Assert.DoesNotContain(CharacterType.AVA, people.Select(settings.Get<SettingsPawnshopScriptable>().GetCharacterByIndex));
            Assert.All(people.Zip(last), static pair => Assert.NotEqual(pair.First, pair.Second));
            last = people;
            profits.AddRange(offers.Select(static offer => offer.priceDiff));
        }
        Assert.InRange(profits.Average(), -0.02, 0);
        Assert.Equal(Rules.offerTaxRate.Length, profits.Distinct().Count());
    }

    [Fact]
    public void Broken_pawnshop_cannot_be_used()
    {
        GetBuilding("pawnshop_path").cityBuildingStatus = BuildingStatus.BROKEN;
        Assert.Throws<ApiException>(GetPawnshop);
    }
}
