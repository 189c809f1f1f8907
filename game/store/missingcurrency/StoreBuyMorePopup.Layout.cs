namespace Vantor.UI;

partial class StoreBuyMorePopup
{
    const float PopupWidth = 500, ProductPictureSize = 156;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("buy more").FillParent();
        root.Add<StoreBuyMorePopup>(popup =>
        {
            // the title is blank at first: it names the missing currency, so ShowMissingCurrency sets it
            var dialog = root.AddDialogWithUntranslatedTitle(title: " ", popup.BuildContent, PopupWidth, popup.Close);
            var page = dialog.ConvertToPage(StorePageNames.BuyMore);
            popup.title = root.Find("title")!.Get<Text>()!;
            page.onEnterPage.Add(popup.OnOpen);
        });

        // ConvertToPage has added this component
        return root.Get<UIPage>()!;
    }

    void BuildContent(SceneObject panel)
    {
        BuildBalance(panel);
        missingAmountText = panel.AddEmptyText(Theme.Message with { FontSize = 19 });

        var pictureArea = panel.AddChild("pack").SetSize(height: ProductPictureSize + 8);
        pictureArea.AddSkyBackground(ProductPictureSize);
        productPicture = pictureArea.AddEmptyPicture(ProductPictureSize);
        productPicture.PinAt(Anchor.Centre, size: new(ProductPictureSize - 12));

        offeredAmountText = panel.AddEmptyText(Theme.Number with { FontSize = 28, Align = TextAlign.Centre });
        accountText = panel.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        panel.AddRow(BuildButtons);
    }

    /// <summary>Builds the bar that shows how much of the price the player has already.</summary>
    void BuildBalance(SceneObject panel)
    {
        var contentWidth = PanelFactory.GetContentWidth(PopupWidth);
        var row = panel.AddChild("balance").SetSize(height: 58);
        balanceBar = row.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 34, contentWidth - 56);
        balanceBar.PinAt(Anchor.Right, size: new(contentWidth - 40, 34));
        balanceText = row.AddEmptyText(Theme.CardName with { FontSize = 19, Wraps = false });
        balanceText.PinAt(Anchor.Right, size: new(contentWidth - 40, 34));

        currencyIcon = row.AddEmptyPicture(58);
        currencyIcon.PinAt(Anchor.Left, size: new(58), offset: new(-4, 0));
    }

    /// <summary>Builds the button that leads to the store, and two buttons that buy the offer. Only one of these two is visible.</summary>
    void BuildButtons(SceneObject row)
    {
        var toStoreButton = row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Store, "to_the_store"), GoToStore);
        storeButton = toStoreButton.Object.SetSize(width: 0, grow: 1);

        // the Enter key never presses this button, so that a key press that was meant for the previous page doesn't spend gems
        hcButton = row.AddActionButton(ButtonStyle.Gems, "", name: "buy").AddAccidentalTapGuard(restartsWhenPageOpens: false);
        hcButton.Object.SetSize(width: 0, grow: 1);

        iapButton = row.AddIAPButton();
        iapButton.Object.SetSize(width: 0, grow: 1);
    }
}
