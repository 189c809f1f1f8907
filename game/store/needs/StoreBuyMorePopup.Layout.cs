namespace Vantor.UI;

partial class StoreBuyMorePopup
{
    const float Width = 500, PackSize = 156;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("buy more").FillParent();
        return home.Add<StoreBuyMorePopup>(popup =>
        {
            var page = home.PlainDialog(" ", popup.Fill, Width, popup.Close).AsPage(StorePages.BuyMore);
            popup.title = home.Find("title")!.Get<Text>()!;
            page.onEnterPage.Add(popup.OnOpen);
        }).Object.Get<UIPage>()!;
    }

    void Fill(SceneObject panel)
    {
        var line = panel.Child("balance").SetSize(height: 58);
        gauge = line.AnimatedBar(Theme.Orange, Theme.OrangeBelow, 34, PanelFactory.GetContentWidth(Width) - 56);
        gauge.Object.PinAt(new(1, 0.5f), new(PanelFactory.GetContentWidth(Width) - 40, 34));
        balance = line.Text("", Theme.CardName with { Size = 19, Wraps = false });
        balance.Object.PinAt(new(1, 0.5f), new(PanelFactory.GetContentWidth(Width) - 40, 34));
        currencyIcon = line.Picture(null, 58);
        currencyIcon.Object.PinAt(new(0, 0.5f), new(58), new(-4, 0));
        missingAmountText = panel.Text("", Theme.Message with { Size = 19 });
        var shelf = panel.Child("pack").SetSize(height: PackSize + 8);
        shelf.AddSkyBackground(PackSize);
        packPicture = shelf.Picture(null, PackSize);
        packPicture.Object.PinAt(new(0.5f), new(PackSize - 12));
        offeredAmountText = panel.Text("", Theme.Number with { Size = 28, Align = TextAlign.Centre });
        account = panel.Text("", Theme.Label with { Align = TextAlign.Centre });
        panel.Row(row =>
        {
            var store = row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Store, "to_the_store"), GoToStore);
            storeButton = store.Object.SetSize(width: 0, grow: 1);
            // Enter doesn't press this button: the player may have meant it for the purchase that he couldn't afford
            hcButton = row.ActionButton(ButtonStyle.Gems, "", name: "buy").AddTapGuard(restartsWithPage: false);
            hcButton.Object.SetSize(width: 0, grow: 1);
            iapButton = row.IAPButton();
            iapButton.Object.SetSize(width: 0, grow: 1);
        });
    }
}
