namespace Vantor.UI;

partial class GuessThePriceGameplayView
{
    const float ChoiceWidth = 212, ChoiceHeight = 96, MasterSize = 400, ChoicesOffset = 96;

    public static GuessThePriceGameplayView Build(SceneObject canvas, int rounds)
    {
        var home = canvas.Child("quiz").FillParent();
        var view = home.Add<GuessThePriceGameplayView>(view =>
        {
            var strip = home.Row(null, Theme.SpacingS, name: "rounds")
                .PinAt(new(0.5f, 1), new(600, GuessThePriceRoundStatusContainer.Size), new(0, -Theme.SpacingM));
            strip.Get<RowLayout>()!.Alignment = new(0.5f);
            strip.Get<RowLayout>()!.StretchesChildren = false;
            for (var round = 0; round < rounds; round++)
            {
                view.roundStatusList.Add(GuessThePriceRoundStatusContainer.Build(strip));
                view.roundStatusList[round].Fill(GuessThePriceRoundStatus.IDLE, round, 0, includeCurrencyIcon: false);
            }
            view.currentUnitText = home.Pill("question", "", 150);
            view.currentUnitText.Object.Parent!.PinAt(new(0, 1), new(150, 44), new(Theme.SpacingL, -Theme.SpacingL));
            view.prizeProgressText = home.Pill("season", "", 120);
            view.prizeProgressText.Object.Parent!.PinAt(new(1, 1), new(120, 44), new(-Theme.SpacingL, -Theme.SpacingL));

            // shows the gems, because the power-ups of the quiz cost gems
            AuctionBalanceDisplay.Build(home, CurrencyType.HC, "hc", 120).PinAt(new(1, 1), new(120, 44), new(-Theme.SpacingL - 140, -Theme.SpacingL));

            // the showmaster stands beside the doors, behind the prices
            var master = home.Child("showmaster").PinAt(Vector2.Zero, new(MasterSize), new(-36, -10));
            view.showmaster = master.Person(CharacterType.JARROD, size: MasterSize, framing: CharacterSize.HALF);
            view.showmaster.Object.PinAt(new(0.5f, 0), new(MasterSize));

            // the question is at the top, so that a hand that points at a price doesn't cover the item
            var page = home.Child("choices").FillParent();
            view.question = page.Text("", Theme.TextOnColour(30, Theme.Ink) with { Wraps = false, MinSize = 18 });
            view.question.Object.PinAt(new(0.5f, 1), new(760, 40), new(0, -Theme.SpacingM - GuessThePriceRoundStatusContainer.Size - Theme.SpacingXS));
            for (var index = 0; index < GuessThePriceData.NUMBER_OF_CHOICES; index++)
                view.BuildChoice(page, index);
            var shown = page.AddFadeTransition();
            shown.SetState(false);
            view.uiPage = page.Add<UIPage>(one => one.transitions = [shown]);
            view.confetti = home.Child("confetti").PinAt(new(0.5f, 0), new(10), new(ChoicesOffset, 260)).Add<Confetti>();
        });
        QuizPowerUps.Build(home, view);
        return view;
    }

    /// <summary>Builds the button of one price, with its letter from A to D.</summary>
    void BuildChoice(SceneObject page, int index)
    {
        var face = Theme.GetButtonStyle(ButtonStyle.See).Box with { Radius = 28, Edge = 8 };
        var letters = Theme.GetButtonStyle(ButtonStyle.See).Text;
        var button = page.PressableBox(face, null, $"price {index + 1}", inside =>
        {
            resultOverlays.Add(inside.Child("verdict").FillParent().Add<BoxGraphic>(static shape => shape.CatchesTouches = false));
            inside.Text(((char)('A' + index)).ToString(), letters with { Size = 20 }).Object.PinAt(new(0, 1), new(40, 30), new(6, -4));
            var price = inside.Text("", letters with { Size = 32, Wraps = false });
            price.Object.FillParent(Theme.SpacingXS);
            priceTexts.Add(price);
        }).AddClickSound();
        button.Object.PinAt(new(0.5f, 0), new(ChoiceWidth, ChoiceHeight), new((index - 1.5f) * (ChoiceWidth + Theme.SpacingS) + ChoicesOffset, Theme.SpacingL));
        // guarded, because a tap that should only hurry the door may hit this button
        button.Object.Get<ButtonUI>()!.AddTapGuard().SetAction(() => ChoosePrice(index));
        priceButtons.Add(button.Object);
        var group = button.Object.Add<CanvasGroup>();
        removeChoiceAnimations.Add(button.Object.Add<RemoveChoiceAnimation>(one => one.canvasGroup = group));
    }

    void ShowResult(int index, bool isRight)
    {
        resultOverlays[index].Style = Theme.GetButtonStyle(isRight ? ButtonStyle.Buy : ButtonStyle.Close).Box with { Radius = 28, Edge = 0 };
        resultOverlays[index].Object.SetActive(true);
    }
}
