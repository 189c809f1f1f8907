namespace Vantor.UI;

/// <summary>Builds the power-ups of the price quiz, one above the other at the right edge of the screen.</summary>
static class GuessThePricePowerUpFactory
{
    public const float Height = 112;
    const float Width = 222, DiscSize = 54, Margin = 10, ExpertSize = 112;

    /// <summary>The distance between the lower edges of the screen and of the power-ups in a tall window. They are side by side there, above the prices and the
    /// showmaster.</summary>
    public const float TallRowY = 376;

    /// <summary>Adds the three power-ups of the quiz, and the animation that shows their use.</summary>
    public static void AddPowerUps(SceneObject parent, GuessThePriceGameplayView view)
    {
        AuctionFreezeEffect.Build(parent);

        // all power-ups share this animation
        var animationObject = parent.AddChild("stage");
        var animation = GuessThePricePowerUpAnimation.Build(animationObject);
        AddPowerUp<MinusTwoPowerUp>("minusTwo", "filter", rowsAboveMiddle: 1);
        AddPowerUp<SwapPowerUp>("swap", "refresh", rowsAboveMiddle: 0);
        AddPowerUp<ExpertPowerUp>("expertTip", "question", rowsAboveMiddle: -1, expert => BuildExpert(parent, expert));

        void AddPowerUp<T>(string id, string icon, int rowsAboveMiddle, Action<T>? initialize = null) where T : GuessThePricePowerUpBase, new()
        {
            const float middleRowY = 344;
            var y = rowsAboveMiddle * (Height + Theme.SpacingS) + middleRowY;
            var powerUpObject = parent.AddChild(id).PinAt(Anchor.BottomRight, size: new(Width, Height), offset: new(-Theme.SpacingS, y));

            // in a tall window, the power-ups would cover the item at the right edge. The first one is on the left there
            const float tallDistanceFromEdge = 70;
            var columnsFromRight = rowsAboveMiddle + 1;
            var wayToLeft = tallDistanceFromEdge + columnsFromRight * (Width + Theme.SpacingS);
            powerUpObject.Add<TallWindowShift>(shift => shift.Way = new(-wayToLeft, TallRowY - y));
            var references = BuildCard(powerUpObject.AddChild("page").FillParent(), id, icon);

            // keeps the animation in front of the new power-up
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
    static PowerUpReferences BuildCard(SceneObject card, string powerUpId, string icon)
    {
        card.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 24 });
        var iconGraphic = BuildIcon(card, icon);
        var description = BuildDescription(card);

        // the card is hidden until the prices appear
        var transition = card.AddScaleTransition();
        transition.SetState(false);
        return card.Add<PowerUpReferences>(references =>
        {
            references.powerUpPage = card.Add<UIPage>(page => page.transitions = [transition]);
            references.descriptionText = description;
            references.icon = icon;

            // the lock takes the place of the price until the player has reached the level for this power-up
            PowerUpHolder.AddPriceAndLock(references, card, powerUpId, cardSize: new(Width, Height), buttonHeight: 38, greyWhileLocked: iconGraphic);
        });
    }

    /// <summary>Builds a disc with the power-up's icon in the upper left corner of the card. Returns the icon.</summary>
    static Graphic BuildIcon(SceneObject card, string icon)
    {
        const float iconSize = 30;

        var disc = card.AddChild("disc").PinAt(Anchor.TopLeft, size: new(DiscSize), offset: new(Margin, -8));
        disc.Add<BoxGraphic>(static shape => shape.Style = Theme.RoundSign with { FillColour = Theme.Violet });
        var iconGraphic = disc.AddIcon(icon, iconSize);
        iconGraphic.PinAt(Anchor.Centre, size: new(iconSize));
        return iconGraphic;
    }

    /// <summary>Builds the text to the right of the icon, which says what the power-up does.</summary>
    static Text BuildDescription(SceneObject card)
    {
        const float distanceFromIcon = 8, width = Width - DiscSize - distanceFromIcon - 2 * Margin;

        var description = card.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, MinFontSize = 11, Align = TextAlign.Left, Wraps = true });
        description.PinAt(Anchor.TopRight, size: new(width, DiscSize), offset: new(-Margin, -8));
        return description;
    }

    /// <summary>Builds the expert, who names a price above the buttons with the prices.</summary>
    static void BuildExpert(SceneObject parent, ExpertPowerUp expert)
    {
        const float tipWidth = 470;

        var tip = parent.AddChild("tip").PinAt(Anchor.Bottom, size: new(tipWidth, 70), offset: new(GuessThePriceGameplayView.ChoicesOffset, 196));
        tip.Add<TallWindowShift>(static shift => shift.Way = new(0, GuessThePriceGameplayView.ChoiceRowDistance));
        tip.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 32, EdgeHeight = 0 });
        tip.AddCharacter(CharacterType.EDGAR, ExpressionType.HAPPY, ExpertSize).PinAt(Anchor.BottomLeft, size: new(ExpertSize), offset: new(-26, 0));
        expert.expertTipText = tip.AddEmptyText(Theme.Heading with { FontSize = 22, Align = TextAlign.Centre });
        expert.expertTipText.PinAt(Anchor.Right, size: new(tipWidth - ExpertSize, 50), offset: new(-Theme.SpacingS, 0));

        // the expert is hidden until the player asks for help
        var transition = tip.AddScaleTransition();
        transition.SetState(false);
        expert.expertTip = tip.Add<UIPage>(page => page.transitions = [transition]);
    }
}
