namespace Vantor;

partial class GalleryEditMenu
{
    const float ToolButtonSize = 62;

    static readonly PooledTemplate<ItemCell> storageCellTemplate =
        ItemListFactory.CreateDraggableCellTemplate<GalleryDraggableItem>(ItemListFactory.NetworthCellContentTemplate);

    /// <summary>
    /// The filter and order of the storage list: clean, undamaged items that are neither vehicles nor vehicle parts, the highest net worth first.
    /// </summary>
    static SorterItemsSettings StorageFilter => new()
    {
        possibleItemStates = ItemStateFlag.NORMAL,
        possibleItemTypes = ItemTypeFlag.NORMAL,
        sorterDictionary = { [ItemSorter.NETWORTH] = new(true, 0), [ItemSorter.RARITY] = new(true, 1) },
    };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("furnishing").FillParent();
        var content = root.AddChild("content").FillParent();
        var menu = root.Add<GalleryEditMenu>(menu =>
        {
            menu.galleryView = GalleryScene.CurrentGalleryView;
            menu.skinsMenu = GalleryScene.Skins;
            menu.BuildSelection(content);
            menu.inventory = NewInventory.Build(content, root, StorageFilter, new(TextTables.Gallery, "nothing_to_show"), storageCellTemplate);
            if (menu.inventory.uiBasePage is UIPage drawer)
            {
                // while the storage list is open, the back key closes it
                var back = menu.inventory.Object.Add<BackButtonUI>(one => (one.button, one.Enabled) = (menu.inventory.invetoryButton!, false));
                drawer.onEnterPage.Add(OnInventoryOpened);
                drawer.onEnterPage.Add(() => back.Enabled = true);
                drawer.onExitPage.Add(OnInventoryClosed);
                drawer.onExitPage.Add(() => back.Enabled = false);
            }

            var publish = menu.BuildHead(content);
            menu.itemInfoView = ItemFullView.Build(root);
            menu.itemInfoView.itemInfoView.useNWInsteadOfPrice = true;
            menu.galleryEditingView = root.Add<GalleryEditingView>(one =>
            {
                one.Enabled = false;
                one.editItemMenu = menu.itemEditMenu;
                one.inventory = menu.inventory;
                one.galleryView = menu.galleryView;
                one.publishButton = publish;
            });
        });
        var fade = content.AddFadeInAndOut();
        var page = root.Add<UIPage>(page =>
        {
            page.transitions = [fade];
            // keeps this page open both while an item is selected and while none is
            page.showOn = [GalleryPageNames.RoomEditing, GalleryPageNames.ItemEditing];
        });
        page.onEnterPage.Add(menu.OnEnterPage);
        page.onExitPage.Add(menu.OnExitPage);
        return page;
    }

    ButtonUI BuildHead(SceneObject content)
    {
        var cancel = content.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Gallery, "cancel"), Cancel, 180, name: "cancel");
        cancel.Object.PinAt(Anchor.TopLeft, new(180, 60), new(Theme.SpacingL, -Theme.SpacingL)).Add<BackButtonUI>(back => back.button = cancel.button);
        var publish = content.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Gallery, "publish"), Publish, 220, name: "publish");
        publish.PinAt(Anchor.TopRight, size: new(220, 60), offset: new(-Theme.SpacingL, -Theme.SpacingL));
        content.AddIconButton(ButtonStyle.Navigation, "viewpoint", ChangeEditCamera, 60, "view").PinAt(Anchor.TopRight, new(60), new(-Theme.SpacingL, -104));
        BuildBenefits(content);
        var room = GalleryPageFactory.AddGalleryInfoBar(content, galleryView);
        room.roomControls.ForEach(static arrow => arrow.Destroy());
        room.roomControls = [];
        room.PinAt(Anchor.Top, size: new(360, 78), offset: new(0, -Theme.SpacingM));
        return publish;
    }

    /// <summary>Builds the panel with the factors by which the gallery multiplies the net worth of items, one for each rarity.</summary>
    static void BuildBenefits(SceneObject content)
    {
        var panel = content.AddChild("benefits").PinAt(Anchor.TopRight, size: new(250, 100), offset: new(-100, -104));
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 20 });
        panel.Add<ColumnLayout>(static group =>
        {
            group.Padding = new Insets(Theme.SpacingM, Theme.SpacingS, Theme.SpacingM, Theme.SpacingM);
            group.Spacing = Theme.SpacingXS;
        });
        panel.Add<AutoSize>(static fit => fit.FitsHeightToContent = true);
        var benefits = panel.Add<GalleryBenefitsView>(view => view.rarityMultiplierTexts = GalleryPageFactory.AddRarityRows(panel));
        var transition = panel.AddScaleTransition();
        var button = content.AddIconButton(ButtonStyle.Navigation, "info", () =>
        {
            benefits.FillMenu();
            transition.DoTween(!transition.hasEntered);
        }, 60, "benefits");
        button.PinAt(Anchor.TopRight, size: new(60), offset: new(-Theme.SpacingL, -176));
    }

    /// <summary>Builds the buttons beside the selected item.</summary>
    void BuildSelection(SceneObject content)
    {
        var tools = content.AddChild("selection").FillParent();
        var rotateButton = Group("turn", "rotate", ButtonStyle.Navigation, 1, () => galleryEditingView.RotateItem());
        var storeButton = Group("away", "inventory", ButtonStyle.Close, 0, () => galleryEditingView.DeleteItem());
        itemEditMenu = tools.Add<GalleryItemEditMenu>(one =>
        {
            one.leftGroup = rotateButton;
            one.rightGroup = storeButton;
        });
        selectedItemButtons = tools.AddFadeInAndOut(0.12f);

        // the buttons are below the item and beside it, so that a finger can still drag the item
        SceneObject Group(string name, string icon, ButtonStyle style, float pivot, Action action)
        {
            var group = tools.AddChild(name).PinAt(Anchor.BottomLeft, size: new(ToolButtonSize));
            group.Rect!.Pivot = new(pivot, 0.7f);
            group.Add<CachedUiLayer>();
            group.AddIconButton(style, icon, action, ToolButtonSize).FillParent();
            return group;
        }
    }
}
