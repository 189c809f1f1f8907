namespace Vantor;

partial class BasePreAuctionView
{
    public const float PanelWidth = 492;

    /// <summary>Free space above the panel for the player's balances, in layout units.</summary>
    const float TopMargin = 78;

    /// <summary>Free space below the panel, in layout units.</summary>
    const float BottomMargin = 12;

    /// <summary>Distance by which the middle of the panel is below the middle of the screen, in layout units.</summary>
    const float DownwardShift = 30;

    /// <summary>Builds the panel, which is hidden at first. It is at the left edge of the screen, so that the map pin stays visible beside it.</summary>
    /// <param name="addContent">Adds the parts that are specific to the type of pin. They are above the buttons that enter the auction.</param>
    protected static T BuildPanel<T>(SceneObject parent, Action<SceneObject, T> addContent, string name = "") where T : BasePreAuctionView, new()
    {
        var root = parent.AddChild(name.Length > 0 ? name : typeof(T).Name).FillParent();
        return root.Add<T>(view =>
        {
            view.frame = root.AddChild("frame").FillParent();
            view.frame.Rect!.Pivot = new(0, 0.5f - DownwardShift / 720);
            view.panel = view.frame.AddPanel("", body =>
            {
                view.BuildAuctionFacts(body);
                addContent(body, view);
                view.BuildEntryButtons(body);
            }, PanelWidth, close: () => view.Close());
            var panel = view.panel;
            panel.Rect!.PlaceAtAnchor(new(0, 0.5f), panel.Rect.SizeDelta, new(Theme.SpacingL, -DownwardShift));
            view.pinTitle = panel.Find("title")!.Get<Text>()!;
            panel.Find("body")!.Get<ColumnLayout>()!.Spacing = Theme.SpacingS;
            view.showScaleGameplayPins = root.Add<ShowScaleGameplayPins>();
            view.transition = root.AddWindowTransition(root, panel).AddWindowSounds();
        });
    }

    protected override void OnStep()
    {
        EnableAdButtonWithNextAd();
        // makes the panel smaller if it is too high for the screen
        var scale = MathF.Min(1, (Rect.Size.Y - TopMargin - BottomMargin) / MathF.Max(1, panel.Rect!.Size.Y));
        if (frame.LocalScale.X != scale)
            frame.LocalScale = new(scale);
    }

    void BuildAuctionFacts(SceneObject body) => body.AddRow(row =>
    {
        unitsCount = AddFact(row, "inventory").AddEmptyText(Theme.CardName with { FontSize = 18, Wraps = false });
        investmentGroup = AddFact(row, null);
        investmentGroup.AddText(new LocalizedText(TextTables.Map, "bring"), Theme.Label with { Wraps = false });
        investmentValue = investmentGroup.AddEmptyText(Theme.CardName with { FontSize = 19, Wraps = false });
        tooExpensiveIcon = investmentGroup.AddIcon("error", 20).Object;
    }, Theme.SpacingS, name: "facts").ShareWidthAmongChildren();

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

    void BuildEntryButtons(SceneObject body)
    {
        painelCooldown = body.AddRow(row =>
        {
            cooldownText = row.AddEmptyText(Theme.Label with { FontSize = 16, Align = TextAlign.Right, Wraps = false });
            cooldownText.Object.SetSize(grow: 1);
            cooldownTimer = row.AddTimer(width: 140);
        }, name: "cooldown").CentreChildrenVertically();
        soldOutText = body.AddText(new LocalizedText(TextTables.Map, "sold_out"), Theme.Heading with { FontSize = 18, Align = TextAlign.Centre }).Object;
        painelButtons = body.AddColumn(panel =>
        {
            var entries = panel.AddColumn(column =>
            {
                energyTimerRow = column.AddRow(row =>
                {
                    row.AddText(new LocalizedText(TextTables.Map, "enough_energy_in"),
                        Theme.Label with { FontSize = 16, Align = TextAlign.Right, Wraps = false }).Object
                        .SetSize(grow: 1);
                    energyTimer = row.AddTimer(width: 140);
                }, name: "energy").CentreChildrenVertically();
                column.AddRow(row =>
                {
                    for (var index = 0; index < 2; index++)
                    {
                        var button = row.AddCostButton("", style: ButtonStyle.Accent, name: $"enter {index + 1}");
                        button.Object.SetSize(0, grow: 1);
                        enterAuctionButtons.Add(button);
                    }

                    enterByAdButton = row.AddCostAndAdButton("enter by ad");
                    enterByAdButton.Object.SetSize(0, grow: 1);
                }, name: "buttons");
            }, name: "entries");
            enterAuctionButtons[0].buttonUI.PressOnEnterKey();
            requirementsView?.groupEnterButttons = entries;
        }, name: "way in");
        requirementsView?.Object.SetAsLastSibling();
    }
}
