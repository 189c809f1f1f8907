namespace Vantor.UI;

partial class PaymentWindow
{
    const float Width = 430, Height = 500, ScreenHeight = 318, WareSize = 156, CounterHeight = 150;

    /// <summary>The vertical positions of the payment card: in front of the card reader, and inside it.</summary>
    const float CardOutside = -Height / 2 - 52, CardInside = -Height / 2 + 40;

    /// <summary>The vertical positions of the receipt: inside the card reader, and outside.</summary>
    const float ReceiptInside = Height / 2 - 70, ReceiptOutside = Height / 2 + 34;

    static readonly BoxStyle
        counter = new() { Fill = Colour.FromHex("C98B52"), FillBelow = Colour.FromHex("9A6234"), Border = 0 },
        counterEdge = new() { Fill = Colour.FromHex("E3AC74"), FillBelow = Colour.FromHex("D3965B") },
        body = new()
        {
            Fill = Colour.FromHex("F7C65B"),
            FillBelow = Colour.FromHex("EFA53B"),
            Radius = 44,
            Edge = 12,
            EdgeColour = Colour.FromHex("B8701C"),
            Gloss = 0.3f,
            Shadow = 36,
            ShadowDrop = 14,
        },
        display = new()
        {
            Fill = Colour.FromHex("EAF6DC"),
            FillBelow = Colour.FromHex("D4EBC3"),
            Radius = 22,
            Border = 6,
            BorderColour = Colour.FromHex("8A5A22"),
        },
        notice = new() { Fill = Colour.FromHex("F2738C"), FillBelow = Colour.FromHex("DE5673"), Radius = 14 },
        paper = new() { Fill = Colour.White, FillBelow = Colour.FromHex("ECECE6"), Radius = 4, Shadow = 8, ShadowDrop = 2 },
        paperLine = new() { Fill = Colour.FromHex("B9BDC4"), Radius = 3 };

    static BoxStyle Lamp(Colour light) => new() { Fill = light, Radius = 20, Border = 3, BorderColour = Colour.FromHex("8A5A22"), Gloss = 0.5f };

    /// <param name="price">The price as text, with its currency.</param>
    /// <param name="canPay">True if the player has enough money.</param>
    /// <param name="remainingText">A text that says how much money will be left, or that the money isn't enough.</param>
    /// <param name="noticeText">A text that explains the payment method.</param>
    public static PaymentWindow Open(ProductData product, string price, bool canPay, string remainingText, string noticeText)
    {
        var root = Canvas.Create("payment", Order).Object;
        root.KeepAcrossScenes();
        var window = root.Child("window").FillParent();
        return root.Add<PaymentWindow>(created =>
        {
            window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            var table = window.Child("counter");
            (table.Rect!.AnchorMin, table.Rect.AnchorMax, table.Rect.Pivot, table.Rect.SizeDelta) =
                (Vector2.Zero, new(1, 0), new(0.5f, 0), new(0, CounterHeight));
            table.AddBackground(counter);
            var edge = table.Child("edge").FillParent();
            (edge.Rect!.AnchorMin, edge.Rect.OffsetMin) = (new(0, 1), new(0, -16));
            edge.AddBackground(counterEdge);
            var reader = window.Child("reader").PinAt(new(0.5f), new(Width, Height), new(0, 18));
            created.receipt = reader.Child("slip").PinAt(new(0.5f), new(200, 130), new(0, ReceiptInside));
            created.receipt.AddBackground(paper);
            for (var line = 0; line < 3; line++)
                created.receipt.Child("line").PinAt(new(0.5f, 1), new(line == 2 ? 80 : 150, 7), new(0, -18 - line * 18)).AddBackground(paperLine);
            created.card = reader.Icon("practice_card", 190).Object.PinAt(new(0.5f), new(190), new(0, CardOutside));
            var face = reader.Child("body").FillParent();
            face.AddBackground(body);
            created.FillFace(face, product, price, canPay, remainingText, noticeText);
            created.transition = root.AddWindowTransition(window, reader).AddSounds();
            created.transition.DoTween(true);
        });
    }

    void FillFace(SceneObject parent, ProductData product, string price, bool canPay, string remainingText, string noticeText)
    {
        var screen = parent.Child("screen").PinAt(new(0.5f, 1), new(Width - 56, ScreenHeight), new(0, -28));
        screen.AddBackground(display);
        var noticePanel = screen.Child("notice").PinAt(new(0.5f, 1), new(Width - 84, 52), new(0, -14));
        noticePanel.AddBackground(notice);
        noticePanel.Text(noticeText, Theme.TextOnColour(17, Colour.FromHex("A33A54")) with { MinSize = 12 }).Object.FillParent(Theme.SpacingXS);
        screen.Picture(ProductPresentation.GetPicture(product), WareSize).Object.PinAt(new(0, 1), new(WareSize), new(16, -78));
        var textWidth = Width - 56 - WareSize - 44;
        screen.Text(ProductPresentation.GetName(product), Theme.Heading with { Size = 21, MinSize = 14 }).Object
            .PinAt(new(1, 1), new(textWidth, 34), new(-16, -80));
        screen.Text(ProductPresentation.GetDescription(product), Theme.Label with { Size = 18, MinSize = 11, Colour = Theme.Ink, Wraps = true }).Object
            .PinAt(new(1, 1), new(textWidth, 54), new(-16, -116));
        screen.Text(price, Theme.Number with { Size = 36 }).Object.PinAt(new(1, 1), new(textWidth, 52), new(-16, -176));
        screen.Text(remainingText, Theme.Label with { Size = 18, MinSize = 14, Colour = Theme.Ink, Align = TextAlign.Centre }).Object
            .PinAt(new(0.5f, 0), new(Width - 100, 52), new(0, 14));
        lamp = parent.Child("lamp").PinAt(new(1, 1), new(22), new(-16, -10)).AddBackground(Lamp(Theme.Grey));
        keys = parent.Row(null, Theme.SpacingM, name: "keys").PinAt(new(0.5f, 0), new(Width - 72, Theme.ButtonHeight + 4), new(0, 62));
        keys.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Store, "not_now"), () => SetDecision(pays: false)).PressOnBackKey();
        keys.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Store, "pay"), () => SetDecision(pays: true))
            .PressOnEnter(isDecision: true).AddTapGuard().SetEnabled(canPay);
        dots = parent.Row(null, Theme.SpacingM, name: "dots").PinAt(new(0.5f, 0), new(96, 20), new(0, 84));
        for (var dot = 0; dot < 3; dot++)
            dots.Child("dot").SetSize(20, 20).AddBackground(Theme.Dot);
        dots.SetActive(false);
    }
}
