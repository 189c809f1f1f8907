namespace Vantor;

partial class BasePreAuctionView
{
    protected const float Width = 492;

    /// <summary>A hidden panel at the left of the screen; the place itself is seen beside it.</summary>
    /// <param name="fill">Builds what this kind shows between the facts and the way in.</param>
    protected static T Build<T>(SceneObject page, Action<SceneObject, T> fill, string name = "") where T : BasePreAuctionView, new()
    {
        var home = page.Child(name.Length > 0 ? name : typeof(T).Name).Filling();
        return home.Add<T>(view =>
        {
            var panel = home.Panel("", body =>
            {
                view.BuildFacts(body);
                fill(body, view);
                view.BuildWayIn(body);
            }, Width, close: () => view.Close());
            panel.Rect!.At(new(0, 0.5f), panel.Rect.SizeDelta, new(Theme.Wide, -30));
            view.pinTitle = panel.Find("title")!.Get<Text>()!;
            panel.Find("body")!.Get<ColumnGroup>()!.Spacing = Theme.Space;
            view.showScaleGameplayPins = home.Add<ShowScaleGameplayPins>();
            view.transition = home.Appearing(home, panel).Heard();
        });
    }

    void BuildFacts(SceneObject body) => body.Row(row =>
    {
        unitsCount = Fact(row, "inventory").Text("", Theme.CardName with { Size = 18, Wraps = false });
        investmentGroup = Fact(row, null);
        investmentGroup.Text(new LocalizedText(Texts.Map, "bring"), Theme.Label with { Wraps = false });
        investmentValue = investmentGroup.Text("", Theme.CardName with { Size = 19, Wraps = false });
    }, Theme.Space, name: "facts").Get<RowGroup>()!.Spreads = true;

    static SceneObject Fact(SceneObject row, string? icon)
    {
        var fact = row.Row(null, Theme.Gap, new Edges(Theme.Space, 5), "fact").Sized(height: 42).Centred();
        fact.Get<RowGroup>()!.Alignment = new(0.5f);
        fact.Add<Shape>(static shape => shape.Style = Theme.Well);
        if (icon is not null)
            fact.Icon(icon, 28);
        return fact;
    }

    protected static FillBar Bar(SceneObject body)
    {
        var bar = body.GlidingBar(Theme.Blue, Theme.BlueBelow, 28);
        bar.text = bar.Object.Text("", Theme.CardName with { Size = 15, Wraps = false });
        bar.text.Object.Filling();
        return bar;
    }

    void BuildWayIn(SceneObject body)
    {
        painelCooldown = body.Row(row =>
        {
            cooldownText = row.Text("", Theme.Label with { Size = 16, Align = TextAlign.Right, Wraps = false });
            cooldownText.Object.Sized(grow: 1);
            cooldownTimer = row.Timer(140);
        }, name: "cooldown").Centred();
        painelButtons = body.Column(column =>
        {
            energyWait = column.Row(row =>
            {
                row.Text(new LocalizedText(Texts.Map, "enough_energy_in"), Theme.Label with { Size = 16, Align = TextAlign.Right, Wraps = false }).Object.Sized(grow: 1);
                energyTimer = row.Timer(140);
            }, name: "energy").Centred();
            var buttons = column.Row(row =>
            {
                for (var index = 0; index < 2; index++)
                {
                    var button = row.CostButton("", style: Style.Go, name: $"enter {index + 1}");
                    button.Object.Sized(grow: 1);
                    enterAuctionButtons.Add(button);
                }
                enterByAdButton = row.AdCostButton("enter by ad");
                enterByAdButton.Object.Sized(grow: 1);
            }, name: "buttons");
            enterAuctionButtons[0].buttonUI.OnEnter();
            requirementsView?.groupEnterButttons = buttons;
        }, name: "way in");
        requirementsView?.Object.SetAsLastSibling();
    }
}
