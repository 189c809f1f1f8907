namespace Vantor.UI;

partial class GuessThePriceGameplayView
{
    const float ChoiceWidth = 212, ChoiceHeight = 96, ShowmasterSize = 400;

    /// <summary>How far the prices are to the right of the screen's middle. The showmaster stands to the left of them.</summary>
    internal const float ChoicesOffset = 96;

    /// <summary>The distance between the lower edges of the two rows of prices in a tall window.</summary>
    internal const float ChoiceRowDistance = ChoiceHeight + Theme.SpacingS;

    /// <summary>How far the badges of the rounds and the question move down in a tall window, because the numbers beside the badges need the whole width.</summary>
    const float TallRoundsShift = 64;

    /// <summary>The heights that the interface covers at the upper and the lower edge of a tall window, in layout units. The item is between them.</summary>
    public const float TallCoveredHeightAtTop = 190, TallCoveredHeightAtBottom = GuessThePricePowerUpFactory.TallRowY + GuessThePricePowerUpFactory.Height;

    public static GuessThePriceGameplayView Build(SceneObject canvas, int roundCount)
    {
        var root = canvas.AddChild("quiz").FillParent();
        var view = root.Add<GuessThePriceGameplayView>(created =>
        {
            created.BuildRoundBadges(root, roundCount);
            created.BuildNumbers(root);

            // comes before the prices, so that their buttons are drawn in front of the showmaster
            created.BuildShowmaster(root);
            created.BuildChoicesPage(root);
        });
        GuessThePricePowerUpFactory.AddPowerUps(root, view);
        return view;
    }

    /// <summary>Builds the row at the top of the screen, which shows the result of each round.</summary>
    void BuildRoundBadges(SceneObject root, int roundCount)
    {
        var roundsRow = root.AddRow(spacing: Theme.SpacingS, name: "rounds")
            .PinAt(Anchor.Top, size: new(600, GuessThePriceRoundStatusContainer.BadgeSize), offset: new(0, -Theme.SpacingM));
        roundsRow.AlignChildren(Anchor.Centre);
        roundsRow.Add<TallWindowShift>(static shift => shift.Way = new(0, -TallRoundsShift));
        for (var round = 0; round < roundCount; round++)
        {
            roundStatusList.Add(GuessThePriceRoundStatusContainer.Build(roundsRow));
            UpdateRoundStatus(round, GuessThePriceRoundStatus.IDLE);
        }
    }

    /// <summary>Builds the number of the round on the left, and on the right the player's gems and the right guesses.</summary>
    void BuildNumbers(SceneObject root)
    {
        const float leftWidth = 150, rightWidth = 120, height = 44, distanceBetweenPills = 20;

        (var roundPill, currentUnitText) = root.AddAmountPill("question", leftWidth);
        roundPill.PinAt(Anchor.TopLeft, size: new(leftWidth, height), offset: new(Theme.SpacingL, -Theme.SpacingL));
        (var prizePill, prizeProgressText) = root.AddAmountPill("season", rightWidth);
        prizePill.PinAt(Anchor.TopRight, size: new(rightWidth, height), offset: new(-Theme.SpacingL, -Theme.SpacingL));

        // the power-ups of the quiz cost gems
        const float gemsDistanceFromEdge = Theme.SpacingL + rightWidth + distanceBetweenPills;
        AuctionBalanceDisplay.Build(root, CurrencyType.HC, "hc", rightWidth)
            .PinAt(Anchor.TopRight, size: new(rightWidth, height), offset: new(-gemsDistanceFromEdge, -Theme.SpacingL));
    }

    void BuildShowmaster(SceneObject root)
    {
        // the picture ends far enough below the screen that its lower edge stays hidden during a jump
        var place = root.AddChild("showmaster").PinAt(Anchor.BottomLeft, size: new(ShowmasterSize), offset: new(-36, -48));
        showmaster = place.AddCharacter(CharacterType.JARROD, size: ShowmasterSize, framing: CharacterSize.HALF);
        showmaster.PinAt(Anchor.Bottom, size: new(ShowmasterSize));
    }

