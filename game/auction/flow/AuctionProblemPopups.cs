namespace Vantor.UI;

/// <summary>Popups that tell the player what happened to an auction after a problem, such as a lost connection or a closed game.</summary>
static class AuctionProblemPopups
{
    public const string EntryFailedPageName = "IN_AUCTION_NOT_ENTERED", ResultNotSentPage = "IN_AUCTION_UNSETTLED",
        ItemsArrivedPage = "IN_AUCTION_SETTLED", UnknownAuctionPage = "IN_AUCTION_UNKNOWN", AuctionAbandonedPage = "IN_AUCTION_LEFT";

    const string AuctioneerPicture = "character_jarrod-neutral-lodger", ThoughtfulAuctioneerPicture = "character_jarrod-thoughtful-lodger",
        LoadedTruckPicture = "pickup_city", EmptyTruckPicture = "pickup_haul";

    /// <summary>The priority of popups about auction problems. If several popups wait, these open before popups that celebrate something.</summary>
    const int QueuePriority = 5;

    public static void RegisterPopups(World world)
    {
        AddPopup(world, EntryFailedPageName, "not_entered", AuctioneerPicture);
        AddPopup(world, ResultNotSentPage, "unsettled", LoadedTruckPicture);
        AddPopup(world, ItemsArrivedPage, "settled", EmptyTruckPicture);
        AddPopup(world, UnknownAuctionPage, "unknown_auction", ThoughtfulAuctioneerPicture);
        AddPopup(world, AuctionAbandonedPage, "left_auction", AuctioneerPicture);
    }

    /// <param name="textKey">The start of the keys of the popup's texts. It is followed by "_title" or "_text".</param>
    static void AddPopup(World world, string pageName, string textKey, string picture)
    {
        var definition = new PageDefinition(pageName, canvas => Build(canvas, pageName, textKey, picture))
        {
            IsPopup = true,
            QueueSettings = (QueuedPageKind.Important, QueuePriority),
        };
        ScenePages.AddPage(world, definition);
    }

    static UIPage Build(SceneObject canvas, string pageName, string textKey, string picture)
    {
        var layer = canvas.AddChild(textKey).FillParent();
        var popup = layer.AddDialog(new(TextTables.Auction, textKey + "_title"), BuildContent, close: Close).ConvertToPage(pageName);

        // the player has now read that the items have arrived
        if (pageName == ItemsArrivedPage)
            popup.onExitPage.Add(static () => GameData.Gameplay.hasUnreadItemArrival = false);
        return popup;

        void BuildContent(SceneObject panel)
        {
            panel.AddEmblem(Icons.GetModelPicture(picture), size: 150);
            panel.AddPopupMessage(new LocalizedText(TextTables.Auction, textKey + "_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), Close).PressOnEnterKey();
        }
    }

    static void Close() => Send(new TriggerClosePopup());
}
