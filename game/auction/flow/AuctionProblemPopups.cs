namespace Vantor.UI;

/// <summary>Popups that tell the player what happened to an auction after a connection problem.</summary>
static class AuctionProblemPopups
{
    public const string NotEntered = "IN_AUCTION_NOT_ENTERED", Unsettled = "IN_AUCTION_UNSETTLED",
        Settled = "IN_AUCTION_SETTLED", Unknown = "IN_AUCTION_UNKNOWN", Left = "IN_AUCTION_LEFT";

    /// <summary>The priority of these popups in the queue. It puts them before popups that celebrate something.</summary>
    const int Priority = 5;

    public static void Register(World world)
    {
        Add(NotEntered, "not_entered", "character_jarrod-neutral-lodger");
        // the picture shows a loaded truck
        Add(Unsettled, "unsettled", "pickup_city");
        // the picture shows an empty truck
        Add(Settled, "settled", "pickup_haul");
        Add(Unknown, "unknown_auction", "character_jarrod-thoughtful-lodger");
        Add(Left, "left_auction", "character_jarrod-neutral-lodger");

        void Add(string page, string key, string picture) =>
            ScenePages.Add(world, new(page, canvas => Build(canvas, page, key, picture)) { IsPopup = true, Queue = (QueuedPageKind.Important, Priority) });
    }

    static UIPage Build(SceneObject canvas, string page, string key, string picture)
    {
        var popup = canvas.Child(key).FillParent().Dialog(new(Texts.Auction, key + "_title"), panel =>
        {
            panel.Emblem(Icons.Portrait(picture), 150);
            panel.Message(new LocalizedText(Texts.Auction, key + "_text"));
            panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), Close).PressOnEnter();
        }, close: Close).AsPage(page);
        if (page == Settled)
            popup.onExitPage.Add(static () => DataContainers.Get<RuntimeGameplayScriptable>().Data.hasUnreadArrival = false);
        return popup;
    }

    static void Close() => Send(new TriggerClosePopup());
}
