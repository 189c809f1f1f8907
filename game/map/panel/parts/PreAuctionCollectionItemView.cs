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

        // the card is grey while the player doesn't have the item
        var greyEffect = materialController;
        if (hasItemPlaced)
            greyEffect.Undo();
        else
            greyEffect.SetMaterial();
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
            view.uiItemCard = BuildCard(root, size);
            view.materialController = view.uiItemCard.Object.Add<OverrideMaterialController>();
            view.checkMark = AddHiddenIcon(root, "check_circle", size: 26, Anchor.TopRight, offset: new(5, 5));
            view.increaseDropIcon = AddHiddenIcon(root, "up", size: 24, Anchor.TopLeft, offset: new(-4, 4));
            view.itemInfoButton = BuildInfoButton(root, view.TriggerItemInfo);
        });
    }

    /// <summary>Builds the item's card. All cards are built with the same size, so this one is scaled.</summary>
    static UIItemCard BuildCard(SceneObject parent, float size)
    {
        var card = parent.AddItemCardWithoutText();
        card.PinAt(Anchor.Centre, size: new(ItemCardFactory.CardWithoutTextSideLength));
        card.Object.LocalScale = new(size / ItemCardFactory.CardWithoutTextSideLength);
        return card;
    }

    static SceneObject AddHiddenIcon(SceneObject parent, string name, float size, Vector2 corner, Vector2 offset)
    {
        var icon = parent.AddIcon(name, size).Object.PinAt(corner, size: new(size), offset);
        icon.SetActive(false);
        return icon;
    }

    /// <summary>Builds an invisible button that covers the whole picture.</summary>
    static SceneObject BuildInfoButton(SceneObject parent, Action onClick)
    {
        var area = parent.AddChild("info").FillParent();
        area.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        area.Add<Button>(button => button.Clicked.Add(onClick)).AddClickSound();
        return area;
    }
}
