namespace Vantor.UI;

partial class GuessThePriceGameplayView
{
    const float ChoiceWidth = 212, ChoiceHeight = 96, MasterSize = 400, ChoicesOffset = 96;

    public static GuessThePriceGameplayView Build(SceneObject canvas, int rounds)
    {
        var home = canvas.Child("quiz").Filling();
        var view = home.Add<GuessThePriceGameplayView>(view =>
        {
            var strip = home.Row(null, Theme.Space, name: "rounds").Pinned(new(0.5f, 1), new(600, GuessThePriceRoundStatusContainer.Size), new(0, -Theme.Room));
            strip.Get<RowGroup>()!.Alignment = new(0.5f);
            strip.Get<RowGroup>()!.Stretches = false;
            for (var round = 0; round < rounds; round++)
            {
                view.roundStatusList.Add(GuessThePriceRoundStatusContainer.Build(strip));
                view.roundStatusList[round].Fill(GuessThePriceRoundStatus.IDLE, round, 0, includeCurrencyIcon: false);
            }
            view.currentUnitText = home.Pill("question", "", 150);
            view.currentUnitText.Object.Parent!.Pinned(new(0, 1), new(150, 44), new(Theme.Wide, -Theme.Wide));
            view.prizeProgressText = home.Pill("season", "", 120);
            view.prizeProgressText.Object.Parent!.Pinned(new(1, 1), new(120, 44), new(-Theme.Wide, -Theme.Wide));

            // shows the gems, because the power-ups of the quiz cost gems
            AuctionBalance.Build(home, CurrencyType.HC, "hc", 120).Pinned(new(1, 1), new(120, 44), new(-Theme.Wide - 140, -Theme.Wide));

            // the showmaster stands beside the doors, behind the prices
            var master = home.Child("showmaster").Pinned(Vector2.Zero, new(MasterSize), new(-36, -10));
            view.showmaster = master.Person(CharacterType.JARROD, size: MasterSize, framing: CharacterSize.HALF);
            view.showmaster.Object.Pinned(new(0.5f, 0), new(MasterSize));

            // the question is at the top, so that a hand that points at a price doesn't cover the item
            var page = home.Child("choices").Filling();
            view.question = page.Text("", Theme.OnColour(30, Theme.Ink) with { Wraps = false, MinSize = 18 });
            view.question.Object.Pinned(new(0.5f, 1), new(760, 40), new(0, -Theme.Room - GuessThePriceRoundStatusContainer.Size - Theme.Gap));
            for (var index = 0; index < GuessThePriceData.NUMBER_OF_CHOICES; index++)
                view.BuildChoice(page, index);
            var shown = page.Fading();
            shown.SetState(false);
            view.uiPage = page.Add<UIPage>(one => one.transitions = [shown]);
            view.confetti = home.Child("confetti").Pinned(new(0.5f, 0), new(10), new(ChoicesOffset, 260)).Add<Confetti>();
        });
        QuizHelps.Build(home, view);
        return view;
    }

    /// <summary>Builds the button of one price, with its letter from A to D.</summary>
    void BuildChoice(SceneObject page, int index)
    {
        var face = Theme.ButtonOf(Style.See).Box with { Radius = 28, Edge = 8 };
        var letters = Theme.ButtonOf(Style.See).Text;
        var button = page.Pressable(face, null, $"price {index + 1}", inside =>
        {
            verdicts.Add(inside.Child("verdict").Filling().Add<Shape>(static shape => shape.RaycastTarget = false));
            inside.Text(((char)('A' + index)).ToString(), letters with { Size = 20 }).Object.Pinned(new(0, 1), new(40, 30), new(6, -4));
            var price = inside.Text("", letters with { Size = 32, Wraps = false });
            price.Object.Filling(Theme.Gap);
            priceTexts.Add(price);
        }).Heard();
        button.Object.Pinned(new(0.5f, 0), new(ChoiceWidth, ChoiceHeight), new((index - 1.5f) * (ChoiceWidth + Theme.Space) + ChoicesOffset, Theme.Wide));
        // guarded, because a tap that should only hurry the door may hit this button
        button.Object.Get<ButtonUI>()!.Guarded().SetAction(() => ChoosePrice(index));
        priceButtons.Add(button.Object);
        var group = button.Object.Add<CanvasGroup>();
        removeChoiceAnimations.Add(button.Object.Add<RemoveChoiceAnimation>(one => one.canvasGroup = group));
    }

    void Judge(int index, bool isRight)
    {
        verdicts[index].Style = Theme.ButtonOf(isRight ? Style.Buy : Style.Close).Box with { Radius = 28, Edge = 0 };
        verdicts[index].Object.SetActive(true);
    }
}
