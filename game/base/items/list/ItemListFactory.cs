namespace Vantor.UI.Kit;

/// <summary>Creates lists of item cells, and the slots into which the cells are dragged.</summary>
public static class ItemListFactory
{
    /// <summary>The template of the default card in an item cell.</summary>
    static readonly PooledTemplate<ItemCellContent> defaultCellContentTemplate = CreateCellContentTemplate();

    /// <summary>The template of a card that shows the item's net worth instead of its price.</summary>
    public static readonly PooledTemplate<ItemCellContent> NetworthCellContentTemplate = CreateCellContentTemplate(showsNetworth: true);

    /// <summary>The template of a cell that can be tapped.</summary>
    public static readonly PooledTemplate<ItemCell> CellTemplate = new("cell", static parent => BuildCell(parent));

    /// <summary>The template of a cell that can also be dragged into slots.</summary>
    public static readonly PooledTemplate<ItemCell> DraggableCellTemplate = CreateDraggableCellTemplate<DraggableItem>();

    /// <summary>The template of a draggable cell with a button for the item's details.</summary>
    public static readonly PooledTemplate<ItemCell> DraggableCellWithDetailsTemplate =
        CreateDraggableCellTemplate<DraggableItem>(CreateCellContentTemplate(hasDetails: true));

    /// <summary>Creates the template of a card in an item cell.</summary>
    /// <param name="showsNetworth">True to show the item's net worth instead of its price.</param>
    /// <param name="hasDetails">True to add a button that opens the item's details.</param>
    /// <param name="infoPanelTemplate">The template of a panel with information about the item, for example what a workshop would do with it.</param>
    public static PooledTemplate<ItemCellContent> CreateCellContentTemplate(bool showsNetworth = false,
        bool hasDetails = false, PooledTemplate<ItemInfoView>? infoPanelTemplate = null) =>
        new("face", parent => BuildCellContent(parent, showsNetworth, hasDetails, infoPanelTemplate));

    static ItemCellContent BuildCellContent(SceneObject parent, bool showsNetworth, bool hasDetails, PooledTemplate<ItemInfoView>? infoPanelTemplate)
    {
        var face = parent.AddChild("face");
        face.Rect!.PlaceAtAnchor(new(0.5f), ItemCardFactory.SmallCardSize);
        var card = face.AddItemCard();
        card.useNWInsteadOfPrice = showsNetworth; // NW means net worth
        card.FillParent();

        var selectionFrame = AddHiddenSelectionFrame(card.Object);
        var infoPanel = infoPanelTemplate?.Take(card.Object);
        if (hasDetails)
            card.itemInfoButton = card.Object.AddDetailsButton(OpenDetails, centre: new(8, 12));

        return face.Add<ItemCellContent>(content =>
        {
            content.itemCard = card;
            content.selectionFrame = selectionFrame;
            content.infoPanel = infoPanel;
        });

        void OpenDetails() => Send(new TriggerItemInfoRequest(card.runtimeItemData!));
    }

    /// <summary>Adds a frame of light around a card or a slot.</summary>
    static SceneObject AddHiddenSelectionFrame(SceneObject parent)
    {
        var frame = parent.AddChild("light").FillParent(margin: -4);
        frame.AddBackground(Theme.SelectionFrame);
        frame.SetActive(false);
        return frame;
    }

    /// <summary>Creates the template of a cell that can be dragged into slots.</summary>
    /// <typeparam name="T">The component that handles dragging.</typeparam>
    /// <param name="cellContentTemplate">The template of the cell's card. Null for the default card.</param>
    public static PooledTemplate<ItemCell> CreateDraggableCellTemplate<T>(PooledTemplate<ItemCellContent>? cellContentTemplate = null)
        where T : DraggableItem, new() => new("draggable_cell", parent => BuildDraggableCell<T>(parent, cellContentTemplate));

    static ItemCell BuildDraggableCell<T>(SceneObject parent, PooledTemplate<ItemCellContent>? cellContentTemplate) where T : DraggableItem, new()
    {
        var cell = BuildCell(parent);
        if (cellContentTemplate is not null)
            cell.contentPrefab = cellContentTemplate;

        var dragElement = cell.Object.Add<DraggableElement>();
        cell.draggableItem = cell.Object.Add<T>(draggable =>
        {
            draggable.dragItem = dragElement;
            draggable.thisItem = cell;
        });

        // lets the cell become transparent while another one is dragged over it
        cell.canvasGroupFeedback = cell.Object.Add<CanvasGroupTransition>(static fade => fade.alphaRefs = [0.35f, 1]);
        return cell;
    }

    static ItemCell BuildCell(SceneObject parent)
    {
        var cell = parent.AddChild("cell");
        cell.Rect!.SizeDelta = ItemCardFactory.SmallCardSize;
        return cell.Add<ItemCell>(static itemCell => itemCell.contentPrefab = defaultCellContentTemplate);
    }

