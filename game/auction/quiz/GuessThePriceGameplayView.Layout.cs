namespace Vantor.UI;

partial class GuessThePriceGameplayView
{
    const float ChoiceWidth = 212, ChoiceHeight = 96, MasterSize = 400, ChoicesOffset = 96;

    public static GuessThePriceGameplayView Build(SceneObject canvas, int roundCount)
    {
        var root = canvas.Child("quiz").FillParent();
        var view = root.Add<GuessThePriceGameplayView>(view =>
        {
            var roundsRow = root.Row(null, Theme.SpacingS, name: "rounds")
                .PinAt(new(0.5f, 1), new(600, GuessThePriceRoundStatusContainer.Size), new(0, -Theme.SpacingM));
            roundsRow.Get<RowLayout>()!.Alignment = new(0.5f);
            roundsRow.Get<RowLayout>()!.StretchesChildren = false;
            for (var round = 0; round < roundCount; round++)
            {
                view.roundStatusList.Add(GuessThePriceRoundStatusContainer.Build(roundsRow));
                view.roundStatusList[round].Fill(GuessThePriceRoundStatus.IDLE, round, 0, includeCurrencyIcon: false);
            }
            view.currentUnitText = root.Pill("question", "", 150);
            view.currentUnitText.Object.Parent!.PinAt(new(0, 1), new(150, 44), new(Theme.SpacingL, -Theme.SpacingL));
            view.prizeProgressText = root.Pill("season", "", 120);
            view.prizeProgressText.Object.Parent!.PinAt(new(1, 1), new(120, 44), new(-Theme.SpacingL, -Theme.SpacingL));

            // shows the gems, because the power-ups of the quiz cost gems
            AuctionBalanceDisplay.Build(root, CurrencyType.HC, "hc", 120).PinAt(new(1, 1), new(120, 44), new(-Theme.SpacingL - 140, -Theme.SpacingL));

            // the showmaster stands beside the doors, behind the prices
            var showmasterPlace = root.Child("showmaster").PinAt(Vector2.Zero, new(MasterSize), new(-36, -10));
            view.showmaster = showmasterPlace.Person(CharacterType.JARROD, size: MasterSize, framing: CharacterSize.HALF);
            view.showmaster.Object.PinAt(new(0.5f, 0), new(MasterSize));

            // the question stands at the top, so that a finger that points at a price doesn't cover the item
            var page = root.Child("choices").FillParent();
            view.question = page.Text("", Theme.TextOnColour(30, Theme.Ink) with { Wraps = false, MinSize = 18 });
            view.question.Object.PinAt(new(0.5f, 1), new(760, 40), new(0, -Theme.SpacingM - GuessThePriceRoundStatusContainer.Size - Theme.SpacingXS));
            for (var index = 0; index < GuessThePriceData.NUMBER_OF_CHOICES; index++)
                view.BuildChoice(page, index);
            var transition = page.AddFadeTransition();
            transition.SetState(false);
            view.uiPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
            view.confetti = root.Child("confetti").PinAt(new(0.5f, 0), new(10), new(ChoicesOffset, 260)).Add<Confetti>();
        });
        QuizPowerUps.Build(root, view);
        return view;
    }

    /// <summary>Builds the button of one price, with its letter from A to D.</summary>
    void BuildChoice(SceneObject page, int index)
    {
        var boxStyle = Theme.GetButtonStyle(ButtonStyle.See).Box with { Radius = 28, Edge = 8 };
        var textStyle = Theme.GetButtonStyle(ButtonStyle.See).Text;
        var button = page.PressableBox(boxStyle, null, $"price {index + 1}", inside =>
        {
            resultOverlays.Add(inside.Child("verdict").FillParent().Add<BoxGraphic>(static shape => shape.CatchesTouches = false));
            inside.Text(((char)('A' + index)).ToString(), textStyle with { Size = 20 }).Object.PinAt(new(0, 1), new(40, 30), new(6, -4));
            var price = inside.Text("", textStyle with { Size = 32, Wraps = false });
            price.Object.FillParent(Theme.SpacingXS);
            priceTexts.Add(price);
        }).AddClickSound();
        button.Object.PinAt(new(0.5f, 0), new(ChoiceWidth, ChoiceHeight), new((index - 1.5f) * (ChoiceWidth + Theme.SpacingS) + ChoicesOffset, Theme.SpacingL));
        // ignores early taps, because a tap that should only open the door faster could choose a price
        button.Object.Get<ButtonUI>()!.AddTapGuard().SetAction(() => ChoosePrice(index));
        priceButtons.Add(button.Object);
        var group = button.Object.Add<CanvasGroup>();
        removeChoiceAnimations.Add(button.Object.Add<RemoveChoiceAnimation>(animation => animation.canvasGroup = group));
    }

    void ShowResult(int index, bool isRight)
    {
        resultOverlays[index].Style = Theme.GetButtonStyle(isRight ? ButtonStyle.Buy : ButtonStyle.Close).Box with { Radius = 28, Edge = 0 };
        resultOverlays[index].Object.SetActive(true);
    }
}
