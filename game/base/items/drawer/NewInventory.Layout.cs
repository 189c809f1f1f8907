namespace Vantor;

partial class NewInventory
{
    const float DrawerHeight = 206, ButtonSize = 68, MinDrawerWidth = 380, SpaceBesideCards = 2 * Theme.SpacingXS + Theme.SpacingM + ButtonSize;

    /// <summary>Creates a closed drawer at the bottom of the screen, and its button.</summary>
    /// <param name="draggingParent">The parent of an item's cell while the player drags the cell. This parent must be drawn in front of all slots.</param>
    /// <param name="emptyText">The text that is shown in an empty drawer. If this text is set, the drawer hides items that <paramref name="settings"/> reject.
    /// If it is null, the drawer shows these items in grey.</param>
    /// <param name="cellTemplate">The template of the cells. Null for the default one.</param>
    public static NewInventory Build(SceneObject screen, SceneObject draggingParent, SorterItemsSettings settings,
        LocalizedText? emptyText = null, PooledTemplate<ItemCell>? cellTemplate = null)
    {
        var drawer = screen.AddChild("inventory").FillParent();
        var closed = Mark("closed", -DrawerHeight - 20);
        var open = Mark("open", 0);
        var panel = Mark("drawer", -DrawerHeight - 20);
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
        var list = panel.AddDraggableItemList(emptyText ?? new(TextTables.Common, "no_items"));
        list.FillParent(Theme.SpacingXS);
        list.Rect.OffsetMax = new(-Theme.SpacingL - ButtonSize, -Theme.SpacingXS);
        list.emptySlotText!.Rect!.OffsetMax = list.Rect.OffsetMax;
        list.itemPrefab = cellTemplate ?? list.itemPrefab;
        var button = drawer.AddIconButton(ButtonStyle.Accent, "inventory", size: ButtonSize, name: "inventory_button");
        button.PinAt(Anchor.BottomRight, size: new(ButtonSize), offset: new(-Theme.SpacingL, Theme.SpacingL));
        var lift = panel.Add<MoveTransition>(move =>
        {
            move.moveRefs = [closed, open];
            move.hasEntered = false;
            move.movementTime = 0.28f;
            move.tweenType = Ease.BackOut;
        });
        var liftButton = button.Object.Add<MoveTransition>(move =>
        {
            move.moveRefs = [ButtonMark("button_below", Theme.SpacingL), ButtonMark("button_on_drawer", (DrawerHeight - ButtonSize) / 2)];
            move.hasEntered = false;
            move.movementTime = 0.28f;
        });
        var page = panel.Add<UIPage>(page => page.transitions = [lift, liftButton]);
        return drawer.Add<NewInventory>(inventory =>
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

        SceneObject Mark(string name, float y)
        {
            var mark = drawer.AddChild(name);
            mark.Rect!.PlaceAtAnchor(new(1, 0), new(MinDrawerWidth, DrawerHeight), new(-Theme.SpacingS, y));
            return mark;
        }

        SceneObject ButtonMark(string name, float y) => drawer.AddChild(name).PinAt(Anchor.BottomRight, size: new(ButtonSize), offset: new(-Theme.SpacingL, y));
    }

    /// <summary>Returns the drawer's width, which depends on the number of cards in it.</summary>
    float GetDrawerWidth()
    {
        var maxWidth = drawer!.Object.Parent!.Rect!.Size.X - 2 * Theme.SpacingS;
        return Math.Clamp(uiItemList.optionalItemScrollView.scrollRect.Content.SizeDelta.X + SpaceBesideCards, MathF.Min(MinDrawerWidth, maxWidth), maxWidth);
    }
}
