namespace Vantor.UI;

/// <summary>Builds the power-ups of the price quiz, one above the other at the right edge of the screen.</summary>
static class QuizPowerUps
{
    const float Width = 222, Height = 112, Disc = 74, ExpertSize = 112;

    public static void Build(SceneObject parent, GuessThePriceGameplayView view)
    {
        PowerUpPauseEffect.Build(parent);
        // the object of the animation, which is drawn above the power-ups
        var animationObject = parent.Child("stage");
        var animation = GuessThePricePowerUpAnimation.Build(animationObject);
        Add<MinusTwoPowerUp>("minusTwo", "filter", 2);
        Add<SwapPowerUp>("swap", "refresh", 1);
        Add<ExpertPowerUp>("expertTip", "question", 0, expert =>
        {
            var tip = parent.Child("tip").PinAt(new(0.5f, 0), new(470, 70), new(96, 196));
            tip.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { Radius = 32, Edge = 0 });
            tip.Person(CharacterType.EDGAR, ExpressionType.HAPPY, ExpertSize).Object.PinAt(new(0, 0), new(ExpertSize), new(-26, 0));
            expert.expertTipText = tip.Text("", Theme.Heading with { Size = 22, Align = TextAlign.Centre });
            expert.expertTipText.Object.PinAt(new(1, 0.5f), new(470 - ExpertSize, 50), new(-Theme.SpacingS, 0));
            var transition = tip.AddScaleTransition();
            transition.SetState(false);
            expert.expertTip = tip.Add<UIPage>(page => page.transitions = [transition]);
        });

        void Add<T>(string id, string icon, int row, Action<T>? fill = null) where T : GuessThePricePowerUpBase, new()
        {
            var powerUpObject = parent.Child(id).PinAt(new(1, 0.5f), new(Width, Height), new(-Theme.SpacingS, (row - 1) * (Height + Theme.SpacingS) + 40));
            var page = powerUpObject.Child("page").FillParent();
            page.Add<BoxGraphic>(static shape => shape.Style = Theme.Tip with { Radius = 24 });
            var picture = page.Child("disc").PinAt(new(0, 1), new(Disc - 20), new(10, -8));
            picture.Add<BoxGraphic>(static shape => shape.Style = Theme.Sign with { Fill = Theme.Violet });
            var iconGraphic = picture.Icon(icon, 30);
            iconGraphic.Object.PinAt(new(0.5f), new(30));
            var text = page.Text("", Theme.TextOnGlass with { Size = 14, MinSize = 11, Align = TextAlign.Left, Wraps = true });
            text.Object.PinAt(new(1, 1), new(Width - Disc - 8, Disc - 20), new(-10, -8));
            var transition = page.AddScaleTransition();
            transition.SetState(false);
            animationObject.SetAsLastSibling();
            powerUpObject.Add<T>(powerUp =>
            {
                powerUp.animation = animation;
                powerUp.references = page.Add<PowerUpReferences>(references =>
                {
                    references.powerUpPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
                    references.descriptionText = text;
                    references.icon = icon;
                    PowerUpHolder.BuildPrice(page, id, new(Width, Height), 38, iconGraphic, references);
                });
                powerUp.powerUpId = id;
                powerUp.adLocation = AdLocations.GetPowerUpId(id);
                powerUp.gameplayView = view;
                fill?.Invoke(powerUp);
            });
        }
    }
}
