namespace Vantor.UI;

partial class StoreBuyMorePopup
{
    const float PopupWidth = 500;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("buy more").FillParent();
        root.Add<StoreBuyMorePopup>(popup => popup.BuildPage(root));
        return root.Get<UIPage>()!;
    }

    /// <summary>Builds the popup's dialog, and converts it to a page that opens when a currency is missing.</summary>
    void BuildPage(SceneObject root)
    {
        // the title names the missing currency, so it is empty until the popup opens
        var dialog = root.AddDialogWithUntranslatedTitle(title: "", BuildContent, PopupWidth, Close);
        title = CityPanelFactory.GetPanelTitleLabel(root);

        var page = dialog.ConvertToPage(StorePageNames.MissingCurrency);
        page.onEnterPage.Add(OnOpen);
    }

    /// <summary>
    /// Builds from top to bottom: how much of the price the player has, the missing amount, the offer with its picture and amount, and the buttons.
    /// </summary>
    void BuildContent(SceneObject panel)
    {
        BuildBalance(panel);
        missingAmountText = panel.AddEmptyText(Theme.Message with { FontSize = 19 });

        const float areaHeight = 164, pictureSize = 144, pictureSizeWithMargin = pictureSize + 12;
        var pictureArea = panel.AddChild("pack").SetSize(height: areaHeight);
        pictureArea.AddSkyBackground(pictureSizeWithMargin);
        productPicture = pictureArea.AddEmptyPicture(pictureSize);
        productPicture.PinAt(Anchor.Centre, size: new(pictureSize));

        offeredAmountText = panel.AddEmptyText(Theme.Number with { FontSize = 28, Align = TextAlign.Centre });
        accountText = panel.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        panel.AddRow(BuildButtons);
    }

    /// <summary>
    /// Builds the bar that shows how much of the price the player has already. A text lies on the bar, and the currency's icon covers its left end.
    /// </summary>
    void BuildBalance(SceneObject panel)
    {
        const float iconSize = 58, barLeft = 40;
        var row = panel.AddChild("balance").SetSize(height: iconSize);

        var barSize = new Vector2(PanelFactory.GetContentWidth(PopupWidth) - barLeft, 34);
        balanceBar = row.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, barSize.Y);
        balanceBar.PinAt(Anchor.Right, size: barSize);
        balanceText = row.AddEmptyText(Theme.CardName with { FontSize = 19, Wraps = false });
        balanceText.PinAt(Anchor.Right, size: barSize);

        currencyIcon = row.AddEmptyPicture(iconSize);
        currencyIcon.PinAt(Anchor.Left, size: new(iconSize), offset: new(-4, 0));
    }

    /// <summary>Builds the button that leads to the store, and two buttons that buy the offer. Only one of these two is visible.</summary>
    void BuildButtons(SceneObject row)
    {
        var toStoreButton = row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Store, "to_the_store"), GoToStore);
        storeButton = toStoreButton.Object.SetSize(width: 0, grow: 1);

        // no key presses this button, because a key press that was meant for the previous page must not spend gems
        hcButton = row.AddActionButton(ButtonStyle.Gems, "", name: "buy").AddAccidentalTapGuard(restartsWhenPageOpens: false);
        hcButton.Object.SetSize(width: 0, grow: 1);

        iapButton = row.AddIAPButton();
        iapButton.Object.SetSize(width: 0, grow: 1);
    }
}
