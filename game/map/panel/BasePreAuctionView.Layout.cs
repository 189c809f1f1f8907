namespace Vantor;

partial class BasePreAuctionView
{
    public const float PanelWidth = 492;

    static readonly TextStyle countdownTextStyle = Theme.Label with { FontSize = 16, Align = TextAlign.Right, Wraps = false };

    /// <summary>Free space above the panel for the player's balances, in layout units.</summary>
    const float TopMargin = 78;

    /// <summary>Free space below the panel, in layout units.</summary>
    const float BottomMargin = 12;

    /// <summary>
    /// Distance by which the middle of the panel is below the middle of the screen, in layout units. This leaves room for the balances above the panel.
    /// </summary>
    const float DownwardShift = 30;

    /// <summary>Builds the panel, which is hidden at first. It is at the left edge of the screen, so that the map pin stays visible beside it.</summary>
    /// <param name="addContent">Adds the parts that are specific to the type of pin. They are above the buttons that enter the auction.</param>
    protected static T BuildPanel<T>(SceneObject parent, Action<SceneObject, T> addContent, string name = "") where T : BasePreAuctionView, new()
    {
        var root = parent.AddChild(name.Length > 0 ? name : typeof(T).Name).FillParent();
        return root.Add<T>(view =>
        {
            view.BuildFrame(BuildBody);
            view.AddReturnOfOtherPins();
            view.transition = root.AddWindowTransition(root, view.panel, isPanelOpaque: true).AddWindowSounds();

            void BuildBody(SceneObject body)
            {
                view.BuildAuctionFacts(body);
                addContent(body, view);
                view.BuildEntryButtons(body);
            }
        });
    }

    /// <summary>Adds the component that shows the other map pins again when the panel closes.</summary>
    void AddReturnOfOtherPins() => showScaleGameplayPins = Object.Add<ShowScaleGameplayPins>();

    /// <summary>True if the panel is in the lower left corner of a tall window, so that the map pin is visible above it.</summary>
    bool isPanelInCorner;

    /// <summary>Builds the panel's window at the left edge of the screen.</summary>
    void BuildFrame(Action<SceneObject> buildBody)
    {
        frame = Object.AddChild("frame").FillParent();
        ScaleAroundPanelCentre(frame);

        panel = frame.AddPanel(title: "", buildBody, PanelWidth, close: () => Close());
        PlacePanel();

        // AddPanel has created the objects "title" and "body"
        pinTitle = panel.Find("title")!.Get<Text>()!;
        panel.Find("body")!.Get<ColumnLayout>()!.Spacing = Theme.SpacingS;
    }

    /// <summary>Lets the frame shrink towards the middle of the panel, and not towards the middle of the screen, when the panel is too high.</summary>
    static void ScaleAroundPanelCentre(SceneObject frame)
    {
        // a pivot's height is a part of the screen's height: 0 is the lower edge, 1 the upper edge
        var distanceBelowMiddle = DownwardShift / Canvas.ReferenceSize.Y;
        frame.Rect!.Pivot = new(0, 0.5f - distanceBelowMiddle);
    }

    protected override void OnStep()
    {
        EnableAdButtonWhenAdIsAvailable();

        // in a tall window, the panel is in the lower left corner, and the map pin above it
        var isWindowTall = Rect.Height > Rect.Width;
        if (isWindowTall != isPanelInCorner)
        {
            isPanelInCorner = isWindowTall;
            PlacePanel();
        }

        FitPanelToScreen();
    }

    void PlacePanel()
    {
        var (anchor, y) = isPanelInCorner ? (Anchor.BottomLeft, Theme.SpacingL) : (Anchor.Left, -DownwardShift);
        panel.Rect!.PlaceAtAnchor(anchor, panel.Rect.SizeDelta, offset: new(Theme.SpacingL, y));
    }

    /// <summary>Makes the panel smaller if it is too high for the screen.</summary>
    void FitPanelToScreen()
    {
        var availableHeight = Rect.Size.Y - TopMargin - BottomMargin;
        var panelHeight = MathF.Max(1, panel.Rect!.Size.Y);
        var scale = MathF.Min(1, availableHeight / panelHeight);
        if (frame.LocalScale.X != scale)
            frame.LocalScale = new(scale);
    }

