namespace Tests.Game.Map;

/// <summary>Tests links that lead to the map, for a player who has seen the map before.</summary>
public sealed class MapLinkTests() : MapGameTest(SamplePlayerProgress.Full)
{
    /// <summary>Gives the player a mission to take part in certain auctions, and follows its link to the map.</summary>
    /// <param name="auctionType">The type of the map pin, and optionally its investment type.</param>
    void FollowAuctionMission(params string[] auctionType)
    {
        Player.playerMission.type = MissionType.PLAY_AUCTION_TYPE_X;
        Player.playerMission.@params = auctionType;
        Player.playerMission.temporaryPin = "";
        Player.playerMission.CreateMission()!.GoTo();
        WaitForPage(MapPageNames.AuctionInfo);
    }

    [Fact]
    public void Map_links_lead_to_pins_unlocked_since_the_last_visit()
    {
        StartInCity();

        // opens the map as a beginner without any items, so that most of its pins are hidden
        var catalog = GameData.Catalog;
        var catalogItems = catalog.catalogSaveData;
        var level = Player.playerStatus.level;
        catalog.catalogSaveData = [];
        Player.playerStatus.level = 5;
        OpenMap();
        ReturnToCity();

        // the items unlock the pin of a collection
        catalog.catalogSaveData = catalogItems;
        WorldMap.Current.GoToPin(static pin => pin is { mapPinType: MapPinType.COLLECTION, trackingId: "garage_band" });
        WaitForPage(MapPageNames.AuctionInfo);
        ReturnToCity();

        // the level unlocks the barn finds
        Player.playerStatus.level = level;
        FollowAuctionMission("BARN_FIND");
        Assert.Equal(MapPinType.BARN_FIND, Map.selectedPin!.gameplayPinData.mapPinType);
    }

    [Fact]
    public void Mission_link_leads_to_an_auction_that_the_player_can_enter()
    {
        StartInCity();

        // pins 10 to 16 have auctions of the highest investment type, and the player may only enter number 12
        foreach (var pinNumber in Enumerable.Range(10, 7).Except([12]))
            Player.mapPinsData.GetMapPinStateData($"Auction_Core_{pinNumber}")!.isBought = false;
        FollowAuctionMission("STORAGE", "HIGH");
        var storagePin = Map.selectedPin!;
        Assert.Equal("Auction_Core_12", storagePin.gameplayPinData.id);
        ReturnToCity();

        // the first and the third Dutch auction have a waiting time
        Player.playerGameplayData.SetAuctionData([CreateWaitingTime("dutch_1"), CreateWaitingTime("dutch_3")]);
        FollowAuctionMission("DUTCH");
        Assert.Equal("Dutch_2", Map.selectedPin!.gameplayPinData.id);
        GoBack();
        WaitForPage(MapPageNames.Map);

        // the pin from which the player had returned to the city must no longer be marked
        Assert.False(storagePin.pinReferences.cityImage.Object.Parent!.IsActiveSelf);
    }

    static AuctionData CreateWaitingTime(string auctionId) => new()
    {
        auctionId = auctionId,
        numEntries = 3,
        endDateTime = GameTimeController.GetServerCurrentTime().AddHours(1),
    };

    [Fact]
    public void Full_storage_blocks_the_entry_to_Big_5_auctions()
    {
        StartInCity();

        // lowers the limit of the storage, so that it has no free place
        var inventory = Player.playerInventory;
        var limit = inventory.itemsLimitCount;
        inventory.itemsLimitCount -= inventory.GetEmptySpaces();

        // the panel must offer no ad, and its button must open a popup about the full storage
        GoDirectlyToPin("AllBigFives");
        var panel = World.Scenes.Find<AllBig5PreAuctionView>()!;
        Assert.False(panel.enterByAdButton!.Object.IsActiveSelf);
        Press(panel.enterAuctionButtons[0]);
        RunUntilPopupOpens(MapPageNames.InventoryFullBig5);

        // the player's data must be the same as on the server when the test ends
        inventory.itemsLimitCount = limit;
    }

    [Fact]
    public void Discount_ad_button_is_disabled_until_the_next_ad_is_available()
    {
        StartInCity();

        // the player has watched all ads of today
        var ad = GameData.AdsState.GetRewardedAdState(AdLocationIds.AuctionEntryDiscount)!;
        ad.stock = 0;
        ad.resetDateTime = HelperCore.GetCurrentDailyResetDate();
        ad.nextAvailableOn = ad.resetDateTime;

        // the button for the ad must be disabled, and show when the next ad is available
        GoDirectlyToPin("Auction_Core_1");
        var button = World.Scenes.FindAll<AdCostButtonUI>().Single();
        Assert.False(button.costButtonUI.buttonUI.button.IsInteractable);
        Assert.True(button.Object.GetInBranch<NoAdsAvailableTagComponent>()!.clockAvailableTag.IsActiveInHierarchy);

        // the open panel must notice when the next ad is available
        ad.nextAvailableOn = GameTimeController.GetServerCurrentTime();
        RunUntil(() => button.costButtonUI.buttonUI.button.IsInteractable);
    }
}
