namespace Vantor;

partial class SquareStatueBuildingMenu
{
    const float StatueListHeight = 400, MetalIconSize = 40;

    static readonly Colour[] metalColours = [Colour.FromHex("D08A5C"), Colour.FromHex("B4C0CE"), Colour.FromHex("F4BE4A")];

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("statue square").FillParent();
        var menu = root.Add<SquareStatueBuildingMenu>();
        var window = root.AddChild("window").FillParent();
        menu.interactableCanvas = window.Add<CanvasGroup>();
        BuildingMenuPartFactory.AddInvisibleCloseButton(window, menu.CloseListOrPage);
        menu.squareMenu = AddPanel(window, "square", menu.BuildSquarePanel, menu.Close, out var title);
        menu.statueName = title;
        menu.selectMenu = AddPanel(window, "shelf", menu.BuildStatueList, menu.CloseSelectStatueMenu, out var shelf);
        shelf.Localize(DecorationTexts.GetLocalizedText("workshop_shelf"));
        return root.Add<UIPage>(page =>
        {
            page.showOn = [BuildingPageRegistry.GetPageName(BuildingType.STATUE_SQUARE)];
            page.transitions = [root.AddFadeTransition()];
            page.onEnterPage.Add(menu.OnEnterPage);
            page.onExitPage.Add(menu.Exit);
        });
    }

    /// <summary>Closes the list of statues if it is open, otherwise the whole page. Called after a tap on the city.</summary>
    void CloseListOrPage()
    {
        if (selectMenu.hasEntered)
            CloseSelectStatueMenu();
        else
            Close();
    }

    static GroupTransition AddPanel(SceneObject window, string name, Action<SceneObject> buildContent, Action onClose, out Text title)
    {
        var panelRoot = window.AddChild(name).FillParent();
        var panel = panelRoot.AddPanel("", buildContent, BuildingMenuPartFactory.SidePanelWidth, close: onClose);
        panel.Rect!.PlaceAtAnchor(new(1, 0.5f), new(BuildingMenuPartFactory.SidePanelWidth, 200), new(-Theme.SpacingXL, -Theme.SpacingL));
        title = panel.Find("title")!.Get<Text>()!;
        return panelRoot.AddFadeTransition();
    }

    void BuildSquarePanel(SceneObject body)
    {
        var statueArea = body.AddChild("what stands here").SetSize(height: 190);
        var empty = statueArea.AddChild("nothing").FillParent();
        var stage = empty.AddChild("stage").PinAt(Anchor.Top, size: new(BuildingMenuPartFactory.SidePanelContentWidth, 138));
        stage.AddSkyBackground(120);
        stage.AddPicture(Icons.GetPortrait("sculptor"), 130).PinAt(Anchor.Centre, size: new(130));
        empty.AddText(DecorationTexts.GetLocalizedText("empty_square"), Theme.Message)
            .PinAt(Anchor.Bottom, size: new(BuildingMenuPartFactory.SidePanelContentWidth, 54));
        emptyStatue = empty.AddFadeTransition();
        var statue = statueArea.AddChild("statue").FillParent();
        levelIcons = Array.ConvertAll(metalColours, metal =>
        {
            var disc = statue.AddChild("metal").PinAt(Anchor.Top, size: new(MetalIconSize * 1.6f), offset: new(0, -4));
            disc.AddBackground(Theme.RoundSign with { FillColour = Colour.Lerp(metal, Colour.White, 0.25f), GradientBottomColour = metal, BorderWidth = 4 });
            disc.AddIcon("star_white", MetalIconSize).PinAt(Anchor.Centre, size: new(MetalIconSize));
            return disc;
        });
        statueDescription = statue.AddEmptyText(Theme.Message);
        statueDescription.PinAt(Anchor.Bottom, size: new(BuildingMenuPartFactory.SidePanelContentWidth, 112));
        placedStatue = statue.AddFadeTransition();
        nwPerTimeContent = body.AddRow(row =>
        {
            row.AlignChildren(Anchor.Centre);
            networthText = row.AddEmptyText(Theme.Number);
            row.AddText(DecorationTexts.GetLocalizedText("every"), Theme.Label with { FontSize = 17, Wraps = false });
            timeText = row.AddEmptyText(Theme.Number);
        }, name: "income").SetSize(height: 36);
        var damage = body.AddText(DecorationTexts.GetLocalizedText("square_damaged"), Theme.Message);
        var repair = body.AddCostButton("", name: "repair");
        var choose = body.AddActionButton(ButtonStyle.Accent,
            DecorationTexts.GetLocalizedText("choose_statue"), OnClickEditStatue, name: "choose statue").PressOnEnterKey();
        maintenanceObj = [damage.Object];
        repairSquareButtons = [repair];
        normalObj = [choose.Object];
    }

    void BuildStatueList(SceneObject body)
    {
        Text[] networthTexts = [];
        Text timeText = null!;
        body.AddRow(row =>
        {
            networthTexts = Array.ConvertAll(metalColours, metal =>
            {
                var pill = row.AddChild("metal").SetSize(84, 30);
                pill.AddBackground(
                    Theme.RoundSign with
                    {
                        FillColour = Colour.Lerp(metal, Colour.White, 0.35f),
                        GradientBottomColour = Colour.Lerp(metal, Colour.White, 0.1f),
                    });
                var text = pill.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false });
                text.FillParent(4);
                return text;
            });
            row.AddIcon("clock", 26);
            timeText = row.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false });
        }, Theme.SpacingXS, name: "legend").AlignChildren(Anchor.Centre);
        var statueList = body.AddCellList<SquareStatueScrollView>(StatueListHeight, static grid =>
        {
            grid.startAxisCellCount = 3;
            grid.cellSize = SkinOrStatueCard.CardSize;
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
