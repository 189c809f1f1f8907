namespace Vantor;

/// <summary>An auction to try out. It begins as soon as the city stands; the staff's key lets it past level and price.</summary>
public sealed record AuctionTrial
{
    public string Auction { get; init; } = "";

    /// <summary>Where it is held; else one of its own places is drawn.</summary>
    public string Place { get; init; } = "";

    /// <summary>The number of the way in which all locks are opened; -1 leaves it to chance.</summary>
    public int Lock { get; init; } = -1;

    /// <summary>Only walks through the units.</summary>
    public bool IsWalk { get; init; }

    public void Begin()
    {
        if (Auction.Length > 0)
            EventManager.Instance.AddListenerOnce<OnEndLoadGameSystems>(_ => Enter());
    }

    void Enter()
    {
        if (Containers.Get<DatabaseAuctionsScriptable>().GetAuctionById(Auction) is not { } auction)
        {
            Log.Error($"There is no auction \"{Auction}\". There are: {string.Join(", ", Containers.Get<DatabaseAuctionsScriptable>().auctions.Select(static one => one.id))}");
            return;
        }
        var gameplay = Containers.Get<RuntimeGameplayScriptable>().Data;
        gameplay.forcedSceneId = Place;
        gameplay.forceAuctionAnimations = Lock;
        gameplay.viewMode = IsWalk;
        gameplay.playingThroughTool = true;
        // whoever goes on to another one afterwards bids there as usual
        EventManager.Instance.AddListenerOnce<OnHaulChoiceFinished>(_ => (gameplay.forcedSceneId, gameplay.forceAuctionAnimations, gameplay.viewMode) = ("", -1, false));
        Send(new OnAuctionEnterButtonPressed(Auction, auction, hasDiscount: false, ""));
    }
}
