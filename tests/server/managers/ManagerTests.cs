using static Vantor.EndpointType;

namespace Tests.Server.Managers;

/// <summary>Tests managers, for a player who has work for them in the pawnshop and in the garage.</summary>
public sealed class ManagerTests : OperationsTest
{
    const string PawnshopOffer = "pawnshop_manager", HallOffer = "assemble_manager_vehicle";

    readonly string shopId, hallId;

    public ManagerTests()
    {
        GiveLevelAndMoney();
        (shopId, hallId) = (OpenBuilding("pawnshop_path"), OpenBuilding("assemble_path", level: 2));
        PutOnCounter("concert_violin", 1);
        Player.Get<PawnshopsRecord>().places[0].boughtSlots = 3;
    }

    PlayerBuffs Buffs => Player.Get<PlayerBuffs>();

    DateTime OfferEnd => Player.Get<PawnshopsRecord>().places[0].slots[0].offer!.endTime!.Value;

    AssemblyHallState Hall => Player.Get<AssemblyHallsRecord>().places[0];

    void PutOnCounter(string itemConfigId, int slotNumber) =>
        SendRequest<object>(PostPawnshopAddItem, new { playerBuildingId = shopId, slotNumber, GiveItem(itemConfigId).playerItemId });

    GameResponseBase HireForFree(string offerId) => SendRequest<GameResponseBase>(PostBuffsFirstBuff, new { buffId = offerId });

    PaymentResponse PayForProduct(string productId, int slotNumber = 0) =>
        SendRequest<PaymentResponse>("store/pay", new { storeProductId = productId, buildingInfo = new { playerBuildingId = hallId, slotNumber } });

    void CollectProduct(PaidOrder order) => SendRequest<object>(PostPurchaseStoreItem, new { order.gameProductId, order.receipt });

    /// <summary>Puts a vehicle frame with all its parts into a slot of the garage, so that the vehicle can be built.</summary>
    void PutFrame(int slotNumber, string frameConfigId = "scooter_frame")
    {
        SendRequest<object>(PostAssembleAddFrame, new { playerBuildingId = hallId, slotNumber, GiveItem(frameConfigId).playerItemId });
        foreach (var part in Hall.GetSlot(slotNumber).parts)
            part.amount = 10;
    }

    void StartAssembly(int slotNumber) => SendRequest<object>(PostAssembleStart, new { playerBuildingId = hallId, slotNumber });

    [Fact]
    public void Free_first_hour_of_the_pawnshop_manager_shortens_waiting_times()
    {
        Player.Status.level = 5;
        AssertRefused(PostBuffsFirstBuff, new { buffId = PawnshopOffer });
        Player.Status.level = 6;
        AssertRefused(PostBuffsFirstBuff, new { buffId = HallOffer });
        var wait = OfferEnd - Now;
        var buyer = Player.Get<PawnshopsRecord>().places[0].slots[1].offer = new() { offerId = "he is there already", value = 10, endTime = Now.AddMinutes(2) };
        for (var time = 0; time < 2; time++)
            Assert.Equal(Now.AddHours(1), HireForFree(PawnshopOffer).playerBuffs?.pawnshopManager.expirationDate ?? Buffs.pawnshopManager.expirationDate);
        Assert.Equal((wait * 0.7, Now.AddMinutes(2)), (OfferEnd - Now, buyer.endTime));
        Assert.Equal((shopId, 1), (Buffs.pawnshopManager.id, Buffs.pawnshopManager.hasBoughtCounter));
        // puts another item on the counter, which must also profit from the manager
        PutOnCounter("concert_violin", 2);
        Assert.Equal(OfferEnd, Player.Get<PawnshopsRecord>().places[0].slots[1].offer!.endTime);

        Now = Now.AddHours(1);
        AssertRefused(PostBuffsFirstBuff, new { buffId = PawnshopOffer });
        PutOnCounter("concert_violin", 3);
        Assert.Equal(wait, Player.Get<PawnshopsRecord>().places[0].slots[2].offer!.endTime - Now);
    }

