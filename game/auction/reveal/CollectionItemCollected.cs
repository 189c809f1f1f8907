namespace Vantor.UI;

/// <summary>The page that presents an item that belongs to a collection, with a comment from the auctioneer.</summary>
public class CollectionItemCollected : Component
{
    const string DIALOG_COLLECTION_ITEM_AUCTION = "dialog_collection_item_auction";

    public UIItemCard uiItemCard = null!;

    public RuntimeItemData? runtimeItemData { get; private set; }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("collection find").FillParent();
        var view = root.Add<CollectionItemCollected>();
        var window = root.AddChild("window").FillParent();
        view.BuildWindow(window);

        var transition = window.AddFadeTransition();
        var page = root.Add<UIPage>(page => page.transitions = [transition]);
        page.onEnterPage.Add(view.FillMenu);
        return page;
    }

    void BuildWindow(SceneObject window)
    {
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        window.AddLightRays(Theme.Orange);
        uiItemCard = window.AddLargeItemCard();
        uiItemCard.PinAt(Anchor.Centre, size: ItemCardFactory.LargeCardSize, offset: new(0, Theme.SpacingL));

        const float buttonWidth = 260;
        var collectButton = window.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"), Close, buttonWidth);
        collectButton.PressOnEnterKey();
        collectButton.PinAt(Anchor.Bottom, size: new(buttonWidth, Theme.ButtonHeight), offset: new(0, Theme.SpacingS));
    }

    /// <summary>Shows the auctioneer's comment.</summary>
    public void FillMenu()
    {
        var comment = StringTables.Get(TextTables.Auction, DIALOG_COLLECTION_ITEM_AUCTION);
        Send(new TriggerShowDialog(CharacterType.JARROD, ExpressionType.SURPRISED, comment));
    }

    public void SetItem(RuntimeItemData item)
    {
        runtimeItemData = item;
        uiItemCard.Fill(item, hideUnknownPrice: true).Forget();
    }

    public void Close()
    {
        uiItemCard.Dispose();
        Send(new OnCollectionItemCollectButtonClicked());
    }
}
