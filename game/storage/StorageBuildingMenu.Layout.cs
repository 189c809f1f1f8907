namespace Vantor.UI;

partial class StorageBuildingMenu
{
    const float PanelWidth = 1200, PanelHeight = 676, ListWidth = 788, CapacityWidth = 104, MessageWidth = 560;

    public static StorageBuildingMenu Build(SceneObject screen)
    {
        var root = screen.AddChild("storage").FillParent();
        return root.Add<StorageBuildingMenu>(menu =>
        {
            menu.buildingType = BuildingType.DEPOSIT;
            root.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            var panel = root.AddPanel("", menu.Fill, PanelWidth, PanelHeight, () => menu.Close());
            panel.Find("title")!.Get<Text>()!.Localize(new(TextTables.Common, "storage"));
            menu.levelText = panel.Find("head")!.AddEmptyText(Theme.CreateTextOnColour(20, Theme.TealEdge, TextAlign.Right));
            menu.levelText.PinAt(Anchor.Right, size: new(200, 30), offset: new(-240, 0));
            menu.AddUpgradeButton(panel.Find("head")!, 140, 80);
            var shown = root.Add<CanvasGroupTransition>(static fade =>
            {
                fade.disableGOWhenDone = true;
                fade.movementTime = 0.2f;
            });
            shown.SetState(false);
            root.Add<UIPage>(page => page.transitions = [shown]);
        });
    }

    void Fill(SceneObject body)
    {
        var textStyle = Theme.Label with { FontSize = 18, Align = TextAlign.Centre };
        body.Get<ColumnLayout>()!.Spacing = Theme.SpacingS;
        body.Get<ColumnLayout>()!.Padding = new Insets(Theme.SpacingL, Theme.SpacingM, Theme.SpacingL, Theme.SpacingL);
        var columns = body.AddRow(spacing: Theme.SpacingL, name: "columns");
        var left = columns.AddColumn(spacing: Theme.SpacingS, name: "left").SetSize(ListWidth);
        tabGroup = left.AddTabs((TAB_ITEMS, ""), (TAB_MATERIAL, ""));
        foreach (var (tab, key) in tabGroup.tabs.Zip(["items", "materials"]))
            foreach (var text in tab.tabTexts)
            {
                text.Localize(new(TextTables.Common, key));
                text.Rect.OffsetMax = new(-CapacityWidth - Theme.SpacingXS, -6);
            }
        txtTabCapacities = [.. tabGroup.tabs.Select(static tab => AddCapacityText(tab.Object))];
        var listArea = left.AddSunkenPanel(height: 510);
        itemTab = listArea.AddChild("items").FillParent(6);
        var cells = itemTab.AddCellScrollView(hasBar: true);

        // makes the list wider than its area, so that the scroll bar fits beside the last column
        cells.Object.FillParent().Rect!.OffsetMax = new(4, 0);
        itemsHolder = itemTab.Add<ItemsGrid>(grid =>
        {
            grid.scrollRect = cells;
            grid.itemPrefab = ItemListFactory.CellTemplate;
        });
        materialHolder = listArea.AddChild("materials").FillParent(Theme.SpacingM);
        materialsHolder = materialHolder.AddGrid(new(241, 116), 3, Theme.SpacingM).FillParent();
        prefabMaterialEntry = MaterialCardFactory.SmallMaterialCardTemplate;
        noItemsText = listArea.AddColumn(nothing =>
        {
            nothing.AddRoundPicture(Icons.Get("inventory"), size: 132);
            nothing.AddText(new LocalizedText(TextTables.Common, "no_items"), textStyle);
        }, Theme.SpacingM).PinAt(Anchor.Centre, size: new(320, 190), offset: new(0, 50));
        goButton = listArea.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Common, "to_auctions"), width: 240);
        goButton.PinAt(Anchor.Centre, size: new(240, Theme.ButtonHeight), offset: new(0, -100));
        lockedMessage = TemporaryMessage.Build(listArea, new(0.5f, 1), MessageWidth, -Theme.SpacingXS);

        var right = columns.AddChild("details").SetSize(ItemCardFactory.LargeCardSize.X, ItemCardFactory.LargeCardSize.Y);
        var cardArea = right.AddChild("place").PinAt(Anchor.Centre, size: ItemCardFactory.LargeCardSize);
        cardArea.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        noSelectionText = [.. ((string[])["select_item", "select_material"])
            .Select(key => cardArea.AddText(new LocalizedText(TextTables.Common, key), textStyle).Object.FillParent(Theme.SpacingXL))];
        emptyStorageText = cardArea.AddText(new LocalizedText(TextTables.Common, "no_story"), textStyle).Object.FillParent(Theme.SpacingXL);
        uiItemCard = right.AddLargeItemCard();
        uiItemCardTransition = AddCardTransition(uiItemCard.Object);
        uiMaterialCard = right.AddLargeMaterialCard();
        uiMaterialCardTransition = AddCardTransition(uiMaterialCard.Object);

        static Text AddCapacityText(SceneObject tab)
        {
            var pill = tab.AddChild("capacity").PinAt(Anchor.Right, size: new(CapacityWidth, 28), offset: new(-10, 2));
            pill.AddBackground(Theme.Pill);
            var text = pill.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
            text.FillParent(4);
            return text;
        }

        static BaseTransition AddCardTransition(SceneObject card)
        {
            card.PinAt(Anchor.Centre, size: ItemCardFactory.LargeCardSize);
            var pop = card.Add<ScaleTransition>(static one =>
            {
                one.disableGOWhenDone = true;
                one.movementTime = 0.22f;
                one.tweenType = Ease.BackOut;
            });
            pop.SetState(false);
            return pop;
        }
    }
}
