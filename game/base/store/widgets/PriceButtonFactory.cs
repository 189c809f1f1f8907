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
    /// <param name="cost">The price. If both this and <paramref name="action"/> are null, the caller sets them later.</param>
    /// <param name="action">Called by a tap if the player can pay. It must charge the player.</param>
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
        var costButton = parent.AddCostButton(label: "", width: width, style: ButtonStyle.Accent, name: name);
        var adButton = AddInvisibleAdButton(costButton);

        // while the player must wait for the next ad, a clock replaces the label and the price
        var buttonFace = costButton.Object.Find("face")!;
        var labelAndPrice = buttonFace.Find("texts")!;
        var waitingClock = NoAdsAvailableTagComponent.Build(buttonFace, label: labelAndPrice);
        waitingClock.button = adButton;

        return costButton.Object.Add<AdCostButtonUI>(adCostButton =>
        {
            adCostButton.costButtonUI = costButton;
            adCostButton.adButton = adButton;
        });
    }

    /// <summary>Adds an ad button without a picture. The player taps the price button instead, and <see cref="AdCostButtonUI"/> then starts the ad.</summary>
    static AdButton AddInvisibleAdButton(CostButtonUI costButton) => costButton.Object.Add<AdButton>(adButton =>
    {
        adButton.button = costButton.Object.AddChild("ad").Add<Button>();
        adButton.text = costButton.buttonUI.textButton;
    });

    /// <summary>Adds a row of prices.</summary>
    /// <param name="hidesBackgrounds">True leaves out the background of each price, for use on a card.</param>
    public static CostsGridView AddCostsGrid(this SceneObject parent, bool hidesBackgrounds = false)
    {
        var row = parent.AddRow(spacing: Theme.SpacingXS, name: "costs").SetSize(height: 36);
        return row.Add<CostsGridView>(grid =>
        {
            grid.content = row;
            grid.costsView = hidesBackgrounds ? costTemplatesWithoutBackground : costTemplates;
        });
    }

    static readonly Dictionary<CurrencyType, PooledTemplate<CostView>>
        costTemplates = CreateCostTemplates("cost", static (parent, icon) => parent.AddAmountLabel(icon, "cost")),
        costTemplatesWithoutBackground = CreateCostTemplates("small cost", AddCostWithoutBackground);

    /// <summary>Adds a price without a background. Returns its object, and the text for the number.</summary>
    static (SceneObject Cost, Text Price) AddCostWithoutBackground(SceneObject parent, string icon)
    {
        var cost = parent.AddRow(spacing: 2, name: "cost").CentreChildrenVertically();
        cost.AddIcon(icon, 22);
        var price = cost.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false });
        return (cost, price);
    }

    /// <summary>Returns a template for the price in each currency.</summary>
    /// <param name="addCost">Adds a price with a given icon. Returns its object, and the text for the number.</param>
    static Dictionary<CurrencyType, PooledTemplate<CostView>> CreateCostTemplates(
        string name, Func<SceneObject, string, (SceneObject Cost, Text Price)> addCost)
    {
        var templates = new Dictionary<CurrencyType, PooledTemplate<CostView>>();
        foreach (var type in AllCurrencies)
            templates.Add(type, new($"{name} {type}", parent => BuildCostView(parent, type)));
        return templates;

        CostView BuildCostView(SceneObject parent, CurrencyType type)
        {
            var (cost, price) = addCost(parent, type.ToString().ToLowerInvariant());
            return cost.Add<CostView>(view => view.priceText = price);
        }
    }

    /// <summary>Adds a button that takes real money.</summary>
    public static IAPButton AddIAPButton(this SceneObject parent, float width = -1, string name = "pay") => parent.AddIAPButton<IAPButton>(width, name);

    /// <summary>Adds a button of a derived class that takes real money.</summary>
    public static T AddIAPButton<T>(this SceneObject parent, float width = -1, string name = "pay") where T : IAPButton, new()
    {
        var (button, text) = AddTextButton(parent, ButtonStyle.Primary, width, name);
        return button.Object.Add<T>(component =>
        {
            component.SetButtonAndBackground(button);
            component.text = text;
        });
    }

    /// <summary>Adds a button that plays an ad.</summary>
    public static AdButton AddAdButton(this SceneObject parent, string label, string adLocation, float width = -1)
    {
        var (button, text) = AddTextButton(parent, ButtonStyle.Accent, width, name: label);

        // while the player must wait for the next ad, a clock replaces the text
        var buttonFace = button.Object.Find("face")!;
        var waitingClock = NoAdsAvailableTagComponent.Build(buttonFace, label: text.Object);

        var adButton = button.Object.Add<AdButton>(adButton =>
        {
            adButton.SetButtonAndBackground(button);
            adButton.text = text;
            adButton.adLocation = adLocation;
            adButton.SetText(label, setIconAd: true);
        });
        waitingClock.button = adButton;
        return adButton.AddAccidentalTapGuard();
    }

    /// <summary>Adds a button with an empty text. The caller sets what a tap does.</summary>
    static (Button Button, Text Text) AddTextButton(SceneObject parent, ButtonStyle style, float width, string name)
    {
        var buttonStyle = Theme.GetButtonStyle(style);
        var button = parent.AddBoxButton(buttonStyle.Box, onClick: null, name, AddText);
        button.Object.SetSize(width, Theme.ButtonHeight);
        return (button, button.Object.GetInBranch<Text>(withInactive: true)!);

        void AddText(SceneObject face) => face.AddEmptyText(buttonStyle.Text with { Wraps = false }).FillParent(Theme.SpacingXS);
    }
}
