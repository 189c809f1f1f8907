namespace Vantor.UI;

partial class SkinsMenu
{
    /// <summary>The height of the list of skins. One row of skins is visible at a time.</summary>
    const float GridHeight = 214;

    /// <summary>Builds the menu as a column: the tabs of the areas, their skins, and the price at the bottom.</summary>
    public void BuildIn(SceneObject parent)
    {
        tabsParent = parent.Row(null, 4, name: "areas").SetSize(height: Theme.MinTouchSize);
        scrollView = parent.CellList<SkinsScrollView>(GridHeight, static grid =>
        {
            grid.startAxisCellCount = 3;
            grid.cellSize = DecorationCard.SizeWithWorth;
            grid.spacing = grid.startAxisSpacing = grid.paddingHead = Theme.SpacingS;
        }, name: "skins");
        balance = parent.Text("", Theme.Label with { Align = TextAlign.Centre });
        BuildPrice(parent.Child("buy").SetSize(height: Theme.ButtonHeight));
    }

    /// <summary>Builds the menu as a row of skins, with the price at the right.</summary>
    public void BuildRow(SceneObject parent)
    {
        tabsParent = parent.Child("areas");
        scrollView = parent.CellList<SkinsScrollView>(DecorationCard.SizeWithWorth.Y, static grid =>
        {
            grid.startAxisCellCount = 1;
            grid.cellSize = DecorationCard.SizeWithWorth;
            grid.spacing = grid.paddingHead = Theme.SpacingS;
        }, isHorizontal: true, hasScrollbar: false, name: "skins");
        scrollView.Object.FillParent();
        scrollView.Rect.OffsetMax = new(-260, 0);
        BuildPrice(parent.Child("buy").PinAt(new(1, 0.5f), new(240, Theme.ButtonHeight)));
        balance = parent.Text("", Theme.Label with { Align = TextAlign.Centre });
        balance.Object.PinAt(new(1, 0.5f), new(240, 28), new(0, Theme.ButtonHeight / 2 + 20));
    }

    void BuildPrice(SceneObject parent)
    {
        buyButtonGroup = parent;
        buyButton = GameProductBuyButton.Build(buyButtonGroup, "buy skin");
        buyButton.Object.FillParent();
        buyButtonGroup.SetActive(false);
    }

    /// <summary>Shows the player's social coins if the price is in this currency, because the top bar doesn't show them.</summary>
    void ShowBalance(CurrencyType? currency)
    {
        balance.Object.SetActive(currency == CurrencyType.SOCIAL_COIN);
        if (currency == CurrencyType.SOCIAL_COIN)
            balance.Content = string.Format(DecorationTexts.Get("you_have"),
                $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SOCIAL_COIN)} {HelperConvertAndFormat.FormatNumber(DataContainers.Get<RuntimePlayerWalletScriptable>().Data.socialCoin)}");
    }
}
