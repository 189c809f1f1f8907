namespace Vantor.UI;

partial class PowerUpHolder
{
    const float Size = 100, Width = 120, Height = 152, OfferWidth = 196, OfferHeight = 98;

    static readonly BoxStyle
        discStyle = Theme.GetButtonStyle(ButtonStyle.Dark).Box with { CornerRadius = Size / 2, EdgeHeight = 6 },
        amountStyle = Theme.Badge with { FillColour = Theme.GreenBottom, BorderWidth = 3 },
        labelStyle = Theme.Tooltip with { CornerRadius = 12 };

    /// <summary>
    /// Builds the power-ups that this kind of auction offers. They are in the lower right corner of the screen, except for the coin offer, which is above the
    /// display of the player's coins.
    /// </summary>
    public static PowerUpHolder Build(SceneObject screen, GameplayType mode, UIBidderThumb[] rivals)
    {
        AuctionFreezeEffect.Build(screen);
        var parent = screen.AddChild("power ups").FillParent();
        var offer = parent.World.Scenes.Find<PowerUpBundleOffer>(withInactive: true);
        var discCount = 0;
        foreach (var id in mode.AvailablePowerUpIds.Reverse())
            switch (id)
            {
                case "kick": Add<KickPowerUp>(Disc(id, "power_up_kick"), Choose); break;
                case "expellerBoot": Add<ExpellerBootPowerUp>(Disc(id, "power_up_kick"), Choose); break;
                case "kickBig5": Add<KickBig5PowerUp>(Disc(id, "power_up_kick"), Choose); break;
                case "calculator": Add<CalculatorPowerUp>(Disc(id, "power_up_calculator")); break;
                case "wallet": Add<WalletPowerUp>(Disc(id, "power_up_wallet"), wallet => wallet.bidderThumbs = rivals); break;
                case "scOffer": Add<SCOfferPowerUp>(Coins(id), Show); break;
                case "scOfferBig5": Add<SCOfferBig5PowerUp>(Coins(id), Show); break;
            }

        // hidden objects stay active, because the power-ups must still receive events
        var groupTransition = parent.Add<CanvasGroupTransition>(static created => created.disableGOWhenDone = false);
        groupTransition.SetState(false);
        return parent.Add<PowerUpHolder>(holder => holder.transition = groupTransition);

        SceneObject Disc(string id, string icon) =>
            BuildRoundButton(parent.AddChild(id).PinAt(Anchor.BottomRight, size: new(Width, Height),
                offset: new(-Theme.SpacingS - discCount++ * (Width + Theme.SpacingXS), Theme.SpacingS)), icon);

        SceneObject Coins(string id) => BuildCoinOffer(parent.AddChild(id).PinAt(Anchor.Bottom, size: new(OfferWidth, OfferHeight), offset: new(279, 120)));

        void Choose(KickPowerUp kick) => kick.BuildSelectionPage(screen, rivals);

        static void Show(SCOfferPowerUp coins) => coins.rewardText = coins.references.descriptionText!;

        void Add<T>(SceneObject page, Action<T>? fill = null) where T : AuctionPowerUpBase, new() => page.Parent!.Add<T>(powerUp =>
        {
            powerUp.references = page.Get<PowerUpReferences>()!;
            var pageTransition = page.AddScaleTransition();
            powerUp.references.powerUpPage = page.Add<UIPage>(created => created.transitions = [pageTransition]);
            powerUp.powerUpId = page.Parent!.Name;
            powerUp.adLocation = AdLocationIds.GetPowerUpId(powerUp.powerUpId);
            powerUp.timerFillImage = powerUp.references.timerRing;
            powerUp.bundleOffer = offer;
            fill?.Invoke(powerUp);
        });
    }

