namespace Vantor.UI;

/// <summary>The cell of one item in a list or a slot. In a list, a cell gets its card only when the player scrolls near it.</summary>
public class ItemCell : Component, IClickable, IPressable, IHoverable
{
    const float PressedScale = 0.95f, HoveredScale = 1.04f;

    public DraggableItem? draggableItem;

    /// <summary>The card that shows the item. Null while the cell has no card, for example because it hasn't been visible yet.</summary>
    public UIItemCard? itemUI;
    public SceneObject? lightBox;

    /// <summary>True to show a check mark when the cell is selected.</summary>
    public bool useSelectImageFeedback;
    public SceneObject? checkImageFeedback;
    public CanvasGroupTransition? canvasGroupFeedback;

    /// <summary>True to enlarge the cell when it is selected.</summary>
    public bool useChangeSizeFeedback;
    public ScaleTransition? sizeFeedback;
    public CallbackList<RuntimeItemData> OnSetItemEvent = new();

    /// <summary>The template from which the cell's card is created when the cell becomes visible. Null if the cell always has its card.</summary>
    public PooledTemplate<ItemCellContent>? contentPrefab;

    /// <summary>The template from which this cell itself was created.</summary>
    public PooledTemplate<ItemCell>? prefab { get; private set; }

    ItemCellContent? content;
    RuntimeSortFilterData? rejectingFilters;

    /// <summary>True if the card marks the item as important.</summary>
    bool showAlert;

    /// <summary>True if the card shows the price of a clean, undamaged item.</summary>
    bool useFullPrice;
    bool isSelected, isGreyed, isDisabled;

    public RuntimeItemData? runtimeItemData { get; private set; }

    public static ItemCell Create(PooledTemplate<ItemCell> template, SceneObject parent)
    {
        var cell = template.Take(parent);
        cell.prefab = template;
        return cell;
    }

    /// <summary>Shows an item. The task ends when the item's pictures are loaded.</summary>
    public async Task SetItem(RuntimeItemData item, bool showAlert = false, bool useFullPrice = false)
    {
        runtimeItemData = item;
        this.showAlert = showAlert;
        this.useFullPrice = useFullPrice;

        // a cell without a card shows the item as soon as it gets one
        if (itemUI is not null)
            await ShowItem();
        OnSetItemEvent.Invoke(item);
    }

    /// <summary>Shows the item on the cell's card. The task ends when the item's pictures are loaded.</summary>
    Task ShowItem()
    {
        var loading = itemUI!.Fill(runtimeItemData!, showAlert, useFullPrice);
        itemUI.SetGreyed(isGreyed);
        ShowReasonForRejection();
        UpdateDetailsButton();
        ShowSelection();

        // some cards have a panel that says, for example, what a workshop would do with the item
        var infoPanel = content.NullIfDestroyed()?.infoPanel;
        infoPanel?.ShowForCell(this);
        ShowStackSize();
        return loading;
    }

    /// <summary>Creates the cell's card, or returns it to the pool. Does nothing if the cell always has its card.</summary>
    public void SetContentVisible(bool isShown)
    {
        if (contentPrefab is null)
            return;

        var isAlreadyShown = content.NullIfDestroyed() is not null;
        if (isShown && !isAlreadyShown)
            CreateCard(contentPrefab);
        else if (!isShown && isAlreadyShown)
            ReturnCard(contentPrefab);
    }

    void ReturnCard(PooledTemplate<ItemCellContent> template)
    {
        template.Return(content!);
        content = null;
        itemUI = null;
        lightBox = null;
    }

    /// <summary>Takes a card from the pool and shows the item on it.</summary>
    void CreateCard(PooledTemplate<ItemCellContent> template)
    {
        content = template.Take(Object);
        itemUI = content.itemCard;
        lightBox = content.selectionFrame;
        content.Object.LocalScale = Vector3.One;
        FitContent();
        if (runtimeItemData is not null)
            ShowItem().Forget();
    }

    internal StackingProperties PropertiesForStacking =>
        new(runtimeItemData!.itemConfigId, runtimeItemData.state, runtimeItemData.appraisalStatus, runtimeItemData.price, isGreyed);

