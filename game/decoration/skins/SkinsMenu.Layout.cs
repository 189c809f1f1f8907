namespace Vantor.UI;

partial class SkinsMenu
{
    /// <summary>The height of the list of skins. One row of skins is visible at a time.</summary>
    const float SkinListHeight = 214;

    /// <summary>Builds the menu as a column: the tabs of the areas, their skins, and the price at the bottom.</summary>
    public void BuildColumn(SceneObject parent)
    {
        tabsParent = parent.AddRow(spacing: 4, name: "areas").SetSize(height: Theme.MinTouchSize);
        scrollView = parent.AddCellList<SkinsScrollView>(SkinListHeight, static grid =>
        {
            grid.startAxisCellCount = 3;
            grid.cellSize = SkinOrStatueCard.CardSizeWithNetworth;
            grid.spacing = grid.startAxisSpacing = grid.paddingHead = Theme.SpacingS;
        }, name: "skins");
        socialCoinsText = parent.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        BuildBuyButton(parent.AddChild("buy").SetSize(height: Theme.ButtonHeight));
    }

    /// <summary>Builds the menu as a row of skins. The price of the selected skin is shown at the right.</summary>
    public void BuildRow(SceneObject parent)
    {
        tabsParent = parent.AddChild("areas");
        scrollView = parent.AddCellList<SkinsScrollView>(SkinOrStatueCard.CardSizeWithNetworth.Y, static grid =>
        {
            grid.startAxisCellCount = 1;
            grid.cellSize = SkinOrStatueCard.CardSizeWithNetworth;
            grid.spacing = grid.paddingHead = Theme.SpacingS;
        }, isHorizontal: true, hasScrollbar: false, name: "skins");
        scrollView.FillParent();
        scrollView.Rect.OffsetMax = new(-260, 0);
        BuildBuyButton(parent.AddChild("buy").PinAt(Anchor.Right, size: new(240, Theme.ButtonHeight)));
        socialCoinsText = parent.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        socialCoinsText.PinAt(Anchor.Right, size: new(240, 28), offset: new(0, Theme.ButtonHeight / 2 + 20));
    }

    void BuildBuyButton(SceneObject parent)
    {
        buyButtonGroup = parent;
        buyButton = GameProductBuyButton.Build(buyButtonGroup, "buy skin");
        buyButton.FillParent();
        buyButtonGroup.SetActive(false);
    }

    /// <summary>Shows the player's social coins if the price is in this currency, because the top bar doesn't show them.</summary>
    void ShowBalance(CurrencyType? currency)
    {
        socialCoinsText.Object.SetActive(currency == CurrencyType.SOCIAL_COIN);
        if (currency == CurrencyType.SOCIAL_COIN)
            socialCoinsText.Content = string.Format(DecorationTexts.GetText("you_have"),
                $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SOCIAL_COIN)} {HelperConvertAndFormat.FormatNumber(GameData.Wallet.socialCoin)}");
    }
}
