namespace Vantor.UI;

partial class GuessThePriceGameplayView
{
    const float ChoiceWidth = 212, ChoiceHeight = 96, ShowmasterSize = 400, ChoicesOffset = 96;

    public static GuessThePriceGameplayView Build(SceneObject canvas, int roundCount)
    {
        var root = canvas.AddChild("quiz").FillParent();
        var view = root.Add<GuessThePriceGameplayView>(view =>
        {
            var roundsRow = root.AddRow(spacing: Theme.SpacingS, name: "rounds")
                .PinAt(Anchor.Top, size: new(600, GuessThePriceRoundStatusContainer.BadgeSize), offset: new(0, -Theme.SpacingM));
            roundsRow.AlignChildren(Anchor.Centre);
            for (var round = 0; round < roundCount; round++)
            {
                view.roundStatusList.Add(GuessThePriceRoundStatusContainer.Build(roundsRow));
                view.roundStatusList[round].Fill(GuessThePriceRoundStatus.IDLE, round, 0, includeCurrencyIcon: false);
            }

            (var roundPill, view.currentUnitText) = root.AddAmountPill("question", width: 150);
            roundPill.PinAt(Anchor.TopLeft, size: new(150, 44), offset: new(Theme.SpacingL, -Theme.SpacingL));
            (var prizePill, view.prizeProgressText) = root.AddAmountPill("season", width: 120);
            prizePill.PinAt(Anchor.TopRight, size: new(120, 44), offset: new(-Theme.SpacingL, -Theme.SpacingL));

            // shows the gems, because the power-ups of the quiz cost gems
            AuctionBalanceDisplay.Build(root, CurrencyType.HC, "hc", 120).PinAt(Anchor.TopRight, new(120, 44), new(-Theme.SpacingL - 140, -Theme.SpacingL));

            // adds the showmaster before the buttons with the prices, so that the buttons are drawn in front of this character
            var showmasterPlace = root.AddChild("showmaster").PinAt(Anchor.BottomLeft, size: new(ShowmasterSize), offset: new(-36, -10));
            view.showmaster = showmasterPlace.AddCharacter(CharacterType.JARROD, size: ShowmasterSize, framing: CharacterSize.HALF);
            view.showmaster.PinAt(Anchor.Bottom, size: new(ShowmasterSize));

            // the question is at the top, the item in the middle and the prices at the bottom, so that a hand that taps a price doesn't cover the item
            var page = root.AddChild("choices").FillParent();
            view.questionText = page.AddEmptyText(Theme.CreateTextOnColour(30, Theme.DarkBrown) with { Wraps = false, MinFontSize = 18 });
            view.questionText.PinAt(Anchor.Top, new(760, 40), new(0, -Theme.SpacingM - GuessThePriceRoundStatusContainer.BadgeSize - Theme.SpacingXS));
            for (var index = 0; index < GuessThePriceData.NUMBER_OF_CHOICES; index++)
                view.BuildPriceButton(page, index);
            var transition = page.AddFadeTransition();
            transition.SetState(false);
            view.uiPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
            view.confetti = root.AddChild("confetti").PinAt(Anchor.Bottom, size: new(10), offset: new(ChoicesOffset, 260)).Add<Confetti>();
        });
        GuessThePricePowerUpFactory.AddPowerUps(root, view);
        return view;
    }

    /// <summary>Builds the button of one price, with its letter from A to D.</summary>
    void BuildPriceButton(SceneObject page, int index)
    {
        var boxStyle = Theme.GetButtonStyle(ButtonStyle.Navigation).Box with { CornerRadius = 28, EdgeHeight = 8 };
        var textStyle = Theme.GetButtonStyle(ButtonStyle.Navigation).Text;
        var button = page.AddBoxButton(boxStyle, onClick: null, $"price {index + 1}", inside =>
        {
            resultOverlays.Add(inside.AddChild("verdict").FillParent().Add<BoxGraphic>(static shape => shape.CatchesTouches = false));
            inside.AddText(((char)('A' + index)).ToString(), textStyle with { FontSize = 20 }).PinAt(Anchor.TopLeft, size: new(40, 30), offset: new(6, -4));
            var price = inside.AddEmptyText(textStyle with { FontSize = 32, Wraps = false });
            price.FillParent(Theme.SpacingXS);
            priceTexts.Add(price);
        }).AddClickSound();
        button.PinAt(Anchor.Bottom, new(ChoiceWidth, ChoiceHeight), new((index - 1.5f) * (ChoiceWidth + Theme.SpacingS) + ChoicesOffset, Theme.SpacingL));

        // ignores taps just after the prices appear, because an impatient player may still be tapping on the door that has just opened
        button.Object.Get<ButtonUI>()!.AddAccidentalTapGuard().SetAction(() => ChoosePrice(index));
        priceButtons.Add(button.Object);
        var group = button.Object.Add<CanvasGroup>();
        removeChoiceAnimations.Add(button.Object.Add<RemoveChoiceAnimation>(animation => animation.canvasGroup = group));
    }

    void ColourPriceByResult(int index, bool isRight)
    {
        resultOverlays[index].Style = Theme.GetButtonStyle(isRight ? ButtonStyle.Primary : ButtonStyle.Close).Box with { CornerRadius = 28, EdgeHeight = 0 };
        resultOverlays[index].Object.SetActive(true);
    }
}
