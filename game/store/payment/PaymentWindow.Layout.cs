namespace Vantor.UI;

partial class PaymentWindow
{
    const float ReaderWidth = 430, ReaderHeight = 500, ScreenHeight = 318, ProductPictureSize = 156, CounterHeight = 150;

    /// <summary>The vertical positions of the payment card: in front of the card reader, and inside it.</summary>
    const float CardStartY = -ReaderHeight / 2 - 52, CardEndY = -ReaderHeight / 2 + 40;

    /// <summary>The vertical positions of the receipt: inside the card reader, and outside.</summary>
    const float ReceiptStartY = ReaderHeight / 2 - 70, ReceiptEndY = ReaderHeight / 2 + 34;

    static readonly BoxStyle
        counterStyle = new() { FillColour = Colour.FromHex("C98B52"), GradientBottomColour = Colour.FromHex("9A6234"), BorderWidth = 0 },
        counterEdgeStyle = new() { FillColour = Colour.FromHex("E3AC74"), GradientBottomColour = Colour.FromHex("D3965B") },
        readerStyle = new()
        {
            FillColour = Colour.FromHex("F7C65B"),
            GradientBottomColour = Colour.FromHex("EFA53B"),
            CornerRadius = 44,
            EdgeHeight = 12,
            EdgeColour = Colour.FromHex("B8701C"),
            GlossStrength = 0.3f,
            ShadowWidth = 36,
            ShadowOffset = 14,
        },
        displayStyle = new()
        {
            FillColour = Colour.FromHex("EAF6DC"),
            GradientBottomColour = Colour.FromHex("D4EBC3"),
            CornerRadius = 22,
            BorderWidth = 6,
            BorderColour = Colour.FromHex("8A5A22"),
        },
        noticeStyle = new() { FillColour = Colour.FromHex("F2738C"), GradientBottomColour = Colour.FromHex("DE5673"), CornerRadius = 14 },
        receiptStyle = new()
        {
            FillColour = Colour.White,
            GradientBottomColour = Colour.FromHex("ECECE6"),
            CornerRadius = 4,
            ShadowWidth = 8,
            ShadowOffset = 2,
        },
        receiptLineStyle = new() { FillColour = Colour.FromHex("B9BDC4"), CornerRadius = 3 };

    static BoxStyle CreateLampStyle(Colour light) =>
        new() { FillColour = light, CornerRadius = 20, BorderWidth = 3, BorderColour = Colour.FromHex("8A5A22"), GlossStrength = 0.5f };

    /// <param name="price">The price as text, with its currency.</param>
    /// <param name="canPay">True if the player has enough money.</param>
    /// <param name="remainingMoneyText">A text that says how much money will be left, or that the money isn't enough.</param>
    /// <param name="paymentMethodText">A text that explains the payment method.</param>
    public static PaymentWindow OpenWindow(ProductData product, string price, bool canPay, string remainingMoneyText, string paymentMethodText)
    {
        var root = Canvas.Create("payment", DrawingOrder).Object;
        root.KeepAcrossScenes();
        var window = root.AddChild("window").FillParent();
        return root.Add<PaymentWindow>(created =>
        {
            window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            var table = window.AddChild("counter");
            table.Rect!.AnchorMin = Vector2.Zero;
            table.Rect.AnchorMax = new(1, 0);
            table.Rect.Pivot = new(0.5f, 0);
            table.Rect.SizeDelta = new(0, CounterHeight);
            table.AddBackground(counterStyle);
            var edge = table.AddChild("edge").FillParent();
            edge.Rect!.AnchorMin = new(0, 1);
            edge.Rect.OffsetMin = new(0, -16);
            edge.AddBackground(counterEdgeStyle);
            var reader = window.AddChild("reader").PinAt(Anchor.Centre, size: new(ReaderWidth, ReaderHeight), offset: new(0, 18));
            created.receiptObject = reader.AddChild("slip").PinAt(Anchor.Centre, size: new(200, 130), offset: new(0, ReceiptStartY));
            created.receiptObject.AddBackground(receiptStyle);
            for (var line = 0; line < 3; line++)
                created.receiptObject.AddChild("line").PinAt(Anchor.Top, size: new(line == 2 ? 80 : 150, 7), offset: new(0, -18 - line * 18))
                    .AddBackground(receiptLineStyle);
            created.paymentCard = reader.AddIcon("practice_card", 190).Object.PinAt(Anchor.Centre, size: new(190), offset: new(0, CardStartY));
            var face = reader.AddChild("body").FillParent();
            face.AddBackground(readerStyle);
            created.BuildReader(face, product, price, canPay, remainingMoneyText, paymentMethodText);
            created.windowTransition = root.AddWindowTransition(window, reader).AddWindowSounds();
            created.windowTransition.DoTween(true);
        });
    }

