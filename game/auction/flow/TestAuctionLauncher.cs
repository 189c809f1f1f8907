namespace Vantor;

/// <summary>
/// Starts an auction for testing as soon as the city is loaded. If the game sends the staff key, the server doesn't check the player's level and charges no
/// entry fee.
/// </summary>
public sealed record TestAuctionLauncher
{
    public string AuctionId { get; init; } = "";

    /// <summary>The id of the scene in which the auction takes place. Empty chooses one of the auction's own scenes at random.</summary>
    public string AuctionPlaceId { get; init; } = "";

    /// <summary>
    /// The number of the opening animation. It selects both the lock's animation and the camera's flight into the storage unit; -1 chooses them at random.
    /// </summary>
    public int OpeningAnimationIndex { get; init; } = -1;

    /// <summary>True lets the player only look at the storage units, without bidding.</summary>
    public bool IsBiddingDisabled { get; init; }

    public void EnterAuctionWhenCityLoads()
    {
        if (AuctionId.Length > 0)
            EventManager.Instance.AddListenerOnce<OnEndLoadGameSystems>(_ => EnterAuction());
    }

    void EnterAuction()
    {
        var allAuctions = GameData.Get<DatabaseAuctionsScriptable>();
        var auction = allAuctions.GetAuctionById(AuctionId);
        if (auction is null)
        {
            var auctionIds = allAuctions.auctions.Select(static known => known.id);
            Log.Error($"There is no auction \"{AuctionId}\". There are: {string.Join(", ", auctionIds)}");
            return;
        }

        var gameplay = GameData.Gameplay;
        gameplay.playingThroughTool = true;
        gameplay.forcedSceneId = AuctionPlaceId;
        gameplay.forceAuctionAnimations = OpeningAnimationIndex;
        gameplay.viewMode = IsBiddingDisabled;
        EventManager.Instance.AddListenerOnce<OnHaulChoiceFinished>(_ => ResetTestSettings(gameplay));
        Send(new OnAuctionEnterButtonPressed(AuctionId, auction, hasDiscount: false, paymentCurrency: ""));
    }

    /// <summary>Lets the next auction run as usual. The game has already reset playingThroughTool when the player entered this one.</summary>
    static void ResetTestSettings(RuntimeGameplayData gameplay)
    {
        gameplay.forcedSceneId = "";
        gameplay.forceAuctionAnimations = -1;
        gameplay.viewMode = false;
    }
}