    /// <summary>The cell's index in the order of the list. It stays the same while the cell is dragged or lies in a slot.</summary>
    public int OrderIndex { get; set; }

    /// <summary>The cell's position in the list, counted from 0. All cells of a stack have the same position.</summary>
    internal int VisiblePosition { get; set; }

    /// <summary>The cell's <see cref="VisiblePosition"/> when the list was last arranged. Null if the cell has left the list since then.</summary>
    internal int? LastVisiblePosition { get; set; }

    /// <summary>Lets the cell slide to its new position in the list. Only does so if the cell has moved by one place.</summary>
    /// <param name="oldPositionOffset">The cell's old position, relative to the new one.</param>
    internal void AnimateMove(Vector2 oldPositionOffset)
    {
        // null if the cell is new in the list
        var movedPlaces = VisiblePosition - LastVisiblePosition;
        LastVisiblePosition = VisiblePosition;

        var card = content.NullIfDestroyed();
        var hasMovedByOnePlace = movedPlaces is 1 or -1;
        if (hasMovedByOnePlace && card is not null)
            ListReorderAnimation.SlideItemFromOffset(card.Object, oldPositionOffset);
    }

    /// <summary>The number of identical items that are stacked on this cell's place, including the cell's own item.</summary>
    public int StackSize { get; internal set; } = 1;

    internal void ShowStackSize() => content.NullIfDestroyed()?.ShowStackSize(StackSize);

    /// <summary>Scales the card to the size of the cell.</summary>
    public void FitContent()
    {
        if (content is null)
            return;

        var ratio = Rect.Size / content.Rect.SizeDelta;
        content.Object.LocalScale = new Vector3(MathF.Min(ratio.X, ratio.Y));
    }

    void IClickable.OnClick(Pointer pointer)
    {
        // if the cell has just moved here, the player may have wanted to tap the one that was here before
        var hasJustMoved = ListReorderAnimation.BlocksTapsOn(content.NullIfDestroyed()?.Object);
        if (!hasJustMoved)
            OnClick();
    }

    public void OnClick() => Send(new OnItemCellClicked(this));

    void IPressable.OnPress(Pointer pointer)
    {
        Object.LocalScale = new Vector3(PressedScale);
        draggableItem?.OnPointerDown(pointer);
    }

    void IHoverable.OnHover(bool isOver) => SetScale(isOver ? HoveredScale : 1);

    /// <summary>Sets the cell's scale, unless it is being dragged.</summary>
    void SetScale(float scale)
    {
        if (draggableItem is not { IsBeingMoved: true })
            Object.LocalScale = new Vector3(scale);
    }

    void IPressable.OnRelease(Pointer pointer, bool cancelled)
    {
        SetScale(1);
        draggableItem?.OnPointerUp();
    }

    public void SetSelected(bool selected)
    {
        isSelected = selected;
        ShowSelection();
        if (useChangeSizeFeedback)
            sizeFeedback?.DoTween(selected);
    }

    /// <summary>Shows the frame around a selected card, and its check mark if the cell uses one.</summary>
    void ShowSelection()
    {
        lightBox?.SetActive(isSelected);
        if (useSelectImageFeedback)
            checkImageFeedback?.SetActive(isSelected);
    }

    public void SetTransparent(bool transparent)
    {
        var isOpaque = !transparent;
        canvasGroupFeedback?.DoTween(isOpaque);
    }

    /// <summary>Shows the item in grey and prevents dragging it. If filters are given, a label says why they reject the item.</summary>
    public void DisableItem(RuntimeSortFilterData? sortFilterData) => SetUsable(isUsable: false, sortFilterData);

    /// <summary>Makes the item usable again after <see cref="DisableItem"/>.</summary>
    public void EnableItem() => SetUsable(isUsable: true, rejectingFilters: null);

    /// <summary>Sets whether the player can drag the item. An item that can't be used is grey and has no button for its details.</summary>
    /// <param name="rejectingFilters">The filters that reject the item. The card shows the reason. Null to show none.</param>
    void SetUsable(bool isUsable, RuntimeSortFilterData? rejectingFilters)
    {
        isDisabled = !isUsable;
        this.rejectingFilters = rejectingFilters;

        draggableItem?.canDrag = isUsable;
        SetGreyed(!isUsable);
        UpdateDetailsButton();
        ShowReasonForRejection();
    }

