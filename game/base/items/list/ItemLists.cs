namespace Vantor.UI.Kit;

/// <summary>Creates lists of item cells, and the slots into which the cells are dragged.</summary>
public static class ItemLists
{
    /// <summary>The default card of item cells.</summary>
    static readonly Template<ItemFace> face = BuildFace();

    /// <summary>The default card, but with the item's net worth instead of its price.</summary>
    public static readonly Template<ItemFace> NetworthFace = BuildFace(showsNetworth: true);

    /// <param name="hasDetails">True to add a button that opens the item's details.</param>
    /// <param name="info">The template of a panel that says what a workshop would do with the item.</param>
    public static Template<ItemFace> BuildFace(bool showsNetworth = false, bool hasDetails = false, Template<ItemInfoView>? info = null) => new("face", parent =>
    {
        var home = parent.Child("face");
        home.Rect!.At(new(0.5f), ItemCards.CellSize);
        var card = home.ItemCard();
        card.useNWInsteadOfPrice = showsNetworth;
        card.Object.Filling();
        var lightBox = card.Object.Child("light");
        lightBox.Filling(-4);
        lightBox.Painted(Theme.Chosen);
        lightBox.SetActive(false);
        return home.Add<ItemFace>(one =>
        {
            one.card = card;
            one.lightBox = lightBox;
            one.info = info?.Take(card.Object);
            if (hasDetails)
                card.itemInfoButton = card.Object.Details(() => Send(new TriggerItemInfoRequest(card.runtimeItemData!)), new(8, 12));
        });
    });

    /// <summary>The template of a cell that can be tapped.</summary>
    public static readonly Template<ItemCell> Cell = new("cell", static parent => BuildCell(parent));

    /// <summary>The template of a cell that can also be dragged into slots.</summary>
    public static readonly Template<ItemCell> DraggableCell = DraggableCellOf<DraggableItem>();

    /// <summary>Creates the template of a draggable cell with another drag component.</summary>
    /// <param name="look">The template of its card. Null for the default one.</param>
    public static Template<ItemCell> DraggableCellOf<T>(Template<ItemFace>? look = null) where T : DraggableItem, new() => new("draggable_cell", parent =>
    {
        var cell = BuildCell(parent);
        cell.facePrefab = look ?? cell.facePrefab;
        var drag = cell.Object.Add<DragItem>();
        cell.draggableItem = cell.Object.Add<T>(one =>
        {
            one.dragItem = drag;
            one.thisItem = cell;
        });
        cell.canvasGroupFeedback = cell.Object.Add<CanvasGroupTransition>(static fade => fade.alphaRefs = [0.35f, 1]);
        return cell;
    });

    /// <summary>The template of a draggable cell with a button for the item's details.</summary>
    public static readonly Template<ItemCell> DetailedCell = DraggableCellOf<DraggableItem>(BuildFace(hasDetails: true));

    /// <summary>Creates the button for details near the lower left corner of a cell.</summary>
    public static SceneObject Details(this SceneObject cell, Action show, Vector2 centre)
    {
        var sign = cell.Pressable(BoxStyle.Plain with { Fill = Colour.Clear }, show, "details", static face =>
        {
            var disc = face.Child("disc").Pinned(new(0.5f), new(24));
            disc.Add<Shape>(static shape => shape.Style = new() { Fill = Theme.InkSoft.WithAlpha(0.6f), Radius = 12 });
            disc.Icon("info", 24).Object.Filling();
        });
        return sign.Heard().Object.Pinned(Vector2.Zero, new(Theme.Finger), centre - new Vector2(Theme.Finger / 2));
    }

    static ItemCell BuildCell(SceneObject parent)
    {
        var cell = parent.Child("cell");
        cell.Rect!.SizeDelta = ItemCards.CellSize;
        return cell.Add<ItemCell>(static one => one.facePrefab = face);
    }

    /// <summary>Creates a scroll area that arranges item cells in rows or columns.</summary>
    public static DraggableItemScrollView CellRoom(this SceneObject parent, bool horizontal = false, bool hasBar = false, string name = "cells")
    {
        var view = parent.Child(name);
        view.Add<Mask>();
        view.Add<Shape>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        var content = view.Child("content");
        var bar = hasBar ? view.Scrollbar(horizontal) : null;
        var scroll = view.Add<ScrollView>(scroll =>
        {
            scroll.Content = content.Rect!;
            scroll.Horizontal = horizontal;
            scroll.Vertical = !horizontal;
            scroll.Scrollbar = bar;
        });
        return view.Add<DraggableItemScrollView>(room =>
        {
            room.scrollRect = scroll;
            room.cellSize = ItemCards.CellSize;
        });
    }

    /// <summary>Creates a horizontal list whose cells can be dragged into slots.</summary>
    public static UIItemList DraggableItems(this SceneObject parent, LocalizedText emptyText)
    {
        var room = parent.CellRoom(horizontal: true);
        room.hasPiles = true;
        var empty = parent.Text(emptyText, Theme.Label with { Size = 18, Align = TextAlign.Centre });
        empty.Object.Filling(Theme.Wide);
        empty.Object.SetActive(false);
        return room.Object.Add<UIItemList>(list =>
        {
            list.itemPrefab = DraggableCell;
            list.optionalItemScrollView = room;
            list.emptySlotText = empty.Object;
        });
    }

    /// <summary>Creates a slot for one item.</summary>
    /// <param name="draggingParent">The parent of a cell while it is dragged. It must lie above all slots.</param>
    /// <param name="home">The list to which the item returns.</param>
    public static SlotDropItem ItemSlot(this SceneObject parent, SceneObject draggingParent, DraggableItemScrollView? home, string name = "slot")
    {
        var slot = parent.Child(name).Sized(ItemCards.CellSize.X, ItemCards.CellSize.Y);
        slot.Rect!.SizeDelta = ItemCards.CellSize;
        slot.Add<Layer>();
        var ground = slot.Add<Shape>(static shape => shape.Style = Theme.Slot);
        var plus = slot.Icon("plus_dark", 40);
        plus.Object.Pinned(new(0.5f), new(40));
        var held = slot.Child("held").Filling();
        var glow = slot.Child("light").Filling(-4);
        glow.Painted(Theme.Chosen);
        glow.SetActive(false);
        var remove = slot.CloseButton();
        remove.Object.Pinned(Vector2.One, new(34, 36), new(8, 8));
        var removeShown = remove.Object.Add<ScaleTransition>(static one => one.movementTime = 0.2f);
        removeShown.SetState(false);
        var button = slot.Add<Button>();
        return slot.Add<SlotDropItem>(one =>
        {
            one.dropParent = held;
            one.thisImage = ground;
            one.button = button;
            one.hideImagesWhenOccupied = [plus];
            one.detectedLight = glow;
            one.buttonRemoveItem = remove;
            one.removeItemButton = removeShown;
            one.SetDraggableItemPrefab(DraggableCell, null, draggingParent, home);
        });
    }
}