    /// <summary>
    /// Builds the round button of a power-up. A tap uses a power-up from the player's stock. Power-ups that can't be bought in advance get an additional button
    /// that shows the price.
    /// </summary>
    static SceneObject BuildRoundButton(SceneObject parent, string icon)
    {
        var page = parent.AddChild("page").FillParent();
        Graphic? picture = null;
        var disc = page.AddBoxButton(discStyle, onClick: null, parent.Name, inside =>
        {
            picture = inside.AddIcon(icon, 64);
            picture.PinAt(Anchor.Centre, size: new(64), offset: new(0, 2));
        }).AddClickSound();
        disc.PinAt(Anchor.Top, size: new(Size));
        disc.Object.Get<ButtonUI>()!.AddAccidentalTapGuard();
        var tip = page.AddChild("label").PinAt(Anchor.Bottom, size: new(Width, 42));
        tip.AddBackground(labelStyle);
        var text = tip.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 10, Wraps = true });
        text.FillParent(5);
        var buttons = page.AddChild("buttons").FillParent();
        var count = buttons.AddChild("count").PinAt(Anchor.TopRight, size: new(38), offset: new(2, 4));
        count.AddBackground(amountStyle);
        var amount = count.AddEmptyText(Theme.TextOnGlass with { FontSize = 19 });
        amount.FillParent(4);
        var tag = buttons.AddChild("new").PinAt(Anchor.TopRight, size: new(58, 30), offset: new(10, 1));
        tag.AddBackground(Theme.Badge with { FillColour = Theme.GreenBottom, CornerRadius = 15, BorderWidth = 3 });
        tag.AddText(new LocalizedText(TextTables.Common, "new"), Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 }).FillParent(4);
        page.Add<PowerUpReferences>(references =>
        {
            references.tagNew = tag;
            references.timerRing = BuildRing(disc.Object, new(0.5f), Size + 10);
            references.descriptionText = text;
            if (PowerUpBuyButtonFactory.CanPlayerOwnPowerUp(parent.Name))
            {
                references.useFromStockButton = disc.Object.Get<ButtonUI>();
                references.amountText = amount;
                references.plusIcon = count.AddIcon("plus", 20).Object.PinAt(Anchor.Centre, size: new(20));
            }
            else
            {
                count.SetActive(false);
                var price = PowerUpBuyButtonFactory.AddBuyButton(buttons, parent.Name, references).PinAt(Anchor.Bottom, new(Width, 38), new(0, 44));
                ExpandTouchArea(price, new(Width, Height), new(0, -44));
            }

            references.unlockByLevel = BuildLock(page, page.AddChild("locked").PinAt(Anchor.Top, size: new(Size)), buttons, picture!);
        });
        return page;
    }

    /// <summary>Builds the power-up that sells coins for gems.</summary>
    static SceneObject BuildCoinOffer(SceneObject parent)
    {
        var page = parent.AddChild("page").FillParent();
        page.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 22 });
        var text = page.AddEmptyText(Theme.TextOnGlass with { FontSize = 26, Align = TextAlign.Left });
        text.PinAt(Anchor.TopLeft, size: new(OfferWidth - 62, 38), offset: new(16, -6));
        page.Add<PowerUpReferences>(references =>
        {
            references.timerRing = BuildRing(page, Vector2.One, 32, new(-12, -8));
            references.descriptionText = text;
            AddPriceAndLock(page, parent.Name, new(OfferWidth, OfferHeight), 42, text, references);
        });
        return page;
    }

    /// <summary>Builds the button with the price at the lower edge of a card, and the lock that is shown instead if the player's level is too low.</summary>
    internal static void AddPriceAndLock(SceneObject page, string powerUpId, Vector2 cardSize, float buttonHeight,
        Graphic grayableImage, PowerUpReferences references)
    {
        const float Lift = 8;
        var buttons = page.AddChild("buttons").FillParent();
        var price = PowerUpBuyButtonFactory.AddBuyButton(buttons, powerUpId, references).PinAt(Anchor.Bottom, new(cardSize.X - 20, buttonHeight), new(0, Lift));
        ExpandTouchArea(price, cardSize, new(0, -Lift));
        var locked = page.AddRow(spacing: Theme.SpacingXS, name: "locked").AlignChildren(Anchor.Centre)
            .PinAt(Anchor.Bottom, new(cardSize.X - 20, buttonHeight), new(0, Lift));
        locked.AddIcon("lock_white", 26);
        references.unlockByLevel = AddLock(page, locked, buttons, grayableImage,
            locked.AddEmptyText(Theme.TextOnPicture with { FontSize = 17, Wraps = false }));
    }

    /// <summary>Makes the whole card around a button react to taps.</summary>
    static void ExpandTouchArea(SceneObject button, Vector2 areaSize, Vector2 offset) =>
        button.AddChild("touch").PinAt(Anchor.Bottom, size: areaSize, offset: offset).Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

    static Image BuildRing(SceneObject parent, Vector2 anchor, float size, Vector2 offset = default)
    {
        var ring = parent.AddIcon("ring", size);
        ring.PinAt(anchor, size: new(size), offset: offset);
        ring.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
        ring.Tint = Theme.Orange;
        ring.CatchesTouches = false;
        return ring;
    }

    static PowerUpUnlockByLevel BuildLock(SceneObject page, SceneObject lockObject, SceneObject buttons, Graphic grayableImage)
    {
        lockObject.AddIcon("lock_white", 36).PinAt(Anchor.Centre, size: new(36), offset: new(0, 10));
        var levelText = lockObject.AddEmptyText(Theme.TextOnPicture with { FontSize = 15 });
        levelText.PinAt(Anchor.Bottom, size: new(Size, 22), offset: new(0, 6));
        return AddLock(page, lockObject, buttons, grayableImage, levelText);
    }

    static PowerUpUnlockByLevel AddLock(SceneObject page, SceneObject lockObject, SceneObject buttons, Graphic grayableImage, Text levelText) =>
        page.Add<PowerUpUnlockByLevel>(unlockByLevel =>
        {
            unlockByLevel.grayableImages = [grayableImage];
            unlockByLevel.lockIcon = lockObject;
            unlockByLevel.buttonsGroup = buttons;
            unlockByLevel.feedbackLockedText = levelText;
        });
}
