namespace Vantor;

partial class GalleryEditMenu
{
    const float ToolButtonSize = 62;

    /// <summary>The distance from the upper edge of the screen to the second and the third row of buttons.</summary>
    const float SecondRowTop = 104, ThirdRowTop = 176;

    static readonly PooledTemplate<ItemCell> storageCellTemplate =
        ItemListFactory.CreateDraggableCellTemplate<GalleryDraggableItem>(ItemListFactory.NetworthCellContentTemplate);

    /// <summary>
    /// The filter and order of the storage list: clean, undamaged items that are neither vehicles nor vehicle parts, the highest net worth first.
    /// </summary>
    static SorterItemsSettings StorageFilter => new()
    {
        possibleItemStates = ItemStateFlag.NORMAL,
        possibleItemTypes = ItemTypeFlag.NORMAL,
        sorterDictionary = { [ItemSorter.NETWORTH] = new(descending: true, order: 0), [ItemSorter.RARITY] = new(descending: true, order: 1) },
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
            menu.BuildInventory(content, draggingParent: root);
            var publishButton = menu.BuildHead(content);

            // the large card of an item, which opens over everything else
            menu.itemInfoView = ItemFullView.Build(root);
            menu.itemInfoView.itemInfoView.useNWInsteadOfPrice = true;

            // lets the player edit the room by touch
            menu.galleryEditingView = menu.AddEditingView(publishButton);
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

    GalleryEditingView AddEditingView(ButtonUI publishButton) => Object.Add<GalleryEditingView>(view =>
    {
        // the view is enabled as soon as the page opens
        view.Enabled = false;
        view.editItemMenu = itemEditMenu;
        view.inventory = inventory;
        view.galleryView = galleryView;
        view.publishButton = publishButton;
    });

    /// <summary>Builds the list of items in the storage, which opens at the bottom of the screen. While it is open, the back key closes it.</summary>
    void BuildInventory(SceneObject content, SceneObject draggingParent)
    {
        var emptyText = new LocalizedText(TextTables.Gallery, "nothing_to_show");
        inventory = NewInventory.Build(content, draggingParent, StorageFilter, emptyText, storageCellTemplate);

        var list = (UIPage)inventory.uiBasePage!;
        list.onEnterPage.Add(OnInventoryOpened);
        list.onExitPage.Add(OnInventoryClosed);

        // the button that opens the list also closes it, so the back key only presses it while the list is open
        var backKey = inventory.Object.Add<BackButtonUI>(backKey =>
        {
            backKey.button = inventory.invetoryButton!;
            backKey.Enabled = false;
        });
        list.onEnterPage.Add(() => backKey.Enabled = true);
        list.onExitPage.Add(() => backKey.Enabled = false);
    }

    /// <summary>Builds the buttons and the room's data at the upper edge. Returns the button that publishes the changes.</summary>
    ButtonUI BuildHead(SceneObject content)
    {
        var cancel = content.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Gallery, "cancel"), Cancel, width: 180, name: "cancel");
        cancel.Object.PinAt(Anchor.TopLeft, size: new(180, 60), offset: new(Theme.SpacingL, -Theme.SpacingL));
        cancel.Object.Add<BackButtonUI>(backKey => backKey.button = cancel.button);

        var publish = content.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Gallery, "publish"), Publish, width: 220, name: "publish");
        publish.PinAt(Anchor.TopRight, size: new(220, 60), offset: new(-Theme.SpacingL, -Theme.SpacingL));

        // below "publish", a button that shows the room from another side
        var viewButton = content.AddIconButton(ButtonStyle.Navigation, "viewpoint", ChangeEditCamera, size: 60, name: "view");
        viewButton.PinAt(Anchor.TopRight, size: new(60), offset: new(-Theme.SpacingL, -SecondRowTop));

        BuildBenefits(content);
        BuildRoomInfo(content);
        return publish;
    }

    void BuildRoomInfo(SceneObject content)
    {
        var roomInfo = GalleryPageFactory.AddGalleryInfoBar(content, galleryView);

        // beside the button "cancel", so that the middle of the room stays visible
        roomInfo.PinAt(Anchor.TopLeft, size: new(330, 78), offset: new(Theme.SpacingL + 180 + Theme.SpacingM, -Theme.SpacingM));

        // removes the arrows to the other rooms, because the player can't leave this one while editing it
        roomInfo.roomControls.ForEach(static arrow => arrow.Destroy());
        roomInfo.roomControls = [];
    }

    /// <summary>Builds a panel with the factors by which the gallery multiplies the net worth of items, and a button that opens and closes it.</summary>
    static void BuildBenefits(SceneObject content)
    {
        var panel = BuildBenefitsPanel(content);
        var benefits = panel.Add<GalleryBenefitsView>(view => view.rarityMultiplierTexts = GalleryPageFactory.AddRarityRows(panel));
        var transition = panel.AddScaleTransition();

        var button = content.AddIconButton(ButtonStyle.Navigation, "info", TogglePanel, size: 60, name: "benefits");
        button.PinAt(Anchor.TopRight, size: new(60), offset: new(-Theme.SpacingL, -ThirdRowTop));

        void TogglePanel()
        {
            var isOpening = !transition.hasEntered;
            benefits.FillMenu();
            transition.DoTween(isOpening);
        }
    }

    /// <summary>Builds an empty panel to the left of the buttons. Its height adapts to the rows that are added later.</summary>
    static SceneObject BuildBenefitsPanel(SceneObject content)
    {
        var panel = content.AddChild("benefits").PinAt(Anchor.TopRight, size: new(250, 100), offset: new(-100, -SecondRowTop));
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 20 });
        panel.Add<ColumnLayout>(static layout =>
        {
            layout.Padding = new Insets(Theme.SpacingM, Theme.SpacingS, Theme.SpacingM, Theme.SpacingM);
            layout.Spacing = Theme.SpacingXS;
        });
        panel.Add<AutoSize>(static fit => fit.FitsHeightToContent = true);
        return panel;
    }

    /// <summary>Builds the buttons beside the selected item. One turns the item, the other one moves it to the storage.</summary>
    void BuildSelection(SceneObject content)
    {
        var tools = content.AddChild("selection").FillParent();

        // the first button is at the left of the item and the second one at its right, so that a finger can drag the item between them
        var rotateButton = AddToolButton(tools, "turn", icon: "rotate", ButtonStyle.Navigation, isLeftOfItem: true, () => galleryEditingView.RotateItem());
        var storeButton = AddToolButton(tools, "away", icon: "inventory", ButtonStyle.Close, isLeftOfItem: false, () => galleryEditingView.DeleteItem());

        // this component keeps the buttons beside the item
        itemEditMenu = tools.Add<GalleryItemEditMenu>(menu =>
        {
            menu.leftGroup = rotateButton;
            menu.rightGroup = storeButton;
        });
        selectedItemButtons = tools.AddFadeInAndOut(secondsPerFade: 0.12f);
    }

    static SceneObject AddToolButton(SceneObject tools, string name, string icon, ButtonStyle style, bool isLeftOfItem, Action action)
    {
        var group = tools.AddChild(name).PinAt(Anchor.BottomLeft, size: new(ToolButtonSize));

        // GalleryItemEditMenu places this point of the button beside the item
        var sideNextToItem = isLeftOfItem ? 1 : 0;
        group.Rect!.Pivot = new(sideNextToItem, 0.7f);

        group.Add<CachedUiLayer>();
        group.AddIconButton(style, icon, action, size: ToolButtonSize).FillParent();
        return group;
    }
}
