using static Vantor.EndpointType;

namespace Tests.Server.Managers;

/// <summary>Tests managers, for a player who has work for them in the pawnshop and in the garage.</summary>
public sealed class ManagerTests : OperationsTest
{
    const string PawnshopOffer = "pawnshop_manager", GarageOffer = "assemble_manager_vehicle";

    /// <summary>With a manager, waiting times and prices are 30 % lower.</summary>
    const double ManagerFactor = 0.7;

    /// <summary>What it costs to assemble a vehicle with the help of a manager, instead of 2200 coins and 5 tools.</summary>
    const int DiscountedCoins = 1540, DiscountedTools = 3;

    readonly string pawnshopId, garageId;

    public ManagerTests()
    {
        GiveLevelAndMoney();
        pawnshopId = OpenBuilding("pawnshop_path");
        garageId = OpenBuilding("assemble_path", level: 2);
        PutUpForSale("concert_violin", slotNumber: 1);
        Player.Get<PawnshopsRecord>().places[0].boughtSlots = 3;
    }

    PlayerBuffs Managers => Player.Get<PlayerBuffs>();

    VehicleHallState Garage => Player.Get<VehicleHallsRecord>().places[0];

    PawnShopSlotData GetPawnshopSlot(int slotNumber) => Player.Get<PawnshopsRecord>().places[0].slots[slotNumber - 1];

    /// <summary>Returns how long the item in a slot of the pawnshop still has to wait for a buyer. If a buyer is there, returns how long the offer is still
    /// valid.</summary>
    TimeSpan GetRemainingWait(int slotNumber) => GetPawnshopSlot(slotNumber).offer!.endTime!.Value - Now;

    void PutUpForSale(string itemConfigId, int slotNumber) =>
        SendRequest<object>(PostPawnshopAddItem, new { playerBuildingId = pawnshopId, slotNumber, GiveItem(itemConfigId).playerItemId });

    /// <summary>Hires a manager for the first hour, which is free.</summary>
    void HireForFree(string offerId) => SendRequest<GameResponseBase>(PostBuffsFirstBuff, new { buffId = offerId });

    void AssertFreeHourRefused(string offerId) => Assert.Throws<ApiException>(() => HireForFree(offerId));

    void HirePawnshopManagerForAd() => SendRequest<object>(PostPurchaseStoreItem, new { gameProductId = "pawnshop_manager_ad" });

    PaymentResponse PayForProduct(string productId, int slotNumber = 0) =>
        SendRequest<PaymentResponse>("store/pay", new { storeProductId = productId, buildingInfo = new { playerBuildingId = garageId, slotNumber } });

    void CollectProduct(PaidOrder order) => SendRequest<object>(PostPurchaseStoreItem, new { order.gameProductId, order.receipt });

    void HireGarageManager() => CollectProduct(PayForProduct(GarageOffer).order!);

    /// <summary>Puts the frame of a scooter with all its parts into a slot of the garage, so that the scooter can be built.</summary>
    void PutFrame(int slotNumber)
    {
        SendRequest<object>(PostAssembleAddFrame, new { playerBuildingId = garageId, slotNumber, GiveItem("scooter_frame").playerItemId });
        foreach (var part in Garage.GetSlot(slotNumber).parts)
            part.amount = 10;
    }

    void StartAssembly(int slotNumber) => SendRequest<object>(PostAssembleStart, new { playerBuildingId = garageId, slotNumber });

    /// <summary>Collects a finished vehicle, and returns which one it is.</summary>
    string CollectVehicle(int slotNumber) =>
        SendRequest<ResponsePostAssembleCollectItem>(PostAssembleCollectItem, new { playerBuildingId = garageId, slotNumber }).collectedItem!.itemConfigId;

    [Fact]
    public void Free_first_hour_of_the_pawnshop_manager_shortens_waiting_times()
    {
        // the pawnshop's manager comes only from level 6 on
        Player.Status.level = 5;
        AssertFreeHourRefused(PawnshopOffer);
        Player.Status.level = 6;
        AssertFreeHourRefused(GarageOffer); // this manager needs a higher level

        // the first slot still waits for a buyer, and the second one already has an offer, which is valid for two minutes
        var usualWait = GetRemainingWait(slotNumber: 1);
        GetPawnshopSlot(slotNumber: 2).offer = new() { offerId = "buyer", value = 10, endTime = Now.AddMinutes(2) };

        // the repeated request must not add another hour
        HireForFree(PawnshopOffer);
        HireForFree(PawnshopOffer);
        Assert.Equal(Now.AddHours(1), Managers.pawnshopManager.expirationDate);
        Assert.Equal(pawnshopId, Managers.pawnshopManager.id);
        Assert.Equal(1, Managers.pawnshopManager.hasBoughtCounter);

        // the manager shortens the wait for a buyer, but not the time in which the player can accept the offer
        Assert.Equal(usualWait * ManagerFactor, GetRemainingWait(slotNumber: 1));
        Assert.Equal(TimeSpan.FromMinutes(2), GetRemainingWait(slotNumber: 2));

        // the wait of an item that is added later is shorter, too
        PutUpForSale("concert_violin", slotNumber: 2);
        Assert.Equal(usualWait * ManagerFactor, GetRemainingWait(slotNumber: 2));

        // an hour later, the manager has left, and the player can't hire her for free again
        Now = Now.AddHours(1);
        AssertFreeHourRefused(PawnshopOffer);
        PutUpForSale("concert_violin", slotNumber: 3);
        Assert.Equal(usualWait, GetRemainingWait(slotNumber: 3));
    }

