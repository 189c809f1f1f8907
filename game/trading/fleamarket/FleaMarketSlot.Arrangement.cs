namespace Vantor.FleaMarket;

/// <summary>Places the controls of a stall. In a window that is taller than wide, the inputs are in two rows, and everything is larger.</summary>
partial class FleaMarketSlot
{
    const float PanelMargin = Theme.SpacingXS;

    /// <summary>In a tall window, the panel is this much larger, so that it fills the width of the screen.</summary>
    const float TallPanelScale = 1.95f;

    const int InputsInFirstRowOfTallPanel = 4;

    SceneObject panel = null!, buttons = null!;
    bool? isArrangedForTallWindow;

    protected override void OnStep() => ArrangeForWindow();

    /// <summary>Places the controls when they are shown for the first time, and after the window has become tall or wide.</summary>
    void ArrangeForWindow()
    {
        var isTall = World.Ui.IsScreenTall;
        if (isArrangedForTallWindow == isTall)
            return;

        isArrangedForTallWindow = isTall;
        var panelHeight = isTall ? ArrangeTallPanel() : ArrangeWidePanel();
        itemInputTransition.PinAt(Anchor.BottomRight, ItemCardFactory.SmallCardSize, offset: new(-Theme.SpacingL, panelHeight + 2 * Theme.SpacingL));

        // the balloon is to the right of the seller's mouth, and the offer to the left of the scales. In a tall window, there is only space above them
        speechBalloonFollower.screenOffset = isTall ? new(-70, 170) : new(168, 22);
        offerLabelFollower.screenOffset = isTall ? new(115, 170) : new(-132, -22);
    }

    /// <summary>Places all inputs in one row, and the buttons at its right end. Returns the height of the panel on the screen.</summary>
    float ArrangeWidePanel()
    {
        panel.LocalScale = Vector3.One;

        // the panel is as wide as the screen, except for a margin at each side
        panel.Rect!.AnchorMin = Anchor.BottomLeft;
        panel.Rect.AnchorMax = Anchor.BottomRight;
        panel.Rect.Pivot = Anchor.Bottom;
        panel.Rect.SizeDelta = new(-2 * Theme.SpacingS, GetPanelHeight(rowCount: 1));
        panel.Rect.AnchoredPosition = new(0, PanelMargin);

        for (var index = 0; index < offerableCurrencies.Length; index++)
            PlaceInput(index, column: index, row: 0);
        buttons.PinAt(Anchor.TopRight, size: new(ButtonsWidth, InputHeight), offset: new(-Theme.SpacingS, -Theme.SpacingS));
        return panel.Rect.Height;
    }

    /// <summary>Places the inputs in two rows, and the buttons at the end of the second one. Returns the height of the panel on the screen.</summary>
    float ArrangeTallPanel()
    {
        var inputsInSecondRow = offerableCurrencies.Length - InputsInFirstRowOfTallPanel;
        var widthOfSecondRow = inputsInSecondRow * (InputWidth + Theme.SpacingXS) + ButtonsWidth;
        var panelWidth = 2 * Theme.SpacingS + widthOfSecondRow;
        panel.PinAt(Anchor.Bottom, size: new(panelWidth, GetPanelHeight(rowCount: 2)), offset: new(0, PanelMargin));
        panel.LocalScale = new(TallPanelScale);

        for (var index = 0; index < offerableCurrencies.Length; index++)
            PlaceInput(index, column: index % InputsInFirstRowOfTallPanel, row: index / InputsInFirstRowOfTallPanel);
        buttons.PinAt(Anchor.TopRight, size: new(ButtonsWidth, InputHeight), offset: new(-Theme.SpacingS, -GetRowTop(row: 1)));
        return panel.Rect!.Height * TallPanelScale;
    }

    void PlaceInput(int index, int column, int row)
    {
        var input = inputBackgrounds[offerableCurrencies[index]].Object;
        var left = Theme.SpacingS + column * (InputWidth + Theme.SpacingXS);
        input.PinAt(Anchor.TopLeft, size: new(InputWidth, InputHeight), offset: new(left, -GetRowTop(row)));
    }

    /// <summary>Returns the distance from the top of the panel to a row.</summary>
    static float GetRowTop(int row) => Theme.SpacingS + row * (InputHeight + Theme.SpacingXS);

    /// <summary>Returns the height that a panel needs for its rows and its coloured lower edge.</summary>
    static float GetPanelHeight(int rowCount) => GetRowTop(rowCount) - Theme.SpacingXS + Theme.SpacingS + Theme.Panel.EdgeHeight;
}
