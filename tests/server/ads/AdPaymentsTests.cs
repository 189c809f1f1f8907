using static Vantor.EndpointType;

namespace Tests.Server.Ads;

public sealed class AdPaymentsTests : OperationsTest
{
    string laundry = "";

    void Watch(string location) => Player.PayWithAd(location, settings, Now);

    bool MayWatch(string location) => Player.TryPayWithAd(location, settings, Now);

    [Fact]
    public void A_place_offers_some_ads_at_once_then_waits_and_begins_anew_each_day()
    {
        var adLocation = AdLocations.GetHurryUpId(BuildingType.CLEANING);
        Watch(adLocation);
        Now = Now.AddMinutes(20);
        Watch(adLocation);
        Assert.False(MayWatch(adLocation));
        Now = Now.AddMinutes(10);
        Watch(adLocation);
        Now = Now.AddHours(2);
        Assert.False(MayWatch(adLocation));
        var state = Player.Get<WatchedAds>().places.Single();
        Assert.Equal((3, state.resetDateTime, settings.GetNextReset(Now)), (state.dailyAmountUsed, state.nextAvailableOn, state.resetDateTime));
        Now = state.resetDateTime;
        Assert.Equal(0, state.GetUsedToday(Now));
        Watch(adLocation);
        Watch(adLocation);
        Assert.False(MayWatch(adLocation));
    }

    [Fact]
    public void Where_no_ads_are_offered_none_pays() => Assert.False(MayWatch("Nowhere~Nothing"));

    [Theory]
    [InlineData(AdLocations.LevelUpReward)]
    [InlineData(AdLocations.ScavengeReward)]
    public void A_wait_of_days_outlasts_the_nights(string adLocation)
    {
        var days = settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(adLocation)!.cooldownMins / 1440;
        Watch(adLocation);
        var state = Player.Get<WatchedAds>().places.Single();
        for (var day = 0; day < days; day++, Now = Now.AddDays(1))
            Assert.Equal((false, false), (state.IsAvailable(Now), MayWatch(adLocation)));
        Watch(adLocation);
    }

    CleaningSlotData Wash(ItemState state = ItemState.DIRTY)
    {
        GiveLevelAndMoney();
        laundry = OpenBuilding("cleaning_path");
        var item = GiveItem("moon_katana", state);
        return SendRequest<CleaningSlotResponse>(PostAddItemCleaning, new { playerBuildingId = laundry, item.playerItemId, slotNumber = 1 }).cleaningSlot;
    }

    [Fact]
    public void An_ad_takes_off_half_an_hour_and_gems_the_rest()
    {
        var end = Wash().endTime!.Value;
        Assert.Equal(end.AddMinutes(-30), Hurry(withAd: true));
        Assert.Equal(end.AddMinutes(-60), Hurry(withAd: true));
        AssertRefused(PostHurryUpCleaning, Request(withAd: true));
        Assert.Equal(Now, Hurry(withAd: false));
        var used = Player.Get<WatchedAds>().places.Single().dailyAmountUsed;
        // sends the ad when the item is already clean, so the server must not count it as used
        Hurry(withAd: true);
        Assert.Equal((2, 2), (used, Player.Get<WatchedAds>().places.Single().dailyAmountUsed));

        DateTime? Hurry(bool withAd) => SendRequest<CleaningSlotResponse>(PostHurryUpCleaning, Request(withAd)).cleaningSlot.endTime;

        object Request(bool withAd) => new { playerBuildingId = laundry, slotNumber = 1, boughtAD = withAd, boughtHC = !withAd };
    }

    [Fact]
    public void A_request_cannot_charge_another_place()
    {
        laundry = OpenBuilding("cleaning_path");
        var rent = new { playerBuildingId = laundry, adControlId = "energy_ad" };
        var slotCount = SendRequest<GetCleaningResponse>(PostRentSlotCleaning, rent).playerCleaning.slots.Count;
        Assert.Equal("Cleaning~Slot", Player.Get<WatchedAds>().places.Single().adControlId);
        Assert.Equal(slotCount, SendRequest<GetCleaningResponse>(PostRentSlotCleaning, rent).playerCleaning.slots.Count);
        Now = Now.AddDays(1.1);
        Assert.Equal(slotCount - 1, SendRequest<GetCleaningResponse>(GetCleaningInfo, headers: new { playerBuildingId = laundry }).playerCleaning.slots.Count);
    }

    [Fact]
    public void The_towns_gift_comes_once_a_day()
    {
        var gems = Player.Wallet.hc;
        Assert.Equal(2, SendRequest<AdRewardResponse>("player/ad-reward/CityBuilding~CityFreeReward").rewardsData.Count);
        AssertRefused("player/ad-reward/CityBuilding~CityFreeReward", new { });
        Assert.Equal(gems + 1, Player.Wallet.hc);
    }

    [Fact]
    public void A_trailer_makes_one_haul()
    {
        SendRequest<PlayerHaulShopResponse>(PostRentCarBucket);
        var shop = Player.GetHaulShop(settings, Now);
        Assert.Equal(3, shop.GetExtraSlots(Now));
        // rents the trailer again while the player has one, which must not use up another ad
        SendRequest<PlayerHaulShopResponse>(PostRentCarBucket);
        shop.UseRentedCarBucket();
        Assert.Equal(0, shop.GetExtraSlots(Now));
        AssertRefused(PostRentCarBucket, new { });
    }

    [Theory]
    [InlineData("energy_ad", 2)]
    [InlineData("free_box", 1)]
    public void The_store_gives_a_little_for_ads_and_no_more(string productId, int allowedPurchases)
    {
        for (var time = 0; time < allowedPurchases; time++)
            SendRequest<GameResponseBase>(PostPurchaseStoreItem, new { gameProductId = productId });
        AssertRefused(PostPurchaseStoreItem, new { gameProductId = productId });
    }
}
