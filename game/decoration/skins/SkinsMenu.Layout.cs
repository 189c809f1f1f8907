namespace Vantor.UI;

partial class SkinsMenu
{
    /// <summary>The height of the list, which shows one row at a time. Few areas have more.</summary>
    const float GridHeight = 214;

    /// <summary>Builds the menu as a column: the tabs of the areas, their skins, and the price at the bottom.</summary>
    public void BuildIn(SceneObject body)
    {
        tabsParent = body.Row(null, 4, name: "areas").SetSize(height: Theme.MinTouchSize);
        scrollView = body.CellList<SkinsScrollView>(GridHeight, static grid =>
        {
            grid.startAxisCellCount = 3;
            grid.cellSize = DecorationCard.SizeWithWorth;
            grid.spacing = grid.startAxisSpacing = grid.paddingHead = Theme.SpacingS;
        }, name: "skins");
        balance = body.Text("", Theme.Label with { Align = TextAlign.Centre });
        BuildPrice(body.Child("buy").SetSize(height: Theme.ButtonHeight));
    }

    /// <summary>Builds the menu as a row of skins, with the price at the right.</summary>
    public void BuildRow(SceneObject place)
    {
        tabsParent = place.Child("areas");
        scrollView = place.CellList<SkinsScrollView>(DecorationCard.SizeWithWorth.Y, static grid =>
        {
            grid.startAxisCellCount = 1;
            grid.cellSize = DecorationCard.SizeWithWorth;
            grid.spacing = grid.paddingHead = Theme.SpacingS;
        }, isHorizontal: true, hasScrollbar: false, name: "skins");
        scrollView.Object.FillParent();
        scrollView.Rect.OffsetMax = new(-260, 0);
        BuildPrice(place.Child("buy").PinAt(new(1, 0.5f), new(240, Theme.ButtonHeight)));
        balance = place.Text("", Theme.Label with { Align = TextAlign.Centre });
        balance.Object.PinAt(new(1, 0.5f), new(240, 28), new(0, Theme.ButtonHeight / 2 + 20));
    }

    void BuildPrice(SceneObject place)
    {
        buyButtonGroup = place;
        buyButton = GameProductBuyButton.Build(buyButtonGroup, "buy skin");
        buyButton.Object.FillParent();
        buyButtonGroup.SetActive(false);
    }

    /// <summary>Shows how many social coins the player has if the price is in social coins, because the top bar doesn't show them.</summary>
    void ShowBalance(CurrencyType? currency)
    {
        balance.Object.SetActive(currency == CurrencyType.SOCIAL_COIN);
        if (currency == CurrencyType.SOCIAL_COIN)
            balance.Content = string.Format(DecorationTexts.Get("you_have"),
                $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SOCIAL_COIN)} {HelperConvertAndFormat.FormatNumber(DataContainers.Get<RuntimePlayerWalletScriptable>().Data.socialCoin)}");
    }
}
