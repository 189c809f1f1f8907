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
        AddPowerUp<MinusTwoPowerUp>("minusTwo", "filter", row: 2);
        AddPowerUp<SwapPowerUp>("swap", "refresh", row: 1);
        AddPowerUp<ExpertPowerUp>("expertTip", "question", row: 0, expert => BuildExpert(parent, expert));

        void AddPowerUp<T>(string id, string icon, int row, Action<T>? initialize = null) where T : GuessThePricePowerUpBase, new()
        {
            var offset = new Vector2(-Theme.SpacingS, (row - 1) * (Height + Theme.SpacingS) + 40);
            var powerUpObject = parent.AddChild(id).PinAt(Anchor.Right, size: new(Width, Height), offset);
            var page = powerUpObject.AddChild("page").FillParent();
            var references = BuildCard(page, id, icon);
            animationObject.SetAsLastSibling();
            powerUpObject.Add<T>(powerUp =>
            {
                powerUp.animation = animation;
                powerUp.references = references;
                powerUp.powerUpId = id;
                powerUp.adLocation = AdLocationIds.GetPowerUpId(id);
                powerUp.gameplayView = view;
                initialize?.Invoke(powerUp);
            });
        }
    }

    /// <summary>Builds the card of a power-up: its icon, its description and the button with the price.</summary>
    static PowerUpReferences BuildCard(SceneObject page, string id, string icon)
    {
        page.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 24 });
        var disc = page.AddChild("disc").PinAt(Anchor.TopLeft, size: new(DiscSize - 20), offset: new(10, -8));
        disc.Add<BoxGraphic>(static shape => shape.Style = Theme.RoundSign with { FillColour = Theme.Violet });
        var iconGraphic = disc.AddIcon(icon, 30);
        iconGraphic.PinAt(Anchor.Centre, size: new(30));

        var description = page.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, MinFontSize = 11, Align = TextAlign.Left, Wraps = true });
        description.PinAt(Anchor.TopRight, size: new(Width - DiscSize - 8, DiscSize - 20), offset: new(-10, -8));

        var transition = page.AddScaleTransition();
        transition.SetState(false);
        return page.Add<PowerUpReferences>(references =>
        {
            references.powerUpPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
            references.descriptionText = description;
            references.icon = icon;
            PowerUpHolder.AddPriceAndLock(page, id, cardSize: new(Width, Height), buttonHeight: 38, iconGraphic, references);
        });
    }

    /// <summary>Builds the expert, who names a price above the buttons with the prices.</summary>
    static void BuildExpert(SceneObject parent, ExpertPowerUp expert)
    {
        var tip = parent.AddChild("tip").PinAt(Anchor.Bottom, size: new(470, 70), offset: new(96, 196));
        tip.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 32, EdgeHeight = 0 });
        tip.AddCharacter(CharacterType.EDGAR, ExpressionType.HAPPY, ExpertSize).PinAt(Anchor.BottomLeft, size: new(ExpertSize), offset: new(-26, 0));
        expert.expertTipText = tip.AddEmptyText(Theme.Heading with { FontSize = 22, Align = TextAlign.Centre });
        expert.expertTipText.PinAt(Anchor.Right, size: new(470 - ExpertSize, 50), offset: new(-Theme.SpacingS, 0));

        var transition = tip.AddScaleTransition();
        transition.SetState(false);
        expert.expertTip = tip.Add<UIPage>(page => page.transitions = [transition]);
    }
}