    /// <summary>Shows a label on the card that says why the filters reject the item. Hides the label if there are no such filters.</summary>
    void ShowReasonForRejection() => itemUI?.SetSorterData(rejectingFilters);

    /// <summary>Shows the item in colour if <paramref name="enable"/> is true, and in grey otherwise.</summary>
    public void ToggleMaterialState(bool enable) => SetGreyed(!enable);

    void SetGreyed(bool isGreyed)
    {
        this.isGreyed = isGreyed;
        itemUI?.SetGreyed(isGreyed);
    }

    /// <summary>Shows the button that opens the item's details, or hides it while the cell is disabled or lies in a slot.</summary>
    public void UpdateDetailsButton()
    {
        var isInSlot = draggableItem?.currentSlot is not null;
        itemUI?.itemInfoButton?.SetActive(!isDisabled && !isInSlot);
    }

    /// <summary>The properties that must be equal for items to be stacked.</summary>
    internal readonly record struct StackingProperties(string ItemConfigId, ItemState State, AppraisalStatus Appraisal, int Price, bool IsGreyed);
}

/// <summary>
/// The visible part of a cell: an item card and its effects. It returns to a pool when the cell is hidden in a stack, or when a long list has too many cards.
/// </summary>
public class ItemCellContent : Component
{
    public UIItemCard itemCard = null!;
    public SceneObject selectionFrame = null!;

    /// <summary>The panel on the card with information about the item, for example what a workshop would do with it. Null if there is none.</summary>
    public ItemInfoView? infoPanel;

    /// <summary>How far each card of a stack is turned and moved against the one before it.</summary>
    const float StackDegrees = 2.6f, StackOffset = 2.5f;

    BoxGraphic[] cardsBelow = [];
    Text? stackSizeText;
    int shownStackSize = 1;

    /// <summary>Shows the number of stacked items, and the edges of up to two more cards behind this one.</summary>
    public void ShowStackSize(int count)
    {
        var isStack = count > 1;
        if (isStack && stackSizeText is null)
        {
            cardsBelow = [AddCardBelow(depth: 1), AddCardBelow(depth: 2)];
            stackSizeText = AddCountBadge();
        }

        ShowCardsBelow(visibleCount: count - 1);
        var badge = stackSizeText?.Object.Parent;
        badge?.SetActive(isStack);

        var hasNewText = isStack && count != shownStackSize;
        if (hasNewText)
            stackSizeText!.Content = $"×{count}";
        shownStackSize = count;
    }

    void ShowCardsBelow(int visibleCount)
    {
        for (var index = 0; index < cardsBelow.Length; index++)
        {
            cardsBelow[index].Object.SetActive(index < visibleCount);
            cardsBelow[index].Style = itemCard.shapeBackground!.Style;
        }
    }

    /// <summary>Adds an empty card behind this one. It is moved and turned a little, so that its edges are visible.</summary>
    BoxGraphic AddCardBelow(int depth)
    {
        var lowerCard = Object.AddChild("below").PinAt(Anchor.Centre, size: ItemCardFactory.SmallCardSize);
        lowerCard.SetAsFirstSibling();
        lowerCard.Rect!.AnchoredPosition = new(StackOffset * depth);
        lowerCard.LocalEulerAngles = new(0, 0, -StackDegrees * depth);
        return lowerCard.AddBackground(itemCard.shapeBackground!.Style);
    }

    Text AddCountBadge()
    {
        var badge = itemCard.itemBackground!.Object.AddChild("count").PinAt(Anchor.Bottom, size: new(44, 24), offset: new(0, -4));
        badge.AddBackground(Theme.Badge with { FillColour = Theme.DarkBrown });
        var text = badge.AddEmptyText(Theme.TextOnGlass with { FontSize = 16, MinFontSize = 10, Wraps = false });
        text.FillParent();
        return text;
    }
}
