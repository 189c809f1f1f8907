namespace Vantor.UI;

partial class CatalogMenuView
{
    const float PanelWidth = 1232, PanelHeight = 602, PanelOffset = -44, CategoryListWidth = 268, CellGap = 8;
    const int ColumnCount = 7, RowCount = 2;

    /// <summary>The width of the cards in a row, with the gaps between them.</summary>
    static float GridWidth => ColumnCount * (ItemCardFactory.SmallCardSize.X + CellGap) - CellGap;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("album").FillParent();
        var window = root.AddChild("window").FillParent();
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        var windowFade = window.AddFadeInAndOut();

        var menu = root.Add<CatalogMenuView>(menu =>
        {
            menu.BuildPanel(window);
            menu.BuildViewsOverWindow(root);
        });
        return root.Add<CustomUIPage>(page =>
        {
            // no loading screen covers the previous page while the album loads
            page.fadeTransition = false;
            page.transitions = [windowFade];
            page.onExitPage.Add(menu.OnExitPage);
        });
    }

    /// <summary>Builds the large card of an item, with the item's net worth instead of its price, and the list of reward boxes.</summary>
    void BuildViewsOverWindow(SceneObject root)
    {
        itemFullView = ItemFullView.Build(root);
        itemFullView.itemInfoView.useNWInsteadOfPrice = true;
        milestonesMenu = CatalogMilestonesMenu.Build(root);
    }

    void BuildPanel(SceneObject window)
    {
        var panel = window.AddPanel("", BuildContent, PanelWidth, PanelHeight, Close);
        panel.Rect!.AnchoredPosition = new(0, PanelOffset);
        panel.Find("title")!.Get<Text>()!.Localize(new(TextTables.Catalog, "album"));
        BuildNextBox(panel.Find("head")!);
        interactableCanvas = window.Get<CanvasGroup>() ?? window.Add<CanvasGroup>();
    }

    /// <summary>Builds the button that shows the progress to the next reward box, and opens the list of all reward boxes.</summary>
    void BuildNextBox(SceneObject titleBar)
    {
        var button = titleBar.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Dark).Box, onClick: OpenMilestonesMenu, "boxes", BuildNextBoxFace).AddClickSound();
        button.PinAt(Anchor.Right, size: new(340, 50), offset: new(-96, 0));

        // the number of boxes that the player can collect
        amountBoxesToCollect = button.Object.AddNumberBadge("");
    }

    /// <summary>Builds a progress bar with a text at the left, and the picture of the next box at the right.</summary>
    void BuildNextBoxFace(SceneObject face)
    {
        const float barWidth = 250, barHeight = 22;
        fillBarImage = face.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, barHeight, barWidth, isOnDarkBackground: true);
        fillBarImage.PinAt(Anchor.Left, size: new(barWidth, barHeight), offset: new(Theme.SpacingM, 0));
        textCompletedCategory = face.AddEmptyText(Theme.CreateTextOnColour(15, Theme.OrangeEdge) with { Wraps = false });
        textCompletedCategory.PinAt(Anchor.Left, size: new(barWidth, barHeight), offset: new(Theme.SpacingM, 0));

        rewardToCollectImage = face.AddEmptyPicture(56);
        rewardToCollectImage.PinAt(Anchor.Right, size: new(56), offset: new(-6, 2));
        NextBox = rewardToCollectImage.Object;

        // takes the place of the picture when the player has collected all boxes
        CheckMark = face.AddIcon("check_circle").Object.PinAt(Anchor.Right, size: new(36), offset: new(-Theme.SpacingM, 0));
    }

    /// <summary>Builds the buttons of the categories at the left, and the open category at the right.</summary>
    void BuildContent(SceneObject body)
    {
        const float contentHeight = 500;
        body.Get<ColumnLayout>()!.Padding = new Insets(Theme.SpacingM, Theme.SpacingS, Theme.SpacingM, Theme.SpacingM);
        var content = body.AddRow(spacing: Theme.SpacingM, name: "room").SetSize(height: contentHeight);

        // CreateCategoryMenu adds the buttons in two columns
        const float buttonWidth = (CategoryListWidth - CellGap) / 2;
        contentCategoriesBt = content.AddGrid(cellSize: new(buttonWidth, 76), columns: 2, spacing: CellGap, name: "categories");
        contentCategoriesBt.SetSize(CategoryListWidth, contentHeight);
        categoryBtPrefab = ButtonCategory.Template;

        var pageArea = content.AddChild("leaf").SetSize(grow: 1);
        BuildHead(pageArea.AddChild("category").PinAt(Anchor.Top, size: new(GridWidth + CellGap, 84)));
        BuildItemGrid(pageArea);
    }

    /// <summary>Builds the cards of the open category, and below them the buttons that turn the page.</summary>
    void BuildItemGrid(SceneObject pageArea)
    {
        var cells = pageArea.AddGrid(ItemCardFactory.SmallCardSize, ColumnCount, CellGap, name: "finds");
        var gridHeight = RowCount * (ItemCardFactory.SmallCardSize.Y + CellGap);
        cells.PinAt(Anchor.Top, size: new(GridWidth, gridHeight), offset: new(0, -96));

        cells.Add<CatalogGrid>(grid =>
        {
            catalogGrid = grid;
            var pageRow = pageArea.AddRow(BuildPageButtons, Theme.SpacingXS).CentreChildrenVertically();
            pageRow.PinAt(Anchor.Bottom, size: new(250, 56), offset: new(0, 2));
            grid.contentItems = [.. Enumerable.Range(0, ColumnCount * RowCount).Select(_ => CatalogCellView.Build(cells))];
        });
    }

    void BuildPageButtons(SceneObject row)
    {
        catalogGrid.leftButton = row.AddIconButton(ButtonStyle.Navigation, "left", catalogGrid.OpenPreviousPage, size: 52, name: "previous leaf");
        catalogGrid.pageNumber = row.AddEmptyText(Theme.Number with { FontSize = 20, Align = TextAlign.Centre });
        catalogGrid.pageNumber.Object.SetSize(width: 110, height: 40);
        catalogGrid.rightButton = row.AddIconButton(ButtonStyle.Navigation, "right", catalogGrid.OpenNextPage, size: 52, name: "next leaf");
    }

    /// <summary>Builds the header of the open category: its icon, name and progress, and the button of the scout.</summary>
    void BuildHead(SceneObject head) => categoryMenuView = head.Add<CategoryMenuView>(view =>
    {
        view.icon = head.AddEmptyPicture(80);
        view.icon.PinAt(Anchor.Left, size: new(80));
        view.categoryName = head.AddEmptyText(Theme.Heading with { FontSize = 26 });
        view.categoryName.PinAt(Anchor.TopLeft, size: new(520, 40), offset: new(92, -4));

        view.fillBarImage = head.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom, height: 24, width: 520);
        view.fillBarImage.PinAt(Anchor.BottomLeft, size: new(520, 24), offset: new(92, 8));
        view.fillBarTxt = view.fillBarImage.Object.AddEmptyText(Theme.CardName with { Wraps = false });
        view.fillBarTxt.FillParent();

        view.scoutButton = ScoutButtonController.Build(head);
        view.scoutButton.PinAt(Anchor.Right, size: ScoutButtonController.ButtonSize);
    });
}
