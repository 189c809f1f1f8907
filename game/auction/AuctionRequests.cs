namespace Vantor;

/// <summary>The requests that open an auction, buy power-ups in it and report its result.</summary>
public static class AuctionRequests
{
    const int FinishRepeats = 5;

    /// <summary>How often a failed entry request is repeated. A repeated request returns the same units and isn't charged again.</summary>
    const int EntryRepeats = 2;

    /// <summary>Forgets the paid entry once the player has seen the units. The next entry into this auction is then a new one.</summary>
    public static void ClearPaidEntry(string auctionConfigId) => PlayerPrefs.SetString(GetEntryKey(auctionConfigId), "");

    /// <summary>Checks whether the player has paid for this auction but left before seeing it.</summary>
    public static bool HasPaidEntry(AuctionData? use) => use?.paidEntry is { Length: > 0 } paid && paid == PlayerPrefs.GetString(GetEntryKey(use.auctionId));

    static string GetEntryKey(string auctionConfigId) => $"entry_{SaveGameController.UserID}_{auctionConfigId}";

    /// <param name="hasDiscount">True if the player has watched an ad to pay less.</param>
    /// <param name="isAdmin">True adds the staff's key to the request, if there is one.</param>
    public static Task<WebResult<AuctionUnitsData>> GetAuction(string auctionConfigId, string pinConfigId,
        TutorialStageType currentFtue, bool hasDiscount, string paymentCurrency, bool isAdmin = false)
    {
        var request = new GetAPIWebRequest(EndpointType.GetAuction) { canFail = true, canFailAutoRetriesCount = EntryRepeats };
        request.AddHeader(nameof(GetAuctionRequest.auctionConfigId), auctionConfigId);
        request.AddHeader(nameof(GetAuctionRequest.pinConfigId), pinConfigId);
        request.AddHeader(nameof(GetAuctionRequest.ftue), currentFtue.ToString());
        request.AddHeader(nameof(GetAuctionRequest.viewAd), hasDiscount.ToString());
        if (!string.IsNullOrEmpty(paymentCurrency))
            request.AddHeader(nameof(GetAuctionRequest.paymentCurrency), paymentCurrency);
        if (PlayerPrefs.GetString(GetEntryKey(auctionConfigId)) is not { Length: > 0 } entry)
            PlayerPrefs.SetString(GetEntryKey(auctionConfigId), entry = Guid.NewGuid().ToString("N"));
        request.AddHeader(nameof(GetAuctionRequest.entryId), entry);
        if (isAdmin && QATools.QAToolsRequests.IsStaff)
            request.AddHeader(RequestHeaders.StaffKey, QATools.QAToolsRequests.Key);
        return request.Request<AuctionUnitsData>();
    }

    /// <param name="targetId">For a kick and for another guess in the quiz, the index of the unit. Otherwise empty.</param>
    public static Task<WebResult<GameResponseBase>> BuyPowerUp(string powerUpId, string adControlId, string targetId, bool canFail)
    {
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.AdControl, new UpdateSettings());
        return new PostAPIWebRequest(EndpointType.PostBuyPowerUp)
        {
            Body = new BuyPowerUpRequest { powerUpId = powerUpId, adControlId = adControlId, targetId = targetId },
            canFail = canFail,
            gameUpdateSettings = updates,
        }.Request<GameResponseBase>();
    }

    /// <param name="isCarOnItsWay">True if the items are added to the storage only when the car arrives there.</param>
    public static APIWebRequestBase FinishAuction(FinishAuctionRequest report, bool isCarOnItsWay)
    {
        var updates = new GameUpdateSettings();
        if (isCarOnItsWay)
            updates.Delay(GameUpdateType.Inventory);
        return new PostAPIWebRequest(EndpointType.PostFinishAuction)
        {
            Body = report,
            canFail = true,
            canFailAutoRetriesCount = FinishRepeats,
            hasLoading = isCarOnItsWay,
            gameUpdateSettings = updates,
        };
    }
}
