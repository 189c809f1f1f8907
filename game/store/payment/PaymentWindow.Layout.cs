namespace Vantor.UI;

partial class PaymentWindow
{
    const float ReaderWidth = 430, ReaderHeight = 500, ScreenWidth = ReaderWidth - 56, ScreenHeight = 318,
        PaymentCardSize = 190, ProductPictureSize = 156, CounterHeight = 150, CounterEdgeHeight = 16;

    /// <summary>The vertical positions of the payment card: in front of the card reader, and inside it.</summary>
    const float CardStartY = -ReaderHeight / 2 - 52, CardEndY = -ReaderHeight / 2 + PaymentCardSize / 2;

    /// <summary>The vertical positions of the receipt: inside the card reader, and outside.</summary>
    const float ReceiptStartY = ReaderHeight / 2 - 70, ReceiptEndY = ReaderHeight / 2 + 22;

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

    static readonly TextStyle smallText = Theme.Label with { FontSize = 18, Colour = Theme.DarkBrown };

    static BoxStyle CreateLampStyle(Colour light) =>
        new() { FillColour = light, CornerRadius = 20, BorderWidth = 3, BorderColour = Colour.FromHex("8A5A22"), GlossStrength = 0.5f };

    /// <summary>Opens the window: a card reader on a shop counter, in front of the darkened game.</summary>
    /// <param name="price">The price as text, with its currency.</param>
    /// <param name="canPay">True if the player has enough money.</param>
    /// <param name="remainingMoneyText">A text that says how much money will be left, or that the money isn't enough.</param>
    /// <param name="paymentMethodText">A text that explains the payment method.</param>
    public static PaymentWindow OpenWindow(ProductData product, string price, bool canPay, string remainingMoneyText, string paymentMethodText)
    {
        var root = Canvas.Create("payment", DrawingOrder).Object;
        root.KeepAcrossScenes();
        var veil = root.AddChild("veil").FillParent();
        var window = root.AddChild("window").FillParent();
        return root.Add<PaymentWindow>(created =>
        {
            veil.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            created.veilTransition = veil.Add<CanvasGroupTransition>(static fade => fade.movementTime = VeilSeconds);
            created.veilTransition.SetState(doEnable: false);
            created.veilTransition.Show();
            AddShopCounter(window);

            var cardReader = window.AddChild("reader").PinAt(Anchor.Centre, size: new(ReaderWidth, ReaderHeight), offset: new(0, 18));
            var readerBody = created.BuildCardReader(cardReader);
            BuildScreen(readerBody, product, price, remainingMoneyText, paymentMethodText);
            created.BuildResultLamp(readerBody);
            created.BuildButtons(readerBody, canPay);
            created.BuildProgressDots(readerBody);
            created.BuildPaidTick(readerBody);

            created.windowObject = window;
            created.windowTransition = root.AddWindowTransition(window, cardReader).AddWindowSounds();
            created.windowTransition.Show();
        });
    }

    /// <summary>Builds the receipt and the payment card, and in front of them the body of the card reader. It covers them while they are inside.</summary>
    /// <returns>The body, to which the screen and the buttons are added.</returns>
    SceneObject BuildCardReader(SceneObject cardReader)
    {
        receiptObject = AddReceipt(cardReader);
        paymentCard = cardReader.AddIcon("practice_card", PaymentCardSize).Object;
        paymentCard.PinAt(Anchor.Centre, size: new(PaymentCardSize), offset: new(0, CardStartY));

        var body = cardReader.AddChild("body").FillParent();
        body.AddBackground(readerStyle);
        return body;
    }

    /// <summary>Adds a shop counter along the lower edge of the window, on which the card reader stands.</summary>
    static void AddShopCounter(SceneObject window)
    {
        // the anchors are the lower corners of the window, so the counter is as wide as the window
        var counter = window.AddChild("counter");
        counter.Rect!.AnchorMin = Anchor.BottomLeft;
        counter.Rect.AnchorMax = Anchor.BottomRight;
        counter.Rect.Pivot = Anchor.Bottom;
        counter.Rect.SizeDelta = new(0, CounterHeight);
        counter.AddBackground(counterStyle);

        // a light strip along the upper edge of the counter
        var edge = counter.AddChild("edge").FillParent();
        edge.Rect!.AnchorMin = Anchor.TopLeft;
        edge.Rect.OffsetMin = new(0, -CounterEdgeHeight);
        edge.AddBackground(counterEdgeStyle);
    }

    /// <summary>Adds a sheet of paper with three grey lines instead of text.</summary>
    static SceneObject AddReceipt(SceneObject reader)
    {
        var receipt = reader.AddChild("slip").PinAt(Anchor.Centre, size: new(200, 130), offset: new(0, ReceiptStartY));
        receipt.AddBackground(receiptStyle);
        float[] lineWidths = [150, 150, 80];
        for (var line = 0; line < lineWidths.Length; line++)
            receipt.AddChild("line").PinAt(Anchor.Top, size: new(lineWidths[line], 7), offset: new(0, -18 - line * 18)).AddBackground(receiptLineStyle);
        return receipt;
    }

