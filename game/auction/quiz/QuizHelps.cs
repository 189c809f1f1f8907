namespace Vantor.UI;

/// <summary>Builds the power-ups of the price quiz, one above the other at the right edge of the screen.</summary>
static class QuizHelps
{
    const float Width = 222, Height = 112, Disc = 74, ExpertSize = 112;

    public static void Build(SceneObject home, GuessThePriceGameplayView view)
    {
        PowerUpFreeze.Build(home);
        // the animation is drawn above the power-ups
        var stage = home.Child("stage");
        var animation = GuessThePricePowerUpAnimation.Build(stage);
        Add<MinusTwoPowerUp>("minusTwo", "filter", 2);
        Add<SwapPowerUp>("swap", "refresh", 1);
        Add<ExpertPowerUp>("expertTip", "question", 0, expert =>
        {
            var tip = home.Child("tip").Pinned(new(0.5f, 0), new(470, 70), new(96, 196));
            tip.Add<Shape>(static shape => shape.Style = Theme.Card with { Radius = 32, Edge = 0 });
            tip.Person(CharacterType.EDGAR, ExpressionType.HAPPY, ExpertSize).Object.Pinned(new(0, 0), new(ExpertSize), new(-26, 0));
            expert.expertTipText = tip.Text("", Theme.Heading with { Size = 22, Align = TextAlign.Centre });
            expert.expertTipText.Object.Pinned(new(1, 0.5f), new(470 - ExpertSize, 50), new(-Theme.Space, 0));
            var shown = tip.Popping();
            shown.SetState(false);
            expert.expertTip = tip.Add<UIPage>(page => page.transitions = [shown]);
        });

        void Add<T>(string id, string icon, int place, Action<T>? fill = null) where T : GuessThePricePowerUpBase, new()
        {
            var owner = home.Child(id).Pinned(new(1, 0.5f), new(Width, Height), new(-Theme.Space, (place - 1) * (Height + Theme.Space) + 40));
            var page = owner.Child("page").Filling();
            page.Add<Shape>(static shape => shape.Style = Theme.Tip with { Radius = 24 });
            var picture = page.Child("disc").Pinned(new(0, 1), new(Disc - 20), new(10, -8));
            picture.Add<Shape>(static shape => shape.Style = Theme.Sign with { Fill = Theme.Violet });
            var sign = picture.Icon(icon, 30);
            sign.Object.Pinned(new(0.5f), new(30));
            var text = page.Text("", Theme.OnGlass with { Size = 14, MinSize = 11, Align = TextAlign.Left, Wraps = true });
            text.Object.Pinned(new(1, 1), new(Width - Disc - 8, Disc - 20), new(-10, -8));
            var shown = page.Popping();
            shown.SetState(false);
            stage.SetAsLastSibling();
            owner.Add<T>(power =>
            {
                power.animation = animation;
                power.references = page.Add<PowerUpReferences>(one =>
                {
                    one.powerUpPage = page.Add<UIPage>(opened => opened.transitions = [shown]);
                    one.descriptionText = text;
                    one.icon = icon;
                    PowerUpHolder.BuildPrice(page, id, new(Width, Height), 38, sign, one);
                });
                power.powerUpId = id;
                power.adLocation = AdLocations.Help(id);
                power.gameplayView = view;
                fill?.Invoke(power);
            });
        }
    }
}
