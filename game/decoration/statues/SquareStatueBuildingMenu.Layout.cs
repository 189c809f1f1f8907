namespace Vantor;

partial class SquareStatueBuildingMenu
{
    const float ShelfHeight = 400, Metal = 40;

    static readonly Colour[] metals = [Colour.FromHex("D08A5C"), Colour.FromHex("B4C0CE"), Colour.FromHex("F4BE4A")];

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("statue square").FillParent();
        var menu = root.Add<SquareStatueBuildingMenu>();
        var window = root.Child("window").FillParent();
        menu.interactableCanvas = window.Add<CanvasGroup>();
        BuildingMenuParts.CloseOnCityTap(window, menu.GoBack);
        menu.squareMenu = Panel(window, "square", menu.FillSquare, menu.Close, out var title);
        menu.statueName = title;
        menu.selectMenu = Panel(window, "shelf", menu.FillShelf, menu.CloseSelectStatueMenu, out var shelf);
        shelf.Localized(DecorationTexts.Of("workshop_shelf"));
        return root.Add<UIPage>(page =>
        {
            page.showOn = [BuildingInteriors.GetPageName(BuildingType.STATUE_SQUARE)];
            page.transitions = [root.AddFadeTransition()];
            page.onEnterPage.Add(menu.Enter);
            page.onExitPage.Add(menu.Exit);
        });
    }

    /// <summary>Closes the list of statues if it is open, otherwise the whole page. Called after a tap on the city.</summary>
    void GoBack()
    {
        if (selectMenu.hasEntered)
            CloseSelectStatueMenu();
        else
            Close();
    }

    static GroupTransition Panel(SceneObject window, string name, Action<SceneObject> buildContent, Action onClose, out Text title)
    {
        var panelRoot = window.Child(name).FillParent();
        var panel = panelRoot.Panel("", buildContent, BuildingMenuParts.SidePanelWidth, close: onClose);
        panel.Rect!.PlaceAt(new(1, 0.5f), new(BuildingMenuParts.SidePanelWidth, 200), new(-Theme.SpacingXL, -Theme.SpacingL));
        title = panel.Find("title")!.Get<Text>()!;
        return panelRoot.AddFadeTransition();
    }

    void FillSquare(SceneObject body)
    {
        var statueArea = body.Child("what stands here").SetSize(height: 190);
        var empty = statueArea.Child("nothing").FillParent();
        var stage = empty.Child("stage").PinAt(new(0.5f, 1), new(BuildingMenuParts.SidePanelContentWidth, 138));
        stage.AddSkyBackground(120);
        stage.Picture(Icons.Portrait("sculptor"), 130).Object.PinAt(new(0.5f), new(130));
        empty.Text(DecorationTexts.Of("empty_square"), Theme.Message).Object.PinAt(new(0.5f, 0), new(BuildingMenuParts.SidePanelContentWidth, 54));
        emptyStatue = empty.AddFadeTransition();
        var statue = statueArea.Child("statue").FillParent();
        levelIcons = Array.ConvertAll(metals, metal =>
        {
            var disc = statue.Child("metal").PinAt(new(0.5f, 1), new(Metal * 1.6f), new(0, -4));
            disc.AddBackground(Theme.Sign with { Fill = Colour.Lerp(metal, Colour.White, 0.25f), FillBelow = metal, Border = 4 });
            disc.Icon("star_white", Metal).Object.PinAt(new(0.5f), new(Metal));
            return disc;
        });
        statueDescription = statue.Text("", Theme.Message);
        statueDescription.Object.PinAt(new(0.5f, 0), new(BuildingMenuParts.SidePanelContentWidth, 112));
        placedStatue = statue.AddFadeTransition();
        nwPerTimeContent = body.Row(row =>
        {
            row.Get<RowLayout>()!.Alignment = new(0.5f);
            row.Get<RowLayout>()!.StretchesChildren = false;
            networthText = row.Text("", Theme.Number);
            row.Text(DecorationTexts.Of("every"), Theme.Label with { Size = 17, Wraps = false });
            timeText = row.Text("", Theme.Number);
        }, name: "income").SetSize(height: 36);
        var damage = body.Text(DecorationTexts.Of("square_damaged"), Theme.Message);
        var repair = body.CostButton("", name: "repair");
        var choose = body.ActionButton(ButtonStyle.Go, DecorationTexts.Of("choose_statue"), OnClickEditStatue, name: "choose statue").PressOnEnter();
        maintenanceObj = [damage.Object];
        repairSquareButtons = [repair];
        normalObj = [choose.Object];
    }

    void FillShelf(SceneObject body)
    {
        Text[] networthTexts = [];
        Text timeText = null!;
        body.Row(row =>
        {
            networthTexts = Array.ConvertAll(metals, metal =>
            {
                var pill = row.Child("metal").SetSize(84, 30);
                pill.AddBackground(Theme.Sign with { Fill = Colour.Lerp(metal, Colour.White, 0.35f), FillBelow = Colour.Lerp(metal, Colour.White, 0.1f) });
                var text = pill.Text("", Theme.CardName with { Size = 16, Wraps = false });
                text.Object.FillParent(4);
                return text;
            });
            row.Icon("clock", 26);
            timeText = row.Text("", Theme.CardName with { Size = 16, Wraps = false });
        }, Theme.SpacingXS, name: "legend").CentreChildren().Get<RowLayout>()!.Alignment = new(0.5f);
        var statueList = body.CellList<SquareStatueScrollView>(ShelfHeight, static grid =>
        {
            grid.startAxisCellCount = 3;
            grid.cellSize = DecorationCard.Size;
            grid.spacing = grid.startAxisSpacing = grid.paddingHead = Theme.SpacingS;
        }, name: "statues");
        selectStatueMenu = body.Add<SelectStatueMenu>(menu =>
        {
            menu.amountNwPerLevel = networthTexts;
            menu.timeCollectNw = timeText;
            menu.scrollView = statueList;
        });
    }
}