    /// <summary>Builds the screen of the card reader: the payment method at the top, below it the product, and the remaining money at the bottom.</summary>
    static void BuildScreen(SceneObject readerBody, ProductData product, string price, string remainingMoneyText, string paymentMethodText)
    {
        var screen = readerBody.AddChild("screen").PinAt(Anchor.Top, size: new(ScreenWidth, ScreenHeight), offset: new(0, -28));
        screen.AddBackground(displayStyle);
        AddPaymentMethod(screen, paymentMethodText);
        AddProduct(screen, product, price);
        screen.AddText(remainingMoneyText, smallText with { MinFontSize = 14, Align = TextAlign.Centre })
            .PinAt(Anchor.Bottom, size: new(ReaderWidth - 100, 52), offset: new(0, 14));
    }

    /// <summary>Adds a coloured notice that explains the payment method.</summary>
    static void AddPaymentMethod(SceneObject screen, string text)
    {
        var notice = screen.AddChild("notice").PinAt(Anchor.Top, size: new(ReaderWidth - 84, 52), offset: new(0, -14));
        notice.AddBackground(noticeStyle);
        var textStyle = Theme.CreateTextOnColour(17, outlineColour: Colour.FromHex("A33A54")) with { MinFontSize = 12 };
        notice.AddText(text, textStyle).FillParent(Theme.SpacingXS);
    }

    /// <summary>Adds the product's picture on the left, and its name, description and price on the right.</summary>
    static void AddProduct(SceneObject screen, ProductData product, string price)
    {
        const float margin = 16, gap = 12, textWidth = ScreenWidth - margin - ProductPictureSize - gap - margin;
        screen.AddPicture(ProductPresentation.GetPicture(product), ProductPictureSize)
            .PinAt(Anchor.TopLeft, size: new(ProductPictureSize), offset: new(margin, -78));

        screen.AddText(ProductPresentation.GetName(product), Theme.Heading with { FontSize = 21, MinFontSize = 14 })
            .PinAt(Anchor.TopRight, size: new(textWidth, 34), offset: new(-margin, -80));
        screen.AddText(ProductPresentation.GetDescription(product), smallText with { MinFontSize = 11, Wraps = true })
            .PinAt(Anchor.TopRight, size: new(textWidth, 54), offset: new(-margin, -116));
        screen.AddText(price, Theme.Number with { FontSize = 36 }).PinAt(Anchor.TopRight, size: new(textWidth, 52), offset: new(-margin, -176));
    }

    /// <summary>Builds a grey lamp. Its colour later shows the result of the payment.</summary>
    void BuildResultLamp(SceneObject readerBody)
    {
        var lamp = readerBody.AddChild("lamp").PinAt(Anchor.TopRight, size: new(22), offset: new(-16, -10));
        cardReaderLamp = lamp.AddBackground(CreateLampStyle(Theme.Grey));
    }

    /// <summary>Builds the buttons with which the player pays or cancels.</summary>
    void BuildButtons(SceneObject readerBody, bool canPay)
    {
        buttonRow = readerBody.AddRow(spacing: Theme.SpacingM, name: "keys");
        buttonRow.PinAt(Anchor.Bottom, size: new(ReaderWidth - 72, Theme.ButtonHeight + 4), offset: new(0, 62));
        buttonRow.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Store, "not_now"), () => SetDecision(pays: false)).PressOnBackKey();

        // no tip may urge the player to pay
        var payButton = buttonRow.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Store, "pay"), () => SetDecision(pays: true));
        payButton.PressOnEnterKey(isIgnoredByTutorialTips: true).AddAccidentalTapGuard().SetEnabled(canPay);
    }

    /// <summary>Builds the dots that replace the buttons while the payment is in progress.</summary>
    void BuildProgressDots(SceneObject readerBody)
    {
        progressDots = readerBody.AddRow(spacing: Theme.SpacingM, name: "dots").PinAt(Anchor.Bottom, size: new(96, 20), offset: new(0, 84));
        for (var dot = 0; dot < DotCount; dot++)
            progressDots.AddChild("dot").SetSize(20, 20).AddBackground(Theme.Dot);
        progressDots.SetActive(false);
    }

    /// <summary>Builds the tick that replaces the dots after a successful payment. It is hidden and small, so that it can grow.</summary>
    void BuildPaidTick(SceneObject readerBody)
    {
        const float size = 84;
        paidTick = readerBody.AddIcon("check_circle", size).Object;
        paidTick.PinAt(Anchor.Bottom, size: new(size), offset: new(0, 48));
        paidTick.LocalScale = new(0.3f);
        paidTick.SetActive(false);
    }
}
