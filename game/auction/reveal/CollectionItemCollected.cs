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
        return root.Add<CollectionItemCollected>(view =>
        {
            var window = root.AddChild("window").FillParent();
            window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            window.AddLightRays(Theme.Orange);
            view.uiItemCard = window.AddLargeItemCard();
            view.uiItemCard.PinAt(Anchor.Centre, size: ItemCardFactory.LargeCardSize, offset: new(0, Theme.SpacingL));
            window.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"), view.Close, width: 260).PressOnEnterKey()
                .PinAt(Anchor.Bottom, size: new(260, Theme.ButtonHeight), offset: new(0, Theme.SpacingS));
            var transition = window.AddFadeTransition();
            root.Add<UIPage>(page => page.transitions = [transition]).onEnterPage.Add(view.FillMenu);
        }).Object.Get<UIPage>()!;
    }

    public void FillMenu() =>
        Send(new TriggerShowDialog(CharacterType.JARROD, ExpressionType.SURPRISED, StringTables.Get(TextTables.Auction, DIALOG_COLLECTION_ITEM_AUCTION)));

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
