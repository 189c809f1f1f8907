namespace Vantor;

partial class BasePreAuctionView
{
    public const float Width = 492;

    /// <summary>Free space above the panel, where the player's balances are shown.</summary>
    const float TopMargin = 78;

    /// <summary>Free space below the panel.</summary>
    const float BottomMargin = 12;

    /// <summary>Distance by which the middle of the panel is below the middle of the screen.</summary>
    const float DownwardShift = 30;

    /// <summary>Builds the panel, which is hidden at first. It is at the left edge of the screen, so that the pin stays visible beside it.</summary>
    /// <param name="addContent">Adds the parts that are specific to the type of pin. They are above the buttons that enter the auction.</param>
    protected static T Build<T>(SceneObject parent, Action<SceneObject, T> addContent, string name = "") where T : BasePreAuctionView, new()
    {
        var root = parent.Child(name.Length > 0 ? name : typeof(T).Name).FillParent();
        return root.Add<T>(view =>
        {
            view.frame = root.Child("frame").FillParent();
            view.frame.Rect!.Pivot = new(0, 0.5f - DownwardShift / 720);
            view.panel = view.frame.Panel("", body =>
            {
                view.BuildFacts(body);
                addContent(body, view);
                view.BuildEntryButtons(body);
            }, Width, close: () => view.Close());
            var panel = view.panel;
            panel.Rect!.PlaceAt(new(0, 0.5f), panel.Rect.SizeDelta, new(Theme.SpacingL, -DownwardShift));
            view.pinTitle = panel.Find("title")!.Get<Text>()!;
            panel.Find("body")!.Get<ColumnLayout>()!.Spacing = Theme.SpacingS;
            view.showScaleGameplayPins = root.Add<ShowScaleGameplayPins>();
            view.transition = root.AddWindowTransition(root, panel).AddSounds();
        });
    }

    /// <summary>Makes the panel smaller if it is too high for the screen.</summary>
    protected override void OnStep()
    {
        var scale = MathF.Min(1, (Rect.Size.Y - TopMargin - BottomMargin) / MathF.Max(1, panel.Rect!.Size.Y));
        if (frame.LocalScale.X != scale)
            frame.LocalScale = new(scale);
    }

    void BuildFacts(SceneObject body) => body.Row(row =>
    {
        unitsCount = AddFact(row, "inventory").Text("", Theme.CardName with { Size = 18, Wraps = false });
        investmentGroup = AddFact(row, null);
        investmentGroup.Text(new LocalizedText(Texts.Map, "bring"), Theme.Label with { Wraps = false });
        investmentValue = investmentGroup.Text("", Theme.CardName with { Size = 19, Wraps = false });
    }, Theme.SpacingS, name: "facts").Get<RowLayout>()!.DistributesSpace = true;

    static SceneObject AddFact(SceneObject row, string? icon)
    {
        var fact = row.Row(null, Theme.SpacingXS, new Insets(Theme.SpacingS, 5), "fact").SetSize(height: 42).CentreChildren();
        fact.Get<RowLayout>()!.Alignment = new(0.5f);
        fact.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        if (icon is not null)
            fact.Icon(icon, 28);
        return fact;
    }

    protected static FillBar AddProgressBar(SceneObject body)
    {
        var bar = body.AnimatedBar(Theme.Sky, Theme.SkyBelow, 28);
        bar.text = bar.Object.Text("", Theme.CardName with { Size = 15, Wraps = false });
        bar.text.Object.FillParent();
        return bar;
    }

    void BuildEntryButtons(SceneObject body)
    {
        painelCooldown = body.Row(row =>
        {
            cooldownText = row.Text("", Theme.Label with { Size = 16, Align = TextAlign.Right, Wraps = false });
            cooldownText.Object.SetSize(grow: 1);
            cooldownTimer = row.Timer(140);
        }, name: "cooldown").CentreChildren();
        soldOut = body.Text(new LocalizedText(Texts.Map, "sold_out"), Theme.Heading with { Size = 18, Align = TextAlign.Centre }).Object;
        painelButtons = body.Column(panel =>
        {
            var entries = panel.Column(column =>
            {
                energyTimerRow = column.Row(row =>
                {
                    row.Text(new LocalizedText(Texts.Map, "enough_energy_in"), Theme.Label with { Size = 16, Align = TextAlign.Right, Wraps = false }).Object
                        .SetSize(grow: 1);
                    energyTimer = row.Timer(140);
                }, name: "energy").CentreChildren();
                column.Row(row =>
                {
                    for (var index = 0; index < 2; index++)
                    {
                        var button = row.CostButton("", style: ButtonStyle.Go, name: $"enter {index + 1}");
                        button.Object.SetSize(0, grow: 1);
                        enterAuctionButtons.Add(button);
                    }
                    enterByAdButton = row.AdCostButton("enter by ad");
                    enterByAdButton.Object.SetSize(0, grow: 1);
                }, name: "buttons");
            }, name: "entries");
            enterAuctionButtons[0].buttonUI.PressOnEnter();
            requirementsView?.groupEnterButttons = entries;
        }, name: "way in");
        requirementsView?.Object.SetAsLastSibling();
    }
}
