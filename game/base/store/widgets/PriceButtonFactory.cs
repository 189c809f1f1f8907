namespace Vantor.UI.Kit;

/// <summary>Creates buttons that show a price, take real money or play an ad.</summary>
public static class PriceButtonFactory
{
    /// <summary>All currencies that a player can get or pay with.</summary>
    public static readonly CurrencyType[] AllCurrencies =
    [
        CurrencyType.SC, CurrencyType.HC, CurrencyType.ENERGY, CurrencyType.EXPERIENCE,
        CurrencyType.NET_WORTH, CurrencyType.BUS_TICKET, CurrencyType.SOCIAL_COIN,
        .. Currencies.Materials, CurrencyType.SEASONPOINTS,
        CurrencyType.POWER_UP_KICK, CurrencyType.POWER_UP_CALCULATOR, CurrencyType.POWER_UP_WALLET,
    ];

    /// <summary>Adds a button that shows its price and whether the player can pay it.</summary>
    public static CostButtonUI AddCostButton(this SceneObject parent, string label,
        CostData? cost = null, Action? action = null, float width = -1, ButtonStyle style = ButtonStyle.Primary, string? name = null)
    {
        var button = parent.AddActionButton(style, label, value: "", width: width, name: name);
        return button.Object.Add<CostButtonUI>(costButton =>
        {
            costButton.buttonUI = button;
            costButton.style = style;
            button.AddAccidentalTapGuard(restartsWhenPageOpens: false);
            if (cost is not null || action is not null)
                costButton.FillCheckCostButton(action, label, cost);
        });
    }

    /// <summary>Adds a button for an action that has a price and also requires the player to watch an ad.</summary>
    public static AdCostButtonUI AddCostAndAdButton(this SceneObject parent, string name, float width = -1)
    {
        var price = parent.AddCostButton("", width: width, style: ButtonStyle.Accent, name: name);
        // the ad component needs a button of its own, which is invisible; the player taps the price button
        var ad = price.Object.Add<AdButton>(ad =>
        {
            ad.button = price.Object.AddChild("ad").Add<Button>();
            ad.text = price.buttonUI.textButton;
        });
        var face = price.Object.Find("face")!;
        NoAdsAvailableTagComponent.Build(face, face.Find("texts")!).button = ad;
        return price.Object.Add<AdCostButtonUI>(adCostButton =>
        {
            adCostButton.costButtonUI = price;
            adCostButton.adButton = ad;
        });
    }

    /// <summary>Adds a row of prices.</summary>
    /// <param name="hidesBackgrounds">True leaves out the background of each price, for use on a card.</param>
    public static CostsGridView AddCostsGrid(this SceneObject parent, bool hidesBackgrounds = false)
    {
        var row = parent.AddRow(spacing: Theme.SpacingXS, name: "costs").SetSize(height: 36);
        return row.Add<CostsGridView>(grid =>
        {
            grid.content = row;
            grid.costsView = hidesBackgrounds ? smallCostTemplates : costTemplates;
        });
    }

    static readonly Dictionary<CurrencyType, PooledTemplate<CostView>>
        costTemplates = CreateCostTemplates("cost", static (parent, icon) => parent.AddAmountLabel(icon, "cost")),
        smallCostTemplates = CreateCostTemplates("small cost", static (parent, icon) =>
        {
            var cost = parent.AddRow(spacing: 2, name: "cost").CentreChildrenVertically();
            cost.AddIcon(icon, 22);
            return (cost, cost.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false }));
        });

    static Dictionary<CurrencyType, PooledTemplate<CostView>> CreateCostTemplates(string name,
        Func<SceneObject, string, (SceneObject Cost, Text Price)> build) =>
        AllCurrencies.ToDictionary(static type => type, type => new PooledTemplate<CostView>($"{name} {type}", parent =>
        {
            var (cost, price) = build(parent, type.ToString().ToLowerInvariant());
            return cost.Add<CostView>(view => view.priceText = price);
        }));

    /// <summary>Adds a button that takes real money.</summary>
    public static IAPButton AddIAPButton(this SceneObject parent, float width = -1, string name = "pay") => parent.AddIAPButton<IAPButton>(width, name);

    /// <summary>Adds a button of a derived class that takes real money.</summary>
    public static T AddIAPButton<T>(this SceneObject parent, float width = -1, string name = "pay") where T : IAPButton, new()
    {
        Text text = null!;
        var button = parent.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Primary).Box, onClick: null, name, face =>
        {
            text = face.AddEmptyText(Theme.GetButtonStyle(ButtonStyle.Primary).Text with { Wraps = false });
            text.FillParent(Theme.SpacingXS);
        });
        button.Object.SetSize(width, Theme.ButtonHeight);
        return button.Object.Add<T>(component =>
        {
            component.SetBoxButton(button);
            component.text = text;
        });
    }

    /// <summary>Adds a button that plays an ad.</summary>
    public static AdButton AddAdButton(this SceneObject parent, string label, string adLocation, float width = -1)
    {
        Text? text = null;
        var button = parent.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Accent).Box, onClick: null, label, face =>
        {
            text = face.AddEmptyText(Theme.GetButtonStyle(ButtonStyle.Accent).Text with { Wraps = false });
            text.FillParent(Theme.SpacingXS);
        });
        button.Object.SetSize(width, Theme.ButtonHeight);
        var tag = NoAdsAvailableTagComponent.Build(button.Object.Find("face") ?? button.Object, text!.Object);
        return button.Object.Add<AdButton>(ad =>
        {
            tag.button = ad;
            ad.SetBoxButton(button);
            ad.text = text;
            ad.adLocation = adLocation;
            ad.SetText(label, setIconAd: true);
        }).AddAccidentalTapGuard();
    }
}
