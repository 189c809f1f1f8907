namespace Vantor;

partial class SquareStatueBuildingMenu
{
    const float ShelfHeight = 400, Metal = 40;

    static readonly Colour[] metals = [Colour.FromHex("D08A5C"), Colour.FromHex("B4C0CE"), Colour.FromHex("F4BE4A")];

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("statue square").Filling();
        var menu = home.Add<SquareStatueBuildingMenu>();
        var window = home.Child("window").Filling();
        menu.interactableCanvas = window.Add<CanvasGroup>();
        MenuParts.CityAround(window, menu.GoBack);
        menu.squareMenu = Panel(window, "square", menu.FillSquare, menu.Close, out var title);
        menu.statueName = title;
        menu.selectMenu = Panel(window, "shelf", menu.FillShelf, menu.CloseSelectStatueMenu, out var shelf);
        shelf.Localized(DecorationTexts.Of("workshop_shelf"));
        return home.Add<UIPage>(page =>
        {
            page.showOn = [Interiors.NameOf(BuildingType.STATUE_SQUARE)];
            page.transitions = [home.Fading()];
            page.onEnterPage.Add(menu.Enter);
            page.onExitPage.Add(menu.Exit);
        });
    }

    /// <summary>Closes the list of statues if it is open, or else the page. Called by a tap on the city.</summary>
    void GoBack()
    {
        if (selectMenu.hasEntered)
            CloseSelectStatueMenu();
        else
            Close();
    }

    static GroupTransition Panel(SceneObject window, string name, Action<SceneObject> build, Action close, out Text title)
    {
        var place = window.Child(name).Filling();
        var panel = place.Panel("", build, MenuParts.SidePanelWidth, close: close);
        panel.Rect!.At(new(1, 0.5f), new(MenuParts.SidePanelWidth, 200), new(-Theme.Far, -Theme.Wide));
        title = panel.Find("title")!.Get<Text>()!;
        return place.Fading();
    }

    void FillSquare(SceneObject body)
    {
        var place = body.Child("what stands here").Sized(height: 190);
        var empty = place.Child("nothing").Filling();
        var stage = empty.Child("stage").Pinned(new(0.5f, 1), new(MenuParts.SidePanelRoom, 138));
        stage.Sunlit(120);
        stage.Picture(Icons.Portrait("sculptor"), 130).Object.Pinned(new(0.5f), new(130));
        empty.Text(DecorationTexts.Of("empty_square"), Theme.Message).Object.Pinned(new(0.5f, 0), new(MenuParts.SidePanelRoom, 54));
        emptyStatue = empty.Fading();
        var statue = place.Child("statue").Filling();
        levelIcons = Array.ConvertAll(metals, metal =>
        {
            var disc = statue.Child("metal").Pinned(new(0.5f, 1), new(Metal * 1.6f), new(0, -4));
            disc.Painted(Theme.Sign with { Fill = Colour.Lerp(metal, Colour.White, 0.25f), FillBelow = metal, Border = 4 });
            disc.Icon("star_white", Metal).Object.Pinned(new(0.5f), new(Metal));
            return disc;
        });
        statueDescription = statue.Text("", Theme.Message);
        statueDescription.Object.Pinned(new(0.5f, 0), new(MenuParts.SidePanelRoom, 112));
        placedStatue = statue.Fading();
        nwPerTimeContent = body.Row(row =>
        {
            row.Get<RowGroup>()!.Alignment = new(0.5f);
            row.Get<RowGroup>()!.Stretches = false;
            networthText = row.Text("", Theme.Number);
            row.Text(DecorationTexts.Of("every"), Theme.Label with { Size = 17, Wraps = false });
            timeText = row.Text("", Theme.Number);
        }, name: "income").Sized(height: 36);
        var damage = body.Text(DecorationTexts.Of("square_damaged"), Theme.Message);
        var repair = body.CostButton("", name: "repair");
        var choose = body.ActionButton(Style.Go, DecorationTexts.Of("choose_statue"), OnClickEditStatue, name: "choose statue").OnEnter();
        maintenanceObj = [damage.Object];
        repairSquareButtons = [repair];
        normalObj = [choose.Object];
    }

    void FillShelf(SceneObject body)
    {
        Text[] worths = [];
        Text time = null!;
        body.Row(row =>
        {
            worths = Array.ConvertAll(metals, metal =>
            {
                var pill = row.Child("metal").Sized(84, 30);
                pill.Painted(Theme.Sign with { Fill = Colour.Lerp(metal, Colour.White, 0.35f), FillBelow = Colour.Lerp(metal, Colour.White, 0.1f) });
                var text = pill.Text("", Theme.CardName with { Size = 16, Wraps = false });
                text.Object.Filling(4);
                return text;
            });
            row.Icon("clock", 26);
            time = row.Text("", Theme.CardName with { Size = 16, Wraps = false });
        }, Theme.Gap, name: "legend").Centred().Get<RowGroup>()!.Alignment = new(0.5f);
        var shelf = body.Cells<SquareStatueScrollView>(ShelfHeight, static grid =>
        {
            grid.startAxisCellCount = 3;
            grid.cellSize = ShelfCard.Size;
            grid.spacing = grid.startAxisSpacing = grid.paddingHead = Theme.Space;
        }, name: "statues");
        selectStatueMenu = body.Add<SelectStatueMenu>(menu =>
        {
            menu.amountNwPerLevel = worths;
            menu.timeCollectNw = time;
            menu.scrollView = shelf;
        });
    }
}