    /// <summary>
    /// Builds the question at the top and the prices at the bottom. The item is visible between them, so that a hand that taps a price doesn't cover it.
    /// </summary>
    void BuildChoicesPage(SceneObject root)
    {
        var page = root.AddChild("choices").FillParent();

        // the question is below the badges of the rounds
        const float distanceFromTop = Theme.SpacingM + GuessThePriceRoundStatusContainer.BadgeSize + Theme.SpacingXS;
        questionText = page.AddEmptyText(Theme.CreateTextOnColour(size: 30, Theme.DarkBrown) with { Wraps = false, MinFontSize = 18 });
        questionText.PinAt(Anchor.Top, size: new(760, 40), offset: new(0, -distanceFromTop));
        questionText.Object.Add<TallWindowShift>(static shift => shift.Way = new(0, -TallRoundsShift));
        for (var index = 0; index < GuessThePriceData.NUMBER_OF_CHOICES; index++)
            BuildPriceButton(page, index);

        // bursts out above the middle of the prices, and disappears together with them when the camera leaves the item
        confetti = page.AddChild("confetti").PinAt(Anchor.Bottom, size: new(10), offset: new(ChoicesOffset, 260)).Add<Confetti>();

        var transition = page.AddFadeTransition();
        transition.SetState(false);
        uiPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
    }

    /// <summary>Builds the button of one price, with its letter from A to D.</summary>
    void BuildPriceButton(SceneObject page, int index)
    {
        var style = Theme.GetButtonStyle(ButtonStyle.Navigation).Box with { CornerRadius = 28, EdgeHeight = 8 };
        var button = page.AddBoxButton(style, onClick: null, $"price {index + 1}", face => FillPriceButton(face, index)).AddClickSound();

        const float middleIndex = (GuessThePriceData.NUMBER_OF_CHOICES - 1) / 2f;
        var distanceFromMiddleButton = (index - middleIndex) * (ChoiceWidth + Theme.SpacingS);
        button.PinAt(Anchor.Bottom, size: new(ChoiceWidth, ChoiceHeight), offset: new(distanceFromMiddleButton + ChoicesOffset, Theme.SpacingL));

        // a tall window has two rows with two prices each
        var isInUpperRow = index < 2;
        var wayToColumn = (isInUpperRow ? 1 : -1) * (ChoiceWidth + Theme.SpacingS);
        button.Object.Add<TallWindowShift>(shift => shift.Way = new(wayToColumn, isInUpperRow ? ChoiceRowDistance : 0));

        // ignores taps just after the prices appear, because an impatient player may still be tapping on the door that has just opened
        var guardedButton = button.Object.Get<ButtonUI>()!.AddAccidentalTapGuard();
        guardedButton.SetAction(() => ChoosePrice(index));
        priceButtons.Add(button.Object);
        removeChoiceAnimations.Add(AddRemoveChoiceAnimation(button.Object));
    }

    static RemoveChoiceAnimation AddRemoveChoiceAnimation(SceneObject button)
    {
        var group = button.Add<CanvasGroup>();
        return button.Add<RemoveChoiceAnimation>(animation => animation.canvasGroup = group);
    }

    /// <summary>Adds the letter and the price to a button, and the coloured area that later shows whether the price is right.</summary>
    void FillPriceButton(SceneObject face, int index)
    {
        var resultOverlay = face.AddChild("verdict").FillParent();
        resultOverlays.Add(resultOverlay.Add<BoxGraphic>(static shape => shape.CatchesTouches = false));

        var textStyle = Theme.GetButtonStyle(ButtonStyle.Navigation).Text;
        var letter = ((char)('A' + index)).ToString();
        face.AddText(letter, textStyle with { FontSize = 20 }).PinAt(Anchor.TopLeft, size: new(40, 30), offset: new(6, -4));
        var price = face.AddEmptyText(textStyle with { FontSize = 32, Wraps = false });
        price.FillParent(Theme.SpacingXS);
        priceTexts.Add(price);
    }

    void ColourPriceByResult(int index, bool isRight)
    {
        var colours = isRight ? ButtonStyle.Primary : ButtonStyle.Close;
        resultOverlays[index].Style = Theme.GetButtonStyle(colours).Box with { CornerRadius = 28, EdgeHeight = 0 };
        resultOverlays[index].Object.SetActive(true);
    }
}
