namespace Vantor.UI;

partial class StorageBuildingMenu
{
    const float ListWidth = 788, CapacityWidth = 104, MessageWidth = 560;

    static readonly Vector2
        panelSize = new(1200, 676),
        tallPanelSize = new(ListWidth + 2 * Theme.SpacingL, panelSize.Y + Theme.SpacingS + ItemCardFactory.LargeCardSize.Y);

    /// <summary>The style of the texts in empty areas of the page.</summary>
    static readonly TextStyle messageStyle = Theme.Label with { FontSize = 18, Align = TextAlign.Centre };

    public static StorageBuildingMenu Build(SceneObject screen)
    {
        var root = screen.AddChild("storage").FillParent();
        return root.Add<StorageBuildingMenu>(menu =>
        {
            menu.buildingType = BuildingType.DEPOSIT;

            // the city is visible behind this page, so no closing gates need to cover the screen when the player returns to it
            menu.doFadeWhenClose = false;
            root.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);

            // the panel's title is set separately, because it changes with the player's language
            var panel = root.AddPanel(title: "", menu.BuildContent, panelSize.X, panelSize.Y, close: () => menu.Close());
            menu.panel = panel;
            panel.Find("title")!.Get<Text>()!.Localize(new(TextTables.Common, "storage"));
            menu.BuildUpgradeControls(panel.Find("head")!);

            // the whole page is disabled while the window is closed, because it selects the first tab when it is enabled
            var transition = root.AddWindowTransition(fadingWindow: root, panel, isPanelOpaque: true);
            root.Add<UIPage>(page => page.transitions = [transition]);
        });
    }

    /// <summary>Builds the button that upgrades the storage building, and at its left the building's level.</summary>
    void BuildUpgradeControls(SceneObject panelHead)
    {
        // the button leaves space for the panel's close button at its right
        const float buttonWidth = 140, buttonRightMargin = 80, levelRightMargin = buttonRightMargin + buttonWidth + 20;
        levelText = panelHead.AddEmptyText(Theme.CreateTextOnColour(20, Theme.TealEdge, TextAlign.Right));
        levelText.PinAt(Anchor.Right, size: new(200, 30), offset: new(-levelRightMargin, 0));
        this.AddUpgradeButton(panelHead, buttonWidth, buttonRightMargin);
    }

    /// <summary>Arranges the panel for the current size of the game's window. In a tall window, the details are below the list instead of beside it.</summary>
    void FitPanelToWindow()
    {
        fittedWindowSize = Rect.Size;
        var isWindowTall = Rect.Height > Rect.Width;

        // the details are either another column, or below the columns
        var detailsParent = isWindowTall ? columns.Parent : columns;
        details.SetParent(detailsParent, keepWorld: false);
        panel.Rect!.SizeDelta = isWindowTall ? tallPanelSize : panelSize;
    }

    /// <summary>Builds the tabs and lists at the left, and the details of the selected item or material at the right. <see cref="FitPanelToWindow"/> moves the
    /// details below the lists in a tall window.</summary>
    void BuildContent(SceneObject body)
    {
        var layout = body.Get<ColumnLayout>()!;
        layout.Spacing = Theme.SpacingS;
        layout.Padding = new Insets(Theme.SpacingL, Theme.SpacingM, Theme.SpacingL, Theme.SpacingL);

        columns = body.AddRow(spacing: Theme.SpacingL, name: "columns");
        var left = columns.AddColumn(spacing: Theme.SpacingS, name: "left").SetSize(ListWidth);
        BuildTabs(left);
        var listArea = left.AddSunkenPanel(height: 510).AddChild("lists").FillParent();
        BuildLists(listArea);

        details = columns.AddChild("details").SetSize(ItemCardFactory.LargeCardSize.X, ItemCardFactory.LargeCardSize.Y);
        details.AddChild("place").PinAt(Anchor.Centre, size: ItemCardFactory.LargeCardSize).AddBackground(Theme.SunkenArea);
        BuildDetails(details.AddChild("selection").FillParent());
    }

    /// <summary>Builds the tabs for items and materials. Each shows the stored amount and the limit beside its name.</summary>
    void BuildTabs(SceneObject parent)
    {
        tabGroup = parent.AddTabs((TAB_ITEMS, ""), (TAB_MATERIAL, ""));
        var (itemsTab, materialsTab) = (tabGroup.tabs[0], tabGroup.tabs[1]);
        SetTabName(itemsTab, "items");
        SetTabName(materialsTab, "materials");
        txtTabCapacities = [AddCapacityText(itemsTab.Object), AddCapacityText(materialsTab.Object)];
    }

    /// <summary>Sets the texts for all states of a tab, and leaves space for the stored amount to the right of them.</summary>
    static void SetTabName(Tab tab, string textKey)
    {
        foreach (var text in tab.tabTexts)
        {
            text.Localize(new(TextTables.Common, textKey));
            text.Rect.OffsetMax = new(-CapacityWidth - Theme.SpacingXS, -6);
        }
    }

    static Text AddCapacityText(SceneObject tab)
    {
        var background = tab.AddChild("capacity").PinAt(Anchor.Right, size: new(CapacityWidth, 28), offset: new(-10, 2));
        background.AddBackground(Theme.Pill);
        var text = background.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        text.FillParent(4);
        return text;
    }

    /// <summary>Builds the list of each tab, and the message for the locked materials tab. When the player selects a tab, its list slides in.</summary>
    void BuildLists(SceneObject listArea)
    {
        // hides what is still outside the area
        listArea.Add<ClipMask>();

        var itemsPage = listArea.AddChild("items page").FillParent();
        BuildItemList(itemsPage);
        BuildEmptyListMessage(itemsPage);
        itemsPageTransition = itemsPage.AddSlideTransition(hiddenSide: -1);

        var materialsPage = listArea.AddChild("materials page").FillParent();
        BuildMaterialList(materialsPage);
        materialsPageTransition = materialsPage.AddSlideTransition(hiddenSide: 1);

        lockedMessage = TemporaryMessage.Build(listArea, anchor: new(0.5f, 1), MessageWidth, verticalOffset: -Theme.SpacingXS);
    }

    /// <summary>Builds the empty list of items, with a scroll bar at its right edge.</summary>
    void BuildItemList(SceneObject listArea)
    {
        itemTab = listArea.AddChild("items").FillParent(margin: 6);
        var cells = itemTab.AddCellScrollView(hasBar: true);
        var listRect = cells.Object.FillParent().Rect!;

        // extends the list beyond the right edge of its area, so that the scroll bar fits beside the last column
        listRect.OffsetMax = new(4, 0);
        itemsHolder = itemTab.Add<ItemsGrid>(grid =>
        {
            grid.scrollRect = cells;
            grid.itemPrefab = ItemListFactory.CellTemplate;
        });
    }

    /// <summary>Builds the empty grid for the cells of the materials.</summary>
    void BuildMaterialList(SceneObject listArea)
    {
        var area = listArea.AddChild("materials").FillParent(Theme.SpacingM);
        var grid = area.AddGrid(MaterialCardFactory.SmallCardSize, columns: 3, spacing: Theme.SpacingM).FillParent();
        materialHolder = area;
        materialsHolder = grid;
        prefabMaterialEntry = MaterialCardFactory.SmallMaterialCardTemplate;
    }

    /// <summary>Builds a message for a storage without items, and below it a button that leads to an auction.</summary>
    void BuildEmptyListMessage(SceneObject listArea)
    {
        noItemsText = listArea.AddColumn(static column =>
        {
            column.AddRoundPicture(Icons.Get("inventory"), size: 132);
            column.AddText(new LocalizedText(TextTables.Common, "no_items"), messageStyle);
        }, Theme.SpacingM).PinAt(Anchor.Centre, size: new(320, 190), offset: new(0, 50));

        goButton = listArea.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Common, "to_auctions"), width: 240);
        goButton.PinAt(Anchor.Centre, size: new(240, Theme.ButtonHeight), offset: new(0, -100));
    }

    /// <summary>Builds the large cards for the selected item and the selected material, and the texts that are shown while nothing is selected. The details of
    /// each tab slide in and out together with its list.</summary>
    void BuildDetails(SceneObject parent)
    {
        parent.Add<ClipMask>();
        var itemDetails = AddDetailsPage(parent, "item details", itemsPageTransition, hiddenSide: -1);
        var materialDetails = AddDetailsPage(parent, "material details", materialsPageTransition, hiddenSide: 1);
        noSelectionText = [AddMessage(itemDetails, "select_item"), AddMessage(materialDetails, "select_material")];
        emptyStorageText = AddMessage(itemDetails, "no_story");

        uiItemCard = itemDetails.AddLargeItemCard();
        uiItemCardTransition = AddCardTransition(uiItemCard.Object);
        uiMaterialCard = materialDetails.AddLargeMaterialCard();
        uiMaterialCardTransition = AddCardTransition(uiMaterialCard.Object);
    }

    /// <summary>Adds an area for the details of one tab. It slides in and out together with the tab's list.</summary>
    static SceneObject AddDetailsPage(SceneObject parent, string name, GroupTransition listTransition, int hiddenSide)
    {
        var page = parent.AddChild(name).FillParent();
        listTransition.groups = [.. listTransition.groups, page.AddSlideTransition(hiddenSide)];
        return page;
    }

    static SceneObject AddMessage(SceneObject parent, string textKey)
    {
        var size = ItemCardFactory.LargeCardSize - new Vector2(2 * Theme.SpacingXL);
        return parent.AddText(new LocalizedText(TextTables.Common, textKey), messageStyle).Object.PinAt(Anchor.Centre, size);
    }

    /// <summary>Adds the animation in which a card grows when it appears.</summary>
    static BaseTransition AddCardTransition(SceneObject card)
    {
        card.PinAt(Anchor.Centre, size: ItemCardFactory.LargeCardSize);
        var growing = card.Add<ScaleTransition>(static scale =>
        {
            scale.disableGOWhenDone = true;
            scale.movementTime = 0.22f;
        });

        // the card is hidden until the player selects something
        growing.SetState(false);
        return growing;
    }
}
