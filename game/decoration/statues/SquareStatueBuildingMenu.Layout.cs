namespace Vantor;

partial class SquareStatueBuildingMenu
{
    const float StatueListHeight = 400, MetalIconSize = 40;

    /// <summary>The colours of bronze, silver and gold.</summary>
    static readonly Colour[] metalColours = [Colour.FromHex("D08A5C"), Colour.FromHex("B4C0CE"), Colour.FromHex("F4BE4A")];

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("statue square").FillParent();
        var menu = root.Add<SquareStatueBuildingMenu>();
        menu.BuildPanels(root.AddChild("window").FillParent());
        return root.Add<UIPage>(page =>
        {
            page.showOn = [BuildingPageRegistry.GetPageName(BuildingType.STATUE_SQUARE)];
            page.transitions = [AddFadeAfterFlight(root)];
            page.onEnterPage.Add(menu.OnEnterPage);
            page.onExitPage.Add(menu.Exit);
        });
    }

    /// <summary>Adds a transition that shows the page when the camera has arrived at the square.</summary>
    static BaseTransition AddFadeAfterFlight(SceneObject root)
    {
        const float flightSeconds = 0.6f;
        var transition = root.AddFadeTransition();
        root.Get<CanvasGroupTransition>()!.enterDelay = flightSeconds;
        return transition;
    }

    /// <summary>Builds the panel about the square and the panel with the list of statues. Only one of them is visible at a time.</summary>
    void BuildPanels(SceneObject window)
    {
        interactableCanvas = window.Add<CanvasGroup>();
        BuildingMenuPartFactory.AddInvisibleCloseButton(window, CloseListOrPage);

        (squareMenu, statueName) = AddPanel(window, "square", BuildSquarePanel, onClose: Close);
        (selectMenu, var listTitle) = AddPanel(window, "shelf", BuildStatueList, onClose: CloseSelectStatueMenu);
        listTitle.Localize(DecorationTexts.GetLocalizedText("workshop_shelf"));
    }

    /// <summary>Closes the list of statues if it is open, otherwise the whole page. Called after a tap on the city.</summary>
    void CloseListOrPage()
    {
        if (selectMenu.hasEntered)
            CloseSelectStatueMenu();
        else
            Close();
    }

    /// <summary>Adds a panel at the right side of the screen. Its title is empty at first.</summary>
    static (GroupTransition Transition, Text Title) AddPanel(SceneObject window, string name, Action<SceneObject> buildContent, Action onClose)
    {
        var panelRoot = window.AddChild(name).FillParent();
        const float width = BuildingMenuPartFactory.SidePanelWidth;
        var (_, title) = StatuePopupElementFactory.AddPanelBesideBuilding(panelRoot, buildContent, width, close: onClose);
        return (panelRoot.AddFadeTransition(), title);
    }

    void BuildSquarePanel(SceneObject body)
    {
        var statueArea = body.AddChild("statue or sculptor").SetSize(height: 190);
        BuildEmptySquareInfo(statueArea.AddChild("nothing").FillParent());
        BuildStatueInfo(statueArea.AddChild("statue").FillParent());
        BuildIncomeRow(body);

        // only visible while the square is damaged. ShowRepairButtons sets the button's text, price and action
        var damageText = body.AddText(DecorationTexts.GetLocalizedText("square_damaged"), Theme.Message);
        var repairButton = body.AddCostButton(label: "", name: "repair");
        maintenanceObj = [damageText.Object];
        repairSquareButtons = [repairButton];

        // only visible while the square is intact
        var chooseButton = body.AddActionButton(ButtonStyle.Accent,
            DecorationTexts.GetLocalizedText("choose_statue"), OnClickEditStatue, name: "choose statue").PressOnEnterKey();
        normalObj = [chooseButton.Object];
    }

    /// <summary>Shows a sculptor, and below him the text that says that the square is empty.</summary>
    void BuildEmptySquareInfo(SceneObject parent)
    {
        var stage = parent.AddChild("stage").PinAt(Anchor.Top, size: new(BuildingMenuPartFactory.SidePanelContentWidth, 138));
        stage.AddSkyBackground(120);
        stage.AddPicture(Icons.GetModelPicture("sculptor"), 130).PinAt(Anchor.Centre, size: new(130));

        var message = parent.AddText(DecorationTexts.GetLocalizedText("empty_square"), Theme.Message);
        message.PinAt(Anchor.Bottom, size: new(BuildingMenuPartFactory.SidePanelContentWidth, 54));

        // FillMenu uses this transition to show or hide the sculptor with the text
        emptyStatue = parent.AddFadeTransition();
    }

    /// <summary>Shows the statue's metal, and below it the statue's description.</summary>
    void BuildStatueInfo(SceneObject parent)
    {
        levelIcons = Array.ConvertAll(metalColours, metal => AddMetalDisc(parent, metal));
        statueDescription = parent.AddEmptyText(Theme.Message);
        statueDescription.PinAt(Anchor.Bottom, size: new(BuildingMenuPartFactory.SidePanelContentWidth, 112));
        placedStatue = parent.AddFadeTransition();
    }

    static SceneObject AddMetalDisc(SceneObject parent, Colour metal)
    {
        var disc = parent.AddChild("metal").PinAt(Anchor.Top, size: new(MetalIconSize * 1.6f), offset: new(0, -4));
        disc.AddBackground(Theme.RoundSign with
        {
            FillColour = Colour.Lerp(metal, Colour.White, 0.25f),
            GradientBottomColour = metal,
            BorderWidth = 4,
        });
        disc.AddIcon("star_white", MetalIconSize).PinAt(Anchor.Centre, size: new(MetalIconSize));
        return disc;
    }

    /// <summary>Builds the row that says how much net worth the statue earns, and how often.</summary>
    void BuildIncomeRow(SceneObject body)
    {
        nwPerTimeContent = body.AddRow(name: "income").SetSize(height: 36);
        nwPerTimeContent.AlignChildren(Anchor.Centre);
        networthText = nwPerTimeContent.AddEmptyText(Theme.Number);
        nwPerTimeContent.AddText(DecorationTexts.GetLocalizedText("every"), Theme.Label with { FontSize = 17, Wraps = false });
        timeText = nwPerTimeContent.AddEmptyText(Theme.Number);
    }

    /// <summary>Builds a legend that says how much net worth statues earn, and below it the list of all statues.</summary>
    void BuildStatueList(SceneObject body)
    {
        var (networthTexts, durationText) = AddLegend(body);

        // the list has three cards in each row
        var statueList = body.AddCellList<SquareStatueScrollView>(StatueListHeight, static grid =>
        {
            grid.startAxisCellCount = 3;
            grid.cellSize = SkinOrStatueCard.CardSize;
            grid.spacing = grid.startAxisSpacing = grid.paddingHead = Theme.SpacingS;
        }, name: "statues");
        selectStatueMenu = body.Add<SelectStatueMenu>(menu =>
        {
            menu.amountNwPerLevel = networthTexts;
            menu.timeCollectNw = durationText;
            menu.scrollView = statueList;
        });
    }

    /// <summary>Adds a row with a text for the net worth of each metal, and one for the time in which a statue earns it.</summary>
    static (Text[] Networth, Text Duration) AddLegend(SceneObject body)
    {
        var legend = body.AddRow(spacing: Theme.SpacingXS, name: "legend");
        var networthTexts = Array.ConvertAll(metalColours, metalColour => AddNetworthPill(legend, metalColour));
        legend.AddIcon("clock", 26);
        var durationText = legend.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false });
        legend.AlignChildren(Anchor.Centre);
        return (networthTexts, durationText);
    }

    /// <summary>Adds a field in the colour of a metal, and returns the text in it.</summary>
    static Text AddNetworthPill(SceneObject parent, Colour metal)
    {
        var pill = parent.AddChild("metal").SetSize(84, 30);
        pill.AddBackground(Theme.RoundSign with
        {
            FillColour = Colour.Lerp(metal, Colour.White, 0.35f),
            GradientBottomColour = Colour.Lerp(metal, Colour.White, 0.1f),
        });
        var text = pill.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false });
        text.FillParent(4);
        return text;
    }
}
