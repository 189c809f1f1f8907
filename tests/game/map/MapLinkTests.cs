namespace Tests.Game.Map;

/// <summary>Tests links that lead to the map, for a player who has seen the map before.</summary>
public sealed class MapLinkTests() : MapGameTest(SamplePlayerProgress.Full)
{
    static void FollowAuctionMission(params string[] auctionType)
    {
        Player.playerMission.type = MissionType.PLAY_AUCTION_TYPE_X;
        Player.playerMission.@params = auctionType;
        Player.playerMission.temporaryPin = "";
        Player.playerMission.CreateMission()!.GoTo();
    }

    void ReturnToCity()
    {
        Send(new TriggerMapGoToCity());
        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Map_links_lead_to_pins_unlocked_since_the_last_visit()
    {
        StartInCity();
        var catalogue = GameData.Catalog;
        var level = Player.playerStatus.level;
        var catalogItems = catalogue.catalogSaveData;
        Player.playerStatus.level = 5;
        catalogue.catalogSaveData = [];
        OpenMap();
        ReturnToCity();
        catalogue.catalogSaveData = catalogItems;
        WorldMap.Current.GoToPin(static pin => pin is { mapPinType: MapPinType.COLLECTION, trackingId: "garage_band" });
        WaitForPage(MapPageNames.AuctionInfo);
        ReturnToCity();
        Player.playerStatus.level = level;
        FollowAuctionMission("BARN_FIND");
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal(MapPinType.BARN_FIND, Map.selectedPin!.gameplayPinData.mapPinType);
    }

    [Fact]
    public void Mission_link_leads_to_an_auction_that_the_player_can_enter()
    {
        StartInCity();
        foreach (var stop in Enumerable.Range(10, 7).Except([12]))
            Player.mapPinsData.GetMapPinStateData($"Auction_Core_{stop}")!.isBought = false;
        FollowAuctionMission("STORAGE", "HIGH");
        WaitForPage(MapPageNames.AuctionInfo);
        var previousPin = Map.selectedPin!;
        Assert.Equal("Auction_Core_12", previousPin.gameplayPinData.id);
        ReturnToCity();
        Player.playerGameplayData.SetAuctionData([.. from number in (int[])[1, 3] select new AuctionData
        {
            auctionId = $"dutch_{number}",
            numEntries = 3,
            endDateTime = GameTimeController.GetServerCurrentTime().AddHours(1),
        }]);
        FollowAuctionMission("DUTCH");
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal("Dutch_2", Map.selectedPin!.gameplayPinData.id);
        GoBack();
        WaitForPage(MapPageNames.Map);

        // the pin from which the player had returned to the city must no longer be marked
        Assert.False(previousPin.pinReferences.cityImage.Object.Parent!.IsActiveSelf);
    }

    [Fact]
    public void Full_storage_blocks_the_entry_to_Big_5_auctions()
    {
        StartInCity();
        var inventory = Player.playerInventory;
        var limit = inventory.itemsLimitCount;
        inventory.itemsLimitCount -= inventory.GetEmptySpaces();
        HelperCore.GoToMapPin("AllBigFives", skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
        var panel = World.Scenes.Find<AllBig5PreAuctionView>()!;
        Assert.False(panel.enterByAdButton!.Object.IsActiveSelf);
        Press(panel.enterAuctionButtons[0]);
        RunUntilPopupOpens(MapPageNames.InventoryFullBig5);
        inventory.itemsLimitCount = limit;
    }

    [Fact]
    public void Discount_ad_button_is_disabled_until_the_next_ad_is_available()
    {
        StartInCity();
        var ad = GameData.AdsState.GetRewardedAdState(AdLocationIds.AuctionEntryDiscount)!;
        (ad.stock, ad.resetDateTime) = (0, HelperCore.GetCurrentDailyResetDate());
        ad.nextAvailableOn = ad.resetDateTime;
        HelperCore.GoToMapPin("Auction_Core_1", skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
        var button = World.Scenes.FindAll<AdCostButtonUI>().Single();
        Assert.False(button.costButtonUI.buttonUI.button.IsInteractable);
        Assert.True(button.Object.GetInBranch<NoAdsAvailableTagComponent>()!.clockAvailableTag.IsActiveInHierarchy);
        ad.nextAvailableOn = GameTimeController.GetServerCurrentTime();
        RunUntil(() => button.costButtonUI.buttonUI.button.IsInteractable);
    }
}