    /// <summary>Creates the button that opens an item's details, near the lower left corner of its cell.</summary>
    /// <param name="centre">The middle of the button, counted from this corner.</param>
    public static SceneObject AddDetailsButton(this SceneObject cell, Action onClick, Vector2 centre)
    {
        // the button itself is invisible, and larger than its disc, so that it is easy to tap
        const float buttonSize = Theme.MinTouchSize;
        var invisibleStyle = BoxStyle.Plain with { FillColour = Colour.Transparent };
        var button = cell.AddBoxButton(invisibleStyle, onClick, "details", buildContent: AddInfoDisc);

        var lowerLeftCorner = centre - new Vector2(buttonSize / 2);
        return button.AddClickSound().Object.PinAt(Anchor.BottomLeft, size: new(buttonSize), offset: lowerLeftCorner);
    }

    static void AddInfoDisc(SceneObject button)
    {
        var disc = button.AddChild("disc").PinAt(Anchor.Centre, size: new(24));
        disc.Add<BoxGraphic>(static shape => shape.Style = new() { FillColour = Theme.MutedBrown.WithAlpha(0.6f), CornerRadius = 12 });
        disc.AddIcon("info", 24).FillParent();
    }

    /// <summary>Creates a scroll area that arranges item cells in rows or columns.</summary>
    /// <param name="hasBar">True to add a scrollbar.</param>
    public static DraggableItemScrollView AddCellScrollView(this SceneObject parent, bool horizontal = false, bool hasBar = false, string name = "cells")
    {
        var view = parent.AddChild(name);
        view.Add<ClipMask>();

        // an invisible background, so that the player can also scroll between the cells
        view.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });

        var content = view.AddChild("content");
        var bar = hasBar ? view.AddScrollbar(horizontal) : null;
        var scroll = view.Add<ScrollView>(scroll =>
        {
            scroll.Content = content.Rect!;
            scroll.ScrollsHorizontally = horizontal;
            scroll.ScrollsVertically = !horizontal;
            scroll.Scrollbar = bar;
        });

        return view.Add<DraggableItemScrollView>(cellList =>
        {
            cellList.scrollRect = scroll;
            cellList.cellSize = ItemCardFactory.SmallCardSize;
        });
    }

    /// <summary>Creates a horizontal list whose cells can be dragged into slots.</summary>
    public static UIItemList AddDraggableItemList(this SceneObject parent, LocalizedText emptyText)
    {
        var cellList = parent.AddCellScrollView(horizontal: true);
        cellList.stacksIdenticalItems = true;

        var empty = parent.AddText(emptyText, Theme.Label with { FontSize = 18, Align = TextAlign.Centre });
        empty.FillParent(Theme.SpacingL);
        empty.Object.SetActive(false);

        return cellList.Object.Add<UIItemList>(list =>
        {
            list.itemPrefab = DraggableCellTemplate;
            list.optionalItemScrollView = cellList;
            list.emptySlotText = empty.Object;
        });
    }

    /// <summary>Creates a slot into which the player can drag the cell of one item.</summary>
    /// <param name="draggingParent">The parent of an item's cell while the player drags the cell. This parent must be drawn in front of all slots.</param>
    /// <param name="returnList">The list to which the cell returns when it leaves the slot.</param>
    public static SlotDropItem AddItemSlot(this SceneObject parent, SceneObject draggingParent, DraggableItemScrollView? returnList, string name = "slot")
    {
        var slot = parent.AddChild(name).SetFixedSize(ItemCardFactory.SmallCardSize.X, ItemCardFactory.SmallCardSize.Y);
        slot.Add<CachedUiLayer>();

        // an empty slot shows a plus sign, and an occupied one the cell of its item
        var background = slot.Add<BoxGraphic>(static shape => shape.Style = Theme.Slot);
        var plus = slot.AddIcon("plus_dark", 40);
        plus.PinAt(Anchor.Centre, size: new(40));
        var cellParent = slot.AddChild("held").FillParent();
        var dropHighlight = AddHiddenSelectionFrame(slot);

        var (removeButton, removeButtonTransition) = AddHiddenRemoveButton(slot);
        var slotButton = slot.Add<Button>();
        return slot.Add<SlotDropItem>(itemSlot =>
        {
            itemSlot.thisImage = background;
            itemSlot.hideImagesWhenOccupied = [plus];
            itemSlot.dropParent = cellParent;
            itemSlot.dropHighlight = dropHighlight;
            itemSlot.button = slotButton;
            itemSlot.SetRemoveButton(removeButton, removeButtonTransition);

            // the slot uses this template when it creates a cell itself
            itemSlot.SetDraggableItemPrefab(DraggableCellTemplate, itemInfoPrefab: null, draggingParent, returnList);
        });
    }

    /// <summary>Adds the button that takes the item out of the slot. The transition shows and hides it.</summary>
    static (Button Button, ScaleTransition Transition) AddHiddenRemoveButton(SceneObject slot)
    {
        var button = slot.AddCloseButton();
        button.PinAt(Anchor.TopRight, size: new(34, 36), offset: new(8, 8));
        var transition = button.Object.Add<ScaleTransition>(static scale => scale.movementTime = 0.2f);
        transition.SetState(false);
        return (button, transition);
    }
}
