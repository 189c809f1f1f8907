namespace Vantor.UI;

partial class StorageBuildingMenu
{
    const float Width = 1200, Height = 676, ListWidth = 788, CapacityWidth = 104, NoteWidth = 560;

    public static StorageBuildingMenu Build(SceneObject screen)
    {
        var root = screen.Child("storage").FillParent();
        return root.Add<StorageBuildingMenu>(menu =>
        {
            menu.buildingType = BuildingType.DEPOSIT;
            root.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            var panel = root.Panel("", menu.Fill, Width, Height, () => menu.Close());
            panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Base, "storage"));
            menu.levelText = panel.Find("head")!.Text("", Theme.TextOnColour(20, Theme.TealEdge, TextAlign.Right));
            menu.levelText.Object.PinAt(new(1, 0.5f), new(200, 30), new(-240, 0));
            menu.BuildUpgradeButton(panel.Find("head")!, 140, 80);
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
        var textStyle = Theme.Label with { Size = 18, Align = TextAlign.Centre };
        body.Get<ColumnLayout>()!.Spacing = Theme.SpacingS;
        body.Get<ColumnLayout>()!.Padding = new Insets(Theme.SpacingL, Theme.SpacingM, Theme.SpacingL, Theme.SpacingL);
        var columns = body.Row(null, Theme.SpacingL, name: "columns");
        var left = columns.Column(null, Theme.SpacingS, name: "left").SetSize(ListWidth);
        tabGroup = left.Tabs((TAB_ITEMS, ""), (TAB_MATERIAL, ""));
        foreach (var (tab, key) in tabGroup.tabs.Zip(["items", "materials"]))
            foreach (var text in tab.tabTexts)
            {
                text.Localized(new(Texts.Base, key));
                text.Rect.OffsetMax = new(-CapacityWidth - Theme.SpacingXS, -6);
            }
        txtTabCapacities = [.. tabGroup.tabs.Select(static tab => AddCapacityText(tab.Object))];
        var listArea = left.SunkenPanel(height: 510);
        itemTab = listArea.Child("items").FillParent(6);
        var cells = itemTab.CellScrollView(hasBar: true);
        // makes the list wider than its area, so that the scroll bar fits beside the last column
        cells.Object.FillParent().Rect!.OffsetMax = new(4, 0);
        itemsHolder = itemTab.Add<ItemsGrid>(grid =>
        {
            grid.scrollRect = cells;
            grid.itemPrefab = ItemListFactory.Cell;
        });
        materialHolder = listArea.Child("materials").FillParent(Theme.SpacingM);
        materialsHolder = materialHolder.Grid(new(241, 116), 3, Theme.SpacingM).FillParent();
        prefabMaterialEntry = MaterialCardFactory.CellTemplate;
        noItemsText = listArea.Column(nothing =>
        {
            nothing.RoundPicture(Icons.Get("inventory"), 132);
            nothing.Text(new LocalizedText(Texts.Base, "no_items"), textStyle);
        }, Theme.SpacingM).PinAt(new(0.5f), new(320, 190), new(0, 50));
        goButton = listArea.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Base, "to_auctions"), width: 240);
        goButton.Object.PinAt(new(0.5f), new(240, Theme.ButtonHeight), new(0, -100));
        lockedMessage = TemporaryMessage.Build(listArea, new(0.5f, 1), NoteWidth, -Theme.SpacingXS);

        var right = columns.Child("details").SetSize(ItemCardFactory.LargeSize.X, ItemCardFactory.LargeSize.Y);
        var cardArea = right.Child("place").PinAt(new(0.5f), ItemCardFactory.LargeSize);
        cardArea.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        noSelectionText = [.. ((string[])["select_item", "select_material"])
            .Select(key => cardArea.Text(new LocalizedText(Texts.Base, key), textStyle).Object.FillParent(Theme.SpacingXL))];
        emptyStorageText = cardArea.Text(new LocalizedText(Texts.Base, "no_story"), textStyle).Object.FillParent(Theme.SpacingXL);
        uiItemCard = right.LargeItemCard();
        uiItemCardTransition = AddCardTransition(uiItemCard.Object);
        uiMaterialCard = right.LargeMaterialCard();
        uiMaterialCardTransition = AddCardTransition(uiMaterialCard.Object);

        static Text AddCapacityText(SceneObject tab)
        {
            var pill = tab.Child("capacity").PinAt(new(1, 0.5f), new(CapacityWidth, 28), new(-10, 2));
            pill.AddBackground(Theme.Pill);
            var text = pill.Text("", Theme.TextOnGlass with { Size = 15 });
            text.Object.FillParent(4);
            return text;
        }

        static BaseTransition AddCardTransition(SceneObject card)
        {
            card.PinAt(new(0.5f), ItemCardFactory.LargeSize);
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
