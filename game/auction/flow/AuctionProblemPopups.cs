namespace Vantor.UI;

/// <summary>Popups that tell the player what happened to an auction after a problem, such as a lost connection or a closed game.</summary>
static class AuctionProblemPopups
{
    public const string EntryFailedPageName = "IN_AUCTION_NOT_ENTERED", ResultNotSentPage = "IN_AUCTION_UNSETTLED",
        ItemsArrivedPage = "IN_AUCTION_SETTLED", UnknownAuctionPage = "IN_AUCTION_UNKNOWN", AuctionAbandonedPage = "IN_AUCTION_LEFT";

    /// <summary>The priority of popups about auction problems. If several popups wait, these open before popups that celebrate something.</summary>
    const int QueuePriority = 5;

    public static void RegisterPopups(World world)
    {
        Add(EntryFailedPageName, "not_entered", "character_jarrod-neutral-lodger");
        // the picture "pickup_city" shows a loaded truck, because the won items are still on their way
        Add(ResultNotSentPage, "unsettled", "pickup_city");

        // the picture "pickup_haul" shows an empty truck, because the won items are already in the storage
        Add(ItemsArrivedPage, "settled", "pickup_haul");
        Add(UnknownAuctionPage, "unknown_auction", "character_jarrod-thoughtful-lodger");
        Add(AuctionAbandonedPage, "left_auction", "character_jarrod-neutral-lodger");

        void Add(string page, string key, string picture) =>
            ScenePages.AddPage(world,
                new(page, canvas => Build(canvas, page, key, picture)) { IsPopup = true, QueueSettings = (QueuedPageKind.Important, QueuePriority) });
    }

    static UIPage Build(SceneObject canvas, string page, string key, string picture)
    {
        var popup = canvas.AddChild(key).FillParent().AddDialog(new(TextTables.Auction, key + "_title"), panel =>
        {
            panel.AddEmblem(Icons.GetPortrait(picture), size: 150);
            panel.AddPopupMessage(new LocalizedText(TextTables.Auction, key + "_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), Close).PressOnEnterKey();
        }, close: Close).ConvertToPage(page);
        if (page == ItemsArrivedPage)
            popup.onExitPage.Add(static () => GameData.Gameplay.hasUnreadItemArrival = false);
        return popup;
    }

    static void Close() => Send(new TriggerClosePopup());
}
