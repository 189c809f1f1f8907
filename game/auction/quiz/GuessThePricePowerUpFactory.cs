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
            var tip = parent.AddChild("tip").PinAt(Anchor.Bottom, size: new(470, 70), offset: new(96, 196));
            tip.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 32, EdgeHeight = 0 });
            tip.AddCharacter(CharacterType.EDGAR, ExpressionType.HAPPY, ExpertSize).PinAt(Anchor.BottomLeft, size: new(ExpertSize), offset: new(-26, 0));
            expert.expertTipText = tip.AddEmptyText(Theme.Heading with { FontSize = 22, Align = TextAlign.Centre });
            expert.expertTipText.PinAt(Anchor.Right, size: new(470 - ExpertSize, 50), offset: new(-Theme.SpacingS, 0));
            var transition = tip.AddScaleTransition();
            transition.SetState(false);
            expert.expertTip = tip.Add<UIPage>(page => page.transitions = [transition]);
        });

        void Add<T>(string id, string icon, int row, Action<T>? fill = null) where T : GuessThePricePowerUpBase, new()
        {
            var powerUpObject = parent.AddChild(id).PinAt(Anchor.Right, new(Width, Height), new(-Theme.SpacingS, (row - 1) * (Height + Theme.SpacingS) + 40));
            var page = powerUpObject.AddChild("page").FillParent();
            page.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 24 });
            var picture = page.AddChild("disc").PinAt(Anchor.TopLeft, size: new(DiscSize - 20), offset: new(10, -8));
            picture.Add<BoxGraphic>(static shape => shape.Style = Theme.RoundSign with { FillColour = Theme.Violet });
            var iconGraphic = picture.AddIcon(icon, 30);
            iconGraphic.PinAt(Anchor.Centre, size: new(30));
            var text = page.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, MinFontSize = 11, Align = TextAlign.Left, Wraps = true });
            text.PinAt(Anchor.TopRight, size: new(Width - DiscSize - 8, DiscSize - 20), offset: new(-10, -8));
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
