namespace Vantor;

/// <summary>Shows an item that can be won in an auction. A check mark shows that the player already has it.</summary>
public class PreAuctionCollectionItemView : Component
{
    public SceneObject checkMark = null!;

    /// <summary>Shows the item in grey if the player doesn't have it.</summary>
    public OverrideMaterialController materialController = null!;
    public UIItemCard uiItemCard = null!;
    public SceneObject increaseDropIcon = null!, itemInfoButton = null!;

    RuntimeItemData? runtimeItemData;

    /// <param name="isFound">True if the player already has the item, which a check mark shows.</param>
    /// <param name="isMoreLikely">True if the item is more likely at the moment, which an arrow shows.</param>
    public void ShowItem(string itemConfigId, bool isFound, bool isMoreLikely = false) =>
        ConfigureItem(BasePreAuctionView.CreateDisplayItem(itemConfigId), hasItemPlaced: isFound, increaseDrop: isMoreLikely);

    /// <param name="hasItemPlaced">True if the player already has the item.</param>
    /// <param name="increaseDrop">True if the item is more likely at the moment, which an arrow shows.</param>
    public void ConfigureItem(RuntimeItemData item, bool hasItemPlaced, bool increaseDrop)
    {
        runtimeItemData = item;
        uiItemCard.Fill(item, hideUnknownPrice: true).Forget();
        checkMark.SetActive(hasItemPlaced);
        increaseDropIcon.SetActive(increaseDrop && !hasItemPlaced);

        // an item that the player doesn't have looks locked
        if (hasItemPlaced)
            materialController.Undo();
        else
            materialController.SetMaterial();
    }

    public void SetShowInfoButton(bool shown) => itemInfoButton.SetActive(shown);

    public void TriggerItemInfo()
    {
        if (runtimeItemData is { } item)
            Send(new TriggerItemInfoRequest(item));
    }

    /// <summary>Builds the item's picture. A tap on it shows information about the item.</summary>
    public static PreAuctionCollectionItemView Build(SceneObject parent, float size)
    {
        var root = parent.AddChild("find").SetSize(size, size);
        return root.Add<PreAuctionCollectionItemView>(view =>
        {
            // all item cards have the same size, so this one is scaled
            view.uiItemCard = root.AddItemCardWithoutText();
            view.uiItemCard.PinAt(Anchor.Centre, size: new(ItemCardFactory.CardWithoutTextSideLength));
            view.uiItemCard.Object.LocalScale = new(size / ItemCardFactory.CardWithoutTextSideLength);

            // makes the card grey while the player doesn't have the item
            view.materialController = view.uiItemCard.Object.Add<OverrideMaterialController>();

            // the check mark of an item that the player has
            view.checkMark = root.AddIcon("check_circle", 26).Object.PinAt(Anchor.TopRight, size: new(26), offset: new(5, 5));
            view.checkMark.SetActive(false);

            // the arrow of an item that is more likely at the moment
            view.increaseDropIcon = root.AddIcon("up", 24).Object.PinAt(Anchor.TopLeft, size: new(24), offset: new(-4, 4));
            view.increaseDropIcon.SetActive(false);

            // an invisible button that covers the whole picture
            view.itemInfoButton = root.AddChild("info").FillParent();
            view.itemInfoButton.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
            view.itemInfoButton.Add<Button>(button => button.Clicked.Add(view.TriggerItemInfo)).AddClickSound();
        });
    }
}
