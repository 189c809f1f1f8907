namespace Vantor.UI;

partial class CatalogMenuView
{
    const float Width = 1232, Height = 602, BelowTopBar = -44, SideWidth = 268, CellGap = 8;
    const int Columns = 7, Rows = 2;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("album").FillParent();
        var window = root.Child("window").FillParent();
        window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        var fade = window.Fade();
        root.Add<CatalogMenuView>(menu =>
        {
            var panel = window.Panel("", menu.Fill, Width, Height, () => menu.Close());
            panel.Rect!.AnchoredPosition = new(0, BelowTopBar);
            panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Catalog, "album"));
            menu.BuildNextBox(panel.Find("head")!);
            menu.interactableCanvas = window.Get<CanvasGroup>() ?? window.Add<CanvasGroup>();
            menu.itemFullView = ItemFullView.Build(root);
            menu.itemFullView.itemInfoView.useNWInsteadOfPrice = true;
            menu.milestonesMenu = CatalogMilestonesMenu.Build(root);
        });
        return root.Add<CustomUIPage>(page =>
        {
            page.fadeTransition = false;
            page.transitions = [fade];
            page.onExitPage.Add(root.Get<CatalogMenuView>()!.OnExitPage);
        });
    }

    void BuildNextBox(SceneObject head)
    {
        var box = head.PressableBox(Theme.GetButtonStyle(ButtonStyle.Dark).Box, OpenMilestonesMenu, "boxes", face =>
        {
            fillBarImage = face.AnimatedBar(Theme.Orange, Theme.OrangeBelow, 22, 250, isOnDarkBackground: true);
            fillBarImage.Object.PinAt(new(0, 0.5f), new(250, 22), new(Theme.SpacingM, 0));
            textCompletedCategory = face.Text("", Theme.TextOnGlass with { Size = 15 });
            textCompletedCategory.Object.PinAt(new(0, 0.5f), new(250, 22), new(Theme.SpacingM, 0));
            rewardToCollectImage = face.Picture(null, 56);
            rewardToCollectImage.Object.PinAt(new(1, 0.5f), new(56), new(-6, 2));
            nextMilestoneCompletedText = face.Child("next");
            totalItemsCompletedViewText = face.Icon("check_circle").Object.PinAt(new(1, 0.5f), new(36), new(-Theme.SpacingM, 0));
        }).AddClickSound();
        box.Object.PinAt(new(1, 0.5f), new(340, 50), new(-96, 0));
        amountBoxesToCollect = box.Object.Badge("");
    }

    void Fill(SceneObject body)
    {
        body.Get<ColumnLayout>()!.Padding = new Insets(Theme.SpacingM, Theme.SpacingS, Theme.SpacingM, Theme.SpacingM);
        var content = body.Row(null, Theme.SpacingM, name: "room").SetSize(height: 500);
        contentCategoriesBt = content.Grid(new((SideWidth - CellGap) / 2, 76), 2, CellGap, name: "categories").SetSize(SideWidth, 500);
        categoryBtPrefab = ButtonCategory.Template;
        var pageArea = content.Child("leaf").SetSize(grow: 1);
        BuildHead(pageArea.Child("category").PinAt(new(0.5f, 1), new(Columns * (ItemCardFactory.CellSize.X + CellGap), 84)));
        var cells = pageArea.Grid(ItemCardFactory.CellSize, Columns, CellGap, name: "finds");
        cells.PinAt(new(0.5f, 1), new(Columns * (ItemCardFactory.CellSize.X + CellGap) - CellGap, Rows * (ItemCardFactory.CellSize.Y + CellGap)), new(0, -96));
        Text number = null!;
        Button left = null!, right = null!;
        pageArea.Row(row =>
        {
            left = row.IconButton(ButtonStyle.See, "left", () => catalogGrid.ChangePage(false), 52, "previous leaf");
            number = row.Text("", Theme.Number with { Size = 20, Align = TextAlign.Centre });
            number.Object.SetSize(110, 40);
            right = row.IconButton(ButtonStyle.See, "right", () => catalogGrid.ChangePage(true), 52, "next leaf");
        }, Theme.SpacingXS).CentreChildren().PinAt(new(0.5f, 0), new(250, 56), new(0, 2));
        catalogGrid = cells.Add<CatalogGrid>(grid =>
        {
            grid.pageNumber = number;
            grid.leftButton = left;
            grid.rightButton = right;
            grid.contentItems = [.. Enumerable.Range(0, Columns * Rows).Select(_ => CatalogCellView.Build(cells))];
        });
    }

    void BuildHead(SceneObject head) => categoryMenuView = head.Add<CategoryMenuView>(view =>
    {
        view.icon = head.Picture(null, 80);
        view.icon.Object.PinAt(new(0, 0.5f), new(80));
        view.categoryName = head.Text("", Theme.Heading with { Size = 26 });
        view.categoryName.Object.PinAt(new(0, 1), new(520, 40), new(92, -4));
        view.fillBarImage = head.AnimatedBar(Theme.Green, Theme.GreenBelow, 24, 520);
        view.fillBarImage.Object.PinAt(new(0, 0), new(520, 24), new(92, 8));
        view.fillBarTxt = view.fillBarImage.Object.Text("", Theme.CardName with { Wraps = false });
        view.fillBarTxt.Object.FillParent();
        view.scoutButton = ScoutButtonController.Build(head);
        view.scoutButton.Object.PinAt(new(1, 0.5f), ScoutButtonController.Size);
    });
}
