namespace Vantor.UI;

/// <summary>Builds the power-ups of the price quiz, one above the other at the right edge of the screen.</summary>
static class GuessThePricePowerUpFactory
{
    const float Width = 222, Height = 112, DiscSize = 74, ExpertSize = 112;

    public static void AddPowerUps(SceneObject parent, GuessThePriceGameplayView view)
    {
        AuctionFreezeEffect.Build(parent);
        // contains everything that the power-ups' animation shows, and is drawn above the power-ups
        var animationObject = parent.AddChild("stage");
        var animation = GuessThePricePowerUpAnimation.Build(animationObject);
        Add<MinusTwoPowerUp>("minusTwo", "filter", 2);
        Add<SwapPowerUp>("swap", "refresh", 1);
        Add<ExpertPowerUp>("expertTip", "question", 0, expert =>
        {
            var tip = parent.AddChild("tip").PinAt(new(0.5f, 0), new(470, 70), new(96, 196));
            tip.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 32, EdgeHeight = 0 });
            tip.AddCharacter(CharacterType.EDGAR, ExpressionType.HAPPY, ExpertSize).Object.PinAt(new(0, 0), new(ExpertSize), new(-26, 0));
            expert.expertTipText = tip.AddText("", Theme.Heading with { FontSize = 22, Align = TextAlign.Centre });
            expert.expertTipText.Object.PinAt(new(1, 0.5f), new(470 - ExpertSize, 50), new(-Theme.SpacingS, 0));
            var transition = tip.AddScaleTransition();
            transition.SetState(false);
            expert.expertTip = tip.Add<UIPage>(page => page.transitions = [transition]);
        });

        void Add<T>(string id, string icon, int row, Action<T>? fill = null) where T : GuessThePricePowerUpBase, new()
        {
            var powerUpObject = parent.AddChild(id).PinAt(new(1, 0.5f), new(Width, Height), new(-Theme.SpacingS, (row - 1) * (Height + Theme.SpacingS) + 40));
            var page = powerUpObject.AddChild("page").FillParent();
            page.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 24 });
            var picture = page.AddChild("disc").PinAt(new(0, 1), new(DiscSize - 20), new(10, -8));
            picture.Add<BoxGraphic>(static shape => shape.Style = Theme.RoundSign with { FillColour = Theme.Violet });
            var iconGraphic = picture.AddIcon(icon, 30);
            iconGraphic.Object.PinAt(new(0.5f), new(30));
            var text = page.AddText("", Theme.TextOnGlass with { FontSize = 14, MinFontSize = 11, Align = TextAlign.Left, Wraps = true });
            text.Object.PinAt(new(1, 1), new(Width - DiscSize - 8, DiscSize - 20), new(-10, -8));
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
                    PowerUpHolder.AddPriceAndLock(page, id, new(Width, Height), 38, iconGraphic, references);
                });
                powerUp.powerUpId = id;
                powerUp.adLocation = AdLocationIds.GetPowerUpId(id);
                powerUp.gameplayView = view;
                fill?.Invoke(powerUp);
            });
        }
    }
}
