namespace Vantor.UI;

partial class StorageBuildingMenu
{
    const float Width = 1200, Height = 676, ListWidth = 788, CapacityWidth = 104, NoteWidth = 560;

    public static StorageBuildingMenu Build(SceneObject screen)
    {
        var home = screen.Child("storage").Filling();
        return home.Add<StorageBuildingMenu>(menu =>
        {
            menu.buildingType = BuildingType.DEPOSIT;
            home.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Veil);
            var panel = home.Panel("", menu.Fill, Width, Height, () => menu.Close());
            panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Base, "storage"));
            menu.levelText = panel.Find("head")!.Text("", Theme.OnColour(20, Theme.TealEdge, TextAlign.Right));
            menu.levelText.Object.Pinned(new(1, 0.5f), new(200, 30), new(-240, 0));
            menu.BuildRise(panel.Find("head")!, 140, 80);
            var shown = home.Add<CanvasGroupTransition>(static fade =>
            {
                fade.disableGOWhenDone = true;
                fade.movementTime = 0.2f;
            });
            shown.SetState(false);
            home.Add<UIPage>(page => page.transitions = [shown]);
        });
    }

    void Fill(SceneObject body)
    {
        var words = Theme.Label with { Size = 18, Align = TextAlign.Centre };
        body.Get<ColumnGroup>()!.Spacing = Theme.Space;
        body.Get<ColumnGroup>()!.Padding = new Edges(Theme.Wide, Theme.Room, Theme.Wide, Theme.Wide);
        var columns = body.Row(null, Theme.Wide, name: "columns");
        var left = columns.Column(null, Theme.Space, name: "left").Sized(ListWidth);
        tabGroup = left.Tabs((TAB_ITEMS, ""), (TAB_MATERIAL, ""));
        foreach (var (tab, key) in tabGroup.tabs.Zip(["items", "materials"]))
            foreach (var text in tab.tabTexts)
            {
                text.Localized(new(Texts.Base, key));
                text.Rect.OffsetMax = new(-CapacityWidth - Theme.Gap, -6);
            }
        txtTabCapacities = [.. tabGroup.tabs.Select(static tab => Capacity(tab.Object))];
        var room = left.Well(height: 510);
        itemTab = room.Child("items").Filling(6);
        var cells = itemTab.CellRoom(hasBar: true);
        // leaves space for the scroll bar beside the last column
        cells.Object.Filling().Rect!.OffsetMax = new(4, 0);
        itemsHolder = itemTab.Add<ItemsGrid>(grid =>
        {
            grid.scrollRect = cells;
            grid.itemPrefab = ItemLists.Cell;
        });
        materialHolder = room.Child("materials").Filling(Theme.Room);
        materialsHolder = materialHolder.Grid(new(241, 116), 3, Theme.Room).Filling();
        prefabMaterialEntry = MaterialCells.Cell;
        noItemsText = room.Column(nothing =>
        {
            nothing.Roundel(Icons.Get("inventory"), 132);
            nothing.Text(new LocalizedText(Texts.Base, "no_items"), words);
        }, Theme.Room).Pinned(new(0.5f), new(320, 190), new(0, 50));
        goButton = room.ActionButton(Style.Go, new LocalizedText(Texts.Base, "to_auctions"), width: 240);
        goButton.Object.Pinned(new(0.5f), new(240, Theme.ButtonHeight), new(0, -100));
        note = PassingNote.Build(room, new(0.5f, 1), NoteWidth, -Theme.Gap);

        var right = columns.Child("details").Sized(ItemCards.LargeSize.X, ItemCards.LargeSize.Y);
        var place = right.Child("place").Pinned(new(0.5f), ItemCards.LargeSize);
        place.Add<Shape>(static shape => shape.Style = Theme.Well);
        noSelectionText = [.. ((string[])["select_item", "select_material"]).Select(key => place.Text(new LocalizedText(Texts.Base, key), words).Object.Filling(Theme.Far))];
        noStoryText = place.Text(new LocalizedText(Texts.Base, "no_story"), words).Object.Filling(Theme.Far);
        uiItemCard = right.LargeItemCard();
        uiItemCardTransition = Pops(uiItemCard.Object);
        uiMaterialCard = right.LargeMaterialCard();
        uiMaterialCardTransition = Pops(uiMaterialCard.Object);

        static Text Capacity(SceneObject tab)
        {
            var pill = tab.Child("capacity").Pinned(new(1, 0.5f), new(CapacityWidth, 28), new(-10, 2));
            pill.Painted(Theme.Pill);
            var text = pill.Text("", Theme.OnGlass with { Size = 15 });
            text.Object.Filling(4);
            return text;
        }

        static BaseTransition Pops(SceneObject card)
        {
            card.Pinned(new(0.5f), ItemCards.LargeSize);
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
