namespace Vantor;

partial class NewInventory
{
    const float DrawerHeight = 206, ButtonSize = 68, MinDrawerWidth = 380, SpaceBesideCards = 2 * Theme.SpacingXS + Theme.SpacingM + ButtonSize;

    /// <summary>The height of a closed drawer above the lower edge of the screen. It is negative, because the drawer lies below this edge.</summary>
    const float ClosedDrawerY = -DrawerHeight - 20;

    /// <summary>Creates a closed drawer at the bottom of the screen, and its button.</summary>
    /// <param name="draggingParent">The parent of an item's cell while the player drags the cell. This parent must be drawn in front of all slots.</param>
    /// <param name="emptyText">The text that is shown in an empty drawer. If this text is set, the drawer hides items that <paramref name="settings"/> reject.
    /// If it is null, the drawer shows these items in grey.</param>
    /// <param name="cellTemplate">The template of the cells. Null for the default one.</param>
    public static NewInventory Build(SceneObject screen, SceneObject draggingParent, SorterItemsSettings settings,
        LocalizedText? emptyText = null, PooledTemplate<ItemCell>? cellTemplate = null)
    {
        var layer = screen.AddChild("inventory").FillParent();
        layer.Add<TallWindowLayer>();
        var closedPosition = AddDrawerArea(layer, "closed", ClosedDrawerY);
        var openPosition = AddDrawerArea(layer, "open", y: 0);
        var panel = AddDrawerArea(layer, "drawer", ClosedDrawerY);
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
        var list = AddList(panel, emptyText ?? new(TextTables.Common, "no_items"), cellTemplate);

        var button = layer.AddIconButton(ButtonStyle.Accent, "inventory", size: ButtonSize, name: "inventory_button");
        PlaceButton(button.Object, y: Theme.SpacingL);
        var lowButtonPosition = PlaceButton(layer.AddChild("button_below"), y: Theme.SpacingL);
        var highButtonPosition = PlaceButton(layer.AddChild("button_on_drawer"), y: (DrawerHeight - ButtonSize) / 2);

        var panelMovement = AddMovement(panel, closedPosition, openPosition);
        panelMovement.tweenType = Ease.BackOut;
        var buttonMovement = AddMovement(button.Object, lowButtonPosition, highButtonPosition);
        var page = panel.Add<UIPage>(page => page.transitions = [panelMovement, buttonMovement]);

        return layer.Add<NewInventory>(inventory =>
        {
            inventory.uiItemList = list;
            inventory.drawer = panel.Rect!;
            inventory.draggingParent = draggingParent;
            inventory.uiBasePage = page;
            inventory.sorterItemsSettings = settings;
            inventory.hidesRejectedItems = emptyText is not null;
            inventory.onAwake = true;
            inventory.invetoryButton = button;
            inventory.inventoryButtonImage = button.Object.Find("picture")!.Get<Image>();
            inventory.openInvetorySprite = Icons.Get("inventory");
            inventory.closeInvetorySprite = Icons.Get("arrow_down");
        });
    }

    /// <summary>Adds an object with the size of a small drawer at the lower right edge of the screen.</summary>
    static SceneObject AddDrawerArea(SceneObject layer, string name, float y)
    {
        var area = layer.AddChild(name);
        area.Rect!.PlaceAtAnchor(new(1, 0), new(MinDrawerWidth, DrawerHeight), new(-Theme.SpacingS, y));
        return area;
    }

    static UIItemList AddList(SceneObject panel, LocalizedText emptyText, PooledTemplate<ItemCell>? cellTemplate)
    {
        var list = panel.AddDraggableItemList(emptyText);
        if (cellTemplate is not null)
            list.itemPrefab = cellTemplate;

        // leave space for the button at the right edge of the drawer
        const float spaceForButton = Theme.SpacingL + ButtonSize;
        list.FillParent(Theme.SpacingXS);
        list.Rect.OffsetMax = new(-spaceForButton, -Theme.SpacingXS);
        list.emptySlotText!.Rect!.OffsetMax = list.Rect.OffsetMax;
        return list;
    }

    /// <summary>Places the drawer's button, or an object that marks one of its positions, at a height above the lower edge of the screen.</summary>
    static SceneObject PlaceButton(SceneObject button, float y) =>
        button.PinAt(Anchor.BottomRight, size: new(ButtonSize), offset: new(-Theme.SpacingL, y));

    /// <summary>Lets an object move to another position while the drawer is open.</summary>
    static MoveTransition AddMovement(SceneObject moved, SceneObject positionWhileClosed, SceneObject positionWhileOpen) => moved.Add<MoveTransition>(move =>
    {
        move.moveRefs = [positionWhileClosed, positionWhileOpen];
        move.hasEntered = false;
        move.movementTime = 0.28f;
    });

    /// <summary>Returns the drawer's width, which depends on the number of cards in it.</summary>
    float GetDrawerWidth()
    {
        var widthOfAllCards = uiItemList.optionalItemScrollView.scrollRect.Content.SizeDelta.X;
        var maxWidth = drawer!.Object.Parent!.Rect!.Size.X - 2 * Theme.SpacingS;
        var minWidth = MathF.Min(MinDrawerWidth, maxWidth);
        return Math.Clamp(widthOfAllCards + SpaceBesideCards, minWidth, maxWidth);
    }
}
