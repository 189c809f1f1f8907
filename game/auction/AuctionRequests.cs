namespace Vantor;

/// <summary>The requests that open an auction, buy power-ups in it and report its result.</summary>
public static class AuctionRequests
{
    const int MaxFinishRetries = 5;

    /// <summary>
    /// How often a failed request to enter an auction is repeated. The server recognises a repeated request and doesn't charge the player again.
    /// </summary>
    const int MaxEntryRetries = 2;

    /// <summary>Deletes the stored id of the player's paid entry into this auction. The next entry is then a new one, which must be paid again.</summary>
    public static void ForgetPaidEntry(string auctionConfigId) => PlayerPrefs.SetString(GetPaidEntryKey(auctionConfigId), "");

    /// <summary>Checks whether the player has paid for entering this auction, but left before its storage units were shown.</summary>
    public static bool HasUnusedPaidEntry(AuctionData? auction)
    {
        if (string.IsNullOrEmpty(auction?.paidEntry))
            return false;

        var storedId = PlayerPrefs.GetString(GetPaidEntryKey(auction.auctionId));
        return auction.paidEntry == storedId;
    }

    static string GetPaidEntryKey(string auctionConfigId) => $"entry_{SaveGameController.UserID}_{auctionConfigId}";

    /// <param name="hasDiscount">True if the player has watched an ad to pay less.</param>
    /// <param name="isAdmin">
    /// True if a staff tool opens the auction. If this device has a staff key, the player can then enter at any level and without paying.
    /// </param>
    public static Task<WebResult<AuctionUnitsData>> GetAuction(string auctionConfigId, string pinConfigId,
        TutorialStageType currentFtue, bool hasDiscount, string paymentCurrency, bool isAdmin = false)
    {
        var request = new GetAPIWebRequest(EndpointType.GetAuction) { canFail = true, canFailAutoRetriesCount = MaxEntryRetries };
        request.AddHeader(nameof(EnterAuctionRequest.auctionConfigId), auctionConfigId);
        request.AddHeader(nameof(EnterAuctionRequest.pinConfigId), pinConfigId);
        request.AddHeader(nameof(EnterAuctionRequest.ftue), currentFtue.ToString());
        request.AddHeader(nameof(EnterAuctionRequest.viewAd), hasDiscount.ToString());
        if (!string.IsNullOrEmpty(paymentCurrency))
            request.AddHeader(nameof(EnterAuctionRequest.paymentCurrency), paymentCurrency);

        // the server charges the player only once for the same entry id, so a repeated request is free
        request.AddHeader(nameof(EnterAuctionRequest.entryId), GetOrCreateEntryId(auctionConfigId));

        if (isAdmin && QATools.QAToolsRequests.IsStaff)
            request.AddHeader(RequestHeaderNames.StaffKey, QATools.QAToolsRequests.StaffKey);

        return request.Request<AuctionUnitsData>();
    }

    /// <summary>Returns the stored id of the player's entry into an auction, or stores a new one. The server charges the player once for each id.</summary>
    static string GetOrCreateEntryId(string auctionConfigId)
    {
        var key = GetPaidEntryKey(auctionConfigId);
        var storedId = PlayerPrefs.GetString(key);
        if (!string.IsNullOrEmpty(storedId))
            return storedId;

        var newId = Guid.NewGuid().ToString("N");
        PlayerPrefs.SetString(key, newId);
        return newId;
    }

    /// <summary>Uses a power-up, which is paid for on the server.</summary>
    /// <param name="adControlId">The place of the ad with which the player has paid. Empty if the player pays in another way.</param>
    /// <param name="targetId">The index of the current storage unit, if the effect of the power-up belongs to this unit. Otherwise empty.</param>
    public static Task<WebResult<GameResponseBase>> BuyPowerUp(string powerUpId, string adControlId, string targetId, bool canFail)
    {
        // the response also updates the state of the ads, because the player may have paid with one
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.AdControl, new UpdateSettings());
        return new PostAPIWebRequest(EndpointType.PostBuyPowerUp)
        {
            Body = new BuyPowerUpRequest { powerUpId = powerUpId, adControlId = adControlId, targetId = targetId },
            canFail = canFail,
            gameUpdateSettings = updates,
        }.Request<GameResponseBase>();
    }

    /// <summary>Creates the request that reports the result of an auction.</summary>
    /// <param name="isCarOnItsWay">True if the auction has just ended, so that its items are still on the way to the storage. False for the late report of an
    /// earlier auction.</param>
    public static APIWebRequestBase FinishAuction(FinishAuctionRequest report, bool isCarOnItsWay)
    {
        // adds the items to the storage only when the car arrives there
        var updates = new GameUpdateSettings();
        if (isCarOnItsWay)
            updates.DelayUpdates(GameUpdateType.Inventory);

        return new PostAPIWebRequest(EndpointType.PostFinishAuction)
        {
            Body = report,
            canFail = true,
            canFailAutoRetriesCount = MaxFinishRetries,
            gameUpdateSettings = updates,

            // the player doesn't wait for the late report of an earlier auction
            hasLoading = isCarOnItsWay,
        };
    }
}