    [Fact]
    public void Delayed_manager_payment_adds_its_time_to_the_active_manager()
    {
        var order = PayForProduct(PawnshopOffer).order!;
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct(PawnshopOffer).problem);
        // hires the manager for an ad, before the payment for the same manager arrives
        SendRequest<object>(PostPurchaseStoreItem, new { gameProductId = "pawnshop_manager_ad" });
        Assert.Equal((Now.AddMinutes(30), CurrencyType.AD_WATCH), (Buffs.pawnshopManager.expirationDate, Buffs.pawnshopManager.costType));
        AssertRefused(PostPurchaseStoreItem, new { gameProductId = "pawnshop_manager_ad" });
        for (var time = 0; time < 2; time++)
            CollectProduct(order);
        Assert.Equal((Now.AddMinutes(30).AddDays(3), CurrencyType.REAL_MONEY), (Buffs.pawnshopManager.expirationDate, Buffs.pawnshopManager.costType));

        Now = Now.AddDays(4);
        SendRequest<object>(PostPurchaseStoreItem, new { gameProductId = "pawnshop_manager_ad" });
        Now = Now.AddHours(1);
        AssertRefused(PostPurchaseStoreItem, new { gameProductId = "pawnshop_manager_ad" });
    }

    [Fact]
    public void With_a_manager_a_vehicle_costs_less_and_is_ready_sooner()
    {
        PutFrame(1);
        PutFrame(2);
        StartAssembly(1);
        var wait = Hall.GetSlot(1).assembleEndTime!.Value - Now;
        CollectProduct(PayForProduct(HallOffer).order!);
        var tools = Player.Wallet.GetAmountMaterial(CurrencyType.TOOL);
        var coins = Player.Wallet.sc;
        StartAssembly(2);
        Assert.Equal((1540, 3), (coins - Player.Wallet.sc, tools - Player.Wallet.GetAmountMaterial(CurrencyType.TOOL)));
        Assert.All(Hall.slots, slot => Assert.Equal(wait * 0.7, slot.assembleEndTime - Now));
        SendRequest<object>(PostAssembleHurryUp, new { playerBuildingId = hallId, slotNumber = 2, boughtAD = true });
        Assert.Equal(wait.TotalMinutes * 0.7 * 0.15, (Hall.GetSlot(1).assembleEndTime - Hall.GetSlot(2).assembleEndTime)!.Value.TotalMinutes, 0.01);
    }

    [Fact]
    public void Manager_discount_still_applies_just_after_the_manager_has_left()
    {
        PutFrame(1);
        CollectProduct(PayForProduct(HallOffer).order!);
        Now = Buffs.assembleManager.Max(static manager => manager.expirationDate)!.Value.AddSeconds(2);
        // sends any request first, because it pays out the income of the past day
        SendRequest<PaymentPricesResponse>("store/payments");
        var coins = Player.Wallet.sc;
        StartAssembly(1);
        Assert.Equal(1540, coins - Player.Wallet.sc);
    }

    [Fact]
    public void Golden_skin_paid_too_late_is_used_for_the_next_vehicle()
    {
        Player.Get<PlayMoneyPaymentService.PlayMoneyAccountRecord>().money = 30;
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct("golden_skin_vehicle").problem);
        PutFrame(1);
        PutFrame(2);
        StartAssembly(1);
        StartAssembly(2);
        CollectProduct(PayForProduct("golden_skin_vehicle", 2).order!);
        Assert.Equal((false, true), (Hall.GetSlot(1).goldenPurchased, Hall.GetSlot(2).goldenPurchased));

        // pays for a golden skin, but collects the vehicle before the payment arrives; the skin must be kept for the next one
        var order = PayForProduct("golden_skin_vehicle", 1).order!;
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct("golden_skin_vehicle", 1).problem);
        Now = Now.AddDays(1);
        Assert.Equal(("town_scooter", "golden_scooter"), (CollectVehicle(1), CollectVehicle(2)));
        for (var time = 0; time < 2; time++)
            CollectProduct(order);
        Assert.Single(Hall.slots, static slot => slot.isGoldenOfferPending);
        for (var round = 0; round < 2; round++)
        {
            PutFrame(2);
            StartAssembly(2);
            Now = Now.AddDays(1);
            Assert.Equal(round == 0 ? "golden_scooter" : "town_scooter", CollectVehicle(2));
        }
    }

    string CollectVehicle(int slotNumber) =>
        SendRequest<ResponsePostAssembleCollectItem>(PostAssembleCollectItem, new { playerBuildingId = hallId, slotNumber }).collectedItem!.itemConfigId;
}
