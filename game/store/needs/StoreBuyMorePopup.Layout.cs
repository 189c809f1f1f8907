namespace Vantor.UI;

partial class StoreBuyMorePopup
{
    const float Width = 500, PackSize = 156;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("buy more").Filling();
        return home.Add<StoreBuyMorePopup>(popup =>
        {
            var page = home.PlainDialog(" ", popup.Fill, Width, popup.Close).Page(StorePages.BuyMore);
            popup.title = home.Find("title")!.Get<Text>()!;
            page.onEnterPage.Add(popup.OnOpen);
        }).Object.Get<UIPage>()!;
    }

    void Fill(SceneObject panel)
    {
        var line = panel.Child("balance").Sized(height: 58);
        gauge = line.GlidingBar(Theme.Orange, Theme.OrangeBelow, 34, Panels.RoomOf(Width) - 56);
        gauge.Object.Pinned(new(1, 0.5f), new(Panels.RoomOf(Width) - 40, 34));
        balance = line.Text("", Theme.CardName with { Size = 19, Wraps = false });
        balance.Object.Pinned(new(1, 0.5f), new(Panels.RoomOf(Width) - 40, 34));
        currencyIcon = line.Picture(null, 58);
        currencyIcon.Object.Pinned(new(0, 0.5f), new(58), new(-4, 0));
        missingAmountText = panel.Text("", Theme.Message with { Size = 19 });
        var shelf = panel.Child("pack").Sized(height: PackSize + 8);
        shelf.Sunlit(PackSize);
        packPicture = shelf.Picture(null, PackSize);
        packPicture.Object.Pinned(new(0.5f), new(PackSize - 12));
        offeredAmountText = panel.Text("", Theme.Number with { Size = 28, Align = TextAlign.Centre });
        account = panel.Text("", Theme.Label with { Align = TextAlign.Centre });
        panel.Row(row =>
        {
            var store = row.ActionButton(Style.Quiet, new LocalizedText(Texts.Store, "to_the_store"), GoToStore);
            storeButton = store.Object.Sized(width: 0, grow: 1);
            // Enter doesn't press this button: the player may have meant it for the purchase that he couldn't afford
            hcButton = row.ActionButton(Style.Gems, "", name: "buy").Guarded(comesWithPage: false);
            hcButton.Object.Sized(width: 0, grow: 1);
            iapButton = row.IAPButton();
            iapButton.Object.Sized(width: 0, grow: 1);
        });
    }
}
