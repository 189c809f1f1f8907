namespace Vantor.UI;

partial class PowerUpBundleOffer
{
    const int MostElements = 3;
    const float ElementSize = 130;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("power_up_offer").Filling();
        return home.Add<PowerUpBundleOffer>(offer => offer.uiPage = home.Dialog(new(Texts.Auction, "power_up_offer_title"), panel =>
        {
            panel.Message(new LocalizedText(Texts.Auction, "power_up_offer_text"));
            var row = panel.Row(null, Theme.Room, name: "elements");
            row.Get<RowGroup>()!.Alignment = new(0.5f);
            row.Get<RowGroup>()!.Stretches = false;
            for (var number = 0; number < MostElements; number++)
                offer.bundleElements.Add(BuildElement(row));
            offer.buyButton = GameProductBuyButton.Build(panel, "buy offer");
        }, 520, offer.ClosePopup).Page(PageName)).uiPage;
    }

    static PowerUpBundleElement BuildElement(SceneObject row)
    {
        var card = row.Card(Theme.BlueEdge, new(ElementSize), name: "element");
        var icon = card.Picture(null, 84);
        icon.Object.Pinned(new(0.5f), new(84), new(0, 8));
        var amount = card.Text("", Theme.Heading with { Size = 24 });
        amount.Object.Pinned(new(1, 0), new(48, 34), new(-8, 8));
        return card.Add<PowerUpBundleElement>(one =>
        {
            one.icon = icon;
            one.amountText = amount;
        });
    }
}
