namespace Vantor.UI;

partial class SkinsMenu
{
    /// <summary>The height of the list of skins. One row of skins is visible at a time.</summary>
    const float SkinListHeight = 214;

    /// <summary>The width of the button that buys a skin and the gap around it, if the button is beside the skins.</summary>
    const float BuyButtonWidth = 240, GapAroundBuyButton = 20;

    /// <summary>Builds the menu as a column: the tabs of the areas, their skins, the player's balance, and the button that buys the selected skin.</summary>
    public void BuildColumn(SceneObject parent)
    {
        tabsParent = parent.AddRow(spacing: 4, name: "areas").SetSize(height: Theme.MinTouchSize);

        // three skins side by side
        scrollView = parent.AddCellList<SkinsScrollView>(SkinListHeight, static grid =>
        {
            grid.startAxisCellCount = 3;
            grid.cellSize = SkinOrStatueCard.CardSizeWithNetworth;
            grid.spacing = grid.startAxisSpacing = grid.paddingHead = Theme.SpacingS;
        }, name: "skins");

        socialCoinsText = parent.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        BuildBuyButton(parent.AddChild("buy").SetSize(height: Theme.ButtonHeight));
    }

    /// <summary>Builds the menu as a row of skins. The button that buys the selected skin is at the right.</summary>
    public void BuildRow(SceneObject parent)
    {
        tabsParent = parent.AddChild("areas");
        scrollView = parent.AddCellList<SkinsScrollView>(SkinOrStatueCard.CardSizeWithNetworth.Y, static grid =>
        {
            grid.startAxisCellCount = 1;
            grid.cellSize = SkinOrStatueCard.CardSizeWithNetworth;
            grid.spacing = grid.paddingHead = Theme.SpacingS;
        }, isHorizontal: true, hasScrollbar: false, name: "skins");

        // the list leaves room for the button at its right
        scrollView.FillParent();
        scrollView.Rect.OffsetMax = new(-BuyButtonWidth - GapAroundBuyButton, 0);
        BuildButtonBesideList(parent);
    }

    /// <summary>Builds the button that buys the selected skin, at the right edge of the menu. The player's balance is above the button.</summary>
    void BuildButtonBesideList(SceneObject parent)
    {
        var buttonParent = parent.AddChild("buy").PinAt(Anchor.Right, size: new(BuyButtonWidth, Theme.ButtonHeight));
        BuildBuyButton(buttonParent);

        const float distanceFromButtonCentre = Theme.ButtonHeight / 2 + GapAroundBuyButton;
        socialCoinsText = parent.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        socialCoinsText.PinAt(Anchor.Right, size: new(BuyButtonWidth, 28), offset: new(0, distanceFromButtonCentre));
    }

    /// <summary>Adds the button that buys the selected skin. It is hidden until such a skin is selected.</summary>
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
        var isSocialCoin = currency == CurrencyType.SOCIAL_COIN;
        socialCoinsText.Object.SetActive(isSocialCoin);
        if (!isSocialCoin)
            return;

        var coinIcon = HelperConvertAndFormat.GetTextIcon(CurrencyType.SOCIAL_COIN);
        var balance = HelperConvertAndFormat.FormatNumber(GameData.Wallet.socialCoin);
        socialCoinsText.Content = string.Format(DecorationTexts.GetText("you_have"), $"{coinIcon} {balance}");
    }
}