    void BuildReader(SceneObject parent, ProductData product, string price, bool canPay, string remainingMoneyText, string paymentMethodText)
    {
        var screen = parent.AddChild("screen").PinAt(Anchor.Top, size: new(ReaderWidth - 56, ScreenHeight), offset: new(0, -28));
        screen.AddBackground(displayStyle);
        var noticePanel = screen.AddChild("notice").PinAt(Anchor.Top, size: new(ReaderWidth - 84, 52), offset: new(0, -14));
        noticePanel.AddBackground(noticeStyle);
        noticePanel.AddText(paymentMethodText, Theme.CreateTextOnColour(17, Colour.FromHex("A33A54")) with { MinFontSize = 12 })
            .FillParent(Theme.SpacingXS);
        screen.AddPicture(ProductPresentation.GetPicture(product), ProductPictureSize).PinAt(Anchor.TopLeft, new(ProductPictureSize), new(16, -78));
        var textWidth = ReaderWidth - 56 - ProductPictureSize - 44;
        screen.AddText(ProductPresentation.GetName(product), Theme.Heading with { FontSize = 21, MinFontSize = 14 })
            .PinAt(Anchor.TopRight, size: new(textWidth, 34), offset: new(-16, -80));
        screen.AddText(ProductPresentation.GetDescription(product),
            Theme.Label with { FontSize = 18, MinFontSize = 11, Colour = Theme.DarkBrown, Wraps = true })
            .PinAt(Anchor.TopRight, size: new(textWidth, 54), offset: new(-16, -116));
        screen.AddText(price, Theme.Number with { FontSize = 36 }).PinAt(Anchor.TopRight, size: new(textWidth, 52), offset: new(-16, -176));
        screen.AddText(remainingMoneyText, Theme.Label with { FontSize = 18, MinFontSize = 14, Colour = Theme.DarkBrown, Align = TextAlign.Centre })
            .PinAt(Anchor.Bottom, size: new(ReaderWidth - 100, 52), offset: new(0, 14));
        cardReaderLamp = parent.AddChild("lamp").PinAt(Anchor.TopRight, size: new(22), offset: new(-16, -10)).AddBackground(CreateLampStyle(Theme.Grey));
        buttonRow = parent.AddRow(spacing: Theme.SpacingM, name: "keys").PinAt(Anchor.Bottom, new(ReaderWidth - 72, Theme.ButtonHeight + 4), new(0, 62));
        buttonRow.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Store, "not_now"), () => SetDecision(pays: false)).PressOnBackKey();
        buttonRow.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Store, "pay"), () => SetDecision(pays: true))
            .PressOnEnterKey(isIgnoredByTutorialTips: true).AddAccidentalTapGuard().SetEnabled(canPay);
        progressDots = parent.AddRow(spacing: Theme.SpacingM, name: "dots").PinAt(Anchor.Bottom, size: new(96, 20), offset: new(0, 84));
        for (var dot = 0; dot < 3; dot++)
            progressDots.AddChild("dot").SetSize(20, 20).AddBackground(Theme.Dot);
        progressDots.SetActive(false);
    }
}