    /// <summary>Builds a row with the number of storage units and the money that the player should bring.</summary>
    void BuildAuctionFacts(SceneObject body)
    {
        var row = body.AddRow(spacing: Theme.SpacingS, name: "facts").ShareWidthAmongChildren();
        unitsCount = AddFact(row, icon: "inventory").AddEmptyText(Theme.CardName with { FontSize = 18, Wraps = false });

        investmentGroup = AddFact(row, icon: null);
        investmentGroup.AddText(new LocalizedText(TextTables.Map, "bring"), Theme.Label with { Wraps = false });
        investmentValue = investmentGroup.AddEmptyText(Theme.CardName with { FontSize = 19, Wraps = false });
        tooExpensiveIcon = investmentGroup.AddIcon("error", 20).Object;
    }

    /// <summary>Adds a small area for one fact, which can begin with an icon.</summary>
    static SceneObject AddFact(SceneObject row, string? icon)
    {
        var fact = row.AddRow(spacing: Theme.SpacingXS, padding: new Insets(Theme.SpacingS, 5), name: "fact").SetSize(height: 42).AlignChildren(Anchor.Centre);
        fact.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        if (icon is not null)
            fact.AddIcon(icon, 28);
        return fact;
    }

    protected static FillBar AddProgressBar(SceneObject body)
    {
        var bar = body.AddAnimatedProgressBar(Theme.Sky, Theme.SkyBottom, height: 28);
        bar.text = bar.Object.AddEmptyText(Theme.CardName with { FontSize = 15, Wraps = false });
        bar.text.FillParent();
        return bar;
    }

    /// <summary>Builds the lower part of the panel: the waiting time, and the buttons that enter the auction.</summary>
    void BuildEntryButtons(SceneObject body)
    {
        BuildCooldown(body);
        soldOutText = body.AddText(new LocalizedText(TextTables.Map, "sold_out"), Theme.Heading with { FontSize = 18, Align = TextAlign.Centre }).Object;

        painelButtons = body.AddColumn(name: "way in");
        var entryButtons = painelButtons.AddColumn(name: "entries");
        BuildEnergyTimer(entryButtons);
        BuildButtonRow(entryButtons);
        requirementsView?.ReplaceWhileLocked(entryButtons);
    }

    /// <summary>Builds the row with the countdown to the end of the auction's waiting time.</summary>
    void BuildCooldown(SceneObject body)
    {
        painelCooldown = body.AddRow(name: "cooldown").CentreChildrenVertically();
        cooldownText = painelCooldown.AddEmptyText(countdownTextStyle);
        cooldownText.Object.SetSize(grow: 1);
        cooldownTimer = painelCooldown.AddTimer(width: 140);
    }

    void BuildEnergyTimer(SceneObject parent)
    {
        energyTimerRow = parent.AddRow(name: "energy").CentreChildrenVertically();
        var text = energyTimerRow.AddText(new LocalizedText(TextTables.Map, "enough_energy_in"), countdownTextStyle);
        text.Object.SetSize(grow: 1);
        energyTimer = energyTimerRow.AddTimer(width: 140);
    }

    /// <summary>Builds two buttons for different currencies and one for an ad. Those that aren't needed are hidden.</summary>
    void BuildButtonRow(SceneObject parent)
    {
        var row = parent.AddRow(name: "buttons");
        enterAuctionButtons.Add(row.AddCostButton("", style: ButtonStyle.Accent, name: "enter 1"));
        enterAuctionButtons.Add(row.AddCostButton("", style: ButtonStyle.Accent, name: "enter 2"));
        enterAuctionButtons.ForEach(static button => button.Object.SetSize(0, grow: 1));
        enterAuctionButtons[0].buttonUI.PressOnEnterKey();

        enterByAdButton = row.AddCostAndAdButton("enter by ad");
        enterByAdButton.Object.SetSize(0, grow: 1);
    }
}