    [Fact]
    public void Delayed_manager_payment_adds_its_time_to_the_active_manager()
    {
        // the player pays for three days of the manager's work, and can't pay for them twice
        var delayedOrder = PayForProduct(PawnshopOffer).order!;
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct(PawnshopOffer).problem);

        // before the payment arrives, the player hires the same manager for half an hour with an ad
        HirePawnshopManagerForAd();
        Assert.Equal(Now.AddMinutes(30), Managers.pawnshopManager.expirationDate);
        Assert.Equal(CurrencyType.AD_WATCH, Managers.pawnshopManager.costType);
        Assert.Throws<ApiException>(HirePawnshopManagerForAd);

        // the payment adds its three days, but only once
        CollectProduct(delayedOrder);
        CollectProduct(delayedOrder);
        Assert.Equal(Now.AddMinutes(30).AddDays(3), Managers.pawnshopManager.expirationDate);
        Assert.Equal(CurrencyType.REAL_MONEY, Managers.pawnshopManager.costType);

        // after she has left, the player can hire her with another ad
        Now = Now.AddDays(4);
        HirePawnshopManagerForAd();

        // an hour later, she has left again, but no further ad is available yet
        Now = Now.AddHours(1);
        Assert.Throws<ApiException>(HirePawnshopManagerForAd);
    }

    [Fact]
    public void With_a_manager_a_vehicle_costs_less_and_is_ready_sooner()
    {
        const double savedByAd = 0.15;

        // the first vehicle is already being built when the player hires the manager
        PutFrame(slotNumber: 1);
        PutFrame(slotNumber: 2);
        StartAssembly(slotNumber: 1);
        var usualWait = Garage.GetSlot(slotNumber: 1).assembleEndTime!.Value - Now;
        HireGarageManager();

        // the second vehicle costs less
        var coinsBefore = Player.Wallet.Coins;
        var toolsBefore = Player.Wallet.GetAmountMaterial(CurrencyType.TOOL);
        StartAssembly(slotNumber: 2);
        Assert.Equal(coinsBefore - DiscountedCoins, Player.Wallet.Coins);
        Assert.Equal(toolsBefore - DiscountedTools, Player.Wallet.GetAmountMaterial(CurrencyType.TOOL));

        // both vehicles are ready sooner
        var shorterWait = usualWait * ManagerFactor;
        Assert.All(Garage.slots, slot => Assert.Equal(shorterWait, slot.assembleEndTime - Now));

        // an ad shortens only the wait for the second vehicle
        SendRequest<object>(PostAssembleHurryUp, new { playerBuildingId = garageId, slotNumber = 2, boughtAD = true });
        var firstEnd = Garage.GetSlot(slotNumber: 1).assembleEndTime!.Value;
        var secondEnd = Garage.GetSlot(slotNumber: 2).assembleEndTime!.Value;
        Assert.Equal(savedByAd * shorterWait.TotalMinutes, (firstEnd - secondEnd).TotalMinutes, tolerance: 0.01);
    }

    [Fact]
    public void Manager_discount_still_applies_just_after_the_manager_has_left()
    {
        PutFrame(slotNumber: 1);
        HireGarageManager();
        var managerEnd = Managers.assembleManager.Max(static manager => manager.expirationDate)!.Value;
        Now = managerEnd.AddSeconds(2);

        // the first request of a new day pays coins for old tasks, so the test sends it before it counts the coins
        SendRequest<PaymentPricesResponse>("store/payments");

        var coinsBefore = Player.Wallet.Coins;
        StartAssembly(slotNumber: 1);
        Assert.Equal(coinsBefore - DiscountedCoins, Player.Wallet.Coins);
    }

    [Fact]
    public void Golden_skin_paid_too_late_is_used_for_the_next_vehicle()
    {
        const string goldenSkin = "golden_skin_vehicle";

        // the skin isn't sold before a vehicle is being built
        Player.Get<PlayMoneyPaymentService.PlayMoneyAccountRecord>().money = 30;
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct(goldenSkin).problem);

        // the player builds two vehicles, and buys the skin for the second one
        PutFrame(slotNumber: 1);
        PutFrame(slotNumber: 2);
        StartAssembly(slotNumber: 1);
        StartAssembly(slotNumber: 2);
        CollectProduct(PayForProduct(goldenSkin, slotNumber: 2).order!);
        Assert.False(Garage.GetSlot(slotNumber: 1).goldenPurchased);
        Assert.True(Garage.GetSlot(slotNumber: 2).goldenPurchased);

        // the player also pays for the first vehicle, but can't pay twice
        var lateOrder = PayForProduct(goldenSkin, slotNumber: 1).order!;
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, PayForProduct(goldenSkin, slotNumber: 1).problem);

        // the payment arrives only after the player has collected both vehicles, so the skin must be kept for the next one
        Now = Now.AddDays(1);
        Assert.Equal("town_scooter", CollectVehicle(slotNumber: 1));
        Assert.Equal("golden_scooter", CollectVehicle(slotNumber: 2));
        CollectProduct(lateOrder);
        CollectProduct(lateOrder);
        Assert.Single(Garage.slots, static slot => slot.isGoldenOfferPending);

        // only one of the next vehicles gets it
        Assert.Equal("golden_scooter", BuildVehicle());
        Assert.Equal("town_scooter", BuildVehicle());

        string BuildVehicle()
        {
            PutFrame(slotNumber: 2);
            StartAssembly(slotNumber: 2);
            Now = Now.AddDays(1);
            return CollectVehicle(slotNumber: 2);
        }
    }
}
