namespace Vantor;

/// <summary>Asks the server for the lot of an auction, and tells it how the auction went.</summary>
public static class AuctionRequests
{
    const int FinishRepeats = 5;

    /// <summary>An entry may be paid although its answer was lost: a repeat brings the same lot for the same price.</summary>
    const int EntryRepeats = 2;

    /// <summary>The player has seen what he has paid for: the next entry into this auction is another one.</summary>
    public static void ForgetEntry(string auctionConfigId) => PlayerPrefs.SetString(GetEntryKey(auctionConfigId), "");

    /// <summary>The player has left after he had paid for this auction, and before he saw it.</summary>
    public static bool IsPaid(AuctionData? use) => use?.paidEntry is { Length: > 0 } paid && paid == PlayerPrefs.GetString(GetEntryKey(use.auctionId));

    static string GetEntryKey(string auctionConfigId) => $"entry_{SaveGameController.UserID}_{auctionConfigId}";

    /// <param name="hasDiscount">The entry is paid in part by an ad.</param>
    /// <param name="isAdmin">The staff's key goes along, if there is one.</param>
    public static Task<WebResult<AuctionUnitsData>> GetAuction(string auctionConfigId, string pinConfigId, TutorialStageType currentFtue, bool hasDiscount, string paymentCurrency, bool isAdmin = false)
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

    /// <param name="targetId">For a kick the number of the unit.</param>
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

    /// <param name="isCarOnItsWay">The items come to the storage only when the car has brought them home.</param>
    public static APIWebRequestBase FinishAuction(FinishAuctionRequest report, bool isCarOnItsWay)
    {
        var updates = new GameUpdateSettings();
        if (isCarOnItsWay)
            updates.Keep(GameUpdateType.Inventory);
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
