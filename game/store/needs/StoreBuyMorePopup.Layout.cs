namespace Vantor.UI;

partial class StoreBuyMorePopup
{
    const float Width = 500, PackSize = 156;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("buy more").FillParent();
        return root.Add<StoreBuyMorePopup>(popup =>
        {
            var page = root.PlainDialog(" ", popup.Fill, Width, popup.Close).AsPage(StorePages.BuyMore);
            popup.title = root.Find("title")!.Get<Text>()!;
            page.onEnterPage.Add(popup.OnOpen);
        }).Object.Get<UIPage>()!;
    }

    void Fill(SceneObject panel)
    {
        var balanceRow = panel.Child("balance").SetSize(height: 58);
        gauge = balanceRow.AnimatedBar(Theme.Orange, Theme.OrangeBelow, 34, PanelFactory.GetContentWidth(Width) - 56);
        gauge.Object.PinAt(new(1, 0.5f), new(PanelFactory.GetContentWidth(Width) - 40, 34));
        balance = balanceRow.Text("", Theme.CardName with { Size = 19, Wraps = false });
        balance.Object.PinAt(new(1, 0.5f), new(PanelFactory.GetContentWidth(Width) - 40, 34));
        currencyIcon = balanceRow.Picture(null, 58);
        currencyIcon.Object.PinAt(new(0, 0.5f), new(58), new(-4, 0));
        missingAmountText = panel.Text("", Theme.Message with { Size = 19 });
        var pictureArea = panel.Child("pack").SetSize(height: PackSize + 8);
        pictureArea.AddSkyBackground(PackSize);
        packPicture = pictureArea.Picture(null, PackSize);
        packPicture.Object.PinAt(new(0.5f), new(PackSize - 12));
        offeredAmountText = panel.Text("", Theme.Number with { Size = 28, Align = TextAlign.Centre });
        account = panel.Text("", Theme.Label with { Align = TextAlign.Centre });
        panel.Row(row =>
        {
            var toStoreButton = row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Store, "to_the_store"), GoToStore);
            storeButton = toStoreButton.Object.SetSize(width: 0, grow: 1);
            // the Enter key doesn't press this button, because the player may have pressed it just before the popup opened
            hcButton = row.ActionButton(ButtonStyle.Gems, "", name: "buy").AddTapGuard(restartsWithPage: false);
            hcButton.Object.SetSize(width: 0, grow: 1);
            iapButton = row.IAPButton();
            iapButton.Object.SetSize(width: 0, grow: 1);
        });
    }
}
