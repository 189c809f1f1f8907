namespace Tests.Game.Map;

/// <summary>Tests links that lead to the map, for a player who has seen the map before.</summary>
public sealed class MapLinkTests() : MapGameTest(SamplePlayerProgress.Full)
{
    /// <summary>Gives the player a mission to take part in certain auctions, and follows its link to the map.</summary>
    /// <param name="investment">How much the auctions must cost; null if this doesn't matter.</param>
    void FollowAuctionMission(MapPinType pinType, InvestmentType? investment = null)
    {
        Player.playerMission.type = MissionType.PLAY_AUCTION_TYPE_X;
        Player.playerMission.@params = investment is null ? [$"{pinType}"] : [$"{pinType}", $"{investment}"];
        Player.playerMission.temporaryPin = "";
        Player.playerMission.CreateMission()!.GoTo();
        WaitForPage(MapPageNames.AuctionInfo);
    }

    [Fact]
    public void Map_links_lead_to_pins_unlocked_since_the_last_visit()
    {
        StartInCity();

        // opens the map for the first time at a low level and with an empty album, so that most pins are locked
        var album = GameData.Catalog;
        var fullAlbum = album.catalogSaveData;
        var highLevel = Player.playerStatus.level;
        album.catalogSaveData = [];
        Player.playerStatus.level = 5;
        OpenMap();
        ReturnToCity();

        // fills the album, which unlocks the pins of collections; a link to the pin of the garage band must open its panel
        album.catalogSaveData = fullAlbum;
        WorldMap.Current.GoToPin(static pin => pin is { mapPinType: MapPinType.COLLECTION, trackingId: "garage_band" });
        WaitForPage(MapPageNames.AuctionInfo);
        ReturnToCity();

        // raises the level, which unlocks the pins with barn finds; a mission's link must lead to such a pin
        Player.playerStatus.level = highLevel;
        FollowAuctionMission(MapPinType.BARN_FIND);
        Assert.Equal(MapPinType.BARN_FIND, Map.selectedPin!.gameplayPinData.mapPinType);
    }

    [Fact]
    public void Mission_link_leads_to_an_auction_that_the_player_can_enter()
    {
        StartInCity();

        // the pins 10 to 16 have auctions with a high investment; of these pins, the player has bought only number 12
        foreach (var pinNumber in (int[])[10, 11, 13, 14, 15, 16])
            Player.mapPinsData.GetMapPinStateData($"Auction_Core_{pinNumber}")!.isBought = false;
        FollowAuctionMission(MapPinType.STORAGE, InvestmentType.HIGH);
        var highInvestmentPin = Map.selectedPin!;
        Assert.Equal("Auction_Core_12", highInvestmentPin.gameplayPinData.id);
        ReturnToCity();

        // of the three Dutch auctions, the player can enter only the second one now
        Player.playerGameplayData.SetAuctionData([CreateUsedUpEntries("dutch_1"), CreateUsedUpEntries("dutch_3")]);
        FollowAuctionMission(MapPinType.DUTCH);
        Assert.Equal("Dutch_2", Map.selectedPin!.gameplayPinData.id);
        GoBack();
        WaitForPage(MapPageNames.Map);
        AssertHidesCityPicture(highInvestmentPin);
    }

    /// <summary>Checks that a pin doesn't show the picture of its city any more, which is only visible while the pin's panel is open.</summary>
    static void AssertHidesCityPicture(BaseGameplayPin pin)
    {
        var pictureFrame = pin.pinReferences.cityImage.Object.Parent!;
        Assert.False(pictureFrame.IsActiveSelf);
    }

    /// <summary>Returns the record of a player who has used all three entries to an auction, and must wait an hour for the next one.</summary>
    static AuctionData CreateUsedUpEntries(string auctionId) => new()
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

        // the panel must offer no entry for an ad, and its button for entering must open a popup about the full storage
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

        // the player has watched all of today's ads, so the next one is available when the next day begins
        var ads = GameData.AdsState.GetRewardedAdState(AdLocationIds.AuctionEntryDiscount)!;
        ads.stock = 0;
        ads.resetDateTime = HelperCore.GetCurrentDailyResetDate();
        ads.nextAvailableOn = ads.resetDateTime;

        // the button for the ad must be disabled, and show the time until the next ad
        GoDirectlyToPin("Auction_Core_1");
        var adButton = World.Scenes.FindAll<AdCostButtonUI>().Single();
        Assert.False(adButton.costButtonUI.buttonUI.button.IsInteractable);
        Assert.True(adButton.Object.GetInBranch<NoAdsAvailableTagComponent>()!.clockAvailableTag.IsActiveInHierarchy);

        // makes the next ad available now; the button must be enabled while the panel stays open
        ads.nextAvailableOn = GameTimeController.GetServerCurrentTime();
        RunUntil(() => adButton.costButtonUI.buttonUI.button.IsInteractable);
    }
}
